import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'shooting',
  name: ['星际射击', 'Star shooter'],
  category: 'skill',
  icon: 'ufo',
  page: '/pages/game/shooter',
} satisfies KnownGame
