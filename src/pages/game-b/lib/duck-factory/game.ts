/*
 * One catalogue entry, which the compiler checks against `KnownGame` while keeping its own type.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_factory',
  name: ['小鸭工厂', 'Duck factory'],
  category: 'strategy',
  icon: 'factory',
  page: '/pages/game-b/duck-factory/index',
} satisfies KnownGame
