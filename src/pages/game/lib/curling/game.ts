/*
 * Describes curling for the catalogue: names, category, icon and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'curling',
  name: ['冰壶', 'Curling'],
  category: 'skill',
  icon: 'curling_stone',
  page: '/pages/game/curling/index',
} satisfies KnownGame
