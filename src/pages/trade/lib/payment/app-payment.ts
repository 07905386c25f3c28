/** Paying inside the native app, with the phone's payment module. Never rejects. */
import { canUseNativePayment } from '@/utils/build-env'
import { textIn, type PlainRecord } from '@/utils/fields'
import { requestPayment, type PayOutcome } from '@/utils/host-payment'
import { t } from '@/utils/i18n'

/** What the module takes, from whatever names the server gives it. */
export function toAppOrder(answer: PlainRecord) {
  const first = (...names: string[]) => textIn(answer, ...names)
  const prepayid = first('prepayid', 'prepay_id') || first('package', 'packageValue').split('prepay_id=')[1] || ''
  return {
    appid: first('appid', 'appId'),
    partnerid: first('partnerid', 'partnerId', 'mch_id', 'mchid'),
    prepayid,
    package: first('package') || (prepayid && 'Sign=WXPay'),
    noncestr: first('noncestr', 'nonceStr', 'nonce_str'),
    timestamp: first('timestamp', 'timeStamp'),
    sign: first('sign', 'paySign', 'pay_sign'),
  }
}

const refused = (errMsg: string): PayOutcome => ({ success: false, failed: true, errMsg })

export async function payWithWechat(answer: PlainRecord): Promise<PayOutcome> {
  if (!canUseNativePayment()) return refused(t('payMethodPage.noWechatModule'))
  const order = toAppOrder(answer)
  const isComplete = order.appid && order.prepayid && order.noncestr && order.timestamp && order.sign
  return isComplete ? requestPayment({ provider: 'wxpay', orderInfo: order }) : refused(t('payMethodPage.wechatIncomplete'))
}

export async function payWithAlipay(answer: PlainRecord): Promise<PayOutcome> {
  if (!canUseNativePayment()) return refused(t('payMethodPage.noPayModule'))
  const order = String(answer.order_string || (answer.pay_params as PlainRecord | undefined)?.order_string || '')
  return order ? requestPayment({ provider: 'alipay', orderInfo: order }) : refused(t('payMethodPage.alipayIncomplete'))
}
