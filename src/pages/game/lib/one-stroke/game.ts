/*
 * Describes the one-stroke game for the catalogue; `satisfies` checks its shape.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'one_stroke',
  name: ['一笔画', 'One stroke'],
  category: 'strategy',
  icon: 'pencil',
  page: '/pages/game/one-stroke/index',
} satisfies KnownGame
