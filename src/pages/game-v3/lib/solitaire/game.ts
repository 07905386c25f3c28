/*
 * Describes solitaire to the game catalogue; satisfies checks the entry without widening its type.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'solitaire',
  name: ['纸牌接龙', 'Solitaire'],
  category: 'strategy',
  icon: 'joker',
  page: '/pages/game-v3/solitaire/index',
} satisfies KnownGame
