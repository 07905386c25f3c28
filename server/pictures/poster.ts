/** The sheet of posters that invite: a coloured ground, what waits here, the duck, and an egg with room for more. */
import { GOLDEN, POSTER_GROUNDS, POSTER_WORDS } from '@/subjects/members/invite/posters'
import { pictureFile } from '../site'
import { drawPicture, type Part, type Words } from './draw'

const [WIDTH, HEIGHT] = [750, 1125]
const [INK, WHITE, GREY] = ['#171717', '#FFFFFF', '#525252']

export interface Poster {
  /** The place of its ground, from 1. */
  template: number
  isEnglish?: boolean
  /** At the top, in the colour that can be read there. */
  head?: (color: string) => Part[]
  /** In the egg, which is white from 480 on. */
  inside: Part[]
}

const linesOf = (words: string, y: number, size: number, more: Pick<Words, 'color' | 'weight'>): Part[] =>
  words.split('\n').map((line, index) => ({ words: line, x: 60, y: y + index * size * 1.24, size, ...more }))

/** One line in the egg. */
export const centred = (words: string, y: number, size: number, weight = 400): Words => ({
  words,
  x: WIDTH / 2,
  y,
  size,
  weight,
  align: 'middle',
  color: weight > 400 ? INK : GREY,
})

export function drawPoster({ template, isEnglish = false, head, inside }: Poster, type?: 'png' | 'jpeg'): Promise<Buffer> {
  const [top, below] = POSTER_GROUNDS[template - 1]!
  const color = template === GOLDEN ? INK : WHITE
  const say = (name: keyof typeof POSTER_WORDS) => POSTER_WORDS[name][isEnglish ? 1 : 0]!
  const parts: Part[] = [
    `<linearGradient id="ground" x2="0" y2="1"><stop stop-color="${top}"/><stop offset=".6" stop-color="${below}"/><stop offset=".6" stop-color="${WHITE}"/></linearGradient>`,
    `<path d="M0 0H${WIDTH}V${HEIGHT}H0Z" fill="url(#ground)"/>`,
    ...(head?.(color) ?? []),
    ...linesOf(say('inviteEarn'), 230, isEnglish ? 50 : 76, { color, weight: 600 }),
    ...linesOf(say('subSlogan'), 380, 32, { color }),
    { picture: pictureFile('/static/images/pembrik/duck_wave.png'), x: 318, y: 244, width: 350, height: 350 },
    `<ellipse cx="375" cy="934" rx="330" ry="460" fill="${WHITE}"/>`,
    ...inside,
    centred('Pembrik', 1080, 26, 600),
  ]
  return drawPicture(WIDTH, HEIGHT, parts, type, 1.5)
}
