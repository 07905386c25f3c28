/** What the fortune boxes cost, how rare things are in each, and what comes out. The server draws; the app tells the odds by the same table. */
import type { KeyPart } from '@/utils/i18n'

export const RARITIES = ['common', 'rare', 'epic', 'legendary'] as const
export type Rarity = (typeof RARITIES)[number]

export interface FortuneBox {
  id: 1 | 2 | 3 | 4
  /** In gold eggs. */
  price: number
  /** Of a hundred boxes, in the order of the rarities. */
  odds: readonly [number, number, number, number]
}

export const FORTUNE_BOXES: readonly FortuneBox[] = [
  { id: 1, price: 30, odds: [70, 25, 4.5, 0.5] },
  { id: 2, price: 80, odds: [40, 40, 17, 3] },
  { id: 3, price: 200, odds: [20, 40, 32, 8] },
  { id: 4, price: 500, odds: [10, 30, 40, 20] },
]
/** A day, beside those that were won. */
export const BOXES_A_DAY = 3

export interface FortuneReward {
  /** By which the server names it. */
  code: KeyPart<'fortuneBoxPage', '', 'Say'>
  rarity: Rarity
  /** Points of the collection that the page keeps count of; they buy nothing. */
  fortune: number
  eggs?: number
  coupons?: number
  /** Common boxes that cost nothing, on the same day. */
  boxes?: number
  vipDays?: number
}

/** Within its rarity each is as likely as the others. */
export const FORTUNE_REWARDS: readonly FortuneReward[] = [
  { code: 'clover', rarity: 'common', fortune: 50 },
  { code: 'luck', rarity: 'common', fortune: 30 },
  { code: 'balloon', rarity: 'common', fortune: 40 },
  { code: 'star', rarity: 'rare', fortune: 120, eggs: 50 },
  { code: 'rainbow', rarity: 'rare', fortune: 100, coupons: 1 },
  { code: 'wheel', rarity: 'epic', fortune: 300, eggs: 200 },
  { code: 'prophecy', rarity: 'epic', fortune: 250, boxes: 1 },
  { code: 'supreme', rarity: 'legendary', fortune: 888, eggs: 500, vipDays: 7 },
]

/** `chance` lies from 0 to below 1. */
export function rarityOf({ odds }: FortuneBox, chance: number): Rarity {
  let chanceLeft = chance * 100
  return RARITIES.find((_, i) => (chanceLeft -= odds[i]!) < 0) ?? 'legendary'
}
