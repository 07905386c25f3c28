/*
 * Enters the run in the game catalogue as a game of skill, with its page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'runner',
  name: ['极速奔跑', 'Sprint'],
  category: 'skill',
  icon: 'run',
  page: '/pages/game/runner',
} satisfies KnownGame
