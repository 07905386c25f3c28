/**
 * Draws the pictures of the local server's first data, so that no page stands empty: things on a table before a wall,
 * shop signs, faces and covers. What exists already is not drawn again; delete server/static/images to start over.
 */
import { existsSync, mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { icons as emoji } from '@iconify-json/fluent-emoji'
import { icons as glyphs } from '@iconify-json/ph'
import sharp from 'sharp'
import { brands, covers, faces, products, scenes, type Ground } from './artwork/sample-pictures'

const FOLDER = 'server/static/images'

/** Wall and table of the still lifes; the same colours as in the app's tokens. */
const GROUNDS: Record<Ground, [wall: string, table: string]> = {
  sand: ['#F6ECDA', '#EDDDC2'],
  pond: ['#E0EEE9', '#CDE2DA'],
  sky: ['#E4ECF4', '#D2DFEC'],
  clay: ['#F7E6DD', '#EFD5C7'],
  plum: ['#EEE8F2', '#E0D6E8'],
  moss: ['#EAEFDC', '#DBE3C5'],
}

let drawn = 0
function thing(name: string, x: number, y: number, size: number): string {
  const icon = emoji.icons[name]
  if (!icon)
    throw new Error(`The emoji set has no '${name}'`)
  const side = icon.height ?? emoji.height ?? 32
  // Two things in one picture may call their gradients alike.
  const prefix = `p${drawn++}-`
  const body = icon.body.replace(/\bid="/g, `id="${prefix}`).replace(/url\(#/g, `url(#${prefix}`).replace(/href="#/g, `href="#${prefix}`)
  return `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 ${side} ${side}">${body}</svg>`
}

const shadow = (x: number, y: number, width: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${width / 2}" ry="${width / 12}" fill="url(#shade)"/>`

function still(width: number, height: number, ground: Ground, [main, ...sides]: string[]): string {
  const [wall, table] = GROUNDS[ground]
  const size = Math.min(width, height) * 0.56
  const floor = height * 0.86
  const middle = width / 2
  const places = [
    { x: middle + size * 0.36, size: size * 0.46, y: floor + height * 0.05 },
    { x: middle - size * 0.78, size: size * 0.4, y: floor - height * 0.02 },
    { x: middle + size * 0.9, size: size * 0.34, y: floor - height * 0.03 },
  ]
  const [front, ...back] = sides.map((name, index) => {
    const place = places[index]!
    return shadow(place.x + place.size / 2, place.y - place.size * 0.04, place.size * 1.05) + thing(name, place.x, place.y - place.size, place.size)
  })
  return `<defs><radialGradient id="shade"><stop stop-color="#3C2814" stop-opacity=".3"/><stop offset="1" stop-color="#3C2814" stop-opacity="0"/></radialGradient></defs>
    <path fill="${wall}" d="M0 0H${width}V${height}H0Z"/><path fill="${table}" d="M0 ${height * 0.66}H${width}V${height}H0Z"/>
    ${back.join('')}${shadow(middle, floor - size * 0.03, size * 1.1)}${thing(main!, middle - size / 2, floor - size, size)}${front ?? ''}`
}

/** Out of doors: a sky with a sun, two hills, and what stands there. */
function scene([sky, hill, near]: string[], things: string[]): string {
  return `<defs><radialGradient id="shade"><stop stop-color="#3C2814" stop-opacity=".3"/><stop offset="1" stop-color="#3C2814" stop-opacity="0"/></radialGradient></defs>
    <path fill="${sky}" d="M0 0H750V420H0Z"/><circle cx="620" cy="84" r="40" fill="#FFF6DD"/>
    <path fill="${hill}" d="M0 250C120 180 260 190 380 236S640 270 750 196V420H0Z"/><path fill="${near}" d="M0 326C170 280 330 300 480 322S690 330 750 306V420H0Z"/>
    ${things.map((name, index) => {
      const size = index ? 118 : 196
      const x = [250, 92, 520][index]!
      const y = [370, 344, 356][index]!
      return shadow(x + size / 2, y - 4, size) + thing(name, x, y - size, size)
    }).join('')}`
}

function sign(ground: Ground, glyph: string): string {
  const icon = glyphs.icons[glyph]
  if (!icon)
    throw new Error(`The icon set has no '${glyph}'`)
  const [, table] = GROUNDS[ground]
  return `<path fill="${table}" d="M0 0H256V256H0Z"/><svg x="62" y="62" width="132" height="132" viewBox="0 0 256 256" color="#1C1916">${icon.body}</svg>`
}

const HAIR = {
  long: ['M24 74C16 40 26 14 50 14C74 14 84 40 76 74Z', 'M24 74C16 40 26 14 50 14C74 14 84 40 76 74C72 70 72 48 68 38C56 40 42 38 36 32C30 44 30 64 24 74Z'],
  short: ['', 'M26 46C20 26 34 12 48 16C58 10 80 18 74 46C70 40 70 36 66 32C54 36 40 34 34 30C30 36 30 40 26 46Z'],
  bun: ['M50 2A12 12 0 1 1 50 26A12 12 0 1 1 50 2Z', 'M27 50C20 26 34 15 50 15C66 15 80 26 73 50C71 40 68 34 62 30C54 34 46 34 38 30C32 34 29 40 27 50Z'],
  bob: ['M25 60C18 34 28 14 50 14C72 14 82 34 75 60C74 66 26 66 25 60Z', 'M27 44C24 28 34 17 50 17C66 17 76 28 73 44L70 38H30Z'],
  ears: ['M26 36L24 8L44 22Z M74 36L76 8L56 22Z', 'M28 40C28 24 38 18 50 18C62 18 72 24 72 40C66 30 34 30 28 40Z'],
}

function face({ ground, hair, cut, skin, shirt, glasses }: (typeof faces)[number]): string {
  const [behind, before] = HAIR[cut]
  return `<g transform="scale(2.56)"><path fill="${ground}" d="M0 0H100V100H0Z"/><path d="${behind}" fill="${hair}"/>
    <path d="M14 104C14 82 32 74 50 74C68 74 86 82 86 104Z" fill="${shirt}"/><path d="M42 62h16v14c0 8 -16 8 -16 0z" fill="${skin}"/>
    <ellipse cx="50" cy="47" rx="22" ry="24" fill="${skin}"/><path d="${before}" fill="${hair}"/>
    <circle cx="42" cy="49" r="2.6" fill="#3B2A22"/><circle cx="58" cy="49" r="2.6" fill="#3B2A22"/>
    <circle cx="36" cy="55" r="3.4" fill="#F08A6A" opacity=".4"/><circle cx="64" cy="55" r="3.4" fill="#F08A6A" opacity=".4"/>
    ${glasses ? '<g fill="none" stroke="#3B2A22" stroke-width="1.8"><circle cx="42" cy="49" r="6.4"/><circle cx="58" cy="49" r="6.4"/><path d="M48.4 49h3.2"/></g>' : ''}
    <path d="M44 58q6 5 12 0" fill="none" stroke="#3B2A22" stroke-width="2.4" stroke-linecap="round"/></g>`
}

type Picture = [path: string, width: number, height: number, content: () => string]

const pictures: Picture[] = [
  ...Object.entries(products).map(([name, [ground, ...things]]): Picture => [`products/${name}`, 600, 600, () => still(600, 600, ground, things)]),
  ...Object.entries(covers).map(([name, [ground, ...things]]): Picture => [`covers/${name}`, 750, 420, () => still(750, 420, ground, things)]),
  ...Object.entries(scenes).map(([name, [colors, things]]): Picture => [`scenes/${name}`, 750, 420, () => scene(colors, things)]),
  ...Object.entries(brands).map(([name, [ground, glyph]]): Picture => [`brands/${name}`, 256, 256, () => sign(ground, glyph)]),
  ...faces.map((look, index): Picture => [`avatars/avatar-${String(index + 1).padStart(2, '0')}`, 256, 256, () => face(look)]),
]

const wanted = pictures.filter(([path]) => !existsSync(`${FOLDER}/${path}.png`))
await Promise.all(wanted.map(async ([path, width, height, content]) => {
  mkdirSync(dirname(`${FOLDER}/${path}`), { recursive: true })
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content()}</svg>`
  await sharp(Buffer.from(svg)).png({ palette: true, colours: 128, effort: 2 }).toFile(`${FOLDER}/${path}.png`)
}))
console.log(`Sample pictures: ${wanted.length} drawn, ${pictures.length} in all`)
