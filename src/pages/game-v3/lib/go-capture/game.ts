import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'go_capture',
  name: ['围棋吃子', 'Go capture'],
  category: 'strategy',
  icon: 'white_circle',
  page: '/pages/game-v3/go-capture/index',
} satisfies KnownGame
