/*
 * Describes the game to the catalogue, with its name in two languages.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_grab',
  name: ['小鸭抢蛋', 'Duck grab'],
  category: 'social',
  icon: 'banana',
  page: '/pages/game-b/duck-grab/index',
} satisfies KnownGame
