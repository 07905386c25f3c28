/*
 * Describes the colour slide for the catalogue and names its page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'puzzle',
  name: ['彩块拼图', 'Colour slide'],
  category: 'strategy',
  icon: 'puzzle',
  page: '/pages/game/puzzle',
} satisfies KnownGame
