/** The landlord's endgames: a few cards against two farmers. */
import type { PracticeGame } from '@/components/game/cards/practice/usePractice'
import { DEALS } from '@/game-kit/rules/practice/deals'
import { DOUDIZHU } from '@/game-kit/rules/practice/games'
import { playsIn } from '@/game-kit/rules/practice/round'

/**
 * The four hands are set deals, one for each level below.
 */
const { easy, normal, hard, expert } = DEALS.doudizhu

export const DOUDIZHU_PRACTICE: PracticeGame = {
  code: 'doudizhu',
  rules: DOUDIZHU,
  // The second deal takes more plays, which count too.
  levels: [
    { id: 'easy', hands: easy, seconds: 180, hints: 5, base: 60, perSecond: 0.25, perHint: 10 },
    { id: 'normal', hands: normal, seconds: 180, hints: 4, base: 30, perSecond: 0.25, perHint: 10 },
    { id: 'hard', hands: hard, seconds: 240, hints: 3, base: 80, perSecond: 0.25, perHint: 15 },
    { id: 'expert', hands: expert, seconds: 240, hints: 2, base: 110, perSecond: 0.25, perHint: 20 },
  ],
  lost: 180,
  // Each play counts 14, and each card left in the landlord's hand takes off 12: 6 plays with 3
  // cards left give 84 - 36 = 48. A landlord who is out loses nothing here.
  points: (round) => 14 * playsIn(round) - 12 * round.hands[0]!.length,
  sides: ['landlord', 'farmers'],
  // Seat 0 has to match hands[0] in points.
  figures: () => ({ cash_settlement: false, landlord_seat: 0 }),
}
