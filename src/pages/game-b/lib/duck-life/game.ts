/*
 * Describes the duck life game as one plain entry with its code, two names, category, icon and
 * page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

/**
 * `satisfies` checks the entry against `KnownGame` yet keeps its own literal types, such as
 * 'duck_life' for `code`.
 */
export default {
  code: 'duck_life',
  name: ['鸭生模拟', 'Duck life'],
  category: 'social',
  icon: 'seedling',
  page: '/pages/game-b/duck-life/index',
} satisfies KnownGame
