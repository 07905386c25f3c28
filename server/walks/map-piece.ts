/**
 * A piece of map around one place, without words: the waters, hills and large streets that the app's map draws too. The blocks
 * between them are only a sketch, but the same one from whichever place one looks at them.
 */
import { CITY_GROUNDS } from '@/subjects/map/city-grounds'
import { pointsOf, smooth, type Point } from '@/subjects/map/curves'
import type { Thing } from '@/utils/thing-pictures'
import { drawPicture, type Part } from '../pictures/draw'
import { pictureFile } from '../site'

const LIGHT = {
  land: '#E3ECDD',
  water: '#BBDDE2',
  bank: '#A6CFD6',
  park: '#D0DFC6',
  tree: '#A9C99A',
  block: '#F4F1E6',
  road: '#FFFFFF',
}
/**
 * The type makes the compiler ask for the same colour names as in LIGHT, so `mapPiece` can swap
 * one table for the other.
 */
const DARK: typeof LIGHT = {
  land: '#262C27',
  water: '#203A43',
  bank: '#2C4B55',
  park: '#2E3A2E',
  tree: '#3F5440',
  block: '#34342D',
  road: '#4A5249',
}

/**
 * Metres in one degree of latitude. A degree of longitude gets narrower away from the equator, so
 * `mapPiece` works out its width separately.
 */
const DEGREE_M = 111_320
/** Farther away nothing of a city can be seen. */
const NEAR = 0.6
/**
 * Metres of the world, not pixels. `block` moves each border by up to 50 m east and 40 m north, so
 * a block is between 100 and 200 m wide and between 85 and 165 m high.
 */
const [BLOCK_WIDTH, BLOCK_HEIGHT] = [150, 125]
/**
 * Metres left free on each side of a block, so two neighbours stand 18 m apart.
 */
const STREET = 9

/** Always the same number from 0 to 1 for the same two. */
function chance(one: number, other: number): number {
  // The large factor leaves digits after the point that look random, though they depend on the
  // arguments alone. Their order matters: `chance(2, 5)` and `chance(5, 2)` are different draws.
  // Taking the floor keeps negative values in range too, as -3.2 becomes 0.8.
  const value = Math.sin(one * 127.1 + other * 311.7) * 43_758.5453
  return value - Math.floor(value)
}

interface View {
  width: number
  height: number
  /** How much of the world the width shows. */
  metres: number
  isDark: boolean
}

