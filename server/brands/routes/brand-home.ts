/** What a brand's home shows of its kitchen, its coupons and the member's own things there. */
import type { BrandHomeCoupon, BrandHomeRecord, brandApi } from '@/api/modules/brand'
import type { communityApi } from '@/api/modules/community'
import { benefitsFor, benefitsLeft, countToUse, hasBenefit } from '../../coupons/brand-benefits'
import { brandRecord, brandById, mustBeRun, type Brand } from '../brands'
import { brandLevelOf, brandsJoinedBy } from '../../memberships/brand-members'
import { comboRecord, combosOnSale } from '../../dining/combos'
import { claimedCount, hasHadCoupon, holdsCoupon, type Coupon, OPEN_COUPONS } from '../../coupons/coupons'
import { SEATED } from '../../dining/dining'
import { memberDishesOf, signatureDishesOf } from '../../dining/menus'
import { isFollowing } from '../../friends/follows'
import { balanceOf } from '../../eggs/ledger'
import { LISTED, POSTS, type Post } from '../../community/posts'
import { buyerOf, productRecord } from '../../products/product-record'
import type { Product } from '../../products/products'
import { worksFor } from '../../staff/staff'
import { answers, defineFamily, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { PROPS_CATEGORY } from '../../samples/products'
import { STORE_DETAILS } from '../../samples/store-details'
import { timeText } from '../../time'

/** No shop gives more eggs at a higher level or on a birthday yet. */
const PERKS = ['dishes', 'booking']

/** Goods to be sent; the brand's shop has all of them. */
const SHOWN = 6

/** What costs nothing stands first. */
const MODULES = ['coupons', 'digital_benefits', 'products', 'member_dishes', 'signature_dishes', 'redeem_products', 'group_meals']

const couponsOf = (db: Database, { id }: Brand, visitorId: number | undefined): BrandHomeCoupon[] =>
  db
    .all<Coupon>(`SELECT * FROM ${OPEN_COUPONS} WHERE brand_id = :id ORDER BY id`, { id })
    .filter((coupon) => holdsCoupon(db, coupon.id, visitorId) || claimedCount(db, coupon.id) < coupon.total)
    .map((coupon) => ({
      id: coupon.id,
      title: coupon.name,
      type: coupon.type === 2 ? 'discount' : 'cash',
      // The last kind pays for one small thing, whatever that costs.
      discount_value: coupon.type === 4 ? 0 : yuan(coupon.value),
      min_amount: yuan(coupon.min_purchase),
      claimed: hasHadCoupon(db, coupon.id, visitorId),
    }))

/** What the brand itself has posted last. */
const topicsOf = (db: Database, { id }: Brand, visitorId = 0) =>
  db
    .all<Post>(`${POSTS} WHERE ${LISTED} AND p.brand_id = :id ORDER BY p.pinned DESC, p.created_at DESC, p.id DESC LIMIT 3`, {
      id,
      me: visitorId,
    })
    .map(({ id, title, content, images, created_at }) => ({
      id,
      title,
      content,
      images: JSON.parse(images) as string[],
      created_at: timeText(created_at),
    }))

/** What the brand's shops give for nothing, for those who have not got it yet. */
const treatsOf = (db: Database, { id }: Brand, visitorId: number | undefined, now: number) =>
  benefitsFor(db, id, visitorId, now)
    .filter((benefit) => !hasBenefit(db, benefit, visitorId))
    .map((benefit) => ({
      id: benefit.id,
      title: benefit.eggs ? `${benefit.title} ${benefit.eggs} 金蛋` : benefit.title,
      platform: benefit.eggs ? '' : 'store',
      remain_count: benefitsLeft(db, benefit),
      action: 'claim',
    }))
    .filter(({ remain_count }) => remain_count > 0)

function home({ db, input, visitorId, now }: Call): BrandHomeRecord {
  const brand = brandById(db, input.id('brandId'))
  mustBeRun(db, brand.id)
  const buyer = buyerOf(db, visitorId)
  const membership = visitorId === undefined ? undefined : brandsJoinedBy(db, visitorId).find(({ id }) => id === brand.id)
  const benefits = (way: Product['way']) =>
    db
      .all<Product>(
        'SELECT * FROM product WHERE brand_id = :id AND way = :way AND on_shelf AND stock > 0 AND category_id < :props ORDER BY sort_order DESC, sales DESC',
        {
          id: brand.id,
          way,
          props: PROPS_CATEGORY,
        },
      )
      .map((product) => productRecord(db, product, buyer))
  const { gift } = STORE_DETAILS[brand.id] ?? {}
  const isDining = SEATED.includes(brand.category)
  return {
    brand: {
      ...brandRecord(db, brand),
      is_dining: isDining,
      industry_code: isDining ? 'dining' : '',
      is_own: visitorId !== undefined && worksFor(db, visitorId, brand.id),
      is_followed: isFollowing(db, visitorId, 'brand', brand.id),
      module_order: MODULES,
      member_level_name: membership && brandLevelOf(membership.growth).name,
      ...(isDining && { dining_rule: { text: '每消费 1 元返 1 金蛋，第一张小票双倍，100 金蛋抵 1 元', ratio: 1 } }),
      restaurant: { table_gift: { enabled: !!gift, title: gift?.title ?? '', desc: gift?.desc ?? '' } },
    },
    homepage_id: brand.id,
    merchant_id: brand.id,
    perks: PERKS,
    assets:
      visitorId === undefined
        ? { points: 0, coupons: 0 }
        : { points: balanceOf(db, visitorId), coupons: countToUse(db, visitorId, now, brand.id) },
    redeem_products: benefits('store_consume'),
    products: benefits('express').slice(0, SHOWN),
    topics: topicsOf(db, brand, visitorId),
    // What has no price is agreed upon in the shop.
    group_meals: combosOnSale(db, brand.id)
      .filter(({ combo_price }) => combo_price)
      .map((combo) => comboRecord(db, combo)),
    coupons: couponsOf(db, brand, visitorId),
    digital_benefits: [
      ...treatsOf(db, brand, visitorId, now),
      ...benefits('digital').map(({ id, name, stock }) => ({ id, title: name, remain_count: stock, action: 'exchange' })),
    ],
    signature_dishes: signatureDishesOf(db, brand.id),
    member_dishes: memberDishesOf(db, brand.id),
  }
}

export default defineFamily({
  spoken: {
    '/community/brand-home': 'member_level_name dining_rule.text table_gift.title table_gift.desc coupons.title digital_benefits.title',
  },
  routes: {
    'GET /community/brand-home/:brandId': answers<typeof brandApi.getBrandHomeDining | typeof communityApi.getBrandHome>(home),
  },
})
