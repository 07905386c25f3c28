/** Where grid and tray stand, and what a thing looks like in them. All in px, from the upper left corner of the table. */
import { tidyCellKey, tidyShapeBounds } from './board'
import type { Rect } from './rules'
import type { Cells } from './scenes'

/** Two rows of so many boxes; the last one is left to the hint. */
export const TRAY_COLUMNS = 5

export interface TidyLayout {
  cell: number
  grid: Rect & { rows: number; cols: number }
  boxes: Rect[]
  width: number
  height: number
}

interface Room {
  width: number
  /** What grid and tray may take. */
  height: number
  /** The length of a hundred rpx. */
  unit: number
  /** The names of bands stand at the left of the grid. */
  hasBands: boolean
  hasTray: boolean
}

export function layTidyTable(cols: number, rows: number, { width, height, unit, hasBands, hasTray }: Room): TidyLayout {
  const [edge, side, gap] = [0.22 * unit, 0.3 * unit, 0.1 * unit]
  const band = hasBands ? 0.28 * unit : 0
  const boxesTop = edge + 0.26 * unit
  const [fewest, most] = [1.24 * unit, 1.5 * unit]
  const around = 2 * edge + (hasTray ? boxesTop - edge + 2 * fewest + gap : 0)
  const cell = Math.floor(Math.min((width - 2 * side - band) / cols, (height - around) / rows))
  const grid = { left: (width - cols * cell + band) / 2, top: edge, width: cols * cell, height: rows * cell, rows, cols }
  const bottom = edge + grid.height
  // On a tall phone the boxes take what the grid leaves.
  const boxHeight = Math.min(most, fewest + Math.max(0, (height - around - grid.height) / 2))
  const boxWidth = (width - (TRAY_COLUMNS - 1) * gap) / TRAY_COLUMNS
  const boxes = Array.from({ length: hasTray ? 2 * TRAY_COLUMNS : 0 }, (_, i) => ({
    left: (i % TRAY_COLUMNS) * (boxWidth + gap),
    top: bottom + boxesTop + Math.floor(i / TRAY_COLUMNS) * (boxHeight + gap),
    width: boxWidth,
    height: boxHeight,
  }))
  return { cell, grid, boxes, width, height: bottom + (hasTray ? boxesTop + 2 * boxHeight + gap : edge) }
}

export const isWithin = ({ left, top, width, height }: Rect, x: number, y: number): boolean =>
  x >= left && x < left + width && y >= top && y < top + height

/** The size of a cell, and where the shape begins, so that it lies in the middle of its box. */
export function fitInBox(cells: Cells, box: Rect) {
  const { height, width, minR, minC } = tidyShapeBounds({ cells })
  const cell = Math.min((0.86 * box.width) / width, (0.82 * box.height) / height, 0.4 * box.height)
  return {
    cell,
    left: box.left + (box.width - width * cell) / 2 - minC * cell,
    top: box.top + (box.height - height * cell) / 2 - minR * cell,
  }
}

/** The cell of a shape that lies nearest to a point, which is given in cells from the anchor. */
export function nearestCell(cells: Cells, row: number, col: number): readonly [row: number, col: number] {
  const distance = ([r, c]: readonly [number, number]) => Math.hypot(r + 0.5 - row, c + 0.5 - col)
  return cells.reduce((near, cell) => (distance(cell) < distance(near) ? cell : near))
}

/** The middle of a full rectangle, else the middle of the innermost cell: there stands the picture of a thing. */
export function middleOf(cells: Cells): { row: number; col: number } {
  const { height, width, minR, minC } = tidyShapeBounds({ cells })
  if (cells.length === height * width) return { row: minR + height / 2, col: minC + width / 2 }
  const mean = (side: 0 | 1) => cells.reduce((sum, cell) => sum + cell[side] + 0.5, 0) / cells.length
  const [row, col] = nearestCell(cells, mean(0), mean(1))
  return { row: row + 0.5, col: col + 0.5 }
}

/** What lies between two things, and how round they are, in cells. */
const [AIR, ROUND] = [0.05, 0.24]

interface Part {
  row: number
  col: number
  height: number
  width: number
  /** Its corners, from the upper left one on. */
  corners: number[]
  /** Nothing of the thing follows below. */
  isLowest: boolean
}

/** A shape as one piece, in cells: a plate for each cell, and bridges between those that touch. */
export function partsOf(cells: Cells): Part[] {
  const taken = new Set(cells.map(([row, col]) => tidyCellKey(row, col)))
  const has = (row: number, col: number) => taken.has(tidyCellKey(row, col))
  const part = (row: number, col: number, height: number, width: number, isLowest = false, corners = [0, 0, 0, 0]) => ({
    row,
    col,
    height,
    width,
    corners,
    isLowest,
  })
  const [plate, bridge] = [1 - 2 * AIR, 2 * AIR + 0.02]
  return cells.flatMap(([row, col]) => {
    const [up, right, down, left] = [has(row - 1, col), has(row, col + 1), has(row + 1, col), has(row, col - 1)]
    const corners = [up || left, up || right, down || right, down || left].map((joins) => (joins ? 0 : ROUND))
    const isWhole = right && down && has(row + 1, col + 1)
    return [
      part(row + AIR, col + AIR, plate, plate, !down, corners),
      ...(right ? [part(row + AIR, col + 0.99 - AIR, plate, bridge, !isWhole)] : []),
      ...(down ? [part(row + 0.99 - AIR, col + AIR, bridge, plate)] : []),
      ...(isWhole ? [part(row + 0.99 - AIR, col + 0.99 - AIR, bridge, bridge)] : []),
    ]
  })
}
