import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'idiom_chain',
  name: ['成语接龙', 'Idiom chain'],
  category: 'strategy',
  icon: 'scroll',
  page: '/pages/game-b/idiom-chain/index',
} satisfies KnownGame
