/** Paying inside the native app, with the phone's payment module. Never rejects. */
import { canUseNativePayment } from '@/utils/build-env'
import type { PlainRecord } from '@/utils/fields'
import { requestPayment, toAppOrder, type PayOutcome } from '@/utils/host-payment'
import { t } from '@/utils/i18n'

/**
 * Gives the reason as an outcome, so a payment that cannot start reaches the caller the same way
 * as one that failed.
 */
const refused = (errMsg: string): PayOutcome => ({ success: false, failed: true, errMsg })

export async function payWithWechat(answer: PlainRecord): Promise<PayOutcome> {
  if (!canUseNativePayment()) return refused(t('payMethodPage.noWechatModule'))
  const order = toAppOrder(answer)
  // One empty field among the five is enough to stop before the payment module is called.
  const isComplete = order.appid && order.prepayid && order.noncestr && order.timestamp && order.sign
  return isComplete ? requestPayment({ provider: 'wxpay', orderInfo: order }) : refused(t('payMethodPage.wechatIncomplete'))
}

export async function payWithAlipay(answer: PlainRecord): Promise<PayOutcome> {
  if (!canUseNativePayment()) return refused(t('payMethodPage.noPayModule'))
  // The text may lie at the top of the answer or inside pay_params. The last '' matters: without
  // it String(undefined) would give the word 'undefined', which passes the check below.
  const order = String(answer.order_string || (answer.pay_params as PlainRecord | undefined)?.order_string || '')
  return order ? requestPayment({ provider: 'alipay', orderInfo: order }) : refused(t('payMethodPage.alipayIncomplete'))
}
