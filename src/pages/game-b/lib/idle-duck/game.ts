/*
 * Catalogue entry of the idle duck, checked against KnownGame without widening its literals.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'idle_duck',
  name: ['挂机小鸭', 'Idle duck'],
  category: 'strategy',
  icon: 'sleep',
  page: '/pages/game-b/idle-duck/index',
} satisfies KnownGame
