/*
 * Describes falling blocks for the game catalogue; satisfies checks the entry without widening its
 * type.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'falling_blocks',
  name: ['方块坠落', 'Falling blocks'],
  category: 'skill',
  icon: 'brick',
  page: '/pages/game/falling-blocks/index',
  oldCodes: ['falling-blocks'],
} satisfies KnownGame
