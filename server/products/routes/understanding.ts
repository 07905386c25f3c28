/** What is known of a product, how well, and what a member can make of it. Nothing here is guessed. */
import { REVIEW_REWARD } from '@/api/codes/order-review'
import type { ProductUnderstanding } from '@/api/modules/exchange'
import { defineFamily, type Call, type Database } from '../../family'
import { brandById } from '../../brands/brands'
import { balanceOf } from '../../eggs/ledger'
import { detailFields } from '../product-details'
import { buyerOf, productFacts, productRecord, type Buyer } from '../product-record'
import { averageOf, latestReviews, scoresOf } from '../product-reviews'
import { isSample, priceFor, type Product } from '../products'
import { yuan } from '@/utils/money'

const TYPES = { 1: 'integral', 3: 'merchant' } as const
const typeOf = ({ source }: Product) => (source === 'merchant' ? 3 : 1)

/** What one would like to know of a thing, and shops often leave out. */
const WISHED: Record<Product['way'], string[]> = {
  express: ['产地', '材质', '重量'],
  store_pickup: ['产地', '材质', '重量'],
  device_pickup: ['产地', '保质期'],
  store_consume: ['有效期'],
  digital: [],
}
const ENOUGH_FACTS = 4
const SIMILAR = 6
const NOTES = 5

function factsOf(db: Database, product: Product, buyer: Buyer) {
  const brand = product.brand_id ? brandById(db, product.brand_id) : undefined
  const { brand_name, supply_type_text, ship_hours, after_sale_rule, original_price } = productFacts(product, brand, buyer.level)
  const { origin, weight, volume } = detailFields(db, product)
  return [
    { key: 'brand', label: '品牌', value: brand_name, unit: '' },
    ...Object.entries(JSON.parse(product.specs) as Record<string, string[]>).map(([name, values]) => ({
      key: `spec_${name}`,
      label: name,
      value: values.join('、'),
      unit: '',
    })),
    { key: 'origin', label: '产地', value: origin, unit: '' },
    { key: 'weight', label: '重量', value: weight ? String(weight) : '', unit: '千克' },
    { key: 'volume', label: '容量', value: volume, unit: '' },
    { key: 'way', label: '怎么拿到', value: supply_type_text, unit: '' },
    { key: 'ship', label: '发货', value: ship_hours ? String(ship_hours) : '', unit: '小时内' },
    { key: 'after_sale', label: '售后', value: after_sale_rule, unit: '' },
    { key: 'worth', label: '市价', value: original_price ? original_price.toFixed(2) : '', unit: '元' },
  ].filter(({ value }) => value)
}

const missing = (facts: { label: string }[], { way }: Product) => WISHED[way].filter((name) => !facts.some(({ label }) => label === name))
const completeness = (facts: { label: string }[], product: Product) =>
  Math.round((100 * facts.length) / (facts.length + missing(facts, product).length))

function conclusion(product: Product, { count, averages }: ReturnType<typeof scoresOf>, { level }: Buyer): string {
  const saved = product.way === 'digital' ? 0 : product.worth - priceFor(product, level).retail
  return [
    count && `${count} 位兑过的人平均给 ${averages.avg_rating} 分`,
    saved > 0 && `金蛋和现金一起算，比市价省 ${yuan(saved).toFixed(2)} 元`,
  ]
    .filter(Boolean)
    .join('，')
}

function understand({ db, input, visitorId }: Call): ProductUnderstanding {
  const source = TYPES[input.integer('type') as keyof typeof TYPES]
  const product =
    source && db.one<Product>('SELECT * FROM product WHERE id = :id AND source = :source AND on_shelf', { id: input.integer('id'), source })
  if (!product) return { found: false }
  const buyer = buyerOf(db, visitorId)
  const { image, name, subtitle, price_cash_payable, price_points_payable } = productRecord(db, product, buyer)
  const facts = factsOf(db, product, buyer)
  const scores = scoresOf(db, product.id)
  const balance = visitorId === undefined ? null : balanceOf(db, visitorId)
  return {
    found: true,
    product: { image, title: name, subtitle, cash_price: price_cash_payable, integral_price: price_points_payable },
    profile: {
      completeness_score: completeness(facts, product),
      conclusion_text: conclusion(product, scores, buyer),
      evidence_grade: scores.count ? 'A' : facts.length >= ENOUGH_FACTS ? 'B' : 'D',
      review_status: 0,
      missing_fields: missing(facts, product),
    },
    facts,
    compare: db
      .all<Product>('SELECT * FROM product WHERE category_id = :category_id AND id <> :id AND on_shelf AND stock > 0 ORDER BY sales DESC', {
        category_id: product.category_id,
        id: product.id,
      })
      .map((other) => ({ other, score: completeness(factsOf(db, other, buyer), other) }))
      .sort((a, b) => b.score - a.score)
      .slice(0, SIMILAR)
      .map(({ other }) => {
        const { image, name, price_cash_payable, price_points_payable } = productRecord(db, other, buyer)
        return {
          id: other.id,
          type: typeOf(other),
          image,
          title: name,
          cash_price: price_cash_payable,
          integral_price: price_points_payable,
        }
      }),
    notes: {
      count: scores.count,
      list: latestReviews(db, product.id, NOTES).map((review) => ({
        id: review.id,
        title: `${review.nickname || '匿名'} · ${averageOf(review)} 分`,
        content: review.content,
      })),
      // Samples have reports instead.
      empty_hint: `写一条评价，可得 ${isSample(product) ? 0 : REVIEW_REWARD} 金蛋`,
    },
    actions: { my_integral: balance, enough_to_buy: balance && price_points_payable ? Math.floor(balance / price_points_payable) : 0 },
  }
}

export default defineFamily({
  spoken: { '/products/:type/:id/understand': 'facts.label facts.value facts.unit missing_fields conclusion_text empty_hint list.title' },
  routes: { 'GET /products/:type/:id/understand': understand },
})
