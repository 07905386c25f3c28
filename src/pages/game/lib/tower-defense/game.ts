import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'tower_defense',
  name: ['塔防', 'Tower defence'],
  category: 'strategy',
  icon: 'tower',
  page: '/pages/game/tower-defense',
} satisfies KnownGame
