import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'bullet_survival',
  name: ['弹幕求生', 'Bullet survival'],
  category: 'skill',
  icon: 'shield',
  page: '/pages/game/bullet-survival/index',
} satisfies KnownGame
