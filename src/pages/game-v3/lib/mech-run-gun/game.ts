/*
 * Describes the mech run for the games' catalogue, including its page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'mech_run_gun',
  name: ['机甲突击', 'Mech rush'],
  category: 'skill',
  icon: 'robot',
  page: '/pages/game-v3/mech-run-gun/index',
} satisfies KnownGame
