import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'tower_climb',
  name: ['爬塔', 'Tower climb'],
  category: 'skill',
  icon: 'climb',
  page: '/pages/game/climb-tower',
} satisfies KnownGame
