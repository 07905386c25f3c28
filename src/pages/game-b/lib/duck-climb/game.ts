import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_climb',
  name: ['小鸭攀岩', 'Duck climb'],
  category: 'skill',
  icon: 'mountain',
  page: '/pages/game-b/duck-climb/index',
} satisfies KnownGame
