/*
 * Describes the card game to the catalogue: code, names, category, icon and pages.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'doudizhu',
  name: ['斗地主', 'Doudizhu'],
  category: 'strategy',
  icon: 'crown',
  page: '/pages/game-b/doudizhu/index',
  alsoAt: ['/pages/game/doudizhu/index'],
} satisfies KnownGame
