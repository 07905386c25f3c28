/*
 * Describes the arrow maze to the game catalogue, including its page path.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'arrow_maze',
  name: ['箭头离场', 'Arrow maze'],
  category: 'strategy',
  icon: 'compass',
  page: '/pages/game-v3/arrow-maze/index',
} satisfies KnownGame
