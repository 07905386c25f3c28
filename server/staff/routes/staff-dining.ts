/** The order desk of a store: what guests have ordered at the table, and each step until they have eaten. */
import { REFUSED } from '@/api/codes'
import type { staffOrderApi } from '@/api/modules/staff-orders'
import type { staffApi } from '@/api/modules/staff'
import { deskDetail, deskFigures, deskMeal, deskMeals, deskRecord, STEPS, takeStep, type DeskMeal } from '../../dining/dining-desk'
import { answerOnce } from '../../eggs/requests'
import { noteNumber } from '../../members/tries'
import { deskFields, mustChange, onDuty } from '../staff-duty'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'

const atDesk = (call: Call) => onDuty(call, 'staff.dining_orders.view')

export default defineFamily({
  spoken: { '/staff/brand/dining-orders': 'source_text payment_status_text dining_type merchant_remark' },
  routes: {
    'GET /staff/brand/dining-orders': answers<typeof staffOrderApi.getDiningOrders>((call) => {
      const duty = atDesk(call)
      const { db, input, now } = call
      const wish = {
        brandId: duty.brand.id,
        storeId: duty.storeId,
        status: input.integer('status', -1, -1, 5),
        keyword: input.text('keyword', '', 40),
      }
      const names = new Map(duty.storeId || duty.stores.length < 2 ? [] : duty.stores.map(({ id, name }) => [id, name]))
      const shape = (meal: DeskMeal) => deskRecord(meal, names.get(meal.store_id))
      const page = listPage<DeskMeal, ReturnType<typeof deskRecord>>(db, deskMeals, wish, input.page(20), shape)
      noteNumber(call, wish.keyword, !!page.total)
      return {
        ...page,
        stats: deskFigures(db, duty, now),
        ...deskFields(duty, 'orders'),
      }
    }),
    'GET /staff/brand/dining-orders/:id': answers<typeof staffOrderApi.getDiningOrder>((call) => {
      const duty = atDesk(call)
      return deskDetail(call.db, deskMeal(call.db, duty, call.input.id()))
    }),
    'POST /staff/brand/dining-orders/:id/status': answers<typeof staffApi.updateDiningOrderStatus>((call) => {
      const duty = atDesk(call)
      mustChange(duty, 'orders')
      return answerOnce(call, () => {
        const { db, memberId, input, now } = call
        const step = input.pick('action', STEPS) ?? refuse(REFUSED.badRequest, '没有这样的操作')
        if (step === STEPS.confirm_paid && deskMeal(db, duty, input.id()).member_id === memberId)
          refuse(REFUSED.badEntry, '自己点的单请同事来收款')
        // The page says how the order stood there: a colleague may have taken the money since.
        const was = input.integer('was', -1)
        const from = step.from.filter((status) => was < 0 || status === was)
        const words = input.text('cancel_reason', '门店取消订单', 200)
        return { order: deskRecord(takeStep(db, duty, input.id(), { ...step, from }, words, now)) }
      })
    }),
  },
})
