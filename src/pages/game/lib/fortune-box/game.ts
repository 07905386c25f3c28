import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'fortune_box',
  name: ['运势宝盒', 'Fortune box'],
  category: 'fortune',
  icon: 'glow_star',
  page: '/pages/game/fortune-box',
} satisfies KnownGame
