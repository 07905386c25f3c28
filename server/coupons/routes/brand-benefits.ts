/** All that a brand gives for nothing, and what this member has of it: coupons, treats in the shop, samples from machines. */
import { REFUSED } from '@/api/codes'
import type { BrandBenefit, brandApi } from '@/api/modules/brand'
import { ORDER } from '@/api/codes/order'
import {
  benefitById,
  benefitsFor,
  benefitsLeft,
  claimBenefit,
  eggsIn,
  hasBenefit,
  hasItself,
  type Benefit,
  type HeldBenefit,
} from '../brand-benefits'
import { brandById, namedBrand, type Brand, type Store } from '../../brands/brands'
import { conditionOf, heldStatus, worthText } from '../coupon-record'
import type { HeldCoupon } from '../coupon-use'
import { claimCoupon, claimedCount, couponById, hasHadCoupon, holdsCoupon, type Coupon, OPEN_COUPONS } from '../coupons'
import { sampleOffers } from '../../devices/device-goods'
import { placeSample } from '../../devices/device-orders'
import { DEVICE_PATIENCE, deviceById } from '../../products/devices'
import { buyerOf } from '../../products/product-record'
import { productById } from '../../products/products'
import { answers, defineFamily, pageFrom, refuse, type Call, type Database } from '../../family'
import { dayText, timeText } from '../../time'
import { sampleOrders } from '../../trials/machine-samples'

type Asked = Pick<Call, 'db' | 'visitorId' | 'input' | 'now'>

/** Each waits in the machine nearest to the member, or to the brand where nobody knows where the member is. */
function freeSamples({ db, visitorId, input }: Asked, brandId: number) {
  const store = db.one<Store>('SELECT * FROM store WHERE brand_id = :brandId ORDER BY id LIMIT 1', { brandId })
  return sampleOffers(db, buyerOf(db, visitorId), input.place('lat', 'lng') ?? store).filter(
    ({ brand_id, cash_price, integral_price }) => brand_id === brandId && !cash_price && !integral_price,
  )
}
/** The order through which this member had the sample, or has it waiting. */
const sampleOrderOf = (db: Database, productId: number, memberId: number | undefined) =>
  memberId === undefined
    ? undefined
    : sampleOrders(db, memberId).find(({ product_id, status }) => product_id === productId && status !== ORDER.cancelled)

const samples = (call: Asked, brand: Brand): BrandBenefit[] =>
  freeSamples(call, brand.id).map(({ id, name, description, image, device_id, available_stock }) => {
    const order = sampleOrderOf(call.db, id, call.visitorId)
    return {
      id,
      kind: 'device',
      merchant_id: brand.id,
      product_id: id,
      title: name,
      name,
      description: `${deviceById(call.db, order?.device_id ?? device_id).name} · ${description}`,
      image,
      remain_count: available_stock,
      expire_days: Math.round(DEVICE_PATIENCE / 86_400_000),
      claimed: !!order,
    }
  })

const worthOfCoupon = (coupon: Coupon) => ({ value: worthText(coupon), condition: conditionOf(coupon) })

/** What is gone stays listed for those who have one. */
const benefits = ({ db, visitorId, now }: Asked, brand: Brand): BrandBenefit[] =>
  [
    ...benefitsFor(db, brand.id, visitorId, now).map((benefit) => ({
      id: benefit.id,
      kind: 'digital',
      merchant_id: brand.id,
      title: benefit.title,
      description: benefit.description,
      ...eggsIn(benefit),
      image: benefit.image,
      remain_count: benefitsLeft(db, benefit),
      // Gold eggs are good for ever.
      expire_days: benefit.eggs ? 0 : benefit.valid_days,
      claimed: hasBenefit(db, benefit, visitorId),
    })),
    ...db.all<Coupon>(`SELECT * FROM ${OPEN_COUPONS} WHERE brand_id = :id ORDER BY id`, { id: brand.id }).map((coupon) => ({
      id: coupon.id,
      kind: 'coupon',
      merchant_id: brand.id,
      title: coupon.name,
      description: coupon.description,
      ...worthOfCoupon(coupon),
      image: brand.logo,
      remain_count: Math.max(0, coupon.total - claimedCount(db, coupon.id)),
      expire_days: coupon.valid_days,
      claimed: hasHadCoupon(db, coupon.id, visitorId),
    })),
  ].filter(({ remain_count, claimed }) => remain_count || claimed)

