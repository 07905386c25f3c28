import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'jiugongge',
  name: ['九宫拼图', 'Nine tiles'],
  category: 'strategy',
  icon: 'frame',
  page: '/pages/game/grid-puzzle',
} satisfies KnownGame
