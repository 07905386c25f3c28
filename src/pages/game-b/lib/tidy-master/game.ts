/*
 * The catalogue entry of the game, checked against `KnownGame` without widening its type.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'tidy_master',
  name: ['收纳大师', 'Tidy master'],
  category: 'strategy',
  icon: 'box',
  page: '/pages/game-b/tidy-master/index',
} satisfies KnownGame
