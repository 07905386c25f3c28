/** What stands around a product: reviews, what to choose, and how it does among others. */
import { bodyOf, hasAgreed, sizesOf } from '../domain/body-sizes'
import { averages, reviewable, reviewProduct, reviewsOf } from '../domain/product-reviews'
import { productById, type Product } from '../domain/products'
import { defineFamily, pageOf, type Call } from '../family'

/** So many orders make a habit. */
const HABIT = 2
/**
 * The last place that still earns an entry: rank 10 is shown, rank 11 gives an empty list.
 */
const BOARD = 10
/**
 * The spec group that is matched with body sizes, and left out when the choices of others are
 * counted.
 */
const SIZE_GROUP = '尺码'

/** The own size where one is to be chosen, else what others choose most, else how many the member usually takes. */
function buyTip({ db, input, visitorId = 0, now }: Call) {
  const { id, specs } = productById(db, input.id())
  // specs is JSON text that maps each group name to its values.
  const groups = Object.entries(JSON.parse(specs) as Record<string, string[]>)
  const sizes = groups.find(([name]) => name === SIZE_GROUP)?.[1]
  // Body data is read only if the product has a size group and hasAgreed holds for this visitor. A
  // guest is asked about as 0.
  const body = sizes && hasAgreed(db, visitorId, now) ? bodyOf(db, visitorId) : undefined
  // Just the first size is tried. If the product doesn't offer it, the tip falls through to the
  // next kind.
  const size = body && sizesOf(body)[0]
  if (size && sizes!.includes(size.size_value))
    return { kind: 'size', has_tip: true, selectable: true, recommend_size: size.size_value, evidence_grade: size.confidence_tier, rec_id: `size:${id}:${size.size_value}` }

  // The first group other than the size is the one that gets judged. Without such a group the
  // member's own quantities decide.
  const [group] = groups.filter(([name]) => name !== SIZE_GROUP)
  const chosen = group && db.all<{ sku_name: string }>('SELECT sku_name FROM purchase WHERE product_id = :id AND status IN (1, 2, 3)', { id })
  // A sku_name joins its values with ' / ', so it is split and compared value by value: 红色 / L
  // counts for 红色 but not for 红. On a tie the stable sort keeps the value that specs lists first.
  const counts = group?.[1].map((value) => ({ value, count: chosen!.filter(({ sku_name }) => sku_name.split(' / ').includes(value)).length })).sort((a, b) => b.count - a.count)
  // Orders are counted, not pieces: one order of five pieces is still below HABIT, two orders of
  // one piece reach it.
  if (group && counts![0]!.count >= HABIT)
    return { kind: 'color', has_tip: true, selectable: true, recommend_spec: counts![0]!.value, spec_key: group[0], evidence_grade: 'C', rec_id: `spec:${id}:${counts![0]!.value}` }

  // Counts the member's orders of this product by quantity. Two orders of 3 and one of 1 suggest
  // 3.
  const own = db.one<{ quantity: number, count: number }>('SELECT quantity, COUNT(*) AS count FROM purchase WHERE product_id = :id AND member_id = :visitorId AND status IN (1, 2, 3) GROUP BY quantity ORDER BY count DESC', { id, visitorId })
  if (own)
    return { kind: 'stock', has_tip: true, selectable: false, recommend_qty: own.quantity, evidence_grade: 'B', rec_id: `quantity:${id}:${own.quantity}` }
  return { kind: 'stock', has_tip: false, selectable: false, evidence_grade: 'D', rec_id: '' }
}

/** The place of a product among those of its kind, while it is one of the best. */
function subjectRank({ db, input }: Call) {
  // Turns the type in the request into the product's source. A missing type finds nothing here,
  // which ends in an empty list and not in an error.
  const source = { integral_product: 'integral', merchant_product: 'merchant' }[input.text('type', '')]
  // The source is part of the question, so an id that belongs to the other source counts as not
  // found.
  const product = source && input.has('id') ? db.one<Product>('SELECT * FROM product WHERE id = :id AND source = :source', { id: input.id(), source }) : undefined
  if (!product)
    return { rankings: [] }
  const all = db.all<Product>('SELECT * FROM product WHERE category_id = :category AND sales > 0 ORDER BY sales DESC, id', { category: product.category_id })
  // findIndex gives -1 for a product without sales, as the query leaves those out, and adding 1
  // makes that rank 0, which the test below drops. Index 2 becomes rank 3.
  const rank = all.findIndex(({ id }) => id === product.id) + 1
  const scope = db.one<{ name: string }>('SELECT name FROM category WHERE id = :id', { id: product.category_id })?.name ?? ''
  // scope_total counts the products of the category that have sold, not all of them.
  return { rankings: rank > 0 && rank <= BOARD ? [{ board_code: 'exchange_hot', board_name: '兑换热榜', scope_key: scope, scope_total: all.length, rank_no: rank, score: 0 }] : [] }
}

export default defineFamily({
  routes: {
    'GET /exchanges/products/:id/buy-tips': buyTip,
    'GET /rank/subject': subjectRank,
    'GET /exchanges/products/:id/reviews': ({ db, input, visitorId }) => {
      const { id } = productById(db, input.id())
      // All reviews are loaded because the averages cover the whole set, while just one page of it
      // is sent.
      const reviews = reviewsOf(db, id)
      const wish = input.page(20)
      // A guest gets can_review false without reviewable being asked.
      return { ...pageOf(reviews.slice(wish.offset, wish.offset + wish.size), reviews.length, wish), ...averages(reviews), can_review: visitorId !== undefined && !!reviewable(db, visitorId, id) }
    },
    'POST /exchanges/products/:id/reviews': ({ db, input, memberId, now }) => {
      const score = (name: string) => input.integer(name, undefined, 1, 5)
      reviewProduct(db, memberId, productById(db, input.id()).id, { quality: score('quality'), service: score('service'), reputation: score('reputation'), content: input.text('content', undefined, 500) }, now)
      return { message: '评价成功' }
    },
  },
})
