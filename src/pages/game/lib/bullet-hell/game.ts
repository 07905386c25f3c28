import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'bullet_hell',
  name: ['弹幕穿梭', 'Bullet storm'],
  category: 'skill',
  icon: 'comet',
  page: '/pages/game/bullet-hell/index',
} satisfies KnownGame
