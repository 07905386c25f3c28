/** A route book as it is printed: the cover, the whole way, two stops on a page, and what helps on the way. */
import type { RouteBook } from '@/api/modules/route-book'
import { coverOf } from '@/subjects/walks/book-cover'
import { drawPicture, type Part } from '../pictures/draw'
import { pictureFile } from '../site'

const [WIDTH, HEIGHT] = [600, 800]
const EDGE = 44
const ROOM = WIDTH - 2 * EDGE
const [PAPER, INK, GREY, GREEN, PALE] = ['#FFFDF7', '#171717', '#6A6A6A', '#0E6B5B', '#E4EFE9']

export type PrintedBook = Omit<RouteBook, 'gallery' | 'social'>

const sheet = (fill = PAPER) => `<rect width="${WIDTH}" height="${HEIGHT}" fill="${fill}"/>`
const text = (words: string | number, x: number, y: number, size: number, more: object = {}): Part => ({
  words: String(words),
  x,
  y,
  size,
  color: INK,
  width: WIDTH - EDGE - x,
  ...more,
})
const foot = (number: number, name: string): Part[] => [
  `<rect x="${EDGE}" y="748" width="${ROOM}" height="1" fill="#D9D6CC"/>`,
  text(name, EDGE, 774, 14, { color: GREY, width: ROOM - 60 }),
  text(number, WIDTH - EDGE, 774, 14, { color: GREY, align: 'end', width: 60 }),
]

function cover(book: PrintedBook): Part[] {
  const { volume, issue, city, theme, place, title, way, figures, credit, pattern } = coverOf(book)
  const white = { color: '#FFFFFF' }
  return [
    sheet(GREEN),
    text('CITYWALK', EDGE, 62, 20, { ...white, weight: 600 }),
    text(`VOL.${volume}  ISSUE ${issue}`, WIDTH - EDGE, 62, 16, { ...white, align: 'end', width: 240 }),
    text(city, EDGE, 138, 68, { ...white, weight: 600 }),
    text(`“${theme}”`, EDGE, 180, 20, white),
    { picture: pictureFile(book.cover_image ?? ''), x: EDGE, y: 208, width: ROOM, height: 300, radius: 20 },
    text(place, EDGE, 548, 17, { color: '#BFE0D5' }),
    text(title.split(/[｜|]/)[0]!, EDGE, 586, 30, { ...white, weight: 600, lines: 2 }),
    text(way, EDGE, 650, 16, white),
    ...figures.flatMap(([figure, name], index) => [
      text(figure, EDGE + index * 112, 708, 26, { ...white, weight: 600, width: 108 }),
      text(name, EDGE + index * 112, 732, 14, { color: '#BFE0D5', width: 108 }),
    ]),
    text(credit, EDGE, 770, 14, { color: '#BFE0D5', width: 400 }),
    ...pattern.flatMap((isOn, index) =>
      isOn ? [`<rect x="${500 + (index % 7) * 8}" y="${690 + Math.floor(index / 7) * 8}" width="7" height="7" fill="#FFFFFF"/>`] : [],
    ),
  ]
}

/** Numbered, along one line. */
function way({ stops, hook = '', km, walk_min, title }: PrintedBook): Part[] {
  const step = Math.min(72, 500 / stops.length)
  const top = 220
  return [
    sheet(),
    text('这样走', EDGE, 88, 34, { weight: 600 }),
    text(`${stops.length} 站 · ${km} 公里 · 步行 ${walk_min} 分钟`, EDGE, 122, 18, { color: GREY }),
    text(hook, EDGE, 160, 18, { lines: 2 }),
    `<rect x="${EDGE + 17}" y="${top}" width="3" height="${step * (stops.length - 1)}" fill="${GREEN}"/>`,
    ...stops.flatMap(({ name }, index) => {
      const y = top + index * step
      return [
        `<ellipse cx="${EDGE + 18}" cy="${y}" rx="16" ry="19" fill="${index ? GREEN : '#F9BE2B'}"/>`,
        text(index + 1, EDGE + 18, y + 6, 17, { color: index ? '#FFFFFF' : INK, weight: 600, align: 'middle', width: 40 }),
        text(name, EDGE + 56, y + 7, 21, { weight: 600 }),
      ]
    }),
    ...foot(2, title),
  ]
}

type Sight = PrintedBook['stops'][number]
function sights(shown: Sight[], number: number, title: string): Part[] {
  const height = shown.length > 1 ? 230 : 420
  const parts = shown.flatMap(({ seq, name, photos }, index) => {
    const y = 44 + index * 350
    const [photo] = photos ?? []
    const { url, cap = '' } = typeof photo === 'object' ? photo : { url: '' }
    return [
      url ? { picture: pictureFile(url), x: EDGE, y, width: ROOM, height, radius: 20 } : '',
      text(`${seq}  ${name}`, EDGE, y + height + 38, 25, { weight: 600 }),
      text(cap, EDGE, y + height + 68, 18, { color: GREY, lines: 2 }),
    ]
  })
  return [sheet(), ...parts, ...foot(number, title)]
}

function help({ tips, services, title }: PrintedBook, number: number): Part[] {
  const advice: [string, string][] = [
    ['什么时候去', tips.when ?? ''],
    ['带上什么', tips.bring ?? ''],
    ['下雨怎么办', tips.rain ?? ''],
  ]
  const near: [string, { name: string; dist_m?: number }[]][] = [
    ['坐一坐', services.rest],
    ['吃点东西', services.eat],
    ['卫生间', services.wc],
    ['停车', services.park],
  ]
  return [
    sheet(),
    text('出门前看一眼', EDGE, 88, 34, { weight: 600 }),
    ...advice.flatMap(([name, words], index) => [
      text(name, EDGE, 138 + index * 96, 20, { weight: 600, color: GREEN }),
      text(words, EDGE, 166 + index * 96, 18, { lines: 2 }),
    ]),
    `<rect x="${EDGE}" y="430" width="${ROOM}" height="292" rx="20" fill="${PALE}"/>`,
    text('路边', EDGE + 24, 470, 22, { weight: 600 }),
    ...near.flatMap(([name, places], index) => [
      text(name, EDGE + 24, 514 + index * 52, 17, { color: GREY, width: 90 }),
      text(
        places
          .slice(0, 2)
          .map((place) => `${place.name} ${place.dist_m} 米`)
          .join('，') || '这一路没有',
        EDGE + 120,
        514 + index * 52,
        17,
        {
          width: ROOM - 144,
          lines: 2,
        },
      ),
    ]),
    ...foot(number, title),
  ]
}

export function pagesOf(book: PrintedBook): Part[][] {
  const seen = book.stops.filter(({ kind }) => kind !== 'metro')
  const pairs = Array.from({ length: Math.ceil(seen.length / 2) }, (_, index) => seen.slice(2 * index, 2 * index + 2))
  return [cover(book), way(book), ...pairs.map((pair, index) => sights(pair, index + 3, book.title)), help(book, pairs.length + 3)]
}

export const printPage = (parts: Part[]): Promise<Buffer> => drawPicture(WIDTH, HEIGHT, parts.filter(Boolean), 'jpeg', 2)
