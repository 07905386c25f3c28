/** Coupons at the checkout and in shops: what they take off, how they come back, and the eggs for the visit. */
import { REFUSED } from '@/api/codes'
import { MEAL } from '@/api/codes/dining'
import { SESSION } from '@/api/codes/venue'
import { refuse, type Database } from '../family'
import { DAY, startOfDay } from '../time'
import { couponById, type Coupon } from './coupons'
import { isBooked, takeBack } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { bookUnseenReward, takeBackUnseen } from '../eggs/unseen-work'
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

/**
 * Those that a guest used up at a brand today, on their own phone, while there was nothing to pay yet: they were meant for the next
 * bill. What the staff has used up was for what lay on the counter.
 */
export const unspentCoupons = (db: Database, memberId: number, brandId: number, now: number) =>
  db.all<HeldCoupon>(
    `SELECT h.* FROM verification v JOIN held_coupon h ON h.id = v.coupon_id
    WHERE v.member_id = :memberId AND v.brand_id = :brandId AND v.created_at >= :today AND NOT v.by_staff
      AND NOT EXISTS (SELECT 1 FROM meal m WHERE m.member_id = :memberId AND m.coupon_id = h.id AND m.status <> ${MEAL.cancelled})
      AND NOT EXISTS (SELECT 1 FROM venue_session s WHERE s.member_id = :memberId AND s.coupon_id = h.id AND s.status <> ${SESSION.cancelled}) ORDER BY v.id`,
    { memberId, brandId, today: startOfDay(now) },
  )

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

/** Can be used again. Its last day may have passed while it lay in an order or a bill: then it has as many more days, and all of the last one. */
const RETURNED = `used_at = NULL, order_id = 0,
  expires_at = IIF(expires_at > :now, expires_at, expires_at + CAST((:now - used_at) / ${DAY} + 1 AS INTEGER) * ${DAY})`

export const returnCoupon = (db: Database, orderId: number, now: number) =>
  void db.run(`UPDATE held_coupon SET ${RETURNED} WHERE order_id = :orderId`, { orderId, now })

/** With what it made cheaper in a shop. Its eggs go too: a meal that is ordered at home and called off would bring them for nothing. */
export function returnUsedCoupon(db: Database, heldId: number, now: number): void {
  const ownCoupon = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :heldId', { heldId })
  // It goes with the guest's account, and the meal stays.
  if (!ownCoupon?.used_at) return
  const { used_at: usedAt, member_id: memberId } = ownCoupon
  takeBackVisit(db, couponVisit(heldId, usedAt), '券退回，收回到店奖励', now)
  db.run(`UPDATE held_coupon SET ${RETURNED} WHERE id = :heldId`, { heldId, now })
  // It can be used again, and counts for nobody who took it.
  db.run('DELETE FROM verification WHERE coupon_id = :heldId', { heldId })
  db.run("DELETE FROM staff_act WHERE action_type = 'coupon_verify' AND member_id = :memberId AND created_at = :usedAt", {
    memberId,
    usedAt,
  })
}
/** A coupon that came back is used anew. */
export const couponVisit = (heldId: number, usedAt: number) => `verify:coupon:${heldId}:${usedAt}`

/** Gold eggs for each code that is used in a shop. */
export const VERIFY_REWARD = 10

/** Begins the source where the member used the code alone: only their phone says that they were there. */
const ALONE = 'alone:'

/** Returns how much comes at once; nothing for a code that has brought eggs before. */
export function bookVisit(db: Database, visit: { memberId: number; source: string; by_staff: boolean }, now: number): number {
  const { memberId, source, by_staff } = visit
  if (isBooked(db, source) || isBooked(db, ALONE + source)) return 0
  const booking = { memberId, amount: VERIFY_REWARD, kind: 'activity', title: '到店核销', source, bound: true } as const
  if (!by_staff) return bookUnseenReward(db, { ...booking, source: ALONE + source }, now)
  bookReward(db, booking, now)
  return VERIFY_REWARD
}

function takeBackVisit(db: Database, source: string, title: string, now: number): void {
  takeBack(db, source, title, now)
  takeBackUnseen(db, ALONE + source, title, now)
}

/** When what the code stood for went back. */
export const takeBackVerifyReward = (db: Database, order: { id: number }, now: number) =>
  takeBackVisit(db, `verify:order:${order.id}`, '退货收回到店奖励', now)
