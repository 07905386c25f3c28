import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'pinball',
  name: ['弹珠台大冒险', 'Pinball'],
  category: 'skill',
  icon: 'joystick',
  page: '/pages/game-v3/pinball/index',
} satisfies KnownGame
