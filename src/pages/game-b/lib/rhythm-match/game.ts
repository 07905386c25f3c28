/*
 * Gives the game catalogue its entry for rhythm_match, page path included.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'rhythm_match',
  name: ['节拍大师', 'Beat master'],
  category: 'skill',
  icon: 'drum',
  page: '/pages/game-b/rhythm-match/index',
} satisfies KnownGame
