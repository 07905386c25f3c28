/** Goods whose orders bring something to whoever has recommended the shop to a friend, and which of them one recommends. */
import { yuan } from '@/utils/money'
import { defineFamily, pageFrom, type Call, type Database } from '../family'
import { buyerOf, productRecord } from '../products/product-record'
import { hasTag, IN_MALL, type Product } from '../products/products'
import { PROMOTED_CATEGORIES, PROMOTED_ELSEWHERE } from '../samples/promoted-goods'
import { hasWord } from '../shared/find-words'
import { ownDistributor } from './distributors'

/**
 * The primary key is member and product, so recommending the same thing twice leaves the first row
 * and its time as they were.
 */
export const keepPromoted = (db: Database, memberId: number, productId: number, now: number): void =>
  void db.run('INSERT OR IGNORE INTO promoted_product VALUES (:memberId, :productId, :now)', { memberId, productId, now })

interface Good extends Product {
  brand_name: string
  is_promoted: number
}
/**
 * An entry for the product itself goes before that of its category. What has neither is "all", the
 * same word that switches the filter off, so it shows up only while no category is chosen.
 */
const categoryOf = ({ id, category_id }: Good): string => PROMOTED_ELSEWHERE[id] ?? PROMOTED_CATEGORIES[category_id] ?? 'all'

const SORTS: Record<string, (good: Good) => number> = {
  sales: ({ sales }) => sales,
  // Everything brings the same part of its price.
  commission: ({ cash }) => cash,
  price: ({ cash }) => cash,
}

/** For distributors: only money brings commission, and none comes from shops that members run. */
export function findPromotable({ db, input, memberId, now }: Call) {
  const { percent } = ownDistributor(db, memberId, now).level
  const keyword = input.text('keyword', '', 50)
  const category = input.text('category', 'all')
  // All goods are read before keyword and category narrow them: the list of categories in the
  // answer is made from these, so choosing one doesn't make the others vanish.
  const goods = db.all<Good>(
    `SELECT p.*, COALESCE(b.name, '') AS brand_name, EXISTS (SELECT 1 FROM promoted_product WHERE member_id = :memberId AND product_id = p.id) AS is_promoted
    FROM product p LEFT JOIN brand b ON b.id = p.brand_id WHERE ${IN_MALL} AND p.stock > 0 AND p.cash > 0 AND COALESCE(b.owner_id, 0) = 0
    ORDER BY p.tags LIKE '%hot%' DESC, p.tags LIKE '%recommend%' DESC, p.id`,
    { memberId },
  )
  const found = goods.filter(
    (good) =>
      (category === 'all' || categoryOf(good) === category) && (!keyword || hasWord(keyword, good.name, good.subtitle, good.brand_name)),
  )
  // Without a sort the order of the query stays: hot ones, then recommended ones, then by id.
  // Sorting is stable, so goods with equal keys keep that order too.
  const sort = input.pick('sort_by', SORTS)
  const way = input.text('sort_order', 'desc') === 'asc' ? 1 : -1
  if (sort) found.sort((a, b) => (sort(a) - sort(b)) * way)
  const buyer = buyerOf(db, memberId)
  // Commission is rounded down to whole fen, as sharesFor does with an order: a price of 1999 fen
  // at 10 percent gives 199 fen. The rate is that of the asking member's level, so two
  // distributors may see different sums for one product.
  return {
    ...pageFrom(found, input.page(), (good) => ({
      ...productRecord(db, good, buyer),
      commission: yuan(Math.floor((good.cash * percent) / 100)),
      commission_rate: percent,
      category: categoryOf(good),
      is_promoted: good.is_promoted === 1,
      ...(hasTag(good, 'hot') ? { tag: '热门', tag_type: 'hot' } : hasTag(good, 'new') && { tag: '新品', tag_type: 'new' }),
    })),
    categories: [...new Set(goods.map(categoryOf))],
  }
}

export default defineFamily({
  tables: `CREATE TABLE promoted_product (
    member_id INTEGER NOT NULL, product_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, product_id));`,
  personal: { promoted_product: 'delete' },
  firstData: (now) => ({ promoted_product: [{ member_id: 1, product_id: 101, created_at: now }] }),
})
