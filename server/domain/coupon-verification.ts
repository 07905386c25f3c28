/** Codes that members show in a shop: of a coupon, of a voucher, of goods that wait there. Each is used up once, for good. */
import type { VerificationRecord } from '@/api/modules/coupon'
import { REFUSED } from '../../src/api/codes'
import { defineFamily, refuse, type Database } from '../family'
import { yuan } from '../money'
import { DAY, dayText, timeText } from '../time'
import { benefitById, type HeldBenefit } from './brand-benefits'
import { brandById, distance, storeById, type Store } from './brands'
import { HERE_M } from './check-in'
import { heldStatus, TYPES, worthOf } from './coupon-record'
import { VERIFY_REWARD, type HeldCoupon } from './coupon-use'
import { couponById } from './coupons'
import { book, isBooked } from './ledger'
import { GIFT, useUpCode, type Order } from './orders'
import { reviewFields } from './product-reviews'
import { productById } from './products'

/**
 * Uses up a code for a member and keeps a row about it. verifyCoupon first looks for an earlier
 * use, then tries coupons, benefits and orders in turn: each returns undefined where it doesn't
 * know the code, so that the next can try, and refuses where it knows the code but can't accept
 * it. Reward, shop and the new row follow within the same transaction. verificationRecord then
 * turns such a row into what the page shows.
 */
export interface Verification {
  id: number
  member_id: number
  code: string
  /** One of these three; the others are 0. */
  coupon_id: number
  /**
   * The row in purchase. coupon_id and benefit_id likewise point at the member's held row, not at
   * the coupon or benefit behind it.
   */
  order_id: number
  benefit_id: number
  brand_id: number
  /** 0 where nobody said which of the brand's shops it was. */
  store_id: number
  /** The phone stood in that shop: members may use a code up anywhere. */
  is_here: 0 | 1
  /**
   * What was booked for this use; 0 where no reward was due.
   */
  points: number
  created_at: number
}
type Place = Pick<Store, 'latitude' | 'longitude'>
/**
 * Carries just the one id that applies. The table's default of 0 fills in the others when the row
 * is inserted.
 */
type Used = Pick<Verification, 'brand_id' | 'store_id'> & Partial<Pick<Verification, 'coupon_id' | 'order_id' | 'benefit_id'>>

/** A brand with a single shop leaves no doubt where it was. */
function onlyStore(db: Database, brandId: number): number {
  // Two rows are enough to tell a single shop from several.
  const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :brandId LIMIT 2', { brandId })
  return stores.length === 1 ? stores[0]!.id : 0
}

/** The shop that the phone stands in, of those where the code may be used. */
function shopAt(db: Database, { brand_id, store_id }: Used, place: Place): number {
  // A shop that is already settled is the only candidate: standing in another shop of the same
  // brand then doesn't count.
  const stores = store_id ? [storeById(db, store_id)] : db.all<Store>('SELECT * FROM store WHERE brand_id = :brand_id', { brand_id })
  const [nearest] = stores.map((store) => ({ id: store.id, metres: distance(place, store) })).sort((a, b) => a.metres - b.metres)
  // A brand without shops leaves `nearest` undefined, which gives 0 just like a shop that is too
  // far away.
  return nearest && nearest.metres <= HERE_M ? nearest.id : 0
}

function useCoupon(db: Database, code: string, memberId: number, now: number): Used | undefined {
  const held = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE code = :code AND member_id = :memberId', { code, memberId })
  if (!held) return undefined
  const status = heldStatus(held, now)
  // An order can have used the coupon without leaving a verification, so the check in verifyCoupon
  // doesn't make this one superfluous. It must come before the update, which would otherwise
  // overwrite the first used_at.
  if (status !== 'available') refuse(60004, status === 'used' ? '这张券下单时已经用掉了' : '这张券已经过期')
  db.update('held_coupon', held.id, { used_at: now })
  const { brand_id } = couponById(db, held.coupon_id)
  return { coupon_id: held.id, brand_id, store_id: onlyStore(db, brand_id) }
}

function useBenefit(db: Database, code: string, memberId: number, now: number): Used | undefined {
  const held = db.one<HeldBenefit>('SELECT * FROM held_benefit WHERE code = :code AND member_id = :memberId', { code, memberId })
  if (!held) return undefined
  const status = heldStatus(held, now)
  if (status !== 'available') refuse(60004, status === 'used' ? '这份权益已经用掉了' : '这份权益已经过期')
  db.update('held_benefit', held.id, { used_at: now })
  const { brand_id } = benefitById(db, held.benefit_id)
  return { benefit_id: held.id, brand_id, store_id: onlyStore(db, brand_id) }
}

function useOrder(db: Database, code: string, memberId: number, now: number): Used | undefined {
  // A gift in the waiting state is left out, so its code gets the same answer as an unknown one.
  const order = db.one<Order>('SELECT * FROM purchase WHERE code = :code AND member_id = :memberId AND gift <> :waiting', {
    code,
    memberId,
    waiting: GIFT.waiting,
  })
  if (!order) return undefined
  // Refuses before useUpCode runs, so the code is not spent here and can still be used at the
  // machine.
  if (order.way === 'device_pickup') refuse(60004, '这个码要在自助机上用')
  useUpCode(db, order.id, now)
  // `||` and not `??`, because a store_id of 0 means that the order names no shop.
  return { order_id: order.id, brand_id: order.brand_id, store_id: order.store_id || onlyStore(db, order.brand_id) }
}

