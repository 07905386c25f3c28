import type { KnownGame } from '@/game-kit/catalogue/registry'

const game = {
  name: ['团圆接力', 'Reunion relay'],
  category: 'social',
  icon: 'moon_cake',
  page: '/pages/game/reunion-relay',
} satisfies Omit<KnownGame, 'code'>

/** Lists and links know it by two codes, and the server by the first. */
export default [
  { ...game, code: 'yuxiang_relay' },
  { ...game, code: 'reunion_relay', oldCodes: ['reunion-relay'] },
] satisfies KnownGame[]
