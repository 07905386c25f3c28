/** Pictures put together from things and ducks that stand on a drawn ground. */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { icons as glyphs } from '@iconify-json/ph'
import sharp from 'sharp'
import { thing, XMLNS } from './drawing'

/** Wall and table of the still lifes; the same colours as in the app's tokens. */
export const GROUNDS = {
  sand: ['#F6ECDA', '#EDDDC2'],
  pond: ['#E0EEE9', '#CDE2DA'],
  sky: ['#E4ECF4', '#D2DFEC'],
  clay: ['#F7E6DD', '#EFD5C7'],
  plum: ['#EEE8F2', '#E0D6E8'],
  moss: ['#EAEFDC', '#DBE3C5'],
} as const
export type Ground = keyof typeof GROUNDS

/** `art` is a drawing, or names a duck, a thing of our own, or a picture of the emoji set; `x` is its middle, `y` its foot. */
export interface Item {
  art: string
  x: number
  y: number
  size: number
}
export interface Picture {
  ground: string
  items?: Item[]
}

const HERE = 'build/artwork'
const own = new Map(
  ['mascots', 'things'].flatMap((folder) =>
    readdirSync(join(HERE, folder)).map((file) => [file.replace('.svg', ''), readFileSync(join(HERE, folder, file), 'utf8')] as const),
  ),
)

/** An icon of the app's set as part of a drawing. */
export function glyph(name: string, x: number, y: number, size: number, color: string): string {
  const icon = glyphs.icons[name]
  if (!icon) throw new Error(`The icon set has no '${name}'`)
  return `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 256 256" color="${color}">${icon.body}</svg>`
}

export const drawing = (width: number, height: number, content: string, viewBox = `0 0 ${width} ${height}`) =>
  `<svg ${XMLNS} width="${width}" height="${height}" viewBox="${viewBox}" preserveAspectRatio="xMidYMid slice">${content}</svg>`

export const shadow = (x: number, y: number, width: number) =>
  `<radialGradient id="s${x}"><stop stop-color="#3C2814" stop-opacity=".28"/><stop offset="1" stop-color="#3C2814" stop-opacity="0"/></radialGradient><ellipse cx="${x}" cy="${y}" rx="${width / 2}" ry="${width / 12}" fill="url(#s${x})"/>`

const stamps = new Map<string, Promise<Buffer>>()
/** Each thing is drawn alone: the soft lights of two things in one drawing leave ghosts on each other. And only once, however many pictures show it. */
function stamp(art: string, size: number): Promise<Buffer> {
  const key = `${size} ${art}`
  if (!stamps.has(key)) {
    const svg = (art.startsWith('<svg') ? art : (own.get(art) ?? thing(art))).replace(/<svg[^>]*>/, (tag) =>
      tag.replace(/ (width|height)="[^"]*"/g, '').replace('<svg', `<svg width="${size}" height="${size}"`),
    )
    stamps.set(key, sharp(Buffer.from(svg)).resize(size, size, { fit: 'contain', background: '#0000' }).png().toBuffer())
  }
  return stamps.get(key)!
}

async function paint({ ground, items = [] }: Picture) {
  const things = await Promise.all(
    items.map(async ({ art, x, y, size }) => ({
      input: await stamp(art, Math.round(size)),
      left: Math.round(x - size / 2),
      top: Math.round(y - size),
    })),
  )
  return sharp(Buffer.from(ground)).composite(things)
}

/** Writes the pictures that are missing. When anything in this folder has changed, all of them are drawn anew. */
export async function drawAll(folder: string, name: string, pictures: (readonly [path: string, picture: () => Picture])[]): Promise<void> {
  const hash = createHash('md5')
  for (const file of readdirSync(HERE, { recursive: true, encoding: 'utf8' })
    .filter((path) => /\.(ts|svg)$/.test(path))
    .sort())
    hash.update(readFileSync(join(HERE, file)))
  const version = hash.digest('hex')
  const mark = join(folder, `.${name}`)
  const isCurrent = existsSync(mark) && readFileSync(mark, 'utf8') === version
  const wanted = pictures.filter(([path]) => !isCurrent || !existsSync(join(folder, path)))
  rmSync(mark, { force: true })
  await Promise.all(
    wanted.map(async ([path, picture]) => {
      const file = join(folder, path)
      mkdirSync(dirname(file), { recursive: true })
      const image = await paint(picture())
      const formats = {
        jpg: () => image.jpeg({ quality: 82 }),
        webp: () => image.webp({ quality: 84 }),
        png: () => image.png({ palette: true, colours: 256, effort: 2 }),
      }
      const format = path.split('.').at(-1) as keyof typeof formats
      await formats[format]().toFile(file)
      // Made from the dots of a picture with few colours, the lighter copy would be as heavy as that.
      if (format === 'png') await image.webp({ quality: 74, preset: 'picture' }).toFile(`${file}.webp`)
    }),
  )
  writeFileSync(mark, version)
  console.log(`Pictures, ${name}: ${wanted.length} drawn, ${pictures.length} in all`)
}
