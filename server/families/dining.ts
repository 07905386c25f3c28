/** The menu on the table, and ordering from it. */
import type { diningApi } from '@/api/modules/dining'
import { brandById, storeById, storeRecord } from '../domain/brands'
import { mealRecord, orderMeal } from '../domain/dining'
import { menuOf } from '../domain/menus'
import { answerOnce } from '../domain/requests'
import { answers, defineFamily } from '../family'
import { Input } from '../input'

/**
 * Used twice below: for the list of items and for the quantity of a single one.
 */
const MOST_OF_ONE = 20

export default defineFamily({
  spoken: { '/orders/:id': 'payment_method statusDesc' },
  routes: {
    'GET /dining/menu': answers<typeof diningApi.getMenu>(({ db, input }) => {
      // Without a store the menu is asked for with brand 0 and no store id, and the answer's
      // `store` stays undefined.
      const store = input.has('store_id') ? storeById(db, input.id('store_id')) : undefined
      return { store: store && storeRecord(store, brandById(db, store.brand_id)), dishes: menuOf(db, store?.brand_id ?? 0, store?.id) }
    }),
    'POST /dining/orders': answers<typeof diningApi.order>((call) =>
      answerOnce(call, () => {
        const { db, memberId, input, now } = call
        // Each item gets its own `Input`, so its id and quantity are read by the same rules as the
        // body. Neither has a fallback. Null becomes an empty object and is treated as an item
        // without an id.
        const wishes = input.list<object>('items', undefined, MOST_OF_ONE).map((item) => {
          const wish = new Input([{ ...Object(item) }])
          return { id: wish.id(), quantity: wish.integer('quantity', undefined, 1, MOST_OF_ONE) }
        })
        const meal = orderMeal(db, memberId, storeById(db, input.id('store_id')), input.text('table_no', undefined, 20), wishes, now)
        // The total comes from the stored meal. The wishes carry only ids and quantities, so a
        // price sent by the page has no effect.
        return { order_id: meal.id, total: mealRecord(db, meal).total_cash }
      }),
    ),
  },
})
