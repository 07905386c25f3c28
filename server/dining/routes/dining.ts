/** The menu on the table, and ordering from it. */
import { REFUSED } from '@/api/codes'
import type { diningApi } from '@/api/modules/dining'
import { brandById, storeById, storeRecord } from '../../brands/brands'
import { mealOf, orderMeal, tableMenu } from '../dining'
import { menuOf } from '../menus'
import { answerOnce } from '../../eggs/requests'
import { tellMeal } from '../../messages/shop-notices'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { Input } from '../../input'
import { yuan } from '@/utils/money'
import { MEAL } from '@/api/codes/dining'

const MOST_OF_ONE = 20

/** The last that a guest has ordered at a store and not paid for, how many such orders there are, and what is due in all. */
function openMeals(db: Database, memberId: number | undefined, storeId: number) {
  const { id, count, due } = db.one<{ id: number | null; count: number; due: number }>(
    `SELECT MAX(id) AS id, COUNT(*) AS count, TOTAL(final_amount) AS due FROM meal WHERE member_id = :memberId AND store_id = :storeId AND status = ${MEAL.unpaid}`,
    { memberId: memberId ?? 0, storeId },
  )!
  return { id, due: { count, total: yuan(due) } }
}

export default defineFamily({
  spoken: { '/orders/:id': 'payment_method statusDesc' },
  routes: {
    'GET /dining/menu': answers<typeof diningApi.getMenu>(({ db, input, visitorId }) => {
      if (!input.has('store_id')) return { dishes: menuOf(db, 0) }
      const store = storeById(db, input.id('store_id'))
      const ownPrices = new Map(
        tableMenu(db, store, visitorId).map(({ id, price, member_gift }) => [id, { price: yuan(price), member_gift }]),
      )
      const dishes = menuOf(db, store.brand_id, store.id).map((dish) => ({ ...dish, ...ownPrices.get(dish.id) }))
      const { id: order_id, due } = openMeals(db, visitorId, store.id)
      return { store: storeRecord(store, brandById(db, store.brand_id)), dishes, placed: order_id ? { order_id, ...due } : undefined }
    }),
    'POST /dining/orders': answers<typeof diningApi.order>((call) =>
      answerOnce(
        call,
        () => {
          const { db, memberId, input, now } = call
          const wishes = input.list<object>('items', undefined, MOST_OF_ONE).map((item) => {
            const wish = new Input([{ ...Object(item) }])
            return { id: wish.id(), quantity: wish.integer('quantity', undefined, 1, MOST_OF_ONE) }
          })
          for (const { id } of wishes)
            if (wishes.reduce((sum, wish) => sum + (wish.id === id ? wish.quantity : 0), 0) > MOST_OF_ONE)
              refuse(REFUSED.badRequest, '一道菜最多点 20 份')
          const meal = orderMeal(db, memberId, storeById(db, input.id('store_id')), input.text('table_no', undefined, 20), wishes, now)
          tellMeal(db, meal, now)
          return { order_id: meal.id, ...openMeals(db, memberId, meal.store_id).due }
        },
        // Dishes that were called off can be ordered again.
        ({ order_id }) => mealOf(call.db, order_id, call.memberId)?.status !== MEAL.cancelled,
      ),
    ),
  },
})
