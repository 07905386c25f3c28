/** The difficulties of memory cards, and how large a card can be on a screen. */
import type { TextKey } from '@/utils/i18n'
import type { Room } from '@/components/game/board-room'

export interface FlipLevel {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  pairs: number
  cols: number
  rows: number
}
export const FLIP_LEVELS: FlipLevel[] = [
  { id: 'easy', name: 'flippingPage.diffEasy', icon: 'circle-filled', pairs: 6, cols: 4, rows: 3 },
  { id: 'medium', name: 'flippingPage.diffMedium', icon: 'fire', pairs: 8, cols: 4, rows: 4 },
  { id: 'hard', name: 'flippingPage.diffHard', icon: 'fire-filled', pairs: 12, cols: 6, rows: 4 },
]
export const flipLevelOf = (id: string): FlipLevel => FLIP_LEVELS.find((level) => level.id === id) ?? FLIP_LEVELS[0]!
/** After the hardest it is played again. */
export const flipLevelAfter = (id: string): FlipLevel =>
  FLIP_LEVELS[FLIP_LEVELS.findIndex((level) => level.id === id) + 1] ?? FLIP_LEVELS.at(-1)!

/** In px. */
const CARD_SIZES = [
  { size: 'xl', width: 84, height: 117 },
  { size: 'lg', width: 66, height: 92 },
  { size: 'md', width: 50, height: 70 },
  { size: 'sm', width: 38, height: 53 },
]
export type CardSize = (typeof CARD_SIZES)[number]

/** The largest cards that lie side by side in the room of the table. */
export function fitCards({ cols, rows }: FlipLevel, { width, height }: Room): CardSize & { gap: number } {
  const gap = width * (cols >= 6 ? 0.012 : 0.017)
  const fitting = CARD_SIZES.find((card) => cols * (card.width + gap) <= width && rows * (card.height + gap) <= height)
  return { ...(fitting ?? CARD_SIZES.at(-1)!), gap }
}
