/*
 * Describes one game, its page and its bilingual name, as KnownGame demands.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'duck_styling',
  name: ['鸭鸭搭配', 'Duck styling'],
  category: 'social',
  icon: 'dress',
  page: '/pages/game-extra/duck-styling/index',
} satisfies KnownGame
