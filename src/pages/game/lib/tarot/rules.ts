/** Spreads of one or three cards. */
import type { TextKeys } from '@/utils/i18n'
import { shuffleList, type Random } from '@/game-kit/rules/random'
import { drawOrientation, TAROT_DECK, type Orientation, type TarotCard } from '@/game-kit/rules/tarot'

/** Each place names its text. */
export const SPREADS = {
  single: { name: 'spreadSingle', icon: 'eye', positions: ['today'] },
  three: { name: 'spreadThree', icon: 'star', positions: ['past', 'present', 'future'] },
  love: { name: 'spreadLove', icon: 'heart_red', positions: ['you', 'other', 'together'] },
  career: { name: 'spreadCareer', icon: 'crystal_ball', positions: ['situation', 'challenge', 'prospect'] },
} as const
export type SpreadKey = keyof typeof SPREADS

export interface DrawnCard extends TarotCard {
  flipped: boolean
  position: TextKeys['tarotPage']
  orientation: Orientation
}

export function dealCards(spread: SpreadKey, random: Random): DrawnCard[] {
  const deck = shuffleList(TAROT_DECK, random)
  return SPREADS[spread].positions.map((position, i) => ({
    ...deck[i]!,
    flipped: false,
    position,
    orientation: drawOrientation(random()),
  }))
}
