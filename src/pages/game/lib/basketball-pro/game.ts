import type { KnownGame } from '@/game-kit/catalogue/registry'

/** Its rounds are played and paid as those of "basketball". */
export default {
  code: 'basketball_pro',
  name: ['投篮高手', 'Hoops pro'],
  category: 'skill',
  icon: 'medal_gold',
  page: '/pages/game/basketball-pro',
  oldCodes: ['basketball-pro'],
} satisfies KnownGame
