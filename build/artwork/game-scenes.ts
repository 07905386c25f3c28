/** Covers that show a game as it is played, where that says more than three things on a ground. */
import { readFileSync } from 'node:fs'
import { place } from './drawing'
import { mascotIcon } from './game-icons'
import { drawing, type Item, type Picture } from './paint'

/** `left` is where the scene may begin: words stand before it. */
export type Scene = (width: number, height: number, left: number) => Picture

const TILT = -6
const PITCH = 112

/** Two tigers joined round the corner, on a table full of other tiles. '' is a free place. */
const LINKED = `
  rainbow zodiac_tiger* - - - - - -
  crown rocket fire zodiac_rabbit - zodiac_tiger* balloon gem
  house zodiac_pig earth lantern - rainbow zodiac_monkey star
  fire zodiac_rabbit crown balloon zodiac_pig rocket earth clover
  star lantern gem zodiac_monkey house fire rainbow crown
  earth balloon clover rocket star zodiac_rabbit lantern house`
  .trim()
  .split('\n')
  .map((row) => row.trim().split(' '))

const tile = (x: number, y: number, isLit: boolean) =>
  `<g transform="translate(${x} ${y})">${isLit ? '<rect x="-6" y="-6" width="116" height="116" rx="32" fill="#F5A623"/>' : ''}
    <rect width="104" height="104" rx="26" fill="${isLit ? '#F2BD55' : '#E6DCCB'}"/><rect width="104" height="96" rx="26" fill="${isLit ? '#FFE9B8' : '#fff'}"/></g>`

const linkGame: Scene = (width, height, left) => {
  const scale = (width - left) / 640
  // The board turns about the middle of the line.
  const [originX, originY] = [left - 52 * scale, 0.16 * height]
  const [middleX, middleY] = [366, 227]
  const angle = (TILT * Math.PI) / 180
  const items: Item[] = []
  const tiles = LINKED.flatMap((row, y) =>
    row.map((name, x) => {
      if (name === '-' || (left && !x)) return ''
      const isLit = name.endsWith('*')
      const icon = mascotIcon(name.replace('*', '') as Parameters<typeof mascotIcon>[0])
      const [dx, dy] = [56 + x * PITCH - middleX, 52 + y * PITCH - middleY]
      const size = 94 * scale
      items.push({
        art: drawing(120, 120, `<g transform="rotate(${TILT} 60 60)">${place(icon, 10, 10, 100)}</g>`),
        x: originX + (middleX + dx * Math.cos(angle) - dy * Math.sin(angle)) * scale,
        y: originY + (middleY + dx * Math.sin(angle) + dy * Math.cos(angle)) * scale + size / 2,
        size,
      })
      return tile(4 + x * PITCH, 4 + y * PITCH, isLit)
    }),
  )
  const way = '<path d="M168 56H504V168H616"'
  const ground = `<rect width="${width}" height="${height}" fill="#2C7A6D"/>
    <g transform="translate(${originX} ${originY}) scale(${scale}) rotate(${TILT} ${middleX} ${middleY})">
      <g fill="none" stroke-linecap="round" stroke-linejoin="round">${way} stroke="#fff" stroke-width="25"/>${way} stroke="#F5A623" stroke-width="15"/></g>${tiles.join('')}</g>`
  // What lies beyond the edge would stop the painter.
  const isInside = ({ x, y, size }: Item) => x > -size / 2 && x < width + size / 2 && y > 0 && y < height + size
  return { ground: drawing(width, height, ground), items: items.filter(isInside) }
}

/** A scene drawn by hand, with what matters in its right half. */
const drawn =
  (name: string): Scene =>
  (width, height) => {
    const [, viewBox, content] = /viewBox="([^"]+)">([^]*)<\/svg>/.exec(readFileSync(`build/artwork/scenes/${name}.svg`, 'utf8'))!
    return { ground: drawing(width, height, content!, viewBox) }
  }

export const GAME_SCENES: Record<string, Scene> = { link_game: linkGame, duck_dash: drawn('duck_dash') }
