/*
 * Describes the blind box for the game catalogue: code, name, category, icon and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'blind_box',
  name: ['盲盒', 'Blind box'],
  category: 'luck',
  icon: 'gift',
  page: '/pages/game/blind-box',
} satisfies KnownGame
