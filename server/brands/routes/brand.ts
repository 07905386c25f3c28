/** The brands' own pages: their record, their look and the bar at their foot. */
import type { brandApi } from '@/api/modules/brand'
import { SHOP_SCORES } from '../shop-reviews'
import { appendQuery } from '@/utils/query'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { brandFavorites, isFavoriteBrand } from '../../memberships/brand-favorites'
import { brandRecord, channelQuery, mustBeRun, namedBrand, namesBrand } from '../brands'
import { findProducts } from '../../products/find-products'
import { isFollowing } from '../../friends/follows'
import { ownBrand } from '../../merchants/own-brand'
import { offeredBy, soldBy } from '../../products/products'
import { answers, defineFamily, type Database } from '../../family'
import { SAMPLES_CATEGORY } from '../../samples/products'

const templateOf = (db: Database, brandId: number) =>
  db.value<string>('SELECT template FROM brand_look WHERE brand_id = :brandId', { brandId }) ?? 'normal'

const figuresOf = (db: Database, brandId: number, now: number) =>
  db.one<Record<'tasks' | 'review_total', number>>(
    `SELECT
      (SELECT COUNT(*) FROM task WHERE brand_id = :brandId AND id ${FOR_EVERYBODY} AND (ends_at = 0 OR ends_at > :now)) AS tasks,
      (SELECT COUNT(*) FROM ${SHOP_SCORES} WHERE brand_id = :brandId) AS review_total`,
    { brandId, now },
  )!

export default defineFamily({
  spoken: { '/brand-product/categories': 'list.name', '/brand/detail': 'activities.status' },
  tables: `
    CREATE TABLE brand_look (brand_id INTEGER PRIMARY KEY, template TEXT NOT NULL);
  `,
  firstData: () => ({
    brand_look: [
      { brand_id: 7, template: 'cold_start' },
      { brand_id: 13, template: 'anniversary' },
    ],
  }),
  routes: {
    'GET /brand/detail': answers<typeof brandApi.getDetail>((call) => {
      const { db, visitorId, now } = call
      if (!namesBrand(call)) return ownBrand(call)
      const brand = namedBrand(call)
      mustBeRun(db, brand.id)
      return {
        ...brandRecord(db, brand),
        ...figuresOf(db, brand.id, now),
        product_count: offeredBy(db, brand.id),
        sales_total: soldBy(db, brand.id),
        verified: 1,
        is_followed: isFollowing(db, visitorId, 'brand', brand.id),
        is_favorited: isFavoriteBrand(db, visitorId, brand.id),
        favorite_count: brandFavorites(db, brand.id),
        mini_template: templateOf(db, brand.id),
      }
    }),
    // Leads to the brand from any phone's camera, and within the app's own scanner.
    'GET /brand/mini-qr': answers<typeof brandApi.getBrandMiniQr>((call) => {
      const page = appendQuery(`${call.origin}/h5web/brand/${namedBrand(call).id}`, channelQuery(call))
      return { qr_url: `/api/v1/qrcode/generate?size=600&code=${encodeURIComponent(page)}` }
    }),
    // No brand has entries of its own yet: the app shows its five.
    'GET /brand/bottom-nav': answers<typeof brandApi.getBrandBottomNav>((call) => ({
      enabled: false,
      items: [],
      style: {},
      template_code: templateOf(call.db, namedBrand(call).id),
    })),
    // Of all brands, unless one is named; pages that know only its home send 0 for the brand.
    'GET /brand-product/list': answers<typeof brandApi.getBrandProducts>((call) => {
      const brandId = call.input.integer('brand_id', 0) || call.input.integer('homepage_id', 0)
      return findProducts(call, ({ brand_id, stock }) => (brandId ? brand_id === brandId : brand_id > 0) && stock > 0)
    }),
    'GET /brand-product/categories': answers<typeof brandApi.getBrandProductCategories>(({ db }) => ({
      list: [
        ...db.all<{ id: number; name: string }>('SELECT id, name FROM category ORDER BY id'),
        { id: SAMPLES_CATEGORY, name: '试用装' },
      ],
    })),
  },
})
