import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'escape_room',
  name: ['密室逃脱', 'Escape room'],
  category: 'strategy',
  icon: 'key',
  page: '/pages/game-v3/escape-room/index',
} satisfies KnownGame
