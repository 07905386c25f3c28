/*
 * Describes connect four for the catalogue: names, category, icon, page and an older code.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'connect_four',
  name: ['四子棋', 'Connect four'],
  category: 'strategy',
  icon: 'red_circle',
  page: '/pages/game/connect-four/index',
  oldCodes: ['connect-four'],
} satisfies KnownGame