/** The member's own, what can still be used first. */
function ownBenefits({ db, visitorId, now }: Asked, brandId: number): BrandBenefit[] {
  if (visitorId === undefined) return []
  const values = { visitorId, brandId }
  const treats = db
    .all<HeldBenefit>(
      'SELECT h.* FROM held_benefit h JOIN brand_benefit b ON b.id = h.benefit_id WHERE h.member_id = :visitorId AND b.eggs = 0 AND :brandId IN (0, b.brand_id)',
      values,
    )
    .map((ownThing) => ({ ownThing, kind: 'digital', ...benefitById(db, ownThing.benefit_id) }))
  const coupons = db
    .all<HeldCoupon>(
      'SELECT h.* FROM held_coupon h JOIN coupon c ON c.id = h.coupon_id WHERE h.member_id = :visitorId AND :brandId IN (0, c.brand_id)',
      values,
    )
    .map((ownThing) => {
      const { id, brand_id, name, description } = couponById(db, ownThing.coupon_id)
      return { ownThing, kind: 'coupon', id, brand_id, title: name, description, image: brandById(db, brand_id).logo }
    })
  const things = [...treats, ...coupons].map(({ ownThing, kind, id, brand_id, title, description, image }) => ({
    id,
    kind,
    merchant_id: brand_id,
    merchant_name: brandById(db, brand_id).name,
    title,
    description,
    ...(kind === 'coupon' && worthOfCoupon(couponById(db, id))),
    image,
    claimed: true,
    code: ownThing.code,
    status: heldStatus(ownThing, now),
    received_at: dayText(ownThing.received_at),
    expire_at: dayText(ownThing.expires_at),
  }))
  const fromMachines = sampleOrders(db, visitorId)
    .filter(({ brand_id, status }) => [0, brand_id].includes(brandId) && status !== ORDER.cancelled)
    .map((order) => ({
      id: order.product_id,
      kind: 'device',
      merchant_id: order.brand_id,
      product_id: order.product_id,
      title: order.name,
      description: deviceById(db, order.device_id).name,
      image: order.image,
      claimed: true,
      order_id: order.id,
      status: order.used_at ? 'used' : 'available',
      expire_at: order.paid_at ? timeText(order.paid_at + DEVICE_PATIENCE).slice(0, 16) : '',
    }))
  const all = [...things, ...fromMachines]
  return [...all.filter(({ status }) => status === 'available'), ...all.filter(({ status }) => status !== 'available')]
}

/** Gold eggs that the brand gave, whichever page they came from: they are in the account already, and no code is shown for them. */
const eggsFrom = ({ db, visitorId }: Asked, brand: Brand): BrandBenefit[] =>
  db
    .all<Benefit>('SELECT * FROM brand_benefit WHERE eggs > 0 AND brand_id = :id', { id: brand.id })
    .filter((benefit) => visitorId !== undefined && hasItself(db, benefit, visitorId))
    .map((benefit) => ({
      id: benefit.id,
      kind: 'digital',
      merchant_id: brand.id,
      merchant_name: brand.name,
      title: benefit.title,
      description: benefit.description,
      ...eggsIn(benefit),
      image: benefit.image,
      claimed: true,
      status: 'credited',
    }))

/** Asking twice brings what there is already, also when the first answer was lost. */
function claim(call: Call): { already_claimed: boolean; order_id?: number } {
  const { db, input, memberId, now } = call
  const kind = input.oneOf('kind', ['digital', 'coupon', 'device'], 'digital')
  if (kind === 'device') {
    const productId = input.id('product_id')
    return db.transaction(() => {
      const former = sampleOrderOf(db, productId, memberId)
      if (former) return { already_claimed: true, order_id: former.id }
      const { brand_id } = productById(db, productId)
      const offer = freeSamples(call, brand_id).find(({ id }) => id === productId) ?? refuse(REFUSED.notClaimable, '这份权益已经领完了')
      return { already_claimed: false, order_id: placeSample(db, memberId, offer.device_id, { productId, quantity: 1 }, now).id }
    })
  }
  const id = input.id(input.has('batch_id') ? 'batch_id' : 'id')
  if (kind === 'digital') return { already_claimed: !claimBenefit(db, benefitById(db, id), memberId, now) }
  if (holdsCoupon(db, id, memberId)) return { already_claimed: true }
  claimCoupon(db, id, memberId, now)
  return { already_claimed: false }
}

export default defineFamily({
  spoken: { '/brand-benefit': 'title description value condition' },
  routes: {
    'GET /brand-benefit/list': answers<typeof brandApi.getBrandBenefits>((call) => {
      const brand = namedBrand(call)
      const device_benefits = samples(call, brand)
      return {
        benefits: [...benefits(call, brand), ...device_benefits],
        my: [...ownBenefits(call, brand.id), ...eggsFrom(call, brand)],
        device_benefits,
      }
    }),
    'GET /brand-benefit/my': answers<typeof brandApi.getMyBrandBenefits>((call) => {
      const wish = call.input.page(20)
      const all = ownBenefits({ ...call, visitorId: call.memberId }, call.input.integer('brand_id', 0, 0))
      return pageFrom(all, wish)
    }),
    'POST /brand-benefit/claim': answers<typeof brandApi.claimBrandBenefit | typeof brandApi.claimDeviceBenefit>(claim),
  },
})
