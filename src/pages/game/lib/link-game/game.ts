import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'link_game',
  name: ['连连看', 'Link pairs'],
  category: 'skill',
  icon: 'link',
  page: '/pages/game/link-game/index',
  oldCodes: ['linklink'],
  alsoAt: ['/pages/game/linklink'],
} satisfies KnownGame
