/** What can be won by luck, and how likely it is. A try that costs eggs brings fewer than it costs on average. */
import { FORTUNE_REWARDS } from '@/game-kit/rules/fortune-box'
import { formatCount } from '@/utils/gold-eggs'
import { SAMPLE_COUPONS } from './coupons'

export type PrizeType = 'integral' | 'coupon' | 'physical' | 'free_try' | 'thanks'

export interface Prize {
  id: number
  name: string
  type: PrizeType
  /** Eggs, or the number of a coupon. */
  value: number
  /** Beside the weights of the others in the same game. */
  weight: number
  /** How many there are in all; without it as many as are won. */
  stock?: number
  /** The three symbols on the pay line of the slot machine. */
  line?: string
}

export const eggPrize = (count: number) => `${formatCount(count)} 枚金蛋`

const eggs = (id: number, value: number, weight: number, line?: string): Prize => ({
  id,
  name: eggPrize(value),
  type: 'integral',
  value,
  weight,
  line,
})
const coupon = (id: number, value: number, weight: number, name = SAMPLE_COUPONS.find((sample) => sample.id === value)!.name): Prize => ({
  id,
  name,
  type: 'coupon',
  value,
  weight,
})
const again = (id: number, weight: number): Prize => ({ id, name: '再转一次', type: 'free_try', value: 0, weight })
const thanks = (id: number, weight: number): Prize => ({ id, name: '谢谢参与', type: 'thanks', value: 0, weight })

export const PLATFORM_WHEEL: Prize[] = [
  eggs(1, 188, 40),
  thanks(2, 293),
  coupon(3, 1, 105),
  eggs(4, 66, 120),
  again(5, 100),
  { id: 6, name: '帆布书包', type: 'physical', value: 0, weight: 2, stock: 20 },
  eggs(7, 20, 240),
  coupon(8, 4, 100),
]

/** The wheel of a brand that gives coupons away. */
export const brandWheel = (brandId: number, coupons: { id: number; name: string }[]): Prize[] => {
  const id = brandId * 100
  return [
    eggs(id + 1, 88, 60),
    ...coupons.map((sample, i) => coupon(id + 10 + i, sample.id, 200, sample.name)),
    thanks(id + 2, 300),
    eggs(id + 3, 30, 140),
    again(id + 4, 100),
    eggs(id + 5, 10, 200),
  ]
}

/** There is something under each card. */
export const SCRATCH_CARDS: Prize[] = [
  eggs(1, 2, 400),
  eggs(2, 5, 300),
  eggs(3, 10, 180),
  eggs(4, 20, 70),
  eggs(5, 50, 20),
  coupon(6, 5, 30),
]

/** For a free spin, or one for 10 eggs; a dearer one brings as many times more. */
export const SLOT_LINES: Prize[] = [
  eggs(1, 88, 5, '💎'),
  eggs(2, 50, 12, '💰'),
  eggs(3, 20, 45, '🎁'),
  eggs(4, 10, 110, '⭐'),
  eggs(5, 5, 200, '🍀'),
  thanks(6, 628),
]

/** For a spin with a bet, counted for 10 eggs: a higher bet brings as many times more. Of the last kind are all other symbols. */
export const BET_LINES: Prize[] = [eggs(1, 50, 6, '👑'), eggs(2, 10, 12, '💎'), eggs(3, 10, 33), thanks(4, 49)]
export const BET_SYMBOLS = ['💰', '💎', '🎁', '⭐', '🍀', '🔥', '💜', '👑']

/** By the name that the app has for each. */
export const BLIND_BOXES: Record<'bronze' | 'silver' | 'gold', { name: string; price: number; prizes: Prize[] }> = {
  bronze: { name: '铜盒', price: 100, prizes: [eggs(1, 300, 5), eggs(2, 150, 20), eggs(3, 80, 25), eggs(4, 40, 30), thanks(5, 20)] },
  silver: {
    name: '银盒',
    price: 500,
    prizes: [eggs(11, 2000, 3), eggs(12, 1000, 9), eggs(13, 500, 18), eggs(14, 300, 30), thanks(15, 40)],
  },
  gold: {
    name: '金盒',
    price: 1000,
    prizes: [eggs(21, 5000, 2), eggs(22, 3000, 7), eggs(23, 1500, 13), eggs(24, 800, 18), thanks(25, 60)],
  },
}

/** What lies in the fortune boxes, numbered as their table is. How rare each is goes by the box. */
export const FORTUNE_PRIZES: Prize[] = FORTUNE_REWARDS.map(({ fortune, eggs: count, coupons, boxes }, i) => {
  if (count) return eggs(i + 1, count, 1)
  if (coupons) return coupon(i + 1, 5, 1)
  return boxes ? { ...again(i + 1, 1), name: '免费盲盒' } : { ...thanks(i + 1, 1), name: `${fortune} 点运势值` }
})

/** Two of each lie on the table of the memory game. Their faces are known to the phone, so a pair is worth little. */
export const FLIP_FACES = ['🎁', '🪙', '💎', '⭐', '🎯', '🏆']
export const PAIR: Prize = eggs(1, 2, 1)
export const NO_PAIR: Prize = thanks(2, 1)
