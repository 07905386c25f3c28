import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'chinese_chess',
  name: ['中国象棋', 'Chinese chess'],
  category: 'strategy',
  icon: 'swords',
  page: '/pages/game-v3/chinese-chess/index',
} satisfies KnownGame
