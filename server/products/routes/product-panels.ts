/** What stands around a product: reviews, and what to choose. */
import type { exchangeApi } from '@/api/modules/exchange'
import { bodyOf, hasAgreed, sizesOf } from '../../members/body-sizes'
import { IS_SOLD } from '../../orders/order'
import { limitOf } from '../product-limits'
import { reviewable, reviewPage, reviewProduct, scoresOf } from '../product-reviews'
import { productById, skusOf } from '../products'
import { answers, defineFamily, type Call } from '../../family'

/** So many orders make a habit. */
const HABIT = 2
const SIZE_GROUP = '尺码'

/** The own size where one is to be chosen, else what most others chose, else how many the member took last time, if several. */
function buyTip({ db, input, visitorId = 0, now }: Call) {
  const product = productById(db, input.id())
  const { id, specs } = product
  const groups = Object.entries(JSON.parse(specs) as Record<string, string[]>)
  const skus = skusOf(db, id).map(({ choice, stock }) => ({ stock, values: JSON.parse(choice) as Record<string, string> }))
  /** What is sold out is named, but not chosen for anybody. */
  const selectable = (group: string, value: string) =>
    !skus.length || skus.some(({ values, stock }) => stock > 0 && values[group] === value)

  const sizes = groups.find(([name]) => name === SIZE_GROUP)?.[1]
  const body = sizes && hasAgreed(db, visitorId, now) ? bodyOf(db, visitorId) : undefined
  // The size guide says it the same way.
  const brandOffset = db.value<number>('SELECT top FROM size_brand JOIN product USING (brand_id) WHERE id = :id', { id })
  const size = body && sizesOf(body, brandOffset)[0]?.size_value
  if (size && sizes!.includes(size))
    return {
      kind: 'size',
      has_tip: true,
      selectable: selectable(SIZE_GROUP, size),
      recommend_size: size,
      evidence_grade: 'A',
      rec_id: `size:${id}:${size}`,
    }

  const orders = db
    .all<{ sku_name: string; count: number }>(
      `SELECT sku_name, COUNT(*) AS count FROM purchase WHERE product_id = :id AND ${IS_SOLD} GROUP BY sku_name`,
      { id },
    )
    .map(({ sku_name, count }) => ({ chosen: sku_name.split(' / '), count }))
  const sum = (some: typeof orders) => some.reduce((total, { count }) => total + count, 0)
  for (const [group, values] of groups.filter(([name]) => name !== SIZE_GROUP)) {
    const favourite = values.find((value) => {
      const count = sum(orders.filter(({ chosen }) => chosen.includes(value)))
      return count >= HABIT && count > sum(orders) / 2
    })
    if (favourite)
      return {
        kind: 'color',
        has_tip: true,
        selectable: selectable(group, favourite),
        recommend_spec: favourite,
        spec_key: group,
        evidence_grade: 'C',
        rec_id: `spec:${id}:${favourite}`,
      }
  }

  const last = db.one<{ quantity: number }>(
    `SELECT quantity FROM purchase WHERE product_id = :id AND member_id = :visitorId AND ${IS_SOLD} ORDER BY id DESC LIMIT 1`,
    { id, visitorId },
  )
  // Of some things nobody gets as many again.
  if (last && last.quantity > 1 && !limitOf(db, product, visitorId, last.quantity))
    return {
      kind: 'stock',
      has_tip: true,
      selectable: false,
      recommend_qty: last.quantity,
      evidence_grade: 'B',
      rec_id: `quantity:${id}:${last.quantity}`,
    }
  return { kind: 'stock', has_tip: false, selectable: false, evidence_grade: 'D', rec_id: '' }
}

export default defineFamily({
  routes: {
    'GET /exchanges/products/:id/buy-tips': answers<typeof exchangeApi.getBuyTips>(buyTip),
    'GET /exchanges/products/:id/reviews': answers<typeof exchangeApi.getProductReviews>(({ db, input, visitorId }) => {
      const { id } = productById(db, input.id())
      return {
        ...reviewPage(db, id, visitorId ?? 0, input.page(20)),
        ...scoresOf(db, id).averages,
        can_review: visitorId !== undefined && !!reviewable(db, visitorId, id),
      }
    }),
    'POST /exchanges/products/:id/reviews': answers<typeof exchangeApi.submitProductReview>(({ db, input, memberId, now }) => {
      const score = (name: string) => input.integer(name, undefined, 1, 5)
      reviewProduct(
        db,
        memberId,
        productById(db, input.id()).id,
        {
          quality: score('quality'),
          service: score('service'),
          reputation: score('reputation'),
          content: input.text('content', undefined, 500),
        },
        now,
      )
      return { message: '评价成功' }
    }),
  },
})
