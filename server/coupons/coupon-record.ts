/** Coupons as the app reads them: composed cards for what can be claimed, raw fields for what a member holds. */
import type { Database } from '../family'
import { fen, yuan } from '@/utils/money'
import { obstacle } from '../refusal'
import { DAY, dayText, timeText } from '../time'
import { brandById } from '../brands/brands'
import { checkClaim, claimedCount, couponById, holdsCoupon, type Coupon } from './coupons'
import type { HeldCoupon } from './coupon-use'
import { limitOf } from '../products/product-limits'
import { buyerOf, productRecord } from '../products/product-record'
import { IN_MALL, type Product } from '../products/products'

const UNITS: Record<Coupon['type'], string> = { 1: '元', 2: '折', 3: '元', 4: '' }
export const TYPES: Record<Coupon['type'], string> = { 1: '满减券', 2: '折扣券', 3: '立减券', 4: '免费券' }
/** In the words of the coupon: "8" and "元", "8.5" and "折". */
export const worthOf = ({ type, value }: Coupon) => ({ value: type === 4 ? '免费' : String(yuan(value)), unit: UNITS[type] })
export function worthText(coupon: Coupon): string {
  const { value, unit } = worthOf(coupon)
  return unit === '元' ? `¥${value}` : value + unit
}
/** The kinds by which a member sorts coupons. */
export const CATEGORIES: Record<string, (coupon: Coupon) => boolean> = {
  all: () => true,
  full_reduction: ({ type }) => type === 1,
  discount: ({ type }) => type === 2,
  fixed_amount: ({ type }) => type === 3,
  new_user: ({ name, description }) => /新人|新用户|新客|首单|注册/.test(name + description),
}

export const conditionOf = ({ min_purchase }: Coupon) => (min_purchase ? `满 ${yuan(min_purchase)} 元可用` : '无门槛')
/** What it takes off, and from which sum on. */
export const termsOf = (coupon: Coupon) => `${worthText(coupon)} · ${conditionOf(coupon)}`
/** What this member could have with it, at the member's own price: a coupon lowers its money part. */
const productsOf = (db: Database, coupon: Coupon, memberId?: number) =>
  db
    .all<Product>(`SELECT * FROM product WHERE brand_id = :brand AND cash > 0 AND stock > 0 AND ${IN_MALL} ORDER BY sales DESC`, {
      brand: coupon.brand_id,
    })
    .filter((product) => memberId === undefined || !limitOf(db, product, memberId))
    .map((product) => productRecord(db, product, buyerOf(db, memberId)))
    .filter(({ price_cash_payable }) => coupon.type !== 4 || fen(price_cash_payable) <= coupon.value)
    .map((record) => ({
      ...record,
      price: record.price_cash_payable,
      cash_price: record.price_cash_payable,
      points: record.price_points_payable,
    }))

export const heldStatus = ({ used_at, expires_at }: Pick<HeldCoupon, 'used_at' | 'expires_at'>, now: number) =>
  used_at ? 'used' : expires_at <= now ? 'expired' : 'available'

/** What the button of a card says: one that a member holds tells how that one fares. */
const CARD_WORDS = { available: '已领取', used: '已使用', expired: '已过期' }
const whyNot = ({ for_students, total }: Coupon, claimed: number) => (for_students ? '学生专享' : claimed < total ? '已领取' : '已抢光')

const heldOf = (db: Database, { id }: Coupon, memberId: number | undefined) =>
  memberId === undefined
    ? undefined
    : db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE coupon_id = :id AND member_id = :memberId', { id, memberId })

/** How long it holds: theirs for whoever has one, else as if they claimed it now, when its days begin. */
export const validityOf = (db: Database, coupon: Coupon, memberId: number | undefined, now: number) =>
  heldOf(db, coupon, memberId) ?? { received_at: now, expires_at: now + coupon.valid_days * DAY }

export function couponCard(db: Database, coupon: Coupon, memberId: number | undefined, now: number) {
  const ownCoupon = heldOf(db, coupon, memberId)
  const claimed = claimedCount(db, coupon.id)
  const status = ownCoupon ? heldStatus(ownCoupon, now) : obstacle(() => checkClaim(db, coupon, memberId)) ? 'expired' : 'available'
  return {
    id: coupon.id,
    amount: worthOf(coupon).value,
    unit: UNITS[coupon.type],
    condition: conditionOf(coupon),
    name: coupon.name,
    description: coupon.description,
    image: brandById(db, coupon.brand_id).cover_image,
    expireAt: dayText(validityOf(db, coupon, memberId, now).expires_at).replaceAll('-', '.'),
    count: claimed ? `共领出 ${claimed} 张` : '每人限领 1 张',
    status: status === 'available' ? status : 'expired',
    btnText: ownCoupon ? CARD_WORDS[status] : status === 'available' ? '立即领取' : whyNot(coupon, claimed),
    claimed: !!ownCoupon,
  }
}

export const couponCardDetail = (db: Database, coupon: Coupon, memberId: number | undefined, now: number) => ({
  ...couponCard(db, coupon, memberId, now),
  products: productsOf(db, coupon, memberId),
})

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
    condition: conditionOf(coupon),
    use_condition: `${conditionOf(coupon)}，限${brand.name}的商品`,
    category: `${brand.name}的商品`,
    valid_days: coupon.valid_days,
    limit_per_person: 1,
  }
}

/** One that can be claimed. */
export function couponRecord(db: Database, coupon: Coupon, memberId: number | undefined) {
  const [claimed, isHeld] = [claimedCount(db, coupon.id), holdsCoupon(db, coupon.id, memberId)]
  return {
    ...facts(db, coupon),
    id: coupon.id,
    status: 1,
    total_quantity: coupon.total,
    used_quantity: claimed,
    user_received_count: Number(isHeld),
    can_receive: !obstacle(() => checkClaim(db, coupon, memberId)),
    applicable_type_text: `${brandById(db, coupon.brand_id).name}可用`,
  }
}

/** One that a member holds. */
export function heldRecord(db: Database, ownCoupon: HeldCoupon, now: number) {
  const status = heldStatus(ownCoupon, now)
  const coupon = couponById(db, ownCoupon.coupon_id)
  return {
    ...facts(db, coupon),
    ...worthOf(coupon),
    id: ownCoupon.id,
    code: ownCoupon.code,
    issue_id: ownCoupon.id,
    status,
    status_code: { available: 0, used: 1, expired: 2 }[status],
    is_new_user: CATEGORIES.new_user!(coupon),
    start_time: timeText(ownCoupon.received_at),
    end_time: timeText(ownCoupon.expires_at),
    expire_time: timeText(ownCoupon.expires_at),
    valid_start: dayText(ownCoupon.received_at).replaceAll('-', '.'),
    valid_end: dayText(ownCoupon.expires_at).replaceAll('-', '.'),
  }
}

export const heldDetail = (db: Database, ownCoupon: HeldCoupon, now: number) => ({
  ...heldRecord(db, ownCoupon, now),
  products: productsOf(db, couponById(db, ownCoupon.coupon_id), ownCoupon.member_id),
})
