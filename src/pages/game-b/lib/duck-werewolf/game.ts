/*
 * Gives the game catalogue its entry for duck werewolf: names, icon and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_werewolf',
  name: ['小鸭狼人杀', 'Duck werewolf'],
  category: 'social',
  icon: 'wolf',
  page: '/pages/game-b/duck-werewolf/index',
} satisfies KnownGame
