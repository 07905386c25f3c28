/** The year as an upright picture to share: 600 wide and 1066 high. Places are the left ends of the lines that letters stand on. */
import type { AnnualReport } from '@/api/modules/footprint'
import { numberOf } from '@/utils/fields'
import { sayCity, textsOf } from '@/utils/i18n'
import { factsOf } from './report'

/**
 * The background, the preview and the saved file follow these, but the places in `drawPicture` are
 * fixed numbers and don't move along.
 */
export const PICTURE = { width: 600, height: 1066 }
/** Of the saved file, for each unit of the drawing. */
export const SCALE = 2
/**
 * A whole font value, because the browser is asked to load it before drawing. Its family must be
 * the one `write` names, or the letters may be drawn in another font.
 */
export const FIGURES = 'bold 40px "Pembrik Num"'

type Context = Pick<CanvasRenderingContext2D, 'fillRect' | 'beginPath' | 'moveTo' | 'arc' | 'arcTo' | 'closePath' | 'fill' | 'fillText'> & {
  fillStyle: unknown
  font: string
  textAlign: string
  measureText: (text: string) => { width: number }
}
interface Words {
  size: number
  colour: string
  bold?: boolean
  align?: 'left' | 'right'
  /** What doesn't fit ends in "…". */
  within?: number
}

const say = textsOf('annualPicture')
const sayOfYear = textsOf('annualPage')
const LIGHT = '#FFF3D1'

/**
 * Takes letters off the end until the rest fits together with its "…". One letter stays even if
 * that is too wide.
 */
export function fitText(text: string, fits: (text: string) => boolean): string {
  if (fits(text)) return text
  // Spreading splits by code point, so a character made of two units isn't cut in half.
  const letters = [...text]
  while (letters.length > 1 && !fits(`${letters.join('')}…`)) letters.pop()
  return `${letters.join('')}…`
}

/**
 * Paints from back to front, in units of `PICTURE`; the caller has to scale the context first.
 */
export function drawPicture(context: Context, year: number, report: AnnualReport): void {
  const disc = (x: number, y: number, radius: number, colour: string) => {
    context.fillStyle = colour
    context.beginPath()
    context.arc(x, y, radius, 0, 2 * Math.PI)
    context.fill()
  }
  const write = (text: string, x: number, y: number, { size, colour, bold, align = 'left', within }: Words) => {
    // Set before the text is fitted, since `measureText` measures in the current font.
    context.font = `${bold ? 'bold ' : ''}${size}px "Pembrik Num", "PingFang SC", "Noto Sans SC", sans-serif`
    context.fillStyle = colour
    context.textAlign = align
    context.fillText(within ? fitText(text, (part) => context.measureText(part).width <= within) : text, x, y)
  }

  context.fillStyle = '#14100B'
  context.fillRect(0, 0, PICTURE.width, PICTURE.height)
  disc(120, 120, 260, 'rgba(233,185,73,0.16)')
  disc(520, 900, 240, 'rgba(138,106,18,0.18)')
  write(String(year), 56, 210, { size: 112, colour: LIGHT, bold: true })
  write(say('heading'), 60, 258, { size: 26, colour: '#C9B98E' })
  write(report.title_name ?? '', 56, 400, { size: 54, colour: '#E9B949', bold: true, within: 480 })
  write(report.title_slogan ?? '', 56, 446, { size: 24, colour: '#C9B98E', within: 480 })

  // A missing count shows a dash, a missing distance 0.0.
  const tiles = [
    [String(report.cities ?? '–'), 'cities'],
    [numberOf(report.km_walk).toFixed(1), 'km'],
    [String(report.checkins ?? '–'), 'checkins'],
  ] as const
  tiles.forEach(([value, unit], index) => {
    // Tiles begin at 56, 224 and 392. Each is 148 wide, which leaves gaps of 20.
    const x = 56 + 168 * index
    context.fillStyle = 'rgba(255,243,209,0.08)'
    context.beginPath()
    // Starts 18 past the top left corner, where the last of the four arcs ends, so the outline
    // closes without a notch.
    context.moveTo(x + 18, 500)
    for (const [cornerX, cornerY, nextX, nextY] of [
      [x + 148, 500, x + 148, 618],
      [x + 148, 618, x, 618],
      [x, 618, x, 500],
      [x, 500, x + 148, 500],
    ] as const)
      context.arcTo(cornerX, cornerY, nextX, nextY, 18)
    context.closePath()
    context.fill()
    write(value, x + 22, 560, { size: 40, colour: LIGHT, bold: true })
    write(sayOfYear(unit), x + 22, 592, { size: 20, colour: '#A89873' })
  })

  // The city stamps need the room.
  const stamps = (report.data?.cities ?? []).slice(0, 4)
  write(sayOfYear('thisYear'), 56, 690, { size: 22, colour: '#B8AE9C' })
  factsOf(report).forEach(({ label, value }, index) => {
    // Five facts end at 858 with stamps, above their heading at 896, and at 898 without.
    const y = 730 + (stamps.length ? 32 : 42) * index
    write(label, 56, y, { size: 23, colour: '#8A8071' })
    write(value, 544, y, { size: 23, colour: LIGHT, align: 'right' })
  })
  if (stamps.length) write(sayOfYear('stamps'), 56, 896, { size: 22, colour: '#B8AE9C' })
  stamps.forEach(({ city, zones_visited: visited = 0, zones_total: total }, index) => {
    // Two columns and two rows: the fourth city stands at 316, 954.
    const [x, y] = [index % 2 ? 316 : 56, index < 2 ? 926 : 954]
    const count = total ? sayOfYear('stamp', { visited, total }) : ''
    // The count goes first, because the city gets what it leaves of 216. The width below is
    // measured before `write` changes the font, so still in the count's own size.
    write(count, x + 228, y, { size: 20, colour: '#9A8F7B', align: 'right' })
    write(sayCity(city), x, y, { size: 22, colour: LIGHT, within: 216 - context.measureText(count).width })
  })

  context.fillStyle = '#3A3226'
  // Reaches from 970 to the lower edge at 1066, so its height depends on that of the picture.
  context.fillRect(0, 970, PICTURE.width, 96)
  write(say('footer'), 56, 1012, { size: 24, colour: '#E9B949' })
  write(say('footerNote'), 56, 1040, { size: 19, colour: '#8A8071', within: 488 })
}
