/** Paying for any kind of order: the server makes the payment, the host takes the money. See also `untilPaid`. */
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import type { Id } from '@/api/types'
import { canUseNativePayment } from '@/utils/build-env'
import { payAtHost, paymentScene, toAppOrder, type PaymentOrder, type PayOutcome } from '@/utils/host-payment'

/** Nothing where the server's answer does not open a payment. */
export async function payAt(orderId: Id, orderType: string, body: string): Promise<PayOutcome | undefined> {
  const answer = await paymentApi.createPayment({
    order_id: orderId,
    channel: 'wechat',
    ...(await paymentScene()),
    order_type: orderType,
    body,
  })
  const payment: PaymentOrder = bodyOf(answer)
  // In a native app the number of the prepared order is enough.
  const order = canUseNativePayment() ? toAppOrder({ ...payment }) : payment
  return order.package || payment.packageValue || payment.channel === 'xpay' ? payAtHost(payment) : undefined
}
