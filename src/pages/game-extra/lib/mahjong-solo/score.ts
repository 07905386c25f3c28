/** What a round is worth, and what the server is told of it. */
import type { MahjongLevel } from './levels'
import { countTurns, type MahjongRound } from './rules'

export function scoreOf(round: MahjongRound, { limit, times }: MahjongLevel, elapsed: number): number {
  const { win } = round
  const turns = countTurns(round)
  // A loss, an empty wall and a timeout pay alike, by turns alone: 24 discards give 80 + 72 = 152.
  if (win?.seat !== 0) return 80 + 3 * turns
  const bonus = (win.from === undefined ? 90 : 40) + 2 * Math.max(0, limit - elapsed)
  // Only the fan part grows with the level. Four fan at 1.25 give 1600; the bonus and the turns
  // are added unmultiplied.
  return Math.floor(320 * win.fan * times + bonus + 6 * turns)
}

/**
 * These tell of any winner, so self_draw is also true when a computer player wins by its own draw.
 */
export const figuresOf = (round: MahjongRound, level: MahjongLevel, elapsed: number) => ({
  score: scoreOf(round, level, elapsed),
  duration_seconds: elapsed,
  event_count: countTurns(round),
  mode: 'solo',
  difficulty: level.id,
  hu_type: round.win?.type ?? '',
  fan: round.win?.fan ?? 0,
  self_draw: !!round.win && round.win.from === undefined,
  winner_seat: round.win?.seat,
  wager: 0,
  player_settlement: false,
  cash_settlement: false,
})
