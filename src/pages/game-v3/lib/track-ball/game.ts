/*
 * Describes the game for the catalogue; `satisfies` checks it against `KnownGame`.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'track_ball',
  name: ['轨道弹珠', 'Marble track'],
  category: 'skill',
  icon: 'rainbow',
  page: '/pages/game-v3/track-ball/index',
} satisfies KnownGame
