/*
 * Describes the pipe game for the catalogue, with names in two languages.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'pipe_connect',
  name: ['水管连通', 'Pipe connect'],
  category: 'strategy',
  icon: 'droplet',
  page: '/pages/game-v3/pipe-connect/index',
} satisfies KnownGame
