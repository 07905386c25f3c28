/** Codes that members show in a shop: of a coupon, of a voucher, of goods that wait there. Each is used up once, for good. */
import { REFUSED } from '@/api/codes'
import type { VerificationRecord } from '@/api/modules/coupon'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { ORDER } from '@/api/codes/order'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { yuan } from '@/utils/money'
import { DAY, dayText, timeText } from '../time'
import { benefitById, type HeldBenefit } from '../coupons/brand-benefits'
import { brandById, onlyStore, storeAddress, storeById, type Store, isIn } from '../brands/brands'
import { heldStatus, TYPES, worthOf } from '../coupons/coupon-record'
import { bookVisit, couponVisit, VERIFY_REWARD, type HeldCoupon } from '../coupons/coupon-use'
import { counterCode, defineCounterCode, useUp } from '../coupons/counter-codes'
import { couponById } from '../coupons/coupons'
import { bringsRewards } from '../products/order-rewards'
import { hasOpenMeal, takeOffMeal, type CheaperBill } from '../dining/dining'
import { GIFT, type Order } from '../orders/order'
import { useUpCode } from '../orders/handing-over'
import { reviewFields } from '../products/product-reviews'
import { productById } from '../products/products'
import { worksFor } from '../staff/staff'
import { distance } from '../places/distance'
import { takeOffSession } from '../venues/venues'

/**
 * Finds out what a code stands for, uses it up and keeps a record that can be shown later. Three
 * resolvers, registered through `defineCounterCode`, turn a coupon, a benefit or an order into one
 * common shape with a `use` callback. `verifyCoupon` checks a member's own code and the place of
 * the phone, then hands over to `useCode`, which does the writing in one transaction: code, eggs,
 * open bill and verification row. `verificationRecord` goes the other way and makes words of a
 * stored row, choosing them by whichever of the three ids is not 0.
 */
export interface Verification extends RowOf<typeof TABLES, 'verification'> {
  /** One of these three; the others are 0, and all are for what only `title` and `worth` tell of. */
  coupon_id: number
  /** 0 where nobody said which of the brand's shops it was. */
  store_id: number
  /** The phone stood in that shop: members may use a code up anywhere. */
  is_here: 0 | 1
  /** At the counter, not on the member's own phone. */
  by_staff: 0 | 1
}
type Place = Pick<Store, 'latitude' | 'longitude'>

/** The shop that the phone stands in, of those where the code may be used. */
function shopAt(db: Database, { brand_id, store_id }: Pick<Verification, 'brand_id' | 'store_id'>, place: Place): number {
  // A code that is tied to a shop is tried against that shop alone, any other against all shops of
  // the brand. Being inside comes before being near: the closest shop still gives 0 when the phone
  // is not in it, and `verifyCoupon` reads 0 as not here.
  const stores = store_id ? [storeById(db, store_id)] : db.all<Store>('SELECT * FROM store WHERE brand_id = :brand_id', { brand_id })
  const [nearest] = stores.filter((store) => isIn(store, place)).sort((a, b) => distance(place, a) - distance(place, b))
  return nearest?.id ?? 0
}

/**
 * Keyed by status, but `ordered` is not one: the resolver below picks it for a used coupon that
 * has an `order_id`, so that the member learns where it went.
 */
const COUPON_WORDS = {
  available: '',
  used: '这张券已经用掉了',
  ordered: '这张券下单时已经用掉了',
  blocked: '这张券在待付款的订单里，取消那一单就能用',
  expired: '这张券已经过期',
}

// An unpaid order goes before the coupon's own status: one that has expired meanwhile still reads
// `blocked` as long as that order waits. `undefined` means only that the code is no held coupon,
// not that it is wrong.
defineCounterCode((db, code, now) => {
  const ownCoupon = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE code = :code', { code })
  if (!ownCoupon) return undefined
  const { brand_id, name, type, value } = couponById(db, ownCoupon.coupon_id)
  const isInOrder = db.has(`SELECT 1 FROM purchase WHERE id = :order_id AND status = ${ORDER.unpaid}`, { order_id: ownCoupon.order_id })
  const status = isInOrder ? 'blocked' : heldStatus(ownCoupon, now)
  return {
    type: 'coupon',
    status,
    brand_id,
    title: name,
    by_member: true,
    of: { coupon_id: ownCoupon.id },
    reward: couponVisit(ownCoupon.id, now),
    action: 'coupon_verify',
    store_id: 0,
    member_id: ownCoupon.member_id,
    // A discount is worth what the guest then buys.
    worth: type === 2 ? 0 : value,
    reason: COUPON_WORDS[status === 'used' && ownCoupon.order_id ? 'ordered' : status],
    // Just a callback, so that looking a code up, as `verifyCoupon` does first, changes nothing.
    use: () => db.update('held_coupon', ownCoupon.id, { used_at: now }),
  }
})

