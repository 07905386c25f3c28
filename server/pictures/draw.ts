/**
 * Pictures with words, such as posters, covers and cards. What is named first lies lowest:
 *
 *   drawPicture(600, 800, [
 *     '<rect width="600" height="800" fill="#F9BE2B"/>',
 *     { picture: photo, x: 40, y: 40, width: 520, height: 360, radius: 28 },
 *     { words: post.title, x: 40, y: 480, size: 44, color: '#171717', weight: 600, width: 520, lines: 2 },
 *   ])
 */
import { inTurn, measure, withFont } from './font'

export interface Words {
  words: string
  /** Where the first line begins, has its middle or ends, as `align` says, and what its letters stand on. */
  x: number
  y: number
  size: number
  color: string
  /** 400 or 600, as everywhere. */
  weight?: number
  align?: 'start' | 'middle' | 'end'
  /** What is wider goes on in the next line, and ends in "…" after the last one that is allowed. */
  width?: number
  lines?: number
}

export interface Placed {
  /** Its file, or what the file holds. It fills its place, and loses what stands out. */
  picture: string | Buffer
  x: number
  y: number
  width: number
  height: number
  radius?: number
}

/** A shape is written as SVG. */
export type Part = string | Words | Placed

const LINE_HEIGHT = 1.4
/** Signs that take no room of their own, and emoji, which the font doesn't know. */
const UNDRAWN = /\p{Extended_Pictographic}\uFE0F|[\p{Emoji_Presentation}\p{Emoji_Modifier}\p{Cc}\p{Cf}\p{Cs}\uFE0F\u20E3\uFFFE\uFFFF]/gu
/** Chinese lines end anywhere, but never before a comma or after an opening mark; words of letters stay whole. */
const PIECES = / +|[“‘（《「『【]*(?:[!-~¡-ɏ]+|.)[，。、；：？！”’）》」』】…]*/gu

const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** What the font can show of a text. */
export const drawable = (words: string) => words.replace(/\s/g, ' ').replace(UNDRAWN, '').replace(/ +/g, ' ').trim()

export async function linesOf({ words, size, weight = 400, width = Infinity, lines: most = 1 }: Omit<Words, 'x' | 'y' | 'color'>) {
  const text = drawable(words)
  if (width === Infinity) return [text]
  const widthOf = await measure(`${text}…`, weight)
  const room = width / size
  const fits = (line: string) => [...line.trimEnd()].reduce((sum, character) => sum + widthOf(character), 0) <= room

  const lines = ['']
  const add = (piece: string) => {
    const line = lines.at(-1)! + piece
    if (fits(line)) lines[lines.length - 1] = line
    else if (!fits(piece) && [...piece].length > 1) for (const character of piece) add(character)
    else if (piece.trim()) lines.push(piece)
  }
  for (const piece of text.match(PIECES) ?? []) add(piece)

  const shown = lines.filter(Boolean).map((line) => line.trim())
  if (shown.length <= most) return shown
  const last = [...shown[most - 1]!]
  while (last.length > 1 && !fits(`${last.join('')}…`)) last.pop()
  return [...shown.slice(0, most - 1), `${last.join('').trimEnd()}…`]
}

async function drawn(part: Part, index: number): Promise<string> {
  if (typeof part === 'string') return part
  if ('words' in part) {
    const { x, y, size, color, weight = 400, align = 'start' } = part
    const lines = (await linesOf(part)).map((line, i) => `<tspan x="${x}" y="${y + i * size * LINE_HEIGHT}">${escaped(line)}</tspan>`)
    return `<text font-size="${size}" font-weight="${weight}" fill="${color}" text-anchor="${align}">${lines.join('')}</text>`
  }
  const { picture, x, y, width, height, radius = 0 } = part
  const sharp = await withFont()
  // Sharp on the screens of today, which have two points and more for each of ours.
  const content = await sharp(picture)
    .rotate()
    .resize(Math.round(width * 2), Math.round(height * 2))
    .png()
    .toBuffer()
  const place = `x="${x}" y="${y}" width="${width}" height="${height}"`
  return `<clipPath id="place${index}"><rect ${place} rx="${radius}"/></clipPath><image ${place} clip-path="url(#place${index})" href="data:image/png;base64,${content.toString('base64')}"/>`
}

/** `scale` gives it more points than it has units. */
export async function drawPicture(width: number, height: number, parts: Part[], type: 'png' | 'jpeg' = 'png', scale = 1): Promise<Buffer> {
  const sharp = await withFont()
  const content = await Promise.all(parts.map(drawn))
  // Whole points: half a row at the edge would be half black.
  const size = `width="${Math.round(width * scale)}" height="${Math.round(height * scale)}" preserveAspectRatio="none"`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size} viewBox="0 0 ${width} ${height}">${content.join('')}</svg>`
  return inTurn(() => sharp(Buffer.from(svg), { unlimited: true }).toFormat(type, { quality: 88 }).toBuffer())
}
