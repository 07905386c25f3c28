/** Shops that rent cars and bicycles to who walks no further. */
import { REFUSED } from '@/api/codes'
import type { foodApi } from '@/api/modules/food'
import { answers, defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_RENTAL_SHOPS } from '../samples/rental-shops'

export type Rental = RowOf<typeof TABLES, 'rental_shop'>

export const rentalById = (db: Database, id: number): Rental =>
  db.one<Rental>('SELECT * FROM rental_shop WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '门店不存在或已下架')

const TABLES = `
  CREATE TABLE rental_shop (
    id INTEGER PRIMARY KEY, city TEXT NOT NULL, name TEXT NOT NULL, kind TEXT NOT NULL, quarter TEXT NOT NULL, address TEXT NOT NULL,
    latitude REAL NOT NULL, longitude REAL NOT NULL, phone TEXT NOT NULL, price INTEGER NOT NULL, rating REAL NOT NULL, ratings INTEGER NOT NULL)`

export default defineFamily({
  tables: TABLES,
  catalogues: ['rental_shop'],
  firstData: () => ({ rental_shop: SAMPLE_RENTAL_SHOPS.map((shop) => ({ ...shop })) }),
  spoken: { '/citywalk/mobility/': 'biz_type' },
  routes: {
    'GET /citywalk/mobility/shop': answers<typeof foodApi.getMobilityShop>(({ db, input }) => {
      const { id, name, kind, rating, ratings, price, city, quarter, address, phone, latitude, longitude } = rentalById(db, input.id())
      return {
        shop: {
          id,
          name,
          images: [],
          biz_type: kind,
          rating,
          reviews: ratings,
          avg_price: price,
          city,
          zone_name: quarter,
          address,
          phone,
          lat: latitude,
          lng: longitude,
        },
      }
    }),
  },
})
