import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_falling',
  name: ['小鸭落块', 'Duck blocks'],
  category: 'skill',
  icon: 'egg',
  page: '/pages/game-extra/duck-falling/index',
} satisfies KnownGame
