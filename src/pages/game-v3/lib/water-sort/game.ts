import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'water_sort',
  name: ['倒水分色', 'Water sort'],
  category: 'strategy',
  icon: 'test_tube',
  page: '/pages/game-v3/water-sort/index',
} satisfies KnownGame
