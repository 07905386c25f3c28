/** Coupons as the app reads them: composed cards for what can be claimed, raw fields for what a member holds. */
import type { Database } from '../family'
import { yuan } from '../money'
import { DAY, dayText, timeText } from '../time'
import { brandById } from './brands'
import { claimedCount, couponById, holdsCoupon, type Coupon } from './coupons'
import type { HeldCoupon } from './coupon-use'
import { buyerOf, productRecord } from './product-record'
import type { Product } from './products'

/**
 * Turns coupon rows into what pages show. couponCard and couponRecord describe a coupon on offer
 * and count its claims at each call; heldRecord describes one member's copy, with the status that
 * heldStatus derives from its times. facts supplies what couponRecord and heldRecord have in
 * common. The two detail functions add the brand's products at the price this member would pay.
 */
const UNITS: Record<Coupon['type'], string> = { 1: '元', 2: '折', 3: '元', 4: '' }
const TYPES: Record<Coupon['type'], string> = { 1: '满减券', 2: '折扣券', 3: '立减券', 4: '免费券' }
/** The kinds by which a member sorts coupons. */
export const CATEGORIES: Record<string, (coupon: Coupon) => boolean> = {
  all: () => true,
  full_reduction: ({ type }) => type === 1,
  discount: ({ type }) => type === 2,
  fixed_amount: ({ type }) => type === 3,
  // No type marks these coupons, so they are recognised by words in their texts. One coupon can
  // therefore fall under new_user and under its type as well.
  new_user: ({ name, description }) => /新人|新用户|新客|首单|注册/.test(name + description),
}

/**
 * A min_purchase of 0 means no threshold; 5000 fen reads as 满 50 元可用.
 */
const condition = ({ min_purchase }: Coupon) => min_purchase ? `满 ${yuan(min_purchase)} 元可用` : '无门槛'
/** With the money that this member would pay, which is what a coupon lowers. */
const productsOf = (db: Database, coupon: Coupon, memberId?: number) =>
  db.all<Product>('SELECT * FROM product WHERE brand_id = :brand AND cash > 0 AND stock > 0 ORDER BY sales DESC', { brand: coupon.brand_id })
    .map((product) => productRecord(db, product, buyerOf(db, memberId)))
    .map((record) => ({ ...record, price: record.price_cash_payable, cash_price: record.price_cash_payable }))

/**
 * The expiry date runs from `now`, so it moves with the day of the call: with valid_days 30, a
 * card seen on 1 May shows 31 May. A held coupon shows its stored end instead.
 */
export function couponCard(db: Database, coupon: Coupon, memberId: number | undefined, now: number) {
  // Holding goes before being gone: when all 100 of 100 are claimed, a holder still sees an
  // available card with 已领取, while everybody else sees an expired one with 已抢光.
  const [isHeld, isGone] = [holdsCoupon(db, coupon.id, memberId), claimedCount(db, coupon.id) >= coupon.total]
  return {
    id: coupon.id,
    amount: coupon.type === 4 ? '免费' : String(yuan(coupon.value)),
    unit: UNITS[coupon.type],
    condition: condition(coupon),
    name: coupon.name,
    description: coupon.description,
    image: brandById(db, coupon.brand_id).cover_image,
    expireAt: dayText(now + coupon.valid_days * DAY).replaceAll('-', '.'),
    count: '每人限领 1 张',
    status: isHeld || !isGone ? 'available' : 'expired',
    btnText: isHeld ? '已领取' : isGone ? '已抢光' : '立即领取',
    claimed: isHeld,
  }
}

export const couponCardDetail = (db: Database, coupon: Coupon, memberId: number | undefined, now: number) =>
  ({ ...couponCard(db, coupon, memberId, now), products: productsOf(db, coupon, memberId) })

/**
 * Leaves out id and status, because they differ between the two callers: couponRecord adds the
 * coupon's own id, heldRecord that of the held row. template_id is the coupon's id in both.
 */
const facts = (db: Database, coupon: Coupon) => {
  const brand = brandById(db, coupon.brand_id)
  return {
    template_id: coupon.id,
    source: 'legacy',
    merchant_id: brand.id,
    merchant_name: brand.name,
    store_name: brand.name,
    name: coupon.name,
    description: coupon.description,
    type: coupon.type,
    type_text: TYPES[coupon.type],
    type_label: TYPES[coupon.type],
    discount_value: yuan(coupon.value),
    min_purchase: yuan(coupon.min_purchase),
    min_amount: yuan(coupon.min_purchase),
    condition: condition(coupon),
    category: `${brand.name}的商品`,
    valid_days: coupon.valid_days,
    limit_per_person: 1,
  }
}

/** One that can be claimed. */
export function couponRecord(db: Database, coupon: Coupon, memberId: number | undefined) {
  const [claimed, isHeld] = [claimedCount(db, coupon.id), holdsCoupon(db, coupon.id, memberId)]
  // used_quantity counts claims, not coupons that were spent. With a total of 100 and 99 claimed,
  // a member without a copy can still receive one; at 100 nobody can.
  return { ...facts(db, coupon), id: coupon.id, status: 1, total_quantity: coupon.total, used_quantity: claimed, user_received_count: Number(isHeld), can_receive: !isHeld && claimed < coupon.total, applicable_type_text: `${brandById(db, coupon.brand_id).name}可用` }
}

/**
 * Use is tested first, so a coupon used in time stays used after its end. The very moment of
 * expires_at already counts as expired. Held benefits go through this function too.
 */
export const heldStatus = ({ used_at, expires_at }: HeldCoupon, now: number) => used_at ? 'used' : expires_at <= now ? 'expired' : 'available'

/** One that a member holds. */
export function heldRecord(db: Database, held: HeldCoupon, now: number) {
  const status = heldStatus(held, now)
  const coupon = couponById(db, held.coupon_id)
  return {
    ...facts(db, coupon),
    id: held.id,
    issue_id: held.id,
    status,
    status_code: { available: 0, used: 1, expired: 2 }[status],
    is_new_user: CATEGORIES.new_user!(coupon),
    start_time: timeText(held.received_at),
    end_time: timeText(held.expires_at),
    valid_start: dayText(held.received_at).replaceAll('-', '.'),
    valid_end: dayText(held.expires_at).replaceAll('-', '.'),
  }
}

/**
 * Prices are those of the member who holds the coupon, taken from the held row, so no separate
 * member is passed in.
 */
export const heldDetail = (db: Database, held: HeldCoupon, now: number) =>
  ({ ...heldRecord(db, held, now), products: productsOf(db, couponById(db, held.coupon_id), held.member_id) })
