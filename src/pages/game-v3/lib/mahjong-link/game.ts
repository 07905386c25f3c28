/*
 * Describes the mahjong pairs for the game catalogue, with the page that opens them.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'mahjong_link',
  name: ['麻将连连看', 'Mahjong pairs'],
  category: 'strategy',
  icon: 'lantern',
  page: '/pages/game-v3/mahjong-link/index',
} satisfies KnownGame
