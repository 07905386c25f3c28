/** What members see of the money that they have paid a brand in advance, and how they pay more. */
import type { brandApi } from '@/api/modules/brand'
import { namedBrand } from '../../brands/brands'
import { createPayment } from '../../eggs/payments'
import { answerOnce } from '../../eggs/requests'
import { accountAt, ENTRIES, entryRecord, isSoldOut, latestPayment, orderTopUp, packagesOf, STORED_VALUE } from '../stored-value'
import { answers, defineFamily, listPage } from '../../family'
import { yuan } from '@/utils/money'

/**
 * Each handler finds the brand from the call and leaves the rules to the stored-value module,
 * which counts in fen. Amounts turn into yuan on the way out: a package of 30000 fen with a 1500
 * bonus shows 300 to pay and 315 in total. A purchase only opens an order and its payment; the
 * balance grows later, when the payable's `paid` step writes an entry.
 */
export default defineFamily({
  spoken: { '/stored-value/transactions': 'title' },
  routes: {
    'GET /stored-value/account': answers<typeof brandApi.getStoredValueAccount>((call) => {
      // The two results share no keys, so neither spread overwrites the other. A payment still
      // open after two minutes gives an empty `latest_payment` but keeps its `latest_order_id`.
      const { id } = namedBrand(call)
      return { ...accountAt(call.db, id, call.memberId), ...latestPayment(call.db, id, call.memberId, call.now) }
    }),
    'GET /stored-value/packages': answers<typeof brandApi.getStoredValuePackages>((call) => ({
      sold_out: isSoldOut(call.db, namedBrand(call), call.visitorId),
      list: packagesOf(call.db, namedBrand(call), call.visitorId).map(({ id, amount, bonus, eggs, recommended }) => ({
        id,
        pay_amount: yuan(amount),
        total_amount: yuan(amount + bonus),
        bonus_amount: yuan(bonus),
        bonus_integral: eggs,
        recommended,
        refundable: false,
      })),
    })),
    'GET /stored-value/transactions': answers<typeof brandApi.getStoredValueTransactions>((call) =>
      listPage(call.db, ENTRIES, { brandId: namedBrand(call).id, memberId: call.memberId }, call.input.page(20), entryRecord),
    ),
    'POST /stored-value/purchase': answers<typeof brandApi.purchaseStoredValue>((call) => {
      // Ordering sits inside `answerOnce` because a second `orderTopUp` would end the member's
      // open order at this brand and insert another. The order comes first, as the payment needs
      // its id.
      const { db, memberId, input, mode, now } = call
      const brand = namedBrand(call)
      input.oneOf('payment_channel', ['wechat'], 'wechat')
      return answerOnce(call, () => {
        const id = orderTopUp(db, brand, input.id('package_id'), memberId, now)
        return { order_id: id, pay_params: createPayment(db, memberId, STORED_VALUE, id, mode, now) }
      })
    }),
  },
})
