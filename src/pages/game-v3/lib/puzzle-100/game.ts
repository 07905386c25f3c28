/*
 * Describes the hundred riddles for the catalogue, with names in two languages.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'puzzle_100',
  name: ['解谜 100 关', '100 riddles'],
  category: 'strategy',
  icon: 'hundred',
  page: '/pages/game-v3/puzzle-100/index',
} satisfies KnownGame
