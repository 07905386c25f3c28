/** Paying for what is no goods: the WeChat host has a payment of its own for that. Tells how it went, and never fails. */
import { t } from '@/utils/i18n'
import { callPlatform, withoutPlatformWords } from '@/utils/platform'

export interface VirtualPaymentOrder {
  sign_data?: string
  pay_sig?: string
  signature?: string
  mode?: string
}
export interface PaymentResult {
  success: boolean
  canceled?: boolean
  errMsg?: string
}

const LEAST_VERSION = '2.19.2'
const CANCELED = -2

/** Compares part by part: 2.20 is newer than 2.19.2. */
function isAtLeast(version: string, least: string): boolean {
  const [parts, others] = [version, least].map((text) => text.split('.').map((part) => Number.parseInt(part) || 0)) as [number[], number[]]
  for (let index = 0; index < Math.max(parts.length, others.length); index++) {
    const difference = (parts[index] ?? 0) - (others[index] ?? 0)
    if (difference) return difference > 0
  }
  return true
}

export function isXpaySupported(): boolean {
  try {
    const { SDKVersion: version = '' } = (uni.getAppBaseInfo?.() ?? uni.getSystemInfoSync()) as { SDKVersion?: string }
    return (!!version && isAtLeast(version, LEAST_VERSION)) || uni.canIUse('requestVirtualPayment') === true
  } catch {
    return false
  }
}

export async function requestVirtualPayment(order: VirtualPaymentOrder): Promise<PaymentResult> {
  const { sign_data: signData, pay_sig: paySig, signature, mode = 'short_series_goods' } = order
  if (!signData || !paySig || !signature) return { success: false, errMsg: t('virtualPayment.incomplete') }
  if (!isXpaySupported()) return { success: false, errMsg: t('virtualPayment.hostTooOld') }
  try {
    // The signed text goes through unchanged; the framework's types expect a record in its place.
    await callPlatform('requestVirtualPayment' as string, { signData, paySig, signature, mode })
    return { success: true }
  } catch (error) {
    const { errCode, errMsg } = error as { errCode?: number; errMsg?: string }
    return { success: false, canceled: errCode === CANCELED, errMsg: withoutPlatformWords(errMsg, t('virtualPayment.failed')) }
  }
}

export const virtualPayment = { isXpaySupported, requestVirtualPayment }
export default virtualPayment
