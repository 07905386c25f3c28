import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'color_sort',
  name: ['颜色归位', 'Colour sort'],
  category: 'strategy',
  icon: 'palette',
  page: '/pages/game/color-sort/index',
} satisfies KnownGame
