import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'brand_treasure',
  name: ['品牌寻宝', 'Brand treasure'],
  category: 'social',
  icon: 'map',
  page: '/pages/game/brand-treasure',
  oldCodes: ['brand-treasure'],
} satisfies KnownGame
