import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'number_merge',
  name: ['数字合并', 'Number merge'],
  category: 'strategy',
  icon: 'plus',
  page: '/pages/game-v3/number-merge/index',
} satisfies KnownGame
