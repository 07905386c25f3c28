/*
 * Describes the billiards game for the catalogue, checked against KnownGame.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'billiards',
  name: ['台球', 'Billiards'],
  category: 'skill',
  icon: 'billiard_ball',
  page: '/pages/game/billiards/index',
} satisfies KnownGame
