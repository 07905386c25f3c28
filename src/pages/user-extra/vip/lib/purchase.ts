/** How a VIP purchase reads, and the way to its page. */
import type { VipPurchase, VipRecord } from '@/api/modules/user'
import { numberOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t, type TextKey } from '@/utils/i18n'
import { yuanText } from '@/utils/money'

export const VIP_RECORDS = '/pages/user-extra/vip/records'

/** The server may still use the names of older versions. */
export interface LooseRecord extends Partial<VipPurchase> {
  type?: string
  price?: number
  points?: number
  cash_price?: number
  payment_method?: string
  status?: number
}

/** What the page before knows of a purchase. */
export interface AskedPurchase {
  type?: string
  method?: string
  points?: string
  cash?: string
}

/** A purchase under the names that the pages use. */
export const purchaseOf = (record: LooseRecord, askedPurchase: AskedPurchase = {}) => ({
  ...record,
  id: record.id || record.record_id || 0,
  order_no: record.order_no || '',
  vip_type: record.vip_type || record.type || askedPurchase.type || 'month',
  vip_days: record.vip_days || 0,
  points_amount: numberOf(record.points_amount, record.price, record.points, askedPurchase.points),
  cash_amount: numberOf(record.cash_amount, record.cash_price, askedPurchase.cash),
  pay_method: record.pay_method || record.payment_method || askedPurchase.method || 'integral',
})

/** What is paid, and the record that tells when it is: where no order is named, both have one number. */
export const orderIn = ({ id = 0, order_id, order_no }: LooseRecord) => ({ orderId: order_id || id, orderNo: order_no, recordId: id })

const PLAN_NAMES: Record<string, TextKey> = { quarter: 'vipPage.planQuarter', year: 'vipPage.planYear' }
export const planName = (type: string) => t(PLAN_NAMES[type] ?? 'vipPage.planMonth')

export const isCash = (method: string) => method === 'wechat' || method === 'xpay'

/** The money went back: nothing of it is valid or open, whatever else the record says. */
export const isRefunded = ({ status_text }: Pick<LooseRecord, 'status_text'>) => status_text === 'refunded'

/**
 * Money that has not come: gold eggs are taken at once. A field that is missing says nothing. One that is there without a value means 0,
 * unless the other one says that it is paid.
 */
export function isUnpaid(record: LooseRecord): boolean {
  if (!isCash(record.pay_method ?? '') || isRefunded(record)) return false
  const states = (['payment_status', 'status'] as const).filter((name) => name in record).map((name) => record[name])
  const isEmpty = states.includes(undefined) && !states.some((state) => Number(state) === 1)
  return record.status_text === 'pending' || states.some((state) => state !== undefined && Number(state) === 0) || isEmpty
}

export const amountText = ({ pay_method, cash_amount, points_amount }: Pick<VipRecord, 'pay_method' | 'cash_amount' | 'points_amount'>) =>
  isCash(pay_method) ? yuanText(cash_amount) : `${formatCount(points_amount)} ${t('common.points')}`

/** Undefined when the record has no number to open it by. */
export function resultUrl(record: LooseRecord): string | undefined {
  const id = record.record_id || record.id
  if (!id) return undefined
  const method = record.pay_method || record.payment_method || 'integral'
  const status = record.payment_status ?? record.status ?? Number(method === 'integral')
  const query = {
    record_id: id,
    method,
    type: record.type || record.vip_type || 'month',
    points: record.points_amount ?? record.price ?? record.points ?? 0,
    cash: record.cash_amount ?? 0,
    status,
    status_text: record.status_text || (Number(status) === 1 ? 'paid' : 'pending'),
  }
  return `/pages/user-extra/vip/result?${Object.entries(query)
    .map(([name, value]) => `${name}=${value}`)
    .join('&')}`
}
