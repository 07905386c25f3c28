/** The menu on the table, and ordering from it. */
import { REFUSED } from '@/api/codes'
import type { diningApi } from '@/api/modules/dining'
import { brandById, storeById, storeRecord } from '../../brands/brands'
import { mealRecord, orderMeal, tableMenu, type Meal } from '../dining'
import { menuOf } from '../menus'
import { answerOnce } from '../../eggs/requests'
import { tellMeal } from '../../messages/shop-notices'
import { answers, defineFamily, refuse } from '../../family'
import { Input } from '../../input'
import { yuan } from '@/utils/money'
import { MEAL } from '@/api/codes/dining'

const MOST_OF_ONE = 20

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
      const open = db.one<Meal>(
        `SELECT * FROM meal WHERE member_id = :visitorId AND store_id = :id AND status = ${MEAL.unpaid} ORDER BY id DESC`,
        { visitorId: visitorId ?? 0, id: store.id },
      )
      const placed = open && { order_id: open.id, total: yuan(open.final_amount) }
      return { store: storeRecord(store, brandById(db, store.brand_id)), dishes, placed }
    }),
    'POST /dining/orders': answers<typeof diningApi.order>((call) =>
      answerOnce(call, () => {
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
        return { order_id: meal.id, total: mealRecord(db, meal).total_cash }
      }),
    ),
  },
})