export function mapPiece({ latitude, longitude }: { latitude: number; longitude: number }, view: View): string {
  const { width, height, metres, isDark } = view
  const colours = isDark ? DARK : LIGHT
  // Pixels for each metre, for both directions: 344 pixels over 900 m give about 0.38.
  const scale = width / metres
  // One measure for a whole city, or its blocks would shift from place to place.
  const degreeWidth = DEGREE_M * Math.cos((Math.round(latitude) * Math.PI) / 180)
  // Metres from the equator and the zero meridian, not from the picture. That gives each block a
  // fixed column and row, whichever place stands in the middle.
  const [east, north] = [longitude * degreeWidth, latitude * DEGREE_M]
  const xOf = (metresEast: number) => (width / 2 + (metresEast - east) * scale).toFixed(1)
  // North is up but y grows downwards, hence the minus.
  const yOf = (metresNorth: number) => (height / 2 - (metresNorth - north) * scale).toFixed(1)
  // Points come as latitude and longitude, while a path wants x before y. The path stays open
  // here; `area` closes it with Z.
  const path = (points: Point[]) => `M${points.map(([lat, lng]) => `${xOf(lng * degreeWidth)} ${yOf(lat * DEGREE_M)}`).join('L')}`
  const area = (edge: string, fill: string, rim = 'none') =>
    `<path d="${path(smooth(pointsOf(edge), true))}Z" fill="${fill}" stroke="${rim}" stroke-width="${10 * scale}"/>`
  const line = (course: string, colour: string, wide: number) =>
    `<path d="${path(smooth(pointsOf(course)))}" fill="none" stroke="${colour}" stroke-width="${(wide * scale).toFixed(1)}" stroke-linecap="round"/>`

  const block = (column: number, row: number): string => {
    // The right border uses the formula of the next column's left border, so neighbours agree on
    // it. It depends on the column alone and therefore runs straight through all rows; `foot` and
    // `top` do the same for rows.
    const from = column * BLOCK_WIDTH + 50 * chance(column, 1)
    const to = (column + 1) * BLOCK_WIDTH + 50 * chance(column + 1, 1)
    const foot = row * BLOCK_HEIGHT + 40 * chance(2, row)
    const top = (row + 1) * BLOCK_HEIGHT + 40 * chance(2, row + 1)
    const isPark = chance(column, row) < 0.1
    const part = (left: number, right: number) =>
      `<path d="M${xOf(left + STREET)} ${yOf(top - STREET)}H${xOf(right - STREET)}V${yOf(foot + STREET)}H${xOf(left + STREET)}Z" fill="${isPark ? colours.park : colours.block}"/>`
    if (!isPark) {
      // The arguments are swapped to get a draw other than the one for `isPark`. The cut falls
      // between 35 and 65 percent of the width, so even a block 100 m wide leaves 35 m, or 17 m
      // without its streets.
      const middle = from + (to - from) * (0.35 + 0.3 * chance(row, column))
      return chance(column + 7, row) < 0.55 ? part(from, middle) + part(middle, to) : part(from, to)
    }
    const trees = [0.25, 0.5, 0.75].map(
      (along, index) =>
        `<circle cx="${xOf(from + (to - from) * along)}" cy="${yOf(foot + (top - foot) * (0.3 + 0.4 * chance(index, column)))}" r="${(11 * scale).toFixed(1)}" fill="${colours.tree}"/>`,
    )
    return part(from, to) + trees.join('')
  }
  const reach = [metres / 2, (metres * height) / width / 2] as const
  // Borders are shifted east or north, so the first block in sight may start inside the picture;
  // one more before it fills that gap. With middle 1000, half 450 and size 150, `first` is 3 - 1 =
  // 2 and nine numbers follow, 2 to 10, which cover 550 to 1450.
  const span = (middle: number, half: number, size: number) => {
    const first = Math.floor((middle - half) / size) - 1
    return Array.from({ length: Math.ceil((2 * half) / size) + 3 }, (_, index) => first + index)
  }
  const [columns, rows] = [span(east, reach[0], BLOCK_WIDTH), span(north, reach[1], BLOCK_HEIGHT)]
  const lane = (d: string, isWide: boolean) =>
    `<path d="${d}" stroke="${colours.road}" stroke-width="${((isWide ? 17 : 9) * scale).toFixed(1)}"/>`
  // Lanes use the border formulas of `block`, so they run down the middle of the gaps. Every
  // second border gets one and every fourth a wide one; the other gaps keep the colour of the
  // land. Negative numbers work as well, since -2 % 2 equals 0.
  const lanes = [
    ...columns
      .filter((column) => column % 2 === 0)
      .map((column) => lane(`M${xOf(column * BLOCK_WIDTH + 50 * chance(column, 1))} 0V${height}`, column % 4 === 0)),
    ...rows
      .filter((row) => row % 2 === 0)
      .map((row) => lane(`M0 ${yOf(row * BLOCK_HEIGHT + 40 * chance(2, row))}H${width}`, row % 4 === 0)),
  ]

  // The first city whose first road has a point within NEAR degrees both ways. Each city therefore
  // needs at least one road. Without a match the lists below are empty and only the sketch is
  // drawn.
  const ground = CITY_GROUNDS.find(({ roads }) =>
    pointsOf(roads[0]!).some(([lat, lng]) => Math.abs(lat - latitude) < NEAR && Math.abs(lng - longitude) < NEAR),
  )
  const { parks = [], rivers = [], lakes = [], roads = [] } = ground ?? {}
  // What comes later covers what came before: waters hide the blocks under them, and large roads
  // cross the rivers. A river is drawn twice, first 20 m wider in the bank's colour, which leaves
  // 10 m of bank on each side.
  return [
    `<path d="M0 0H${width}V${height}H0Z" fill="${colours.land}"/>`,
    ...columns.flatMap((column) => rows.map((row) => block(column, row))),
    ...lanes,
    ...parks.map(({ edge }) => area(edge, colours.park)),
    ...rivers.map(({ course, width: wide }) => line(course, colours.bank, wide + 20) + line(course, colours.water, wide)),
    ...lakes.map(({ shore }) => area(shore, colours.water, colours.bank)),
    ...roads.map((road) => line(road, colours.road, 24)),
  ].join('')
}

/** `isWide` for the one that stands first: there `thing` has room in a corner, and tells what one gets. */
export function drawMapPiece(
  point: { latitude: number; longitude: number },
  { isWide, isDark, thing }: { isWide: boolean; isDark: boolean; thing?: Thing },
): Promise<Buffer> {
  const [width, height, egg] = isWide ? [344, 150, 42] : [96, 96, 0]
  // The middle of the egg, 12 pixels from the right and lower edges. For the wide picture that is
  // 344 - 21 - 12 = 311 and 150 - 25.2 - 12 = 112.8.
  const [x, y] = [width - egg * 0.5 - 12, height - egg * 0.6 - 12]
  const parts: Part[] = [mapPiece(point, { width, height, metres: isWide ? 900 : 300, isDark })]
  if (thing && isWide) {
    // Five wide, six high, like all small round things of the app.
    const shape = `<path transform="translate(${x - egg / 2} ${y - egg * 0.6}) scale(${egg / 30})" d="M15 0C23 0 30 12 30 21C30 30 23 36 15 36C7 36 0 30 0 21C0 12 7 0 15 0Z" fill="#fff"/>`
    const size = egg * 0.68
    parts.push(shape, {
      picture: pictureFile(`/static/images/icons/${thing}.png`),
      x: x - size / 2,
      y: y - size / 2,
      width: size,
      height: size,
    })
  }
  return drawPicture(width, height, parts, 'jpeg', isWide ? 2 : 3)
}