// No `reward` is given, so `useCode` pays no eggs for a benefit even in the shop. `reason` is
// filled in for one that is still good too: it means something only beside a `status` that bars
// its use.
defineCounterCode((db, code, now) => {
  const ownBenefit = db.one<HeldBenefit>('SELECT * FROM held_benefit WHERE code = :code', { code })
  if (!ownBenefit) return undefined
  const { brand_id, title } = benefitById(db, ownBenefit.benefit_id)
  const status = heldStatus(ownBenefit, now)
  return {
    type: 'benefit',
    status,
    brand_id,
    title,
    by_member: true,
    of: { benefit_id: ownBenefit.id },
    action: 'benefit_verify',
    store_id: 0,
    member_id: ownBenefit.member_id,
    worth: 0,
    reason: status === 'used' ? '这份权益已经用掉了' : '这份权益已经过期',
    use: () => db.update('held_benefit', ownBenefit.id, { used_at: now }),
  }
})

// A gift that is still waiting is not found at all. Of the rest, `used_at` decides first, then a
// paid order that needs no device is `available`, and whatever is left is `blocked`. Title and
// worth are for the whole order: two of a thing worth 1500 give "× 2" and 3000.
defineCounterCode((db, code, now) => {
  const order = db.one<Order>(`SELECT * FROM purchase WHERE code = :code AND gift <> ${GIFT.waiting}`, { code })
  if (!order) return undefined
  const { id, way, used_at, status, brand_id, store_id, member_id, name, quantity, product_id, device_id } = order
  const isAtDevice = way === 'device_pickup' || !!device_id
  return {
    brand_id,
    store_id,
    member_id,
    title: quantity > 1 ? `${name} × ${quantity}` : name,
    of: { order_id: id },
    type: isAtDevice ? 'device_pickup' : 'redeem',
    status: used_at ? 'used' : status === ORDER.paid && !isAtDevice ? 'available' : 'blocked',
    action: isAtDevice ? '' : 'redeem_verify',
    worth: productById(db, product_id).worth * quantity,
    reason: used_at ? '这个码已经用过了' : isAtDevice ? '这个码要在自助机上用' : '这个码现在不能用',
    by_member: true,
    reward: bringsRewards(db, order) ? `verify:order:${id}` : '',
    // Unlike the two above, which set `used_at` themselves, an order goes through `useUpCode`.
    use: () => useUpCode(db, id, now),
  }
})

/**
 * Uses a code up and remembers where, for staff and members alike. Eggs are for coming to the shop: what is used at home brings
 * none, nor do the shop's own people get any. Goods that were exchanged are fetched twice.
 */
export function useCode(
  db: Database,
  code: string,
  { store_id, is_here, by_staff }: Record<'is_here' | 'by_staff', boolean> & { store_id: number },
  now: number,
) {
  // The refusal in `takeOff` comes after the code has been used up and eggs may have been booked.
  // It counts on this transaction to undo both.
  return db.transaction(() => {
    const used = useUp(db, code, now)
    const { member_id: memberId, brand_id, reward: source, title, worth, of } = used
    // Eggs need all three: a phone or counter in the shop, a code with a `reward` source, and a
    // member who does not work for the brand. Otherwise the code is used up just the same, with 0
    // points.
    const points = is_here && source && !worksFor(db, memberId, brand_id) ? bookVisit(db, { memberId, source, by_staff }, now) : 0
    // The shop that the caller names wins, then the one that the code is tied to, then the brand's
    // only one. So a code for shop 18 that is used at home is stored with `store_id` 18 and
    // `is_here` 0: the shop alone does not prove a visit.
    const where = { store_id: store_id || used.store_id || onlyStore(db, brand_id), is_here: Number(is_here), by_staff: Number(by_staff) }
    const takeOff = (heldId: number): CheaperBill | undefined => {
      // A meal is tried before a session, and the first bill that takes the coupon ends the
      // search. The last try, with `true`, is left to the staff.
      const openBill = takeOffMeal(db, heldId, where.store_id, now) ?? takeOffSession(db, heldId, now)
      // Such as the second one for a meal: the guest would lose it for nothing.
      if (!openBill && hasOpenMeal(db, memberId, brand_id, where.store_id)) refuse(REFUSED.notNow, '现在这一单用不上这张券，付清这一单再用')
      // Only the staff can give money back.
      return openBill ?? (by_staff ? takeOffMeal(db, heldId, where.store_id, now, true) : undefined)
    }
    // Only coupons come off a bill. For orders, benefits and other codes `bill` stays undefined.
    const bill = of?.coupon_id ? takeOff(of.coupon_id) : undefined
    // `of` brings at most the ids that its resolver named; the table fills the others with 0,
    // which `verificationRecord` relies on.
    const id = db.insert('verification', { ...of, ...where, brand_id, title, worth, member_id: memberId, code, points, created_at: now })
    return { used, bill, verification: db.one<Verification>('SELECT * FROM verification WHERE id = :id', { id })! }
  })
}

