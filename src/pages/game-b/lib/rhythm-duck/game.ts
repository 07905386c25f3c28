/*
 * Tells the catalogue how the game is called, filed and opened.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'rhythm_duck',
  name: ['节奏小鸭', 'Rhythm duck'],
  category: 'skill',
  icon: 'music',
  page: '/pages/game-b/rhythm-duck/index',
} satisfies KnownGame
