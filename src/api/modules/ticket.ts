import type { Flag, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { ProductRecord } from './exchange'

/** What became of a scanned ticket. `status`: ok, duplicate, not_member_store, not_in_ledger; anything else is no ticket. */
export interface TicketIntake {
  status: string
  status_text?: string
  message?: string
  ticket_type_name?: string
  /** In yuan. */
  face_value?: number
  gold_eggs?: number
  code_tail?: string
  balance?: number | { ad_integral?: number }
  store_id?: number
  store_name?: string
}
export interface TicketBalance {
  ad_integral: number
  today_count?: number
  today_gold_eggs?: number
}

/** How a brand invites its guests to hand in tickets. */
export interface TicketEntry {
  enabled: Flag
  title?: string
  desc?: string
  /** For visitors. */
  desc_guest?: string
  /** On the button. */
  cta?: string
  pill?: string
  /** The kinds of codes that are taken, in words. */
  scan_formats?: string[]
  rules?: TicketRuleGroup[]
  brand_id?: number
  merchant_id?: number
  store_id?: number
  store_name?: string
}

export interface TicketRuleGroup {
  key: string
  title: string
  rows: { k: string; v: string; em?: Flag }[]
}

/** Scanned tickets turned into ad coins. What can be read without a session never asks for a login. */
export const ticketApi = {
  submitTicketIntake: (body: { code: string; device?: string; source?: string; [field: string]: unknown }) =>
    requestClient.post<TicketIntake>('/ticket/intake', body),
  getTicketBalance: (query?: object, silent401 = true) => requestClient.get<TicketBalance>('/ticket/balance', query, silent401),
  getTicketEntry: (query?: object, silent401 = true) => requestClient.get<TicketEntry>('/ticket/entry', query, silent401),
  getIntegralProducts: (query?: object, silent401 = true) =>
    requestClient.get<PagedList<ProductRecord>>('/integral-products', query, silent401),
}
