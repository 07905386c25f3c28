/*
 * Entry of the merging game for the catalogue, its name in Chinese and English.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_merge',
  name: ['合成大金蛋', 'Egg merge'],
  category: 'strategy',
  icon: 'nest',
  page: '/pages/game-extra/duck-merge/index',
} satisfies KnownGame
