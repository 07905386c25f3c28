/*
 * Enters the game in the catalogue; `satisfies` checks its fields.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_slingshot',
  name: ['鸭弹射', 'Duck slingshot'],
  category: 'skill',
  icon: 'bow',
  page: '/pages/game-extra/duck-slingshot/index',
} satisfies KnownGame
