/** The proposals of the partner's cases as they are read: six pages to a case, and the picture that stands for it in lists. */
import { drawPicture, type Part, type Words } from '../pictures/draw'
import type { SampleCase } from '../samples/campus-cases'
import { pictureFile } from '../site'
import { PARTNER } from './partner'

/**
 * With an edge of 48 on both sides, 504 of the 600 remain for what stands on a page.
 */
const [WIDTH, HEIGHT] = [600, 800]
const EDGE = 48
const ROOM = WIDTH - 2 * EDGE
const [PAPER, INK, GREY, WHITE, GOLD] = ['#FFFDF7', '#171717', '#6A6A6A', '#FFFFFF', '#F9BE2B']

/** The cloth of the stall and the ground of the cover, and beside them what is paler. */
const COLORS = [
  { deep: '#33584A', soft: '#E4EFE9', cloth: '#5F946F' },
  { deep: '#8B372C', soft: '#F9E8DF', cloth: '#DB6747' },
  { deep: '#3E4E68', soft: '#E6ECF4', cloth: '#6E8FB5' },
  { deep: '#5A3F5E', soft: '#F1E8F1', cloth: '#A87BA6' },
]
/**
 * Ids count from 1 and the four sets of colors repeat: case 4 takes the last one and case 5 the
 * first again. An id of 0 would find none.
 */
const colorsOf = ({ id }: SampleCase) => COLORS[(id - 1) % COLORS.length]!

/** A stall in front of a school, 400 by 250 from where it begins, with the goods on its table. */
function stall(sample: SampleCase): Part[] {
  const { deep, cloth } = colorsOf(sample)
  // Nine strips of 24 reach from 92 to 308, just as wide as the lower edge of the roof. Even ones
  // take the cloth, so both ends of the awning have the same color.
  const awning = Array.from(
    { length: 9 },
    (_, index) => `<path d="M${92 + index * 24} 80h24v22a12 9 0 0 1 -24 0z" fill="${index % 2 ? '#F8F1E4' : cloth}"/>`,
  )
  // Later parts cover earlier ones: the scene, then posts, roof and awning, then the table, then
  // the goods. The goods end at 190, just below the table's upper edge at 188, so that they seem
  // to stand on it. The scene begins 50 above the frame and ends at its lower edge.
  return [
    { picture: pictureFile('/static/images/scenes/campus.png'), x: 0, y: -50, width: 400, height: 300 },
    `<path d="M106 100h6v122h-6zM288 100h6v122h-6z" fill="#7A5A40"/><path d="M100 66h200l8 14H92z" fill="${deep}"/>${awning.join('')}`,
    `<rect x="94" y="188" width="212" height="11" rx="4" fill="#B9824F"/><path d="M100 199h200v36H100z" fill="${deep}"/><path d="M100 199h200v5H100z" opacity=".18"/>`,
    { picture: pictureFile(`/static/images/icons/${sample.goods}.png`), x: 163, y: 116, width: 74, height: 74 },
  ]
}

export const drawCover = (sample: SampleCase): Promise<Buffer> => drawPicture(400, 250, stall(sample), 'jpeg', 2)

/**
 * Unless told otherwise, a text may run from its x to the right edge: at 48 it has 504, at 112
 * only 440. That fits only text that starts at x, so centered and right-aligned ones below bring a
 * width of their own.
 */
const text = (words: string | number, x: number, y: number, size: number, more: Partial<Words> = {}): Part => ({
  words: String(words),
  x,
  y,
  size,
  color: INK,
  width: WIDTH - EDGE - x,
  ...more,
})
const ground = (fill = PAPER) => `<rect width="${WIDTH}" height="${HEIGHT}" fill="${fill}"/>`
const box = (y: number, height: number, fill: string) =>
  `<rect x="${EDGE}" y="${y}" width="${ROOM}" height="${height}" rx="24" fill="${fill}"/>`
const egg = (x: number, y: number, fill: string) => `<ellipse cx="${x}" cy="${y}" rx="20" ry="24" fill="${fill}"/>`

