import type { Flag } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ServiceTarget {
  brand_id: number
  merchant_id: number
  homepage_id: number
}

export interface ServiceBrandProfile {
  merchant_id: number
  name: string
  logo: string
  avatar: string
  welcome_title?: string
  welcome_desc?: string
  suggested_questions?: { question: string }[]
  /** Somebody of the brand reads what the desk can't answer. */
  has_people?: Flag
}

/** How to reach a person. */
export interface HumanServiceLink {
  available: boolean
  type: string
  url: string
}

export interface ServiceMessageRecord {
  id: number | string
  /** "user" for the member's own. */
  role?: string
  msg_type?: string
  content?: string
  extra_data?: unknown
  is_read?: number
  created_at?: string
  /** Of the member's own: the key that it was sent with. */
  idempotency_key?: string
}

interface Around {
  brand?: ServiceBrandProfile
  human_service?: HumanServiceLink
}

export interface ServiceAnswer extends Around {
  message_id?: number
  reply_message_id?: number
  reply?: string
  /** "pending" when people of the brand answer later. */
  status?: string
}

export interface ServiceQuestion extends ServiceTarget {
  message: string
  msg_type: string
  extra_data?: object | null
  source: string
  /** Sent again under its old key, a message stands there once. */
  idempotency_key: string
}

/** The page says itself what did not come. */
const quiet = { showLoading: false, silentBizError: true }

/** The service desk of a brand. */
export const customerServiceApi = {
  getMessages: (query: ServiceTarget & { limit: number }) =>
    requestClient.request<Around & { list: ServiceMessageRecord[] }>({
      url: '/customer-service/messages',
      data: query,
      ...quiet,
      silentFail: true,
    }),
  getBrandInfo: (query: ServiceTarget) => requestClient.request<Around>({ url: '/customer-service/brand-info', data: query, ...quiet }),
}
