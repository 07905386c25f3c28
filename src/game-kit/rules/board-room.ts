/** The moves of a board game as a room tells them, in whatever form and order. */
import type { BoardRoomState } from '@/api/modules/game-room'
import { rowsOf, textOf, type Foreign } from '@/utils/fields'
import { sideNamed, type Place, type Side } from './board'

/** Without a side, whoever was to move has made it. */
export interface BoardMove extends Place {
  seq: number
  side?: Side
}
type Told = Foreign<Pick<BoardRoomState, 'moves' | 'player'>> & { seq?: unknown; row?: unknown; col?: unknown }

/** The list, and the last move named beside it, without those that are known. */
export function mergeMoves(knownMoves: readonly BoardMove[], report: Told): BoardMove[] {
  const moves = [...knownMoves]
  for (const move of [...rowsOf(report.moves), report]) {
    const [seq, row, col] = [move.seq, move.row, move.col].map((value) => (value === undefined || value === '' ? NaN : Number(value)))
    const player = textOf(move.player)
    if (!(seq! > 0) || ![row, col].every(Number.isFinite) || moves.some((one) => one.seq === seq)) continue
    moves.push({ seq: seq!, row: row!, col: col!, ...(player && { side: sideNamed(player) }) })
  }
  return moves.sort((one, other) => one.seq - other.seq)
}
