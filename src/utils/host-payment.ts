/** The host's payment, and how it ended. Only the server's own record says that something is paid. */
import { canUseNativePayment } from '@/utils/build-env'
import { hasOwn, textIn, type PlainRecord } from '@/utils/fields'
import { t } from './i18n'
import { callPlatform, withoutPlatformWords } from './platform'
import { tellChange } from './request/changes'
import { hushFailure } from './request/failure-words'
import { requestVirtualPayment, type VirtualPaymentOrder } from './virtual-payment'
import { getSilentWechatCode } from './wechat-code'

export const PAY_CHANNEL_SWITCHES: Record<string, boolean> = { wechat: true, alipay: false }

/** A channel that nobody has switched off is on. */
export const isPayChannelEnabled = (channel?: string) =>
  !channel || !hasOwn(PAY_CHANNEL_SWITCHES, channel) || PAY_CHANNEL_SWITCHES[channel] !== false

export interface PayOutcome {
  success: boolean
  canceled?: boolean
  failed?: boolean
  timeout?: boolean
  /** No window came in which anybody could have paid. */
  unopened?: boolean
  errMsg: string
}

export function toPayFailure(error?: unknown): PayOutcome {
  const { errMsg, message, errCode, code } = (error ?? {}) as { errMsg?: string; message?: string; errCode?: unknown; code?: unknown }
  const text = errMsg || message || ''
  const canceled = /cancel/i.test(text) || errCode === -2 || code === -2
  return {
    success: false,
    canceled,
    failed: !canceled,
    errMsg: withoutPlatformWords(text, t(canceled ? 'payment.cancelled' : 'payment.failed')),
  }
}

/** A payment that ends after its time is nobody's any more. */
export function withPayTimeout<Result>(payment: Promise<Result>, ms = 60000, text = t('payment.timeout')): Promise<Result | PayOutcome> {
  return Promise.race([
    payment,
    new Promise<PayOutcome>((resolve) => setTimeout(() => resolve({ success: false, timeout: true, errMsg: text }), ms)),
  ])
}

/** What the server answers when a payment is created. */
export interface PaymentOrder extends VirtualPaymentOrder {
  channel?: string
  timeStamp?: string | number
  /** So it is called in a native app. */
  timestamp?: string | number
  nonceStr?: string
  package?: string
  packageValue?: string
  signType?: string
  paySign?: string
}

/** Nobody confirms a payment faster than this: a failure that comes sooner is the platform's own. */
const FASTEST_MS = 1000

/** Hands an order to the platform. The server hears of the money from the provider: no call of the app tells it. */
export function requestPayment(options: object): Promise<PayOutcome> {
  const begun = Date.now()
  return callPlatform('requestPayment', options as UniApp.RequestPaymentOptions).then(
    () => {
      tellChange()
      return { success: true, errMsg: '' }
    },
    (error: unknown) => ({ ...toPayFailure(error), unopened: Date.now() - begun < FASTEST_MS }),
  )
}

/**
 * Which payment the server has to make: a native app opens another one than a mini program. That of a mini program is made for
 * one who the server may know by their phone alone; that of a native app needs nobody's name, and asking would open WeChat.
 */
export const paymentScene = async () =>
  canUseNativePayment()
    ? { trade_type: 'APP', scene: 'app', wx_code: '' }
    : { trade_type: 'JSAPI', scene: 'miniapp', wx_code: await getSilentWechatCode().catch(() => '') }

/** What the payment module of a native app takes, from whatever names the server gives it. */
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

/** Opens the host's payment. Never rejects; success means that the host took the money. */
export async function payAtHost(order: PaymentOrder): Promise<PayOutcome> {
  if (order.channel === 'xpay') {
    const { success = false, canceled = false, errMsg = '' } = await requestVirtualPayment(order)
    if (success) tellChange()
    return { success, canceled, failed: !success && !canceled, errMsg }
  }
  if (canUseNativePayment()) return requestPayment({ provider: 'wxpay', orderInfo: toAppOrder({ ...order }) })
  const { timeStamp, nonceStr, package: prepaid, packageValue, signType, paySign } = order
  return requestPayment({
    provider: 'wxpay',
    timeStamp: String(timeStamp),
    nonceStr,
    package: prepaid || packageValue,
    signType: signType || 'RSA',
    paySign,
  })
}

/**
 * The money reaches the server some seconds after the host took it. `read` gives the order once it is paid; nothing comes
 * back when it was not by then, or the page has gone.
 */
export async function untilPaid<Order>(
  read: () => Promise<Order | undefined>,
  isGone: () => boolean,
  { tries = 5, pause = 1000 } = {},
): Promise<Order | undefined> {
  for (let round = 0; round < tries && !isGone(); round++) {
    if (round) await new Promise((resolve) => setTimeout(resolve, pause))
    const order = await read().catch(() => void hushFailure())
    if (order) return order
  }
}
