/** What towers look like, on the board and on the keys that build them: shapes around (0, 0), aiming upwards, 40 high. */
import { INK, paintPath, type Context } from '@/utils/canvas-pictures'
import { towerKind, type TowerId } from './levels'

type Shape = [path: string, fill: string, line?: string, width?: number]

const shapes: Record<TowerId, Shape[]> = {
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

export function paintTower(pen: Context, type: TowerId): void {
  for (const [path, fill, line, width] of shapes[type]) paintPath(pen, path, { fill, line, width })
}

const round = "stroke-linecap='round' stroke-linejoin='round'"
const asSvg = ([path, fill, line = 'none', width = 0]: Shape) =>
  `<path d='${path}' fill='${fill || 'none'}' stroke='${line}' stroke-width='${width}' ${round}/>`

/** The same picture for a view, on its dark stone. */
export const towerPicture = (type: TowerId): string =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns='http://www.w3.org/2000/svg' viewBox='-26 -26 52 52'><rect x='-24' y='-24' width='48' height='48' rx='14' fill='#26324A' stroke='${towerKind(type)!.colour}' stroke-width='3'/>${shapes[type].map(asSvg).join('')}</svg>`,
  )}`
