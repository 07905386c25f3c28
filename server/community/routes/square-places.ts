/** The brands and stores of the discovery square. */
import type { StoreRecord } from '@/api/modules/brand'
import type { squareApi } from '@/api/modules/square'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { benefitsFor, benefitsLeft, OPEN_BENEFITS } from '../../coupons/brand-benefits'
import { brandById, isRun, metresTo, storeById, storeRating, storeRecord, takes, type Brand, type Store } from '../../brands/brands'
import { claimedCount, type Coupon, OPEN_COUPONS } from '../../coupons/coupons'
import { SEATED } from '../../dining/dining'
import { memberDishesOf, menuOf, signatureDishesOf } from '../../dining/menus'
import { waitingAt } from '../../in-store/store-queue'
import { answers, defineFamily, pageFrom, type Database } from '../../family'
import { SAMPLE_ZONES } from '../../samples/places'
import { INDUSTRIES, STORE_DETAILS } from '../../samples/store-details'
import { worksFor } from '../../staff/staff'
import { inEnglish } from '../../translation'
import type { Restaurant } from '../../walks/restaurants'
import { unclaimedRestaurants, WALK_CATEGORIES, walkEntries, walkStore } from '../../walks/square-rows'
import { distance } from '../../places/distance'
import { isStaffed } from '../../brands/left-alone'

const industryOf = ({ category }: Brand) =>
  Object.entries(INDUSTRIES).find(([, categories]) => categories.includes(category))?.[0] ?? category

/** A quarter of the walks reaches this far from its middle. */
const QUARTER_M = 1500
const quarterOf = (store: Store) => SAMPLE_ZONES.find((zone) => (metresTo(store, zone) ?? Infinity) <= QUARTER_M)?.name

type CountedBrand = Brand & Record<'tasks' | 'benefits' | 'stores', number> & { newest: string | null }

const countedBrands = (db: Database, now: number) =>
  db.all<CountedBrand>(
    `SELECT b.*,
      (SELECT COUNT(*) FROM task WHERE brand_id = b.id AND id ${FOR_EVERYBODY} AND (ends_at = 0 OR ends_at > :now)) AS tasks,
      (SELECT COUNT(*) FROM ${OPEN_BENEFITS} WHERE brand_id = b.id) AS benefits,
      (SELECT COUNT(*) FROM store WHERE brand_id = b.id) AS stores,
      (SELECT title FROM task WHERE brand_id = b.id AND id ${FOR_EVERYBODY} AND created_at <= :now AND (ends_at = 0 OR ends_at > :now)
        ORDER BY created_at DESC, id DESC LIMIT 1) AS newest
    FROM brand b WHERE ${isRun('b')} ORDER BY b.fans DESC`,
    { now },
  )

/** What this member can still have of it. */
const benefitNames = (db: Database, brandId: number, memberId: number | undefined, now: number) => [
  ...benefitsFor(db, brandId, memberId, now)
    .filter((benefit) => benefitsLeft(db, benefit) > 0)
    .map(({ title }) => title),
  ...db
    .all<Coupon>(`SELECT * FROM ${OPEN_COUPONS} WHERE brand_id = :brandId ORDER BY id`, { brandId })
    .filter(({ id, total }) => claimedCount(db, id) < total)
    .map(({ name }) => name),
]

/** Whether guests take a number there, and how many tables wait; whether they book one. */
function queueAt(db: Database, store: Store, { category }: Brand, now: number) {
  const takesNumbers = SEATED.includes(category) && takes(store, 'queue')
  return {
    queue_enabled: takesNumbers,
    queue_waiting: takesNumbers ? waitingAt(db, store.id, now) : 0,
    reservation_enabled: SEATED.includes(category) && takes(store, 'reservation'),
  }
}

