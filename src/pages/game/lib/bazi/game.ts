/*
 * Describes the birth chart game for the catalogue, checked against KnownGame.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'bazi',
  name: ['生辰八字', 'Birth chart'],
  category: 'fortune',
  icon: 'full_moon',
  page: '/pages/game/bazi',
} satisfies KnownGame
