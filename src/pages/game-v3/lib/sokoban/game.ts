/*
 * Describes the box pusher to the game catalogue: code, names, category, icon, page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'sokoban',
  name: ['推箱子', 'Box pusher'],
  category: 'strategy',
  icon: 'box',
  page: '/pages/game-v3/sokoban/index',
} satisfies KnownGame
