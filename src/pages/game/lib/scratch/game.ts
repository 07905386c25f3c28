/*
 * Enters the scratch card in the game catalogue as a game of luck, with its older codes.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

/**
 * useScratch asks for its stats under the same code, so the two belong together.
 */
export default {
  code: 'guaguale',
  name: ['刮刮乐', 'Scratch card'],
  category: 'luck',
  icon: 'ticket',
  page: '/pages/game/scratch',
  oldCodes: ['scratch', 'scratch_card', 'scratch-card'],
} satisfies KnownGame
