/** Coupons at the checkout: only an order uses one up, and gives it back when it ends. */
import { REFUSED } from '@/api/codes'
import { refuse, type Database } from '../family'
import { couponById, type Coupon } from './coupons'
import { takeBack } from '../eggs/ledger'
import type { Product } from '../products/products'

export interface HeldCoupon {
  id: number
  coupon_id: number
  member_id: number
  /** Shown in a shop. */
  code: string
  received_at: number
  expires_at: number
  used_at: number | null
  /** The order that used it. */
  order_id: number
}

/** What a coupon takes off the money part of an order, 0 when it does not fit. All in fen. */
export function couponDiscount(coupon: Coupon, product: Pick<Product, 'brand_id'>, money: number): number {
  if ((coupon.brand_id && coupon.brand_id !== product.brand_id) || money < coupon.min_purchase) return 0
  if (coupon.type === 2) return Math.round(money * (1 - coupon.value / 1000))
  // A thing for nothing: all of its money part, as far as the coupon goes.
  if (coupon.type === 4) return money <= coupon.value ? money : 0
  return Math.min(money, coupon.value)
}

/** The member's coupons that make this order cheaper, the best first. */
export function usableCoupons(db: Database, memberId: number, product: Pick<Product, 'brand_id'>, money: number, now: number) {
  return db
    .all<HeldCoupon>('SELECT * FROM held_coupon WHERE member_id = :memberId AND used_at IS NULL AND expires_at > :now', { memberId, now })
    .map((ownCoupon) => ({ ownCoupon, coupon: couponById(db, ownCoupon.coupon_id) }))
    .map(({ ownCoupon, coupon }) => ({ ownCoupon, coupon, discount: couponDiscount(coupon, product, money) }))
    .filter(({ discount }) => discount > 0)
    .sort((a, b) => b.discount - a.discount)
}

/** What the chosen coupon takes off. Belongs into the transaction that places the order. */
export function takeCoupon(
  db: Database,
  id: number,
  memberId: number,
  product: Pick<Product, 'brand_id'>,
  money: number,
  now: number,
): number {
  const found =
    usableCoupons(db, memberId, product, money, now).find(({ ownCoupon }) => ownCoupon.id === id) ??
    refuse(REFUSED.notNow, '这张优惠券现在不能用于该商品')
  db.update('held_coupon', id, { used_at: now })
  return found.discount
}

export const returnCoupon = (db: Database, orderId: number) =>
  void db.run('UPDATE held_coupon SET used_at = NULL, order_id = 0 WHERE order_id = :orderId', { orderId })

/** With what it made cheaper in a shop. Its eggs go too: a meal that is ordered at home and called off would bring them for nothing. */
export function returnUsedCoupon(db: Database, heldId: number, now: number): void {
  const usedAt = db.value<number>('SELECT used_at FROM held_coupon WHERE id = :heldId', { heldId })
  if (!usedAt) return
  takeBack(db, couponVisit(heldId, usedAt), '券退回，收回到店奖励', now)
  db.update('held_coupon', heldId, { used_at: null })
}
/** A coupon that came back is used anew. */
export const couponVisit = (heldId: number, usedAt: number) => `verify:coupon:${heldId}:${usedAt}`

/** Gold eggs for each code that is used in a shop. */
export const VERIFY_REWARD = 10

/** When what the code stood for went back. */
export const takeBackVerifyReward = (db: Database, order: { id: number }, now: number) =>
  takeBack(db, `verify:order:${order.id}`, '退货收回到店奖励', now)
