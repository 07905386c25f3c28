/*
 * Describes the daily fortune as a plain record, which also lists an older code.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'fortune_today',
  name: ['今日运势签', "Today's fortune"],
  category: 'fortune',
  icon: 'sun',
  page: '/pages/game-extra/fortune-today/index',
  oldCodes: ['fortune-today'],
} satisfies KnownGame
