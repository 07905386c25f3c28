/** The brands' own pages: their record, their look and the bar at their foot. */
import type { storeQueueApi } from '@/api/modules/store-queue'
import type { brandApi } from '@/api/modules/brand'
import { brandById, brandTag } from '../domain/brands'
import { findProducts } from '../domain/find-products'
import { answers, defineFamily, listPage, type Database, type Input } from '../family'

/** A brand has one number here, whichever of its ids a page sends. */
const namedBrand = (db: Database, input: Input) =>
  brandById(db, input.id(['brand_id', 'homepage_id', 'merchant_id'].find((name) => input.has(name)) ?? 'id'))

/**
 * A brand without a row in `brand_look` has the template `normal`, so only brands that differ need
 * a row: brand 7 gives `cold_start`, brand 1 gives `normal`.
 */
const templateOf = (db: Database, brandId: number) =>
  db.one<{ template: string }>('SELECT template FROM brand_look WHERE brand_id = :brandId', { brandId })?.template ?? 'normal'

/**
 * The primary key of `brand_look` keeps one look for a brand, and the index on `brand_room` serves
 * the lookup by brand in the rooms route. The detail page and the bottom bar both read the
 * template through `templateOf`, so they agree on it. The rooms route takes the brand id as it
 * comes, without loading the brand first.
 */
export default defineFamily({
  tables: `
    CREATE TABLE brand_look (brand_id INTEGER PRIMARY KEY, template TEXT NOT NULL);
    CREATE TABLE brand_room (id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, type_text TEXT NOT NULL, seats INTEGER NOT NULL);
    CREATE INDEX brand_room_brand ON brand_room (brand_id);
  `,
  // Brand 1 has a room but no look here, so it also shows the fallback of `templateOf`.
  firstData: () => ({
    brand_look: [
      { brand_id: 7, template: 'cold_start' },
      { brand_id: 13, template: 'anniversary' },
    ],
    brand_room: [
      { id: 1, brand_id: 7, name: '听雨', type_text: '包间', seats: 6 },
      { id: 2, brand_id: 7, name: '望桥', type_text: '包间', seats: 10 },
      { id: 3, brand_id: 7, name: '后院', type_text: '大厅', seats: 24 },
      { id: 4, brand_id: 1, name: '烘豆房', type_text: '包间', seats: 8 },
      { id: 5, brand_id: 13, name: '灶间旁', type_text: '包间', seats: 8 },
    ],
  }),
  routes: {
    'GET /brand/detail': answers<typeof brandApi.getDetail>(({ db, input }) => {
      // `fans` is taken out of the record because it goes out under two other names, `fans_count`
      // and `followers`. The keys after the two spreads must stay behind them: `owner_id:
      // undefined` overrides the value from the row, and JSON then leaves the key out.
      const { fans, ...brand } = namedBrand(db, input)
      return {
        ...brand,
        ...brandTag(brand),
        owner_id: undefined,
        fans_count: fans,
        followers: fans,
        verified: 1,
        mini_template: templateOf(db, brand.id),
      }
    }),
    // No brand has entries of its own yet: the app shows its five.
    'GET /brand/bottom-nav': answers<typeof brandApi.getBrandBottomNav>(({ db, input }) => ({
      enabled: false,
      items: [],
      style: {},
      template_code: templateOf(db, namedBrand(db, input).id),
    })),
    'GET /brand-product/list': answers<typeof brandApi.getBrandProducts>((call) =>
      findProducts(call, ({ brand_id, stock }) => brand_id > 0 && stock > 0),
    ),
    'GET /brand/:brandId/rooms': answers<typeof storeQueueApi.getBrandRooms>(({ db, input }) =>
      listPage(
        db,
        'SELECT id, name, type_text, seats FROM brand_room WHERE brand_id = :brandId ORDER BY id',
        { brandId: input.id('brandId') },
        input.page(20),
      ),
    ),
  },
})
