/** The link game: two tiles with the same picture go when a line with at most two turns joins them. An empty board is won. */
import { findLink, isSameCell, type Cell, type LinkBoard } from '@/utils/game-rules/link'
import { shuffleList, type Random } from '@/utils/game-rules/random'

export interface LinkGame {
  board: LinkBoard
  selected?: Cell
  score: number
  combo: number
  pairs: number
  hints: number
  shuffles: number
}

/** What a tap did. A refused one tells why, so that the page can say it. */
export type Move =
  | { type: 'selected' | 'released' }
  | { type: 'linked'; line: Cell[]; gain: number }
  | { type: 'refused'; reason: 'different' | 'blocked'; cells: Cell[] }

const cellsOf = (board: LinkBoard): Cell[] =>
  board.flatMap((tiles, row) => tiles.flatMap(({ removed }, col) => (removed ? [] : [{ row, col }])))
const tileAt = (board: LinkBoard, { row, col }: Cell) => board[row]?.[col]
const lineBetween = (board: LinkBoard, one: Cell, other: Cell) => findLink(board, board.length, board[0]!.length, one, other)

/** Lays the pictures row by row; each must be there an even number of times. */
export function dealBoard(icons: string[], cols: number, random: Random): LinkBoard {
  const board = Array.from({ length: icons.length / cols }, (_, row) =>
    icons.slice(row * cols, (row + 1) * cols).map((icon) => ({ icon, removed: false })),
  )
  makeClearable(board, random)
  return board
}

export const isWon = ({ board }: LinkGame): boolean => !cellsOf(board).length

export function tapTile(game: LinkGame, cell: Cell): Move | undefined {
  const { board, selected } = game
  const tile = tileAt(board, cell)
  if (!tile || tile.removed) return undefined
  if (!selected) {
    game.selected = cell
    return { type: 'selected' }
  }
  game.selected = undefined
  if (isSameCell(selected, cell)) return { type: 'released' }

  const first = tileAt(board, selected)!
  const isPair = first.icon === tile.icon
  const line = isPair && lineBetween(board, selected, cell)
  if (!line) {
    game.combo = 0
    return { type: 'refused', reason: isPair ? 'blocked' : 'different', cells: [selected, cell] }
  }
  first.removed = tile.removed = true
  const gain = 10 + 5 * game.combo
  game.score += gain
  game.combo++
  game.pairs++
  return { type: 'linked', line, gain }
}

/** The first pair that can go, from the upper left on. */
export function findPair(board: LinkBoard): [Cell, Cell] | undefined {
  const cells = cellsOf(board)
  for (const one of cells)
    for (const other of cells)
      if (tileAt(board, one)!.icon === tileAt(board, other)!.icon && lineBetween(board, one, other)) return [one, other]
  return undefined
}

/** Selects one tile of a pair; the other is left to find. Answers whether there was one. */
export function takeHint(game: LinkGame): boolean {
  const pair = game.hints > 0 && findPair(game.board)
  if (!pair) return false
  game.selected = pair[0]
  game.hints--
  return true
}

/** The pictures that are left change places. */
export function shuffleTiles(game: LinkGame, random: Random): boolean {
  if (game.shuffles < 1) return false
  mix(cellsOf(game.board), [game.board], random)
  makeClearable(game.board, random)
  game.selected = undefined
  game.shuffles--
  return true
}

/** Most random boards end with pairs that block each other. What is left then changes places, until all can go. */
function makeClearable(board: LinkBoard, random: Random): void {
  const copy = board.map((tiles) => tiles.map((tile) => ({ ...tile })))
  for (;;) {
    for (let pair = findPair(copy); pair; pair = findPair(copy)) pair.forEach((cell) => (tileAt(copy, cell)!.removed = true))
    const left = cellsOf(copy)
    if (!left.length) return
    mix(left, [copy, board], random)
  }
}

function mix(cells: Cell[], boards: LinkBoard[], random: Random): void {
  const icons = shuffleList(
    cells.map((cell) => tileAt(boards[0]!, cell)!.icon),
    random,
  )
  for (const board of boards) cells.forEach((cell, i) => (tileAt(board, cell)!.icon = icons[i]!))
}
