import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'bowling',
  name: ['保龄球', 'Bowling'],
  category: 'skill',
  icon: 'bowling',
  page: '/pages/game-v3/bowling/index',
} satisfies KnownGame
