/*
 * Describes the game for the catalogue; `satisfies` checks its shape without widening the export.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'brain_levels',
  name: ['脑力闯关', 'Brain levels'],
  category: 'strategy',
  icon: 'brain',
  page: '/pages/game-b/brain-levels/index',
} satisfies KnownGame
