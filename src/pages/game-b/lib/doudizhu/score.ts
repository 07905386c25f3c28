/** What a round is worth. */
import { actionCount, sameSide, type DoudizhuRun } from '@/game-kit/rules/doudizhu/round'
import { tierById } from './tiers'

const MOST_SCORE = 2000
const MOST_EACH_ACTION = 200

export function clampScore(score: number, actions: number): number {
  const whole = Math.max(0, Math.round(score) || 0)
  return Math.min(whole, MOST_SCORE, MOST_EACH_ACTION * Math.max(0, Math.floor(actions)))
}

export interface DoudizhuRoundSummary {
  score: number
  result: 'win' | 'lose' | 'exit'
  won: boolean
  /** The cards that the losers still hold; after a loss, the member's own. */
  remaining: number
}

/** A round that is over. */
export function scoreRound(run: DoudizhuRun, tierId: string): DoudizhuRoundSummary {
  const { coefficient } = tierById(tierId)
  const cardsOf = (seats: number[]) => seats.reduce((sum, seat) => sum + run.hands[seat]!.length, 0)
  const won = run.phase === 'over' && sameSide(run, 0, run.winnerSeat)
  const remaining = cardsOf(won ? [0, 1, 2].filter((seat) => !sameSide(run, seat, run.winnerSeat)) : [0])
  const base = won ? 25 * remaining + (run.mode === 'endgame' ? 60 : 30) : 5 * remaining
  return { score: clampScore(base * coefficient, actionCount(run)), result: won ? 'win' : 'lose', won, remaining }
}

/** One that the member has left. */
export function scoreExit(run: DoudizhuRun, tierId: string): DoudizhuRoundSummary {
  const score = clampScore(5 * run.playCount[0]! * tierById(tierId).coefficient, actionCount(run))
  return { score, result: 'exit', won: false, remaining: run.hands[0]!.length }
}
