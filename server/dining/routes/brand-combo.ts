/** Set meals that members choose, buy and show at the counter. */
import { REFUSED } from '@/api/codes'
import type { brandComboApi } from '@/api/modules/brand-combo'
import { BOUGHT_COMBOS, COMBO, comboOrderRecord, orderCombo } from '../combo-orders'
import { comboById, comboRecord, combosOnSale } from '../combos'
import { createPayment } from '../../eggs/payments'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, pageFrom, refuse } from '../../family'

export default defineFamily({
  routes: {
    'GET /brand-combo/list': answers<typeof brandComboApi.getCombos>(({ db, input }) =>
      pageFrom(combosOnSale(db, input.integer('brand_id', 0, 0)), input.page(20), (combo) => comboRecord(db, combo)),
    ),
    'GET /brand-combo/detail': answers<typeof brandComboApi.getCombo>(({ db, input }) => {
      const combo = comboById(db, input.id())
      return combo.status ? comboRecord(db, combo) : refuse(REFUSED.notThere, '套餐不存在')
    }),
    'POST /brand-combo/order': answers<typeof brandComboApi.order>((call) =>
      answerOnce(
        call,
        () => orderCombo(call.db, call.memberId, call.input.id('combo_id'), call.now),
        ({ id }) => call.db.has('SELECT 1 FROM combo_order WHERE id = :id', { id }),
      ),
    ),
    'POST /brand-combo/pay': answers<typeof brandComboApi.pay>(({ db, memberId, input, mode, now }) => ({
      pay_params: createPayment(db, memberId, COMBO, input.id('order_id'), mode, now),
    })),
    'GET /brand-combo/orders': answers<typeof brandComboApi.getOrders>(({ db, memberId, input }) =>
      listPage(db, BOUGHT_COMBOS, { memberId }, input.page(20), comboOrderRecord),
    ),
  },
})
