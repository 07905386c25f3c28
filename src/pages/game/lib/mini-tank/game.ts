/*
 * Describes the game as constant data, checked against KnownGame without widening its type.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'mini_tank',
  name: ['迷你坦克', 'Mini tank'],
  category: 'skill',
  icon: 'tractor',
  page: '/pages/game/mini-tank/index',
} satisfies KnownGame
