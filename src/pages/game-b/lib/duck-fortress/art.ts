/** What towers and ducks look like, on the board and in views: shapes around (0, 0). Towers aim upwards, ducks look to the right. */
import { INK, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { enemyKind, towerKind, type EnemyId, type TowerId } from './levels'

/**
 * One stroke or area in SVG path syntax. An empty `fill` leaves it hollow, and without `line` it
 * has no outline.
 */
type Shape = [path: string, fill: string, line?: string, width?: number]

/**
 * Later shapes cover earlier ones. Where a path stands twice, the wide ink stroke lies under a
 * narrower coloured one and shows as a rim: widths 9 and 4.6 leave 2.2 on either side.
 */
const towers: Record<TowerId, Shape[]> = {
  sling: [
    ['M0 17V5M0 5C-10 3 -12 -5 -11 -13M0 5C10 3 12 -5 11 -13', '', INK, 9],
    ['M0 17V5M0 5C-10 3 -12 -5 -11 -13M0 5C10 3 12 -5 11 -13', '', '#C98B4E', 4.6],
    ['M-11 -13L0 -5L11 -13', '', '#E5705C', 3],
    ['M0 -13C4 -13 6 -10 6 -7C6 -3 4 -1 0 -1C-4 -1 -6 -3 -6 -7C-6 -10 -4 -13 0 -13Z', '#FFF6DD', INK, 2.6],
  ],
  frost: [
    ['M0 -16V16M-14 -8L14 8M-14 8L14 -8', '', INK, 8.6],
    ['M0 -16V16M-14 -8L14 8M-14 8L14 -8M-5 -13L0 -8L5 -13M-5 13L0 8L5 13', '', '#BDEBFF', 4.2],
    ['M0 -5L5 0L0 5L-5 0Z', '#FFFFFF'],
  ],
  ember: [
    [
      'M0 -19C3 -11 14 -6 14 5C14 13 8 17 0 17C-8 17 -14 13 -14 5C-14 -1 -10 -4 -8 -9C-6 -6 -5 -5 -3 -5C-4 -10 -2 -15 0 -19Z',
      '#FF8A3C',
      INK,
      3,
    ],
    ['M1 -5C3 0 8 2 8 8C8 12 5 14 0 14C-5 14 -8 12 -8 8C-8 5 -6 4 -5 1C-3 3 0 1 1 -5Z', '#FFE08A'],
  ],
  arc: [
    ['M4 -19L-12 3H-2L-5 18L12 -4H2Z', '#D9C8FF', INK, 3],
    ['M2 -11L-6 0H0L-1 8', '', '#FFFFFF', 2.4],
  ],
  lance: [
    ['M-16 -1C-12 -10 12 -10 16 -1', '', INK, 8],
    ['M-16 -1C-12 -10 12 -10 16 -1', '', '#C98B4E', 4],
    ['M-16 -1L0 10L16 -1', '', '#FFF6DD', 1.8],
    ['M0 -20L6 -9H2.6V16H-2.6V-9H-6Z', '#FFE3A6', INK, 2.6],
  ],
}

/**
 * Closed, since it serves both as an area and as an outline.
 */
const BODY =
  'M7 -17C14 -17 18 -12 18 -7C18 -3 16 0 14 2C17 10 9 16 -2 16C-12 16 -18 9 -21 1C-15 3 -11 1 -6 0C-2 -2 -2 -4 -2 -8C-2 -13 2 -17 7 -17Z'
/**
 * Comes last in each kind's marks, so that masks and shells cannot hide it.
 */
const EYE = 'M7.6 -8C7.6 -12 12.4 -12 12.4 -8C12.4 -4 7.6 -4 7.6 -8Z'
/** What tells the kinds apart, over the body. */
const MARKS: Record<EnemyId, Shape[]> = {
  stray: [[EYE, INK]],
  pilferer: [
    ['M-1 -11H16V-5H-1Z', '#3B4A5C'],
    ['M-19 -2H-26M-18 6H-24', '', '#B7E5B0', 2.4],
    [EYE, '#FFFFFF'],
  ],
  shell: [
    ['M-17 8C-19 -8 3 -10 6 8Z', '#7F6CC9', INK, 2.6],
    ['M-11 7C-11 0 -7 -3 -5 -4M0 7C0 2 -2 -2 -5 -4', '', '#CFC2FF', 2],
    [EYE, INK],
  ],
  glider: [
    ['M-2 2C-8 -16 -20 -20 -24 -18C-22 -8 -18 2 -8 8Z', '#E4F8FF', INK, 2.6],
    [EYE, INK],
  ],
  raider: [
    ['M-2 -16L-4 -27L3 -22L7 -29L11 -22L18 -27L16 -16Z', '#FFC64D', INK, 2.6],
    [EYE, INK],
  ],
}
/**
 * Built from back to front: legs, body, shade, outline, beak, marks. The body is used twice
 * because the shade between would cover the inner half of its outline.
 */
const duckOf = (type: EnemyId): Shape[] => [
  ['M-4 14V18H1M5 14V18H10', '', '#E8842B', 3.4],
  [BODY, enemyKind(type).colour],
  ['M-19 4C-13 13 3 13 14 4C16 11 8 16 -2 16C-11 16 -16 11 -19 4Z', 'rgba(74, 43, 22, .16)'],
  [BODY, '', INK, 2.8],
  ['M16 -9C22 -10 25 -8 25 -6C23 -3 19 -3 16 -4Z', '#FF9D33', INK, 2.4],
  ...MARKS[type],
]

/**
 * Paints in the order of the list around the pen's origin, so callers move the pen first.
 */
const paint = (pen: Context, shapes: Shape[]) => shapes.forEach(([path, fill, line, width]) => paintPath(pen, path, { fill, line, width }))
export const paintTower = (pen: Context, type: TowerId): void => paint(pen, towers[type])
export const paintDuck = (pen: Context, type: EnemyId): void => paint(pen, duckOf(type))

const round = "stroke-linecap='round' stroke-linejoin='round'"
/**
 * Turns the shapes that the canvas paints into a background image, so that board and views show
 * the same figure. `ground` is SVG text that goes beneath them.
 */
const styleOf = (shapes: Shape[], ground = '') => {
  // An empty fill has to become 'none' here, because SVG fills a path with black by default. A
  // default value would not do, as it replaces only undefined.
  const paths = shapes.map(
    ([path, fill, line = 'none', width = 0]) =>
      `<path d='${path}' fill='${fill || 'none'}' stroke='${line}' stroke-width='${width}' ${round}/>`,
  )
  // The box runs from -30 to 30 both ways, which puts (0, 0) in the middle.
  const svg = `<svg xmlns='http://www.w3.org/2000/svg' viewBox='-30 -30 60 60'>${ground}${paths.join('')}</svg>`
  // Colours contain `#`, which would cut a data address short, so the text is encoded. Encoding
  // leaves single quotes as they are, hence the double quotes around the address.
  return `background:url("data:image/svg+xml,${encodeURIComponent(svg)}") 50% / contain no-repeat`
}
/** The same as the style of a view; a tower stands on its dark stone. */
export const duckPicture = (type: EnemyId): string => styleOf(duckOf(type))
/**
 * With its border the stone reaches 27 + 1.7 = 28.7, which just fits into the box.
 */
export const towerPicture = (type: TowerId): string =>
  styleOf(
    towers[type],
    `<rect x='-27' y='-27' width='54' height='54' rx='16' fill='#26324A' stroke='${towerKind(type)!.colour}' stroke-width='3.4'/>`,
  )
