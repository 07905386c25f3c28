/**
 * Games whose page is still to come. Whoever builds one moves its line from here into `lib/<game>/game.ts`, beside its rules.
 */
import type { KnownGame } from './registry'

export const GAMES_TO_COME: KnownGame[] = [
  { code: 'yuxiang_relay', name: ['团圆接力', 'Reunion relay'], category: 'social', icon: 'moon_cake', page: '/pages/game/reunion-relay' },
  {
    code: 'reunion_relay',
    name: ['团圆接力', 'Reunion relay'],
    category: 'social',
    icon: 'moon_cake',
    page: '/pages/game/reunion-relay',
    oldCodes: ['reunion-relay'],
  },
]