/** What stands on each page; without a proposal there is none. */
export function pagesOf(sample: SampleCase, { brand, schools }: { brand: string; schools: string }): Part[][] {
  const { title, category, when, proposal } = sample
  if (!proposal) return []
  const { aim, steps, days, results, needs, lessons } = proposal
  const { deep, soft, cloth } = colorsOf(sample)
  const white = { color: WHITE }

  // The group is opened and closed by separate parts with the stall between them, so these must
  // stay together and in this order. Its scale is 504 / 400 = 1.26, which makes the stall 315
  // high, from 262 to 577, clear of the brand's name at 648. The clip is scaled along with it and
  // cuts off what the scene has above the frame.
  const cover: Part[] = [
    ground(deep),
    text(`${PARTNER.name} · 校园营销方案`, EDGE, 76, 22, white),
    text(title, EDGE, 154, 46, { ...white, weight: 600, lines: 2 }),
    '<clipPath id="front"><rect width="400" height="250" rx="20"/></clipPath>',
    `<g transform="translate(${EDGE} 262) scale(${ROOM / 400})" clip-path="url(#front)">`,
    ...stall(sample),
    '</g>',
    text(brand, EDGE, 648, 30, { ...white, weight: 600 }),
    text(schools, EDGE, 690, 23, { ...white, lines: 2 }),
    text(`${when} · ${category}`, EDGE, 752, 21, { color: soft }),
  ]
  const why: Part[] = [
    text(aim, EDGE, 214, 40, { weight: 600, lines: 5 }),
    box(500, 210, soft),
    ...[
      ['品牌', brand],
      ['学校', schools],
      ['时间', when],
    ].flatMap(([name, value], index) => [
      text(name!, EDGE + 32, 552 + index * 62, 22, { color: GREY }),
      text(value!, EDGE + 112, 552 + index * 62, 24, { weight: 600, width: ROOM - 140 }),
    ]),
  ]
  // Each line runs down to the next step and is drawn before the eggs, so that they cover both of
  // its ends. The last step leads nowhere and gives an empty string instead, which drawPage drops.
  // The first egg is gold with dark figures, the others are dark with white ones.
  const how: Part[] = steps.flatMap(([what, note], index) => {
    const y = 186 + index * 142
    return [
      index < steps.length - 1 ? `<rect x="${EDGE + 19}" y="${y}" width="2" height="142" fill="${soft}"/>` : '',
      egg(EDGE + 20, y, index ? deep : GOLD),
      text(index + 1, EDGE + 20, y + 8, 22, { color: index ? WHITE : INK, weight: 600, align: 'middle', width: 40 }),
      text(what, EDGE + 64, y + 9, 28, { weight: 600 }),
      text(note, EDGE + 64, y + 48, 22, { color: GREY, lines: 2 }),
    ]
  })
  // The best day sets the scale: its bar is 220 high, and a day with half as many gets 110. Days
  // that share the highest count are all highlighted.
  const most = Math.max(...days)
  // The box keeps 32 free on either side, and the days share the remaining 440: five days get 88
  // each, and the first bar is centered at 48 + 32 + 44 = 124.
  const step = (ROOM - 64) / days.length
  const outcome: Part[] = [
    ...results.flatMap(([figure, name], index) => [
      text(figure, EDGE + index * 172, 212, 42, { weight: 600, width: 168 }),
      text(name, EDGE + index * 172, 250, 21, { color: GREY, width: 160 }),
    ]),
    box(310, 400, soft),
    text('每天', EDGE + 32, 362, 22, { color: GREY }),
    ...days.flatMap((count, index) => {
      const [x, height] = [EDGE + 32 + (index + 0.5) * step, (220 * count) / most]
      return [
        `<rect x="${x - 18}" y="${650 - height}" width="36" height="${height}" rx="10" fill="${count === most ? deep : cloth}" opacity="${count === most ? 1 : 0.5}"/>`,
        text(count, x, 638 - height, 19, { align: 'middle', weight: count === most ? 600 : 400, width: step }),
        text(index + 1, x, 684, 18, { align: 'middle', color: GREY, width: step }),
      ]
    }),
  ]
  const list: Part[] = needs.flatMap(([thing, count], index) => {
    const y = 200 + index * 100
    return [
      index ? `<rect x="${EDGE}" y="${y - 58}" width="${ROOM}" height="1" fill="#E4E0D6"/>` : '',
      text(thing, EDGE, y, 27, { weight: 600, width: 290 }),
      text(count, WIDTH - EDGE, y, 25, { align: 'end', color: GREY, width: 200 }),
    ]
  })
  // Three lessons, at 190, 306 and 422, fit above the box that begins at 560; a fourth egg would
  // reach into it.
  const learnt: Part[] = [
    ...lessons.flatMap((lesson, index) => [
      egg(EDGE + 20, 190 + index * 116, GOLD),
      text(lesson, EDGE + 64, 199 + index * 116, 27, { weight: 600, lines: 2 }),
    ]),
    box(560, 150, deep),
    text('也想在校园里做一场？', EDGE + 32, 622, 28, { ...white, weight: 600 }),
    text(`${PARTNER.name} 帮你找学校、场地和人手`, EDGE + 32, 666, 21, { color: soft }),
  ]

  // The order of these keys is the order of the pages, and each key is the heading of its page.
  // The cover is page 1 and bears no number, so numbering starts at 2 and ends at 6.
  const inner = Object.entries({ 为什么做: why, 现场这样做: how, 结果: outcome, 要准备的: list, 下次会更好: learnt }).map(
    ([head, parts], index) => [
      ground(),
      text(head, EDGE, 102, 38, { weight: 600, color: deep }),
      ...parts,
      text(title, EDGE, 766, 17, { color: GREY, width: ROOM - 60 }),
      text(index + 2, WIDTH - EDGE, 766, 17, { color: GREY, align: 'end', width: 60 }),
    ],
  )
  return [cover, ...inner]
}

/**
 * Parts that were left out are empty strings in the lists of pagesOf; they are dropped here,
 * before anything is drawn.
 */
export const drawPage = (parts: Part[]): Promise<Buffer> => drawPicture(WIDTH, HEIGHT, parts.filter(Boolean), 'png', 2)
