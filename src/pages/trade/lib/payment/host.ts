/** Paying for an order at the host: the server makes the payment, the host takes the money. */
import { bodyOf } from '@/api/helpers'
import { paymentApi } from '@/api/modules/payment'
import type { Id } from '@/api/types'
import { payAt } from '@/composables/payment'
import { figureIn } from '@/utils/fields'

export const PAYMENT_BODY = '金蛋商城订单'

export const payOrder = (orderId: Id, isMerchant = false) => payAt(orderId, isMerchant ? 'merchant' : 'exchange', PAYMENT_BODY)

/** The member's gold eggs; nothing where the answer does not tell. A `balance` beside them may be one of money. */
export async function readBalance(): Promise<number | undefined> {
  const account = bodyOf(await paymentApi.getPaymentIntegral())
  return figureIn(account, 'integral', 'points') ?? figureIn(account, 'balance')
}
