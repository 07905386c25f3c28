/** The link game: two tiles with the same picture go when a line with at most two turns joins them. An empty board is won. */
import { findLink, findPair, isSameCell, mixLinkBoard, tilesLeft, type Cell, type LinkBoard } from '@/game-kit/rules/link'
import type { Random } from '@/game-kit/rules/random'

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

const tileAt = (board: LinkBoard, { row, col }: Cell) => board[row]?.[col]
const lineBetween = (board: LinkBoard, one: Cell, other: Cell) => findLink(board, board.length, board[0]!.length, one, other)

export const isWon = ({ board }: LinkGame): boolean => !tilesLeft(board).length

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

/** Selects one tile of a pair; the other is left to find. Answers whether there was one. As long as that tile is lit, it is paid for. */
export function takeHint(game: LinkGame): boolean {
  const [tile] = findPair(game.board) ?? []
  if (!tile) return false
  if (game.selected && isSameCell(game.selected, tile)) return true
  if (!game.hints) return false
  game.selected = tile
  game.hints--
  return true
}

/** The pictures that are left change places. */
export function shuffleTiles(game: LinkGame, random: Random): boolean {
  if (game.shuffles < 1) return false
  mixLinkBoard(game.board, random)
  game.selected = undefined
  game.shuffles--
  return true
}
