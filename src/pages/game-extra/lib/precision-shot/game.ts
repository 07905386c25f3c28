import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'precision_throw',
  name: ['精准投篮', 'Sharp shot'],
  category: 'skill',
  icon: 'target',
  page: '/pages/game-extra/precision-shot/index',
  oldCodes: ['precision_shot', 'precision-shot'],
} satisfies KnownGame
