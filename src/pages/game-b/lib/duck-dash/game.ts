/*
 * Default-exports the dash's catalogue entry, checked against `KnownGame` without widening it.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_dash',
  name: ['小鸭快跑', 'Duck dash'],
  category: 'skill',
  icon: 'dash',
  page: '/pages/game-b/duck-dash/index',
} satisfies KnownGame
