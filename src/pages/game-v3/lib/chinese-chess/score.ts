/** What a round of Chinese chess is worth. */
import type { ChessLevel } from './levels'
import { ADVISOR, CANNON, ELEPHANT, HORSE, KING, PAWN, ROOK, typeOf, type Move } from './rules'

/** A move that was made. */
export interface Moved extends Move {
  piece: number
  /** 0 where nothing stood. */
  captured: number
}
export type ChessResult = 'win' | 'lose' | 'timeout'

const A_MOVE = 8
const A_CAPTURE: Record<number, number> = { [ROOK]: 90, [CANNON]: 65, [HORSE]: 60, [ELEPHANT]: 35, [ADVISOR]: 35, [PAWN]: 22, [KING]: 240 }
const A_MOVE_SAVED = 36
const A_HINT_LEFT = 24

/** Both sides' moves count. Without a result the round goes on, or was given up. */
export function scoreOf(moves: readonly Moved[], { baseScore, moveTarget }: ChessLevel, hintsLeft: number, result?: ChessResult): number {
  const played = moves.reduce((sum, { captured }) => sum + A_MOVE + (A_CAPTURE[typeOf(captured)] ?? 0), 0)
  if (!result) return played
  if (result === 'win') return played + baseScore + A_MOVE_SAVED * Math.max(0, moveTarget - moves.length) + A_HINT_LEFT * hintsLeft
  return played + moves.length * (result === 'lose' ? 18 : 12)
}