export default defineFamily({
  spoken: {
    '/geo/square/categories': 'categories',
    '/geo/square/brands': 'industry business_category latest_activity',
    '/geo/square/store/': 'features special_services table_gift.title table_gift.desc item_name benefits member_dishes',
  },
  routes: {
    'GET /geo/square/categories': answers<typeof squareApi.getSquareCategories>(({ db }) => {
      const present = new Set(db.all<Brand>('SELECT * FROM brand').map(industryOf))
      return { categories: [...Object.keys(INDUSTRIES).filter((industry) => present.has(industry)), ...WALK_CATEGORIES] }
    }),
    // Whoever reads English asks with the English word that the categories came with.
    'GET /geo/square/brands': answers<typeof squareApi.getSquareBrands>(({ db, input, now }) => {
      const wantedCategory = input.text('category', '')
      const brands = countedBrands(db, now).map((brand) => ({
        id: brand.id,
        name: brand.name,
        logo: brand.logo,
        category: industryOf(brand),
        industry: industryOf(brand),
        business_category: brand.category,
        intro: brand.slogan,
        task_count: brand.tasks,
        benefit_count: brand.benefits,
        store_count: brand.stores,
        latest_activity: brand.newest ?? '',
      }))
      return [...brands, ...walkEntries(db)].filter(({ category = '' }) => ['', category, inEnglish(category)].includes(wantedCategory))
    }),
    'GET /geo/square/stores': answers<typeof squareApi.getSquareStores>(({ db, input, now }) => {
      const place = input.place()
      const [merchantId, scene] = [input.integer('merchant_id', 0, 0), input.text('scene', '')]
      const city = input.text('city_code', '', 30).replace(/市$/, '') || '-'
      const brands = new Map(db.all<Brand>(`SELECT * FROM brand WHERE ${isRun()}`).map((brand) => [brand.id, brand]))
      const stores = db.all<Store>('SELECT * FROM store WHERE :merchantId IN (0, brand_id) ORDER BY id', { merchantId })
      // Whoever books a table has no use for an umbrella shop; whoever only looks around may also eat where nobody runs anything here.
      const isWanted = ({ category }: Brand) => scene !== 'booking' || SEATED.includes(category)
      const found: (Store | Restaurant)[] = [
        ...stores.filter(({ brand_id }) => brands.has(brand_id) && isWanted(brands.get(brand_id)!)),
        ...(scene === 'square' && !merchantId ? unclaimedRestaurants(db) : []),
      ]
      // The list comes nearest first when the caller says where it stands, else it begins with the city they chose.
      const order = new Map(found.map((one) => [one, place ? distance(place, one) : Number(!one.city.startsWith(city))]))
      found.sort((one, other) => order.get(one)! - order.get(other)!)
      return pageFrom(found, input.page(10), (one): StoreRecord => {
        if ('brand_key' in one) return walkStore(one, place)
        const brand = brands.get(one.brand_id)!
        return {
          ...storeRecord(one, brand, place),
          cover_image: brand.cover_image,
          zone_name: quarterOf(one),
          ...(merchantId && { has_menu: menuOf(db, brand.id, one.id).length > 0 }),
          ...queueAt(db, one, brand, now),
        }
      })
    }),
    'GET /geo/square/store/:storeId': answers<typeof squareApi.getSquareStore>(({ db, input, visitorId, now }) => {
      const store = storeById(db, input.id('storeId'))
      const brand = brandById(db, store.brand_id)
      const { rating, count } = storeRating(db, store, brand)
      const { scenes = [], features, services, perPerson, gift } = STORE_DETAILS[brand.id] ?? {}
      const memberDishes = memberDishesOf(db, brand.id, store.id)
      return {
        store: {
          ...storeRecord(store, brand, input.place()),
          rating_score: rating,
          poi_review_count: count,
          zone_name: quarterOf(store),
          store_intro: brand.description,
          takes_group_meals: isStaffed(db, store.id),
          cuisine: brand.category,
          photos: [brand.cover_image, ...scenes.map((scene) => `/static/images/scenes/${scene}.png`)],
          features,
          special_services: services,
          avg_price: perPerson,
          table_gift: gift && { enabled: true, ...gift },
          menu_items: signatureDishesOf(db, brand.id, store.id).map(({ name, price, image }) => ({
            item_name: name,
            price,
            item_image: image,
          })),
          ...queueAt(db, store, brand, now),
          benefits: benefitNames(db, brand.id, visitorId, now),
          has_menu: menuOf(db, brand.id, store.id).length > 0,
          has_member_dishes: memberDishes.length > 0,
          member_dishes: memberDishes.map(({ name }) => name),
          is_own: visitorId !== undefined && worksFor(db, visitorId, brand.id),
        },
      }
    }),
  },
})
