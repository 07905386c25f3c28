/** The rule of link games: two tiles go when a line with at most two turns joins them, past all others. It may leave the board. */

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
