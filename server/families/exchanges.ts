/** The mall: finding products and keeping favourites. */
import type { exchangeApi, FriendPick } from '@/api/modules/exchange'
import { answers, defineFamily, listPage, pageOf, type Call } from '../family'
import { memberById } from '../domain/members'
import { buyerOf, productDetail, productRecord } from '../domain/product-record'
import { productById, type Product } from '../domain/products'
import { PROPS_CATEGORY, SHOWCASE } from '../samples/products'

type ProductRecord = ReturnType<typeof productRecord>

/** As far as one goes to fetch something. */
const NEARBY_METRES = 5000

const SORTS: Record<string, (record: ProductRecord) => number> = {
  sales: ({ sales }) => sales,
  sales_count: ({ sales }) => sales,
  hot: ({ sales }) => sales,
  points: ({ price_points_payable }) => price_points_payable,
  integral: ({ price_points_payable }) => price_points_payable,
  price: ({ price_points_payable }) => price_points_payable,
  new: ({ created_at }) => Date.parse(created_at),
  created_at: ({ created_at }) => Date.parse(created_at),
  // What members think of a thing shows in how many keep it.
  rating: ({ favorites_count }) => favorites_count,
}

/** The mall holds few enough products to work out each member's own prices before filtering by them. */
export function findProducts(
  { db, input, visitorId }: Pick<Call, 'db' | 'input' | 'visitorId'>,
  keep: (record: ProductRecord) => boolean = () => true,
) {
  const buyer = buyerOf(db, visitorId, input)
  const keyword = input.text('keyword', '').toLowerCase()
  const kind = input.text('kind', 'all')
  const wanted = (name: string, test: (record: ProductRecord) => boolean): [boolean, typeof test] => [input.has(name), test]
  const tests = [
    wanted('keyword', ({ name, subtitle, brand_name }) => `${name}${subtitle}${brand_name}`.toLowerCase().includes(keyword)),
    wanted('prop_type', ({ prop_type }) => prop_type === input.text('prop_type')),
    wanted('category_id', ({ category_id }) => category_id === input.integer('category_id')),
    wanted('showcase', ({ id }) => !!SHOWCASE[input.integer('showcase')]?.includes(id)),
    wanted('brand_id', ({ brand_id }) => brand_id === input.integer('brand_id')),
    wanted('source', ({ source }) => input.text('source') === 'all' || source === input.text('source')),
    wanted(
      'benefit_type',
      ({ fulfillment_type }) => fulfillment_type === (input.text('benefit_type') === 'digital' ? 'digital' : 'store_consume'),
    ),
    wanted('min_integral', ({ price_points_payable }) => price_points_payable >= input.number('min_integral')),
    wanted('max_integral', ({ price_points_payable }) => price_points_payable <= input.number('max_integral')),
    wanted('max_cash', ({ price_cash_payable }) => price_cash_payable <= input.number('max_cash')),
    [input.flag('free_cash'), ({ price_cash_payable }) => price_cash_payable === 0],
    [input.text('stock', '') === 'in_stock', ({ stock }) => stock > 0],
    [input.flag('is_recommend') || input.flag('is_recommended'), ({ is_recommend }) => is_recommend === 1],
    [input.flag('member_only'), ({ member_only }) => member_only === 1],
    [input.flag('newbie_only'), ({ is_newbie_exclusive }) => is_newbie_exclusive === 1],
    [kind === 'product' || kind === 'benefit', (record) => record.kind === kind],
    [input.text('scope_mode', '') === 'nearby', ({ availability: { nearest_node: node } }) => !!node && node.distance_m <= NEARBY_METRES],
  ] satisfies [boolean, (record: ProductRecord) => boolean][]

  const areProps = input.text('category', '') === 'prop'
  const all = db
    .all<Product>(
      `SELECT * FROM product WHERE category_id ${areProps ? '=' : '<>'} :props ORDER BY stock = 0, tags LIKE '%hot%' DESC, tags LIKE '%recommend%' DESC, id`,
      { props: PROPS_CATEGORY },
    )
    .map((product) => productRecord(db, product, buyer))
    .filter(keep)
  const found = all.filter((record) => tests.every(([active, test]) => !active || test(record)))
  const value = input.pick('sort', SORTS)
  if (value) found.sort((a, b) => (value(a) - value(b)) * (input.text('order', 'desc') === 'asc' ? 1 : -1))
  const wish = input.page()
  const count = (way: string) => all.filter(({ fulfillment_type }) => fulfillment_type === way).length
  return {
    ...pageOf(found.slice(wish.offset, wish.offset + wish.size), found.length, wish),
    // Of all there is: a list of one kind must not hide the way to the other.
    benefit_stats: { coupon: count('store_consume'), digital: count('digital') },
  }
}

const detail = ({ db, input, visitorId }: Call) => productDetail(db, productById(db, input.id()), buyerOf(db, visitorId, input))

const favoriteState = ({ db, input, memberId }: Call) => {
  const { favorited, favorites_count } = productRecord(db, productById(db, input.id()), buyerOf(db, memberId))
  return { favorited, favorites_count }
}

