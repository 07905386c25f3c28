/**
 * Games whose page is still to come. Whoever builds one moves its line from here into `lib/<game>/game.ts`, beside its rules.
 */
import type { KnownGame } from './registry'

export const GAMES_TO_COME: KnownGame[] = [
  { code: 'quiz', name: ['知识问答', 'Quiz'], category: 'social', icon: 'question', page: '/pages/game-extra/quiz' },
  {
    code: 'duck_farm',
    name: ['小鸭农场', 'Duck farm'],
    category: 'social',
    icon: 'chick',
    page: '/pages/game-extra/duck-farm/index',
    oldCodes: ['duck-farm'],
  },
  {
    code: 'duck_styling',
    name: ['小鸭换装', 'Duck styling'],
    category: 'social',
    icon: 'dress',
    page: '/pages/game-extra/duck-styling/index',
  },
  {
    code: 'couple_match',
    name: ['默契配对', 'Couple match'],
    category: 'social',
    icon: 'hearts_ring',
    page: '/pages/game-extra/couple-match/index',
    oldCodes: ['couple-match'],
  },
  { code: 'compatibility', name: ['缘分指数', 'Compatibility'], category: 'social', icon: 'heart_glow', page: '/pages/game/compatibility' },
  { code: 'yuxiang_relay', name: ['团圆接力', 'Reunion relay'], category: 'social', icon: 'moon_cake', page: '/pages/game/reunion-relay' },
  {
    code: 'reunion_relay',
    name: ['团圆接力', 'Reunion relay'],
    category: 'social',
    icon: 'moon_cake',
    page: '/pages/game/reunion-relay',
    oldCodes: ['reunion-relay'],
  },
  {
    code: 'brand_treasure',
    name: ['品牌寻宝', 'Brand treasure'],
    category: 'social',
    icon: 'map',
    page: '/pages/game/brand-treasure',
    oldCodes: ['brand-treasure'],
  },
  {
    code: 'duck_store_tour',
    name: ['小鸭探店', 'Duck store tour'],
    category: 'luck',
    icon: 'dice',
    page: '/pages/game-extra/duck-store-tour/index',
  },
]
