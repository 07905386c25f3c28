/*
 * The catalogue entry of solo mahjong, under the same code that useMahjongSolo gives to
 * useClockRound.
 */
import type { KnownGame } from '@/game-kit/catalogue/registry'

export default {
  code: 'mahjong_solo',
  name: ['单机麻将', 'Solo mahjong'],
  category: 'strategy',
  icon: 'mahjong',
  page: '/pages/game-extra/mahjong-solo/index',
} satisfies KnownGame
