/** What an order costs, in whole eggs and fen. The checkout page works out the same sums before it is placed. */
import { FEN_PER_EGG } from '@/utils/money'
import type { Price } from '../products/products'

/** All eggs and the money beside them, as many eggs as the member has, or money alone. */
export const PAYMENT_MODES = ['full_points_cash', 'topup', 'full_cash'] as const
export type PaymentMode = (typeof PAYMENT_MODES)[number]

export interface Bill {
  points: number
  /** With the way to the member, without the coupon. */
  cash: number
  discount: number
  shipping: number
}

export interface Shown {
  mode?: PaymentMode
  usePoints?: number
  /** All the money that the checkout named, with the parcel. */
  shownCash?: number
}

interface Wish {
  mode?: PaymentMode
  /** How many eggs the member was shown with "topup". */
  usePoints?: number
  /** Also what costs eggs alone can be had for money there. */
  atDevice?: boolean
  /** What the coupon takes off at most. */
  coupon?: number
  shippingFee?: (goods: number) => number
}

/**
 * Whether it costs what the member said yes to. Callers that told no sum get the price as it is; of eggs and money mixed, the
 * eggs are only the most that may be taken.
 */
export const isAsShown = (
  { points, cash }: Pick<Bill, 'points' | 'cash'>,
  { mode = 'full_points_cash', usePoints = points, shownCash = cash }: Shown,
) => (mode === 'full_points_cash' ? points === usePoints : points <= usePoints) && cash === shownCash

/** Eggs that are not used are paid for in money at their worth; what costs eggs alone cannot be had for money. */
export function billFor(
  price: Pick<Price, 'points' | 'cash'>,
  quantity: number,
  { mode = 'full_points_cash', usePoints = Infinity, atDevice = false, coupon = 0, shippingFee = () => 0 }: Wish = {},
): Bill {
  const [eggs, money] = [price.points * quantity, price.cash * quantity]
  const points = (!money && !atDevice) || mode === 'full_points_cash' ? eggs : mode === 'full_cash' ? 0 : Math.min(eggs, usePoints)
  const discount = Math.min(money, coupon)
  const goods = Math.max(0, money + (eggs - points) * FEN_PER_EGG - discount)
  const shipping = shippingFee(goods)
  return { points, cash: goods + shipping, discount, shipping }
}
