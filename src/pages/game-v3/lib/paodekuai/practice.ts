/** Sixteen cards each, and everybody for themselves. */
import type { PracticeGame } from '@/components/game/cards/practice/usePractice'
import { DEALS } from '@/game-kit/rules/practice/deals'
import { PAODEKUAI } from '@/game-kit/rules/practice/games'
import { playsIn } from '@/game-kit/rules/practice/round'

const { easy, normal, hard } = DEALS.paodekuai

export const PAODEKUAI_PRACTICE: PracticeGame = {
  code: 'paodekuai',
  rules: PAODEKUAI,
  levels: [
    { id: 'easy', hands: easy, seconds: 300, hints: 8, base: 100, perSecond: 0.25, perHint: 10 },
    { id: 'normal', hands: normal, seconds: 300, hints: 6, base: 200, perSecond: 0.25, perHint: 15 },
    { id: 'hard', hands: hard, seconds: 360, hints: 4, base: 350, perSecond: 0.25, perHint: 20 },
  ],
  lost: 160,
  points(round, won) {
    const [mine = 0, ...theirs] = round.hands.map(({ length }) => length)
    const cardsLeft = won ? theirs.reduce((sum, count) => sum + count, 0) : Math.max(0, 8 - mine)
    return 10 * playsIn(round) + 12 * cardsLeft - 15 * mine
  },
  figures: ({ hands }) => ({ cash_settlement: false, seat: 0, remaining_cards: hands[0]!.length }),
}
