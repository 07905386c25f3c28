import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'basketball',
  name: ['投篮', 'Hoops'],
  category: 'skill',
  icon: 'basketball',
  page: '/pages/game/basketball',
} satisfies KnownGame
