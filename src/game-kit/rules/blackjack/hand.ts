/** What a hand of blackjack counts, and what it brings against the dealer's. */
import type { PlayingCard } from '../cards'

export interface HandValue {
  total: number
  /** An ace in it counts 11. */
  soft: boolean
  isBlackjack: boolean
  isBust: boolean
}

export const cardValue = ({ rank }: PlayingCard): number => (rank === 'A' ? 11 : 'JQK'.includes(rank) ? 10 : Number(rank))

export function handValue(cards: readonly PlayingCard[]): HandValue {
  let total = cards.reduce((sum, card) => sum + cardValue(card), 0)
  let aces = cards.filter(({ rank }) => rank === 'A').length
  while (total > 21 && aces) {
    total -= 10
    aces--
  }
  return { total, soft: aces > 0, isBlackjack: cards.length === 2 && total === 21, isBust: total > 21 }
}

export type Outcome = 'blackjack' | 'win' | 'push' | 'lose' | 'bust'

/** A blackjack wins half as much again. */
const GAIN: Record<Outcome, number> = { blackjack: 1.5, win: 1, push: 0, lose: -1, bust: -1 }
export const gainOf = (outcome: Outcome, stake: number): number => GAIN[outcome] * stake

/** A hand that is bust has lost, even if the dealer's is too. */
export function outcomeOf(cards: readonly PlayingCard[], dealerCards: readonly PlayingCard[]): Outcome {
  const [ownHand, dealer] = [handValue(cards), handValue(dealerCards)]
  if (!cards.length) return 'push'
  if (ownHand.isBust) return 'bust'
  if (ownHand.isBlackjack !== dealer.isBlackjack) return ownHand.isBlackjack ? 'blackjack' : 'lose'
  if (dealer.isBust || dealer.total < ownHand.total) return 'win'
  return dealer.total > ownHand.total ? 'lose' : 'push'
}
