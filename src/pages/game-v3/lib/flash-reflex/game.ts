import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'flash_reflex',
  name: ['闪电反应', 'Quick reflex'],
  category: 'skill',
  icon: 'lightning',
  page: '/pages/game-v3/flash-reflex/index',
} satisfies KnownGame
