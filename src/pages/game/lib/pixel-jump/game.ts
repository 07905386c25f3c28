/*
 * Describes the game for the catalogue: code, names, category, icon and page.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'pixel_jump',
  name: ['像素跳跃', 'Pixel jump'],
  category: 'skill',
  icon: 'monster_pixel',
  page: '/pages/game/pixel-jump/index',
} satisfies KnownGame
