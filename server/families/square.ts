/** The discovery square: brands and stores around, and what is new. */
import type { squareApi } from '@/api/modules/square'
import { brandById, brandRecord, distance, storeById, storeRecord, type Brand, type Store } from '../domain/brands'
import { SEATED } from '../domain/dining'
import { answers, defineFamily, listPage, type Input } from '../family'
import { PROPS_CATEGORY } from '../samples/products'
import { timeText } from '../time'
import { conditionOf, findTasks } from '../domain/find-tasks'

const placeOf = (input: Input) =>
  input.has('latitude') && input.has('longitude') ? { latitude: input.number('latitude'), longitude: input.number('longitude') } : undefined

const OPEN = '(t.ends_at = 0 OR t.ends_at > :now)'

export default defineFamily({
  spoken: { '/geo/square/tasks': 'title description' },
  routes: {
    'GET /geo/square/overview': answers<typeof squareApi.getSquareOverview>(({ db, now }) => ({
      overview: db.one<Record<'brand_count' | 'store_count' | 'task_count' | 'benefit_count', number>>(
        `SELECT
        (SELECT COUNT(*) FROM brand) AS brand_count,
        (SELECT COUNT(*) FROM store) AS store_count,
        (SELECT COUNT(*) FROM task t WHERE ${OPEN}) AS task_count,
        (SELECT COUNT(*) FROM coupon) + (SELECT COUNT(*) FROM product WHERE stock > 0 AND way IN ('store_consume', 'digital') AND category_id <> :props) AS benefit_count`,
        { now, props: PROPS_CATEGORY },
      )!,
    })),
    'GET /geo/square/tasks': answers<typeof squareApi.getSquareTasks>((call) => {
      const { input } = call
      const wanted = [OPEN, conditionOf(input.text('cat', 'all')), `t.reward >= ${input.integer('reward_min', 0, 0)}`]
      const page = findTasks(call, 't.created_at DESC', wanted.join(' AND '))
      return {
        ...page,
        list: page.list.map((task) => ({
          ...task,
          unified_id: task.id,
          source: task.brand_id ? 'merchant' : 'platform',
          participant_count: task.taken_count,
        })),
      }
    }),
    'GET /geo/square/brands': answers<typeof squareApi.getSquareBrands>(({ db, input }) => {
      const category = input.text('category', '')
      return listPage(
        db,
        `SELECT * FROM brand WHERE :category IN ('', category) ORDER BY fans DESC`,
        { category },
        input.page(100),
        brandRecord,
      )
    }),
    'GET /geo/square/stores': answers<typeof squareApi.getSquareStores>(({ db, input }) => {
      const place = placeOf(input)
      const merchantId = input.integer('merchant_id', 0, 0)
      const brands = new Map(db.all<Brand>('SELECT * FROM brand').map((brand) => [brand.id, brand]))
      // Whoever books a table has no use for an umbrella shop.
      const fitting = [...brands.values()].filter(({ category }) => input.text('scene', '') !== 'booking' || SEATED.includes(category))
      const nearest = place
        ? db
            .all<Store>('SELECT * FROM store')
            .sort((a, b) => distance(place, a) - distance(place, b))
            .map(({ id }) => id)
        : []
      // The list comes nearest first when the caller says where it stands.
      return listPage(
        db,
        `SELECT store.* FROM store LEFT JOIN json_each(:nearest) AS place ON place.value = store.id
        WHERE :merchantId IN (0, brand_id) AND brand_id IN (SELECT value FROM json_each(:fitting)) ORDER BY place.key, store.id`,
        { merchantId, nearest: JSON.stringify(nearest), fitting: JSON.stringify(fitting.map(({ id }) => id)) },
        input.page(10),
        (store: Store) => storeRecord(store, brands.get(store.brand_id)!, place),
      )
    }),
    'GET /geo/square/store/:storeId': answers<typeof squareApi.getSquareStore>(({ db, input }) => {
      const store = storeById(db, input.id('storeId'))
      const brand = brandById(db, store.brand_id)
      return {
        store: {
          ...storeRecord(store, brand, placeOf(input)),
          store_intro: brand.description,
          cuisine: brand.category,
          rating_score: brand.rating,
        },
      }
    }),
    'GET /geo/square/dynamics': answers<typeof squareApi.getSquareDynamics>(({ db, input, now }) => {
      const rows = db.all<{ id: number; title: string; created_at: number; brand_id: number; name: string; logo: string }>(
        `SELECT task.id, task.title, task.created_at, brand.id AS brand_id, brand.name, brand.logo FROM task JOIN brand ON brand.id = task.brand_id
          WHERE task.created_at <= :now ORDER BY task.created_at DESC LIMIT :size`,
        { now, size: input.page(20).size },
      )
      return {
        dynamics: rows.map(({ id, title, created_at, brand_id, name, logo }) => ({
          id,
          type: 'brand_event',
          brand: { id: brand_id, name, logo },
          action: '发布了任务',
          target: title,
          created_at: timeText(created_at),
        })),
      }
    }),
  },
})
