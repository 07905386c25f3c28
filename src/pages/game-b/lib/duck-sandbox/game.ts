/*
 * Lists the sandbox for the catalogue, its shape checked against KnownGame.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_sandbox',
  name: ['小鸭沙盒', 'Duck sandbox'],
  category: 'strategy',
  icon: 'beach',
  page: '/pages/game-b/duck-sandbox/index',
} satisfies KnownGame
