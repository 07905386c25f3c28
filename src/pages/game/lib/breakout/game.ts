import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'brick_breaker',
  name: ['打砖块', 'Brick breaker'],
  category: 'skill',
  icon: 'boom',
  page: '/pages/game/breakout',
  oldCodes: ['brick-breaker'],
} satisfies KnownGame
