import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'twenty_four',
  name: ['二十四点', 'Make 24'],
  category: 'strategy',
  icon: 'abacus',
  page: '/pages/game-v3/twenty-four/index',
} satisfies KnownGame
