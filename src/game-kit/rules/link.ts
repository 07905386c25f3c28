/**
 * Link games: two tiles with the same picture go when a line joins them past all others. It turns twice at most and may
 * leave the board; in some games it must be straight.
 */
import { shuffleList, type Random } from './random'

export interface LinkTile {
  /** The name of its picture. */
  icon: string
  removed: boolean
}
export type LinkBoard = LinkTile[][]
export interface Cell {
  row: number
  col: number
}

export const isSameCell = (one: Cell, other: Cell): boolean => one.row === other.row && one.col === other.col

/** The corners of the shortest line between two cells, both ends included. Whether their pictures are equal is not asked here. */
export function findLink(board: LinkBoard | undefined, rows: number, cols: number, start: Cell, end: Cell): Cell[] | undefined {
  const isOnBoard = ({ row, col }: Cell) => row >= 0 && row < rows && col >= 0 && col < cols
  if (!board || !isOnBoard(start) || !isOnBoard(end) || isSameCell(start, end)) return undefined
  const isOpen = (cell: Cell) => !isOnBoard(cell) || isSameCell(cell, end) || (board[cell.row]?.[cell.col]?.removed ?? true)

  /** How many steps lead straight from one corner to the next; Infinity when a tile stands in the way. */
  function stepsBetween(from: Cell, to: Cell): number {
    const [down, right] = [Math.sign(to.row - from.row), Math.sign(to.col - from.col)]
    let steps = 0
    for (let cell = from; !isSameCell(cell, to); steps++) {
      cell = { row: cell.row + down, col: cell.col + right }
      if (!isOpen(cell)) return Infinity
    }
    return steps
  }

  let best: Cell[] | undefined
  let fewest = Infinity
  function tryWay(...corners: Cell[]) {
    const way = [start, ...corners, end]
    let steps = 0
    for (let i = 1; i < way.length && steps < fewest; i++) steps += stepsBetween(way[i - 1]!, way[i]!)
    if (steps < fewest) [best, fewest] = [way, steps]
  }

  // One turn is never longer than two, and comes first.
  tryWay({ row: start.row, col: end.col })
  tryWay({ row: end.row, col: start.col })
  // The middle part of the line lies in one column or in one row; the first and one past the last are the ring around the board.
  for (let col = -1; col <= cols; col++) tryWay({ row: start.row, col }, { row: end.row, col })
  for (let row = -1; row <= rows; row++) tryWay({ row, col: start.col }, { row, col: end.col })
  return best?.filter((cell, i) => !i || !isSameCell(cell, best![i - 1]!))
}

export const canLinkTiles = (board: LinkBoard | undefined, rows: number, cols: number, start: Cell, end: Cell): boolean =>
  !!findLink(board, rows, cols, start, end)

/** Whether a line joins two tiles. Their pictures are not asked here. */
type LineRule = (board: LinkBoard, one: Cell, other: Cell) => boolean
const hasLine: LineRule = (board, one, other) => canLinkTiles(board, board.length, board[0]?.length ?? 0, one, other)

/** In one row or column, with nothing in between. */
export const hasStraightLine: LineRule = (board, one, other) => {
  if (isSameCell(one, other) || (one.row !== other.row && one.col !== other.col)) return false
  const [down, right] = [Math.sign(other.row - one.row), Math.sign(other.col - one.col)]
  let [row, col] = [one.row + down, one.col + right]
  while (board[row]![col]!.removed && (row !== other.row || col !== other.col)) [row, col] = [row + down, col + right]
  return row === other.row && col === other.col
}

export const tilesLeft = (board: LinkBoard): Cell[] =>
  board.flatMap((tiles, row) => tiles.flatMap(({ removed }, col) => (removed ? [] : [{ row, col }])))
const tileAt = (board: LinkBoard, { row, col }: Cell) => board[row]![col]!

/** The first pair that can go, from the upper left on. */
export function findPair(board: LinkBoard, canGo: LineRule = hasLine): [Cell, Cell] | undefined {
  const cells = tilesLeft(board)
  for (const [i, one] of cells.entries())
    for (const other of cells.slice(i + 1))
      if (tileAt(board, one).icon === tileAt(board, other).icon && canGo(board, one, other)) return [one, other]
  return undefined
}

/** Lays the pictures row by row, and so that all can go; each must be there an even number of times. */
export function dealLinkBoard(icons: string[], cols: number, random: Random): LinkBoard {
  const board = layTiles(icons, cols)
  makeClearable(board, random)
  return board
}

export const layTiles = (icons: string[], cols: number): LinkBoard =>
  Array.from({ length: icons.length / cols }, (_, row) =>
    icons.slice(row * cols, (row + 1) * cols).map((icon) => ({ icon, removed: false })),
  )

/** The pictures that are left change places, and all can go. */
export function mixLinkBoard(board: LinkBoard, random: Random): void {
  mix(tilesLeft(board), [board], random)
  makeClearable(board, random)
}

/**
 * Most random boards end with pairs that block each other. What is left then changes places, until all can go; in which order
 * they do is all the same, as a tile that has gone never stands in the way.
 */
function makeClearable(board: LinkBoard, random: Random): void {
  const copy = board.map((tiles) => tiles.map((tile) => ({ ...tile })))
  for (;;) {
    for (let pair = findPair(copy); pair; pair = findPair(copy)) pair.forEach((cell) => (tileAt(copy, cell).removed = true))
    const cellsLeft = tilesLeft(copy)
    if (!cellsLeft.length) return
    mix(cellsLeft, [copy, board], random)
  }
}

function mix(cells: Cell[], boards: LinkBoard[], random: Random): void {
  const icons = shuffleList(
    cells.map((cell) => tileAt(boards[0]!, cell).icon),
    random,
  )
  for (const board of boards) cells.forEach((cell, i) => (tileAt(board, cell).icon = icons[i]!))
}
