import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'card_flip',
  name: ['记忆翻牌', 'Memory cards'],
  category: 'strategy',
  icon: 'cards',
  page: '/pages/game/flipping',
  oldCodes: ['flip-card'],
} satisfies KnownGame
