/** Reads the answers of pages whose server wraps lists and records in several ways. */
import type { ServiceAnswer, ServiceQuestion } from '@/api/modules/customer-service'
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

/** What the service desk of a brand answers at once; its people may follow. The page shows what did not get through. */
export const sendCustomerServiceMessage = (message: ServiceQuestion): Promise<ServiceAnswer> =>
  requestClient.request<ServiceAnswer>({
    url: '/customer-service/chat',
    method: 'POST',
    data: message,
    showLoading: false,
    silentBizError: true,
  })
