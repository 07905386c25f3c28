/** Reads the answers of pages whose server wraps lists and records in several ways. */
import { requestClient } from '@/utils/request'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { callPlatform } from '@/utils/platform'

type Fields = Record<string, unknown>
const fieldsOf = (value: unknown): Fields => (value && typeof value === 'object' ? (value as Fields) : {})

/** Looks into `data` first, where `extractList` looks last. */
export function adaptList<Item = Fields>(answer: unknown): Item[] {
  const { data, list, items, records } = fieldsOf(answer)
  const inner = fieldsOf(data)
  return ([answer, data, list, items, records, inner.list, inner.items].find(Array.isArray) ?? []) as Item[]
}

export function adaptObject<Item = Fields>(answer: unknown): Item | undefined {
  const { data } = fieldsOf(answer)
  return (data && typeof data === 'object' && !Array.isArray(data) ? data : answer || undefined) as Item | undefined
}

export interface AdapterFailure {
  success: false
  message: string
  error: unknown
}

/** A page that has told the member itself passes `show` = false. */
export function handleAdapterError(error: unknown, show = true): AdapterFailure {
  logger.error('API Error:', error)
  const { message, msg, errMsg } = fieldsOf(error)
  const text = String(errMsg || msg || message || t('common.requestFailed'))
  if (show) callPlatform('showToast', { title: text, icon: 'none', duration: 2000 }).catch(() => {})
  return { success: false, message: text, error }
}

export interface CustomerMessage {
  message: string
  msg_type: 'text' | 'product'
  extra_data?: unknown
  brand_id: number
  merchant_id: number
  homepage_id: number
  source: string
}
/** What the brand's customer service answers at once; a human one may follow. */
export interface CustomerMessageAnswer {
  message_id?: number
  brand?: Fields
  human_service?: unknown
  data?: CustomerMessageAnswer
}

export const sendCustomerServiceMessage = (message: CustomerMessage): Promise<CustomerMessageAnswer> =>
  requestClient.post<CustomerMessageAnswer>('/customer-service/chat', message)
