/*
 * Describes the zodiac tarot for the game catalogue, type-checked against KnownGame.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'zodiac_tarot',
  name: ['生肖塔罗签', 'Zodiac tarot'],
  category: 'fortune',
  icon: 'zodiac_dragon',
  page: '/pages/game-extra/zodiac-tarot',
} satisfies KnownGame
