/** Finds out when a member's looking around earns a coupon, and hands it over. */
import type { behaviorTriggerApi } from '@/api/modules/behavior-trigger'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { couponDiscount } from '../coupon-use'
import { claimCoupon, claimedCount, couponById, hasHadCoupon, type Coupon, OPEN_COUPONS } from '../coupons'
import type { Product } from '../../products/products'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { DAY } from '../../time'

/** So many looks at one brand within a session show interest. */
const LOOKS = 2

interface Interest {
  brand: number
  product: number
}

/** What the member looks at: a product, a brand, or the brand that sells most of what was searched for. */
function interestOf({ db, input }: Call): Interest | undefined {
  const product = input.integer('product_id', 0)
  const keyword = input.text('search_keyword', '', 60)
  const brand = product
    ? db.one<Product>('SELECT * FROM product WHERE id = :product', { product })?.brand_id
    : input.integer('brand_id', 0) ||
      input.integer('merchant_id', 0) ||
      (keyword &&
        db.value<number>(
          'SELECT brand_id FROM product WHERE brand_id > 0 AND on_shelf AND instr(name || subtitle, :keyword) > 0 GROUP BY brand_id ORDER BY SUM(sales) DESC',
          { keyword },
        ))
  return brand ? { brand, product } : undefined
}

function reasonFor({ db, memberId, input }: Call, { product }: Interest, looks: { product_id: number }[]): string {
  const has = (table: string) =>
    db.has(`SELECT 1 FROM ${table} WHERE member_id = :memberId AND product_id = :product`, { memberId, product })
  if (!product) return input.text('search_keyword', '', 60) ? 'search_explore' : 'browse_brand'
  if (has('cart_line')) return 'cart_unpaid'
  if (has('favorite_product')) return 'favorite_unpaid'
  return looks.filter(({ product_id }) => product_id === product).length >= LOOKS ? 'product_hesitate' : 'browse_brand'
}

/** One that the member can still have, and that makes the product cheaper which is being looked at. */
const freeCoupon = (db: Database, { brand, product }: Interest, memberId: number) => {
  const shown = product ? db.one<Product>('SELECT * FROM product WHERE id = :product', { product }) : undefined
  return db
    .all<Coupon>(`SELECT * FROM ${OPEN_COUPONS} WHERE brand_id = :brand AND type < 4 ORDER BY id`, { brand })
    .find(
      (coupon) =>
        (!shown || couponDiscount(coupon, shown, shown.cash) > 0) &&
        !hasHadCoupon(db, coupon.id, memberId) &&
        claimedCount(db, coupon.id) < coupon.total,
    )
}

const couponCard = ({ id, type, value, min_purchase, valid_days, name, description }: Coupon) => ({
  template_id: id,
  type,
  discount_value: yuan(value),
  min_amount: yuan(min_purchase),
  valid_type: 2,
  valid_days,
  name,
  scope_text: description,
})

/** One offer a session at most: a second one would only be in the way. */
function evaluate(call: Call) {
  const { db, memberId, input, now } = call
  const session = input.text('session_id', '', 40)
  const interest = interestOf(call)
  if (!interest || !session) return { popup: false }
  return db.transaction(() => {
    db.run('DELETE FROM offer_look WHERE created_at < :since', { since: now - DAY })
    db.insert('offer_look', { member_id: memberId, session, brand_id: interest.brand, product_id: interest.product, created_at: now })
    const looks = db.all<{ brand_id: number; product_id: number; coupon_id: number | null }>(
      'SELECT * FROM offer_look WHERE member_id = :memberId AND session = :session',
      { memberId, session },
    )
    const brandLooks = looks.filter(({ brand_id }) => brand_id === interest.brand)
    const coupon = brandLooks.length >= LOOKS && !looks.some(({ coupon_id }) => coupon_id) ? freeCoupon(db, interest, memberId) : undefined
    if (!coupon) return { popup: false }
    db.run('UPDATE offer_look SET coupon_id = :coupon WHERE id = (SELECT MAX(id) FROM offer_look WHERE member_id = :memberId)', {
      coupon: coupon.id,
      memberId,
    })
    return { popup: true, scene_key: reasonFor(call, interest, brandLooks), rule_id: coupon.id, coupon: couponCard(coupon) }
  })
}

export default defineFamily({
  tables:
    'CREATE TABLE offer_look (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, session TEXT NOT NULL, brand_id INTEGER NOT NULL, product_id INTEGER NOT NULL, coupon_id INTEGER, created_at INTEGER NOT NULL)',
  personal: { offer_look: 'delete' },
  spoken: { '/marketing/behavior-trigger/evaluate': 'coupon.name scope_text' },
  routes: {
    'POST /marketing/behavior-trigger/evaluate': answers<typeof behaviorTriggerApi.evaluateBehaviorTrigger>(evaluate),
    'POST /marketing/behavior-trigger/grant': answers<typeof behaviorTriggerApi.grantBehaviorTrigger>(({ db, memberId, input, now }) => {
      const { id } = couponById(db, input.id('template_id'))
      if (!db.has('SELECT 1 FROM offer_look WHERE member_id = :memberId AND coupon_id = :id', { memberId, id }))
        refuse(COUPON_REFUSED.missing, '这张券已经过期')
      claimCoupon(db, id, memberId, now)
      return { ok: true }
    }),
  },
})
