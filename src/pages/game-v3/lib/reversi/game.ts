/*
 * Describes reversi to the game catalogue: code, two-language name, category, icon, page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'reversi',
  name: ['黑白棋', 'Reversi'],
  category: 'strategy',
  icon: 'yinyang',
  page: '/pages/game-v3/reversi/index',
} satisfies KnownGame
