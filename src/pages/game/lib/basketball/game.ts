import type { KnownGame } from '@/utils/game-catalogue/registry'

export default {
  code: 'basketball',
  name: ['投篮', 'Hoops'],
  category: 'skill',
  icon: 'basketball',
  page: '/pages/game/basketball',
} satisfies KnownGame
