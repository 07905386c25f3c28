/** Paying for an order at the host: the server makes the payment, the host takes the money. */
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import type { PlainRecord } from '@/utils/fields'
import { payAtHost, type PaymentOrder, type PayOutcome } from '@/utils/host-payment'

export const PAYMENT_BODY = '金蛋商城订单'

export const payOrder = (orderId: number, isMerchant = false) => payAt(orderId, isMerchant ? 'merchant' : 'exchange', PAYMENT_BODY)

/** Nothing where the server's answer does not open a payment. */
export async function payAt(orderId: number, orderType: string, body: string): Promise<PayOutcome | undefined> {
  const answer = await paymentApi.createPayment({
    order_id: orderId,
    channel: 'wechat',
    trade_type: 'JSAPI',
    scene: 'miniapp',
    order_type: orderType,
    body,
  })
  const payment: PaymentOrder = bodyOf(answer)
  return payment.package ? payAtHost(payment) : undefined
}

/** The member's gold eggs. */
export async function readBalance(): Promise<number> {
  const { integral, points, balance } = bodyOf((await paymentApi.getPaymentIntegral()) as PlainRecord) as PlainRecord
  return Number(integral || points || balance || 0)
}
