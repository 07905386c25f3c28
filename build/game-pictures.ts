/** Draws the pictures by which members know the games: mascot icons, icons and covers of games, and the emoji of their texts. */
import { EMOJI_FILES } from '../src/utils/emoji/table'
import type { KnownGame } from '../src/game-kit/catalogue/registry'
import { MASCOT_ICONS, type MascotIcon } from '../src/game-kit/icons/names'
import { place, thing } from './artwork/drawing'
import { EMOJI_DRAWINGS } from './artwork/emoji'
import { arcana, signs } from './artwork/fortune-cards'
import { CATEGORY_PALETTES, COVER_THINGS, type Palette } from './artwork/game-covers'
import { mascotIcon } from './artwork/game-icons'
import { GAME_SCENES } from './artwork/game-scenes'
import { drawAll, drawing, type Picture } from './artwork/paint'
import { findGames } from './games'

type Entry = readonly [path: string, picture: () => Picture]

const alone = (art: string, size: number): Picture => ({
  ground: drawing(size, size, ''),
  items: [{ art, x: size / 2, y: size - 4, size: size - 8 }],
})

const turned = (name: string, angle: number) =>
  drawing(120, 120, `<g transform="rotate(${angle} 60 60)">${place(mascotIcon(name as MascotIcon), 10, 10, 100)}</g>`)

/** One height for all covers: what stands on them is then drawn once per game. */
const HEIGHT = 422

/** A calm field of colour with a large egg, on which the things of a game stand. */
function stage(
  width: number,
  height: number,
  [back, egg, floor]: Palette,
  middle: number,
  shadows: [x: number, y: number, width: number][],
): string {
  const radius = height * 0.42
  const specks = [
    [-1.5, -0.62, 5],
    [-1.16, 0.1, 3.4],
    [1.2, -0.7, 4.4],
    [1.52, 0.02, 3.2],
    [-0.72, -0.96, 3],
    [0.7, -1, 3.4],
  ]
  return `<path fill="${back}" d="M0 0H${width}V${height}H0Z"/>
    <path transform="translate(${middle - radius} ${height * 0.05}) scale(${radius / 50})" fill="${egg}" d="M50 0C76 0 100 40 100 70C100 99 78 120 50 120C22 120 0 99 0 70C0 40 24 0 50 0Z"/>
    <g fill="#fff" opacity=".75">${specks.map(([x, y, size]) => `<circle cx="${middle + x! * radius}" cy="${height * 0.5 + y! * radius}" r="${(size! * height) / 360}"/>`).join('')}</g>
    <path fill="${floor}" d="M0 ${height * 0.79}C${width * 0.3} ${height * 0.72} ${width * 0.7} ${height * 0.72} ${width} ${height * 0.79}V${height}H0Z"/>
    <g fill="#2B1A10" opacity=".16">${shadows.map(([x, y, size]) => `<ellipse cx="${x}" cy="${y}" rx="${size * 0.42}" ry="${size * 0.07}"/>`).join('')}</g>`
}

function cover([left, right, main]: string[], palette: Palette, width: number, middle = width / 2): Picture {
  const size = HEIGHT * 0.6
  const items = [
    { art: left!, x: middle - size * 0.82, y: HEIGHT * 0.92, size: size * 0.64 },
    { art: right!, x: middle + size * 0.82, y: HEIGHT * 0.93, size: size * 0.6 },
    { art: main!, x: middle, y: HEIGHT * 0.86, size },
  ]
  return {
    ground: drawing(
      width,
      HEIGHT,
      stage(
        width,
        HEIGHT,
        palette,
        middle,
        items.map(({ x, y, size }) => [x, y - size * 0.03, size]),
      ),
    ),
    items,
  }
}

function tile(icon: MascotIcon, palette: Palette): Picture {
  const ground = `<clipPath id="tile"><rect width="160" height="160" rx="40"/></clipPath><g clip-path="url(#tile)">${stage(160, 160, palette, 80, [[80, 132, 100]])}</g>`
  return { ground: drawing(160, 160, ground), items: [{ art: mascotIcon(icon), x: 80, y: 134, size: 104 }] }
}

const drawn = new Map<string, number>()
function picturesOf({ code, icon, category }: KnownGame): Entry[] {
  const turn = drawn.get(category) ?? 0
  drawn.set(category, turn + 1)
  const palettes = CATEGORY_PALETTES[category]
  const palette = palettes[turn % palettes.length]!
  const [left = 'star', right = 'coin'] = COVER_THINGS[code]?.split(' ') ?? []
  const things = [turned(left, -10), turned(right, 10), mascotIcon(icon)]
  const scene = GAME_SCENES[code]
  return [
    [`cover-list/game_cover_${code}.jpg`, () => scene?.(562, HEIGHT, 0) ?? cover(things, palette, 562)],
    [`cover16x9/game_cover_${code}.jpg`, () => scene?.(750, HEIGHT, 0) ?? cover(things, palette, 750)],
    // Pages write the game's name on the left of this one.
    [`top16x9/game_top_${code}.jpg`, () => scene?.(750, HEIGHT, 250) ?? cover(things, palette, 750, 500)],
    [`game-icons/game_icon_${code}.png`, () => tile(icon, palette)],
  ]
}

await drawAll('server/static/images/game', 'games', [
  ...MASCOT_ICONS.map((name): Entry => [`icons/game_icon_${name}.png`, () => alone(mascotIcon(name), 160)]),
  ...(await findGames()).flatMap(picturesOf),
])
await drawAll(
  'server/static/uploads/emojis/pembrik/240',
  'emoji',
  EMOJI_FILES.map(({ file }, index): Entry => [file, () => alone(thing(EMOJI_DRAWINGS[index]!), 240)]),
)
await drawAll('server/static/uploads/tarot_major_tg', 'tarot', arcana)
await drawAll('server/static/uploads/fortune_cards', 'signs', signs)
