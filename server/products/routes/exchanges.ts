/** The mall: finding products and keeping favourites. */
import type { exchangeApi, FriendPick } from '@/api/modules/exchange'
import { answers, defineFamily, listPage, type Call } from '../../family'
import { FRIENDS } from '../../friends/follows'
import { SEEN } from '../../community/posts'
import { IS_CREATOR } from '../../creators/creators'
import { findPromotable } from '../../distribution/promotable-goods'
import { findProducts, showcaseShelves } from '../find-products'
import { memberById } from '../../members/members'
import { IS_SOLD } from '../../orders/order'
import { buyerOf, productDetail, productRecord } from '../product-record'
import { NO_SAMPLE, offeredProduct, productById, type Product } from '../products'
import { notBlocked } from '../../friends/blocks'

/** Those with most followers are asked what they chose. */
const MOST_CREATORS = 100
/** Of an order `o`: its buyer told everybody about it, in a post or in a review with their name. */
const IS_TOLD = `(EXISTS (SELECT 1 FROM post p WHERE p.source = 'exchange' AND p.subject = o.id AND ${SEEN})
  OR EXISTS (SELECT 1 FROM product_review r WHERE r.order_id = o.id AND NOT r.anonymous AND NOT r.deleted_at))`

/** Of an order, too: whoever sees what others chose can still have it. */
const STILL_THERE = 'product_id IN (SELECT id FROM product WHERE on_shelf AND stock > 0)'

const detail = ({ db, input, visitorId }: Call) => productDetail(db, offeredProduct(db, input.id()), buyerOf(db, visitorId, input))

const favoriteState = ({ db, input, memberId }: Call) => {
  const { favorited, favorites_count } = productRecord(db, productById(db, input.id()), buyerOf(db, memberId))
  return { favorited, favorites_count }
}

export default defineFamily({
  tables: `
    CREATE TABLE favorite_product (member_id INTEGER NOT NULL, product_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, product_id));
    CREATE INDEX favorite_product_product ON favorite_product (product_id, member_id);
  `,
  personal: { favorite_product: 'delete' },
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
  spoken: { '/exchanges/categories': 'name', '/exchanges/products': 'name title subtitle description tag' },
  routes: {
    'GET /exchanges/products': answers<typeof exchangeApi.getProductList>((call) =>
      call.input.flag('promotable') ? findPromotable(call) : findProducts(call),
    ),
    'GET /exchanges/products/:id': answers<typeof exchangeApi.getProductDetail>(detail),
    'GET /exchanges/brand-product-detail/:id': answers<typeof exchangeApi.getBrandProductDetail>(detail),
    'GET /exchanges/products/:id/related': answers<typeof exchangeApi.getRelatedProducts>((call) => {
      const { id, category_id } = productById(call.db, call.input.id())
      return findProducts(call, (record) => record.id !== id && record.category_id === category_id)
    }),
    'GET /exchanges/products/:id/availability': answers<typeof exchangeApi.getProductAvailability>((call) => detail(call).availability),

    // Each holds something, in a shop something of its own.
    'GET /exchanges/categories': answers<typeof exchangeApi.getCategories>(({ db, input }) =>
      db
        .all<{ id: number; name: string; product_count: number; benefit_count: number }>(
          `
      SELECT c.id, c.name, COUNT(p.id) AS product_count, COALESCE(SUM(p.way IN ('store_consume', 'digital')), 0) AS benefit_count
      FROM category c JOIN product p ON p.category_id = c.id AND p.on_shelf AND :brand IN (0, p.brand_id) GROUP BY c.id ORDER BY c.id`,
          { brand: input.integer('brand_id', 0) },
        )
        .map((row) => ({
          ...row,
          product_type: row.benefit_count === row.product_count ? 'benefit' : 'product',
          physical_count: row.product_count - row.benefit_count,
          children: [],
        })),
    ),

    'GET /exchanges/showcase': answers<typeof exchangeApi.getShowcase>(({ db }) => showcaseShelves(db)),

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
        SELECT o.product_id, g.name, g.image, m.id AS user_id, m.nickname AS user_name, m.avatar AS user_avatar
        FROM purchase o JOIN member m ON m.id = o.member_id JOIN product g ON g.id = o.product_id
        WHERE o.member_id IN ${FRIENDS} AND ${IS_SOLD} AND o.${NO_SAMPLE} AND o.${STILL_THERE} ORDER BY o.created_at DESC LIMIT :limit`,
        { memberId, limit: input.integer('limit', 5, 1, 50) },
      )
      return { list, friend_count: db.value<number>(`SELECT COUNT(*) FROM ${FRIENDS}`, { memberId })! }
    }),
    'GET /exchanges/daren-picks': answers<typeof exchangeApi.getDarenPicks>(({ db, input, visitorId = 0 }) => ({
      list: db
        .all<{ product_id: number; member_id: number }>(
          `
        SELECT o.product_id, o.member_id
        FROM (SELECT m.id, (SELECT COUNT(*) FROM follow WHERE kind = 'member' AND target_id = m.id) AS fans FROM member m
          WHERE ${IS_CREATOR} AND m.id <> :me AND ${notBlocked('m.id')}
          ORDER BY fans DESC LIMIT ${MOST_CREATORS}) c
        CROSS JOIN purchase o ON o.member_id = c.id
        WHERE ${IS_SOLD} AND o.${NO_SAMPLE} AND o.${STILL_THERE} AND ${IS_TOLD} ORDER BY c.fans DESC, o.created_at DESC`,
          { me: visitorId },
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
