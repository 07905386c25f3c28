import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'pk_link_game',
  name: ['连连看对战', 'Link pairs duel'],
  category: 'social',
  icon: 'handshake',
  page: '/pages/game/pk-link-game/index',
  oldCodes: ['pk-linklink'],
  alsoAt: ['/pages/game/pk-linklink'],
} satisfies KnownGame
