/** What brands give: coupons to claim, and vouchers and online goods to swap eggs for. */
import type { brandApi } from '@/api/modules/brand'
import { answers, defineFamily, pageOf, type Call } from '../family'
import { brandById, brandTag } from '../domain/brands'
import { couponCardDetail } from '../domain/coupon-record'
import { claimCoupon, claimedCount, couponById, holdsCoupon, type Coupon } from '../domain/coupons'
import { buyerOf, isBenefit, productRecord } from '../domain/product-record'
import { type Product } from '../domain/products'
import { PROPS_CATEGORY } from '../samples/products'
import { DAY, dayText } from '../time'

type Asked = Pick<Call, 'db' | 'visitorId' | 'now'>

function couponBenefit({ db, visitorId, now }: Asked, coupon: Coupon) {
  const brand = brandById(db, coupon.brand_id)
  const left = Math.max(0, coupon.total - claimedCount(db, coupon.id))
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
    image: brand.cover_image,
    points: 0,
    cash: 0,
    stock: left,
    remaining: left,
    remain_count: left,
    expire_days: coupon.valid_days,
    expire_at: dayText(now + coupon.valid_days * DAY),
    claimed: holdsCoupon(db, coupon.id, visitorId),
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
  spoken: { '/benefits/coupon': 'amount count' },
  routes: {
    'GET /benefits/featured': answers<typeof brandApi.getFeaturedBenefits>((call) => {
      const { db, input } = call
      const type = input.text('type', 'all')
      const benefits = [
        ...db.all<Coupon>('SELECT * FROM coupon ORDER BY id').map((coupon) => couponBenefit(call, coupon)),
        ...db
          .all<Product>('SELECT * FROM product WHERE on_shelf AND stock > 0 AND category_id < :props ORDER BY sales DESC', {
            props: PROPS_CATEGORY,
          })
          .filter(isBenefit)
          .map((product) => productBenefit(call, product)),
      ].filter(
        ({ kind, brand_id }) => (type === 'all' || kind === type) && (!input.has('brand_id') || brand_id === input.integer('brand_id')),
      )
      const wish = input.page()
      return pageOf(benefits.slice(wish.offset, wish.offset + wish.size), benefits.length, wish)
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