/** On the member's own phone. Only the member's codes: a foreign one is answered like one that does not exist. */
export function verifyCoupon(db: Database, code: string, memberId: number, place: Place | undefined, now: number): Verification {
  // Asked before the code is looked up, so that a member who shows it again hears when and where
  // it was used, not just that it is over.
  const former = db.one<Verification>('SELECT * FROM verification WHERE code = :code AND member_id = :memberId', { code, memberId })
  if (former) refuse(COUPON_REFUSED.codeOver, `这个码已经用过了：${timeText(former.created_at).slice(0, 16)}，${placeOf(db, former).store}`)
  const found = counterCode(db, code, now)
  // Covers an unknown code as well: `found` is then undefined, and so is not this member's.
  if (found?.member_id !== memberId) return refuse(COUPON_REFUSED.missing, '没有找到这个码，请核对后再试')
  if (!found.by_member) refuse(REFUSED.barred, '这个码要请店员来扫')
  // Without a place, or outside the shops, the code is still used up, but as not here and so
  // without eggs.
  const shop = place ? shopAt(db, found, place) : 0
  return useCode(db, code, { store_id: shop, is_here: !!shop, by_staff: false }, now).verification
}

/**
 * With `store_id` 0 only the brand can be named, and the address stays empty.
 */
function placeOf(db: Database, { brand_id, store_id }: Verification) {
  const { name } = brandById(db, brand_id)
  if (!store_id) return { store: name, store_address: '' }
  const store = storeById(db, store_id)
  return { store: `${name}（${store.name}）`, store_address: storeAddress(store) }
}

/**
 * Name and value are read from the coupon at the time of the call, not from the `title` and
 * `worth` kept in the row; the last day comes from the member's own copy.
 */
function couponWords(db: Database, id: number) {
  const ownCoupon = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :id', { id })!
  const coupon = couponById(db, ownCoupon.coupon_id)
  return { type: TYPES[coupon.type], name: coupon.name, ...worthOf(coupon), validity: dayText(ownCoupon.expires_at) }
}

function benefitWords(db: Database, id: number) {
  const ownBenefit = db.one<HeldBenefit>('SELECT * FROM held_benefit WHERE id = :id', { id })!
  return {
    type: '到店权益',
    name: benefitById(db, ownBenefit.benefit_id).title,
    value: '',
    unit: '',
    validity: dayText(ownBenefit.expires_at),
  }
}

/**
 * A gift shows no value, so that whoever received it does not see what it cost. `can_review` is
 * worked out anew at each call.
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
 * For a row whose three ids are all 0: `title` and `worth` in the row itself are then all there is
 * to tell.
 */
const otherWords = ({ title, worth }: Verification) => ({
  type: '到店券',
  name: title,
  value: worth ? String(yuan(worth)) : '',
  unit: '元',
  validity: '',
})

/**
 * 0 counts as no id, so the first one that is set picks the words: order, benefit, coupon, and
 * then the row's own title.
 */
export const verificationRecord = (db: Database, verification: Verification): VerificationRecord => {
  const { id, code, coupon_id, order_id, benefit_id, brand_id, points, created_at } = verification
  return {
    id,
    success: true,
    message: points ? `已经用掉了，送你 ${points} 枚金蛋` : '已经用掉了',
    code,
    ...(order_id
      ? orderWords(db, order_id)
      : benefit_id
        ? benefitWords(db, benefit_id)
        : coupon_id
          ? couponWords(db, coupon_id)
          : otherWords(verification)),
    time: timeText(created_at),
    ...placeOf(db, verification),
    brand_id,
    order_id,
    points,
  }
}

/**
 * `code` is indexed but not unique, since exchanged goods are fetched a second time with a row of
 * their own. The ids need their default 0 because `useCode` leaves out those that don't apply.
 */
const TABLES = `
  CREATE TABLE verification (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, code TEXT NOT NULL, coupon_id INTEGER NOT NULL DEFAULT 0,
    order_id INTEGER NOT NULL DEFAULT 0, benefit_id INTEGER NOT NULL DEFAULT 0, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, is_here INTEGER NOT NULL DEFAULT 0, by_staff INTEGER NOT NULL DEFAULT 1,
    title TEXT NOT NULL DEFAULT '', worth INTEGER NOT NULL DEFAULT 0, points INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX verification_member ON verification (member_id, code);
  -- Older data still has it, on a table of another family.
  DROP TRIGGER IF EXISTS coupon_back;
`

export default defineFamily({
  tables: TABLES,
  personal: { verification: 'delete' },
  // The bowls of sample order 2, eaten the day after.
  openingEggs: (now) => [
    // For the bowls of order 2.
    { member_id: 1, amount: VERIFY_REWARD, kind: 'activity', title: '到店核销', source: 'verify:order:2', created_at: now - 20 * DAY },
  ],
  // The same visit as in `openingEggs`: amount, time and order have to agree, and `verify:order:2`
  // is the source that the resolver for orders would build. `by_staff` is left out and becomes 1
  // by default.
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
