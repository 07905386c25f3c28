import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'dark_chess',
  name: ['暗棋翻翻战', 'Dark chess'],
  category: 'strategy',
  icon: 'theater',
  page: '/pages/game-v3/dark-chess/index',
} satisfies KnownGame