export default defineFamily({
  tables:
    'CREATE TABLE favorite_product (member_id INTEGER NOT NULL, product_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, product_id))',
  firstData: (now) => ({
    favorite_product: [
      [1, 9],
      [1, 7],
      [1, 104],
      [2, 1],
      [3, 9],
      [4, 1],
      [5, 16],
      [6, 6],
      [11, 20],
    ].map(([member_id, product_id], i) => ({ member_id, product_id, created_at: now - i * 7200_000 })),
  }),
  spoken: { '/exchanges/categories': 'name' },
  routes: {
    'GET /exchanges/products': answers<typeof exchangeApi.getProductList>((call) => findProducts(call)),
    'GET /exchanges/vip-products': answers<typeof exchangeApi.getVipProducts>((call) =>
      findProducts(call, ({ member_only }) => member_only === 1),
    ),
    'GET /exchanges/products/:id': answers<typeof exchangeApi.getProductDetail>(detail),
    'GET /exchanges/brand-product-detail/:id': answers<typeof exchangeApi.getBrandProductDetail>(detail),
    'GET /exchanges/products/:id/related': answers<typeof exchangeApi.getRelatedProducts>((call) => {
      const { id, category_id } = productById(call.db, call.input.id())
      return findProducts(call, (record) => record.id !== id && record.category_id === category_id)
    }),
    'GET /exchanges/products/:id/availability': answers<typeof exchangeApi.getProductAvailability>((call) => detail(call).availability),

    'GET /exchanges/categories': answers<typeof exchangeApi.getCategories>(({ db }) =>
      db
        .all<{ id: number; name: string; product_count: number; benefit_count: number }>(
          `
      SELECT c.id, c.name, COUNT(p.id) AS product_count, COALESCE(SUM(p.way IN ('store_consume', 'digital')), 0) AS benefit_count
      FROM category c LEFT JOIN product p ON p.category_id = c.id GROUP BY c.id ORDER BY c.id`,
        )
        .map((row) => ({
          ...row,
          product_type: row.benefit_count === row.product_count ? 'benefit' : 'product',
          physical_count: row.product_count - row.benefit_count,
          children: [],
        })),
    ),

    'GET /exchanges/products/:id/favorite': answers<typeof exchangeApi.getProductFavorite>(favoriteState),
    'POST /exchanges/products/:id/favorite': answers<typeof exchangeApi.toggleProductFavorite>((call) => {
      const { db, input, memberId, now } = call
      const action = input.oneOf('action', ['favorite', 'unfavorite', 'toggle'], 'toggle')
      const { favorited } = favoriteState(call)
      if (action === 'favorite' || (action === 'toggle' && !favorited))
        db.run('INSERT OR IGNORE INTO favorite_product VALUES (:memberId, :id, :now)', { memberId, id: input.id(), now })
      else db.run('DELETE FROM favorite_product WHERE member_id = :memberId AND product_id = :id', { memberId, id: input.id() })
      return favoriteState(call)
    }),
    'GET /exchanges/favorites': answers<typeof exchangeApi.getMyFavorites>(({ db, input, memberId }) =>
      listPage(
        db,
        'SELECT p.* FROM favorite_product f JOIN product p ON p.id = f.product_id WHERE f.member_id = :memberId ORDER BY f.created_at DESC',
        { memberId },
        input.page(),
        (product: Product) => productRecord(db, product, buyerOf(db, memberId)),
      ),
    ),

    'GET /exchanges/friends-bought': answers<typeof exchangeApi.getFriendsBought>(({ db, input, memberId }) => {
      const list = db.all<FriendPick>(
        `
        SELECT o.product_id, o.name, o.image, m.id AS user_id, m.nickname AS user_name, m.avatar AS user_avatar
        FROM purchase o JOIN follow f ON f.kind = 'member' AND f.target_id = o.member_id AND f.member_id = :memberId JOIN member m ON m.id = o.member_id
        WHERE o.status IN (1, 2, 3) ORDER BY o.created_at DESC LIMIT :limit`,
        { memberId, limit: input.integer('limit', 5, 1, 50) },
      )
      return {
        list,
        friend_count: db.one<{ count: number }>("SELECT COUNT(*) AS count FROM follow WHERE kind = 'member' AND member_id = :memberId", {
          memberId,
        })!.count,
      }
    }),
    // Until members can apply as creators, they are those whom several others follow.
    'GET /exchanges/daren-picks': answers<typeof exchangeApi.getDarenPicks>(({ db, input, visitorId = 0 }) => ({
      list: db
        .all<{ product_id: number; member_id: number }>(
          `
        SELECT o.product_id, o.member_id FROM purchase o JOIN follow f ON f.kind = 'member' AND f.target_id = o.member_id
        WHERE o.status IN (1, 2, 3) AND o.member_id <> :visitorId GROUP BY o.id HAVING COUNT(*) > 1 ORDER BY COUNT(*) DESC, o.created_at DESC`,
          { visitorId },
        )
        .filter(({ product_id }, index, all) => all.findIndex((other) => other.product_id === product_id) === index)
        .slice(0, input.integer('limit', 5, 1, 50))
        .map(({ product_id, member_id }) => {
          const { name, image, price_points_payable, price_cash_payable } = productRecord(
            db,
            productById(db, product_id),
            buyerOf(db, visitorId || undefined),
          )
          const { nickname, avatar } = memberById(db, member_id)
          return {
            product_id,
            name,
            image,
            points: price_points_payable,
            cash: price_cash_payable,
            daren_name: nickname,
            daren_avatar: avatar,
          }
        }),
    })),
  },
})