/** Only the codes of this member: a foreign one is answered like one that does not exist. */
export function verifyCoupon(db: Database, code: string, memberId: number, place: Place | undefined, now: number): Verification {
  return db.transaction(() => {
    // Must run before the use functions: a coupon used up in a shop has its used_at set, and
    // useCoupon would answer that an order had used it.
    const former = db.one<Verification>('SELECT * FROM verification WHERE code = :code AND member_id = :memberId', { code, memberId })
    if (former) refuse(60004, `这个码已经用过了：${timeText(former.created_at).slice(0, 16)}，${placeOf(db, former).store}`)
    // The first kind that knows the code wins. The closing refusal ends the call, so `used` is set
    // in all that follows.
    const used =
      useCoupon(db, code, memberId, now) ??
      useBenefit(db, code, memberId, now) ??
      useOrder(db, code, memberId, now) ??
      refuse(REFUSED.couponMissing, '没有找到这个码，请核对后再试')
    // Names the reason in the ledger, so that isBooked can find it again: order 2 gives
    // verify:order:2. A benefit has neither id, but its points are 0 before the ledger is asked,
    // so this text is not booked for it.
    const source = used.order_id ? `verify:order:${used.order_id}` : `verify:coupon:${used.coupon_id}`
    // Goods that were exchanged are fetched twice. What cost nothing is gift enough.
    const points = used.benefit_id || isBooked(db, source) ? 0 : VERIFY_REWARD
    if (points) book(db, { memberId, amount: points, kind: 'activity', title: '到店核销', source }, now)
    // Without a position from the phone, nobody is taken to be in the shop.
    const shop = place ? shopAt(db, used, place) : 0
    // The shop where the phone stands goes before the one derived from the code, and only the
    // former sets is_here. A brand's only shop is thus recorded with is_here 0 when the phone is
    // elsewhere.
    const where = { store_id: shop || used.store_id, is_here: Number(!!shop) }
    // `where` has to follow `used`, since both carry a store_id and the later one wins.
    const id = db.insert('verification', { ...used, ...where, member_id: memberId, code, points, created_at: now })
    return db.one<Verification>('SELECT * FROM verification WHERE id = :id', { id })!
  })
}

/**
 * Where no shop is known, the brand's name stands alone and the address is empty.
 */
function placeOf(db: Database, { brand_id, store_id }: Verification) {
  const { name } = brandById(db, brand_id)
  if (!store_id) return { store: name, store_address: '' }
  const store = storeById(db, store_id)
  return { store: `${name}（${store.name}）`, store_address: store.address }
}

/**
 * Takes the id of the held row: the end date belongs to that copy, while type, name and worth come
 * from the coupon behind it.
 */
function couponWords(db: Database, id: number) {
  const held = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :id', { id })!
  const coupon = couponById(db, held.coupon_id)
  return { type: TYPES[coupon.type], name: coupon.name, ...worthOf(coupon), validity: dayText(held.expires_at) }
}

function benefitWords(db: Database, id: number) {
  const held = db.one<HeldBenefit>('SELECT * FROM held_benefit WHERE id = :id', { id })!
  return { type: '到店权益', name: benefitById(db, held.benefit_id).title, value: '', unit: '', validity: dayText(held.expires_at) }
}

/**
 * The value is the product's present worth times the quantity, not what was paid: 3000 fen and 2
 * pieces give 60. Gifts show no value.
 */
function orderWords(db: Database, id: number) {
  const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id })!
  const { product_id, quantity, name, gift, way } = order
  return {
    type: way === 'store_consume' ? '到店券' : '到店自取',
    name,
    value: gift ? '' : String(yuan(productById(db, product_id).worth * quantity)),
    unit: '元',
    validity: '',
    can_review: reviewFields(db, order).can_review,
  }
}

/**
 * Unused ids are 0, so the tests run from order to benefit, and what remains must be a coupon. A
 * row with none of the three would fail in couponWords.
 */
export const verificationRecord = (db: Database, verification: Verification): VerificationRecord => {
  const { id, code, coupon_id, order_id, benefit_id, brand_id, points, created_at } = verification
  return {
    id,
    success: true,
    message: points ? `已经用掉了，送你 ${points} 枚金蛋` : '已经用掉了',
    code,
    ...(order_id ? orderWords(db, order_id) : benefit_id ? benefitWords(db, benefit_id) : couponWords(db, coupon_id)),
    time: timeText(created_at),
    ...placeOf(db, verification),
    brand_id,
    order_id,
    points,
  }
}

/**
 * The index leads with member_id and then code, which are the two columns that verifyCoupon
 * searches for an earlier use.
 */
export default defineFamily({
  tables: `
    CREATE TABLE verification (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, code TEXT NOT NULL, coupon_id INTEGER NOT NULL DEFAULT 0,
      order_id INTEGER NOT NULL DEFAULT 0, benefit_id INTEGER NOT NULL DEFAULT 0, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, is_here INTEGER NOT NULL DEFAULT 0, points INTEGER NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX verification_member ON verification (member_id, code);
  `,
  // The bowls of sample order 2, eaten the day after.
  firstData: (now) => ({
    verification: [
      {
        id: 1,
        member_id: 1,
        code: '530000015838',
        coupon_id: 0,
        order_id: 2,
        brand_id: 13,
        store_id: 18,
        is_here: 1,
        points: VERIFY_REWARD,
        created_at: now - 20 * DAY,
      },
    ],
  }),
})
