import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_farm',
  name: ['小鸭农场', 'Duck farm'],
  category: 'social',
  icon: 'chick',
  page: '/pages/game-extra/duck-farm/index',
  oldCodes: ['duck-farm'],
} satisfies KnownGame
