/** Two against two with thirteen cards each, and neither wild cards nor a level. */
import type { PracticeGame } from '@/components/game/cards/practice/usePractice'
import { DEALS } from '@/game-kit/rules/practice/deals'
import { GUANDAN } from '@/game-kit/rules/practice/games'
import { playsIn, type PracticeRound } from '@/game-kit/rules/practice/round'

const { easy, normal, hard } = DEALS.guandan

/** How many of each side are out. */
const outOf = ({ out }: PracticeRound) => [0, 1].map((side) => out.filter((seat) => GUANDAN.sides[seat] === side).length)

/**
 * Time, hints and base points vary between the levels, while each second counts 0.25 in all three.
 */
export const GUANDAN_PRACTICE: PracticeGame = {
  code: 'guandan',
  rules: GUANDAN,
  levels: [
    { id: 'easy', hands: easy, seconds: 360, hints: 8, base: 100, perSecond: 0.25, perHint: 10 },
    { id: 'normal', hands: normal, seconds: 360, hints: 6, base: 250, perSecond: 0.25, perHint: 15 },
    { id: 'hard', hands: hard, seconds: 420, hints: 4, base: 400, perSecond: 0.25, perHint: 20 },
  ],
  lost: 180,
  points(round, won) {
    // The counts follow the side numbers, so the member's side is 0 and the rivals are 1.
    const [ownCount = 0, theirs = 0] = outOf(round)
    // A win after 8 plays with both partners and one rival out gives 112 + 200 - 35 = 277. A loss
    // with one partner and both rivals out gives 112 + 40 - 70 = 82.
    return 14 * playsIn(round) + (won ? 100 : 40) * ownCount - 35 * theirs
  },
  setting: { simplified_rules: true, team_composition: 'player_partner_ai_vs_two_opponent_ai' },
  figures: (round) => ({ winning_team: round.winner, finished_order: round.out, team_finished: outOf(round) }),
}
