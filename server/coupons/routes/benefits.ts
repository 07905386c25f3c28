/** What brands give: coupons to claim, and vouchers and online goods to swap eggs for. */
import type { brandApi } from '@/api/modules/brand'
import { answers, defineFamily, pageFrom, type Call } from '../../family'
import { benefitsFor, benefitsLeft, eggsIn, hasBenefit, OPEN_TREATS, type Benefit } from '../brand-benefits'
import { brandById, brandTag } from '../../brands/brands'
import { conditionOf, couponCardDetail, validityOf, worthOf, worthText } from '../coupon-record'
import { claimCoupon, claimedCount, couponById, hasHadCoupon, type Coupon, OPEN_COUPONS } from '../coupons'
import { buyerOf, isBenefit, productRecord } from '../../products/product-record'
import { type Product } from '../../products/products'
import { PROPS_CATEGORY } from '../../samples/products'
import { dayText } from '../../time'

type Asked = Pick<Call, 'db' | 'visitorId' | 'now'>

/** What brands give away in their shops. */
function treatBenefit({ db, visitorId }: Asked, treat: Benefit) {
  const remaining = benefitsLeft(db, treat)
  return {
    id: treat.id,
    kind: 'digital',
    kind_tag: '到店权益',
    action: 'claim',
    source: 'brand_benefit',
    ...brandTag(brandById(db, treat.brand_id)),
    name: treat.title,
    title: treat.title,
    description: treat.description,
    image: treat.image,
    ...eggsIn(treat),
    remaining,
    remain_count: remaining,
    expire_days: treat.valid_days,
    claimed: hasBenefit(db, treat, visitorId),
  }
}

/** At a brand's table first of all the eggs that welcome a new guest. */
const treatsAtTable = (call: Asked, brandId: number) =>
  benefitsFor(call.db, brandId, call.visitorId, call.now)
    .sort((one, other) => other.eggs - one.eggs)
    .map((treat) => treatBenefit(call, treat))
const treatsElsewhere = (call: Asked) =>
  call.db.all<Benefit>(`SELECT * FROM ${OPEN_TREATS} ORDER BY id`).map((treat) => treatBenefit(call, treat))

function couponBenefit({ db, visitorId, now }: Asked, coupon: Coupon) {
  const brand = brandById(db, coupon.brand_id)
  const remaining = Math.max(0, coupon.total - claimedCount(db, coupon.id))
  return {
    id: coupon.id,
    kind: 'coupon',
    kind_tag: '优惠券',
    action: 'claim',
    source: 'brand_coupon',
    ...brandTag(brand),
    name: coupon.name,
    title: coupon.name,
    description: coupon.description,
    value: worthText(coupon),
    amount: worthOf(coupon).value,
    unit: worthOf(coupon).unit,
    condition: conditionOf(coupon),
    image: brand.cover_image,
    points: 0,
    cash: 0,
    stock: remaining,
    remaining,
    remain_count: remaining,
    expire_days: coupon.valid_days,
    expire_at: dayText(validityOf(db, coupon, visitorId, now).expires_at),
    claimed: !!visitorId && hasHadCoupon(db, coupon.id, visitorId),
  }
}

function productBenefit({ db, visitorId }: Asked, product: Product) {
  const record = productRecord(db, product, buyerOf(db, visitorId))
  const { price_points_payable: points, price_cash_payable: cash, stock } = record
  return {
    kind_tag: product.way === 'digital' ? '线上权益' : '到店券',
    ...record,
    kind: 'exchange',
    action: 'exchange',
    points,
    cash,
    remaining: stock,
    remain_count: stock,
    claimed: false,
  }
}

export default defineFamily({
  spoken: {
    '/benefits/coupon': 'name description amount count',
    '/benefits/featured': 'title name subtitle description value amount condition',
  },
  routes: {
    'GET /benefits/featured': answers<typeof brandApi.getFeaturedBenefits>((call) => {
      const { db, input } = call
      const type = input.text('type', 'all')
      // A brand's guests see what it gives away too; 0 is no brand.
      const brandId = ['merchant_id', 'brand_id']
        .map((name) => (input.has(name) ? input.integer(name) : undefined))
        .find((id) => id !== undefined)
      const benefits = [
        ...(input.has('merchant_id') && brandId ? treatsAtTable(call, brandId) : []),
        ...db.all<Coupon>(`SELECT * FROM ${OPEN_COUPONS} ORDER BY id`).map((coupon) => couponBenefit(call, coupon)),
        ...(input.has('merchant_id') ? [] : treatsElsewhere(call)),
        ...db
          .all<Product>('SELECT * FROM product WHERE on_shelf AND stock > 0 AND category_id < :props ORDER BY sales DESC', {
            props: PROPS_CATEGORY,
          })
          .filter(isBenefit)
          .map((product) => productBenefit(call, product)),
      ].filter(
        ({ kind, brand_id, remain_count, claimed }) =>
          (type === 'all' || kind === type) &&
          (brandId === undefined || brand_id === brandId) &&
          (!input.has('merchant_id') || remain_count > 0 || claimed),
      )
      return pageFrom(benefits, input.page())
    }),
    'GET /benefits/coupon/:id': answers<typeof brandApi.getBrandBenefitCoupon>(({ db, input, visitorId, now }) =>
      couponCardDetail(db, couponById(db, input.id()), visitorId, now),
    ),
    'POST /benefits/coupon/receive': answers<typeof brandApi.claimFeaturedCoupon>(({ db, input, memberId, now }) => {
      claimCoupon(db, input.id('coupon_id'), memberId, now)
      return { message: '领取成功' }
    }),
  },
})
