/** What restaurants give for gold eggs, and how many the guest has. */
import type { diningApi } from '@/api/modules/dining'
import { ORDER } from '@/api/codes/order'
import { fullStoreName } from '../../brands/brands'
import { dishesForEggs, exchangeDish, ownDishOrder } from '../dish-orders'
import { balanceOf, cameSince } from '../../eggs/ledger'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, pageFrom } from '../../family'
import { dayText, momentOf, timeText } from '../../time'

export default defineFamily({
  routes: {
    'GET /user/integral/balance': answers<typeof diningApi.getBalance>(({ db, memberId, now }) => {
      const today = dayText(now)
      return {
        available_integral: balanceOf(db, memberId),
        today_integral: cameSince(db, memberId, momentOf(today)),
        month_integral: cameSince(db, memberId, momentOf(`${today.slice(0, 7)}-01`)),
      }
    }),
    'GET /dining/redeem/items': answers<typeof diningApi.getDishesForEggs>(({ db, input }) =>
      pageFrom(dishesForEggs(db, input.integer('merchant_id', 0, 0), input.place()), input.page(30)),
    ),
    'POST /dining/redeem/orders': answers<typeof diningApi.exchangeDish>((call) =>
      answerOnce(
        call,
        () => {
          const { db, memberId, input, now } = call
          // One at a time: each has a code of its own.
          input.integer('quantity', 1, 1, 1)
          const shownPoints = input.integer('use_points', Number.MAX_SAFE_INTEGER)
          const order = exchangeDish(db, memberId, input.id('menu_item_id'), shownPoints, now)
          return {
            order_id: order.id,
            verify_code: order.code,
            store_name: fullStoreName(db, order.store_id),
            valid_until: timeText(order.expires_at),
          }
        },
        // A code that was used up, or a dish that was called off, is not what the guest asks for now.
        ({ order_id }) => ownDishOrder(call.db, order_id, call.memberId)?.status === ORDER.paid,
      ),
    ),
  },
})
