/** Friends who eat at a restaurant through the member's invitation, and the money that this brings. Apart from the gold eggs. */
import type { Flag, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Amounts in yuan, the rate in per cent. */
export interface DiningReferralRule {
  rate: number
  /** The most for one order, on one day, and for one friend in a month. */
  max_single: number
  max_daily: number
  max_month: number
  freeze_days: number
  trigger: string
}

export interface DiningReferralAccount {
  /** Whether there is such a programme at this merchant, and the member may earn by it. */
  enabled: boolean
  available: number
  frozen: number
  total: number
  invited_count: number
  first_order_count: number
  invite_code?: string
  rule?: DiningReferralRule
}

export interface DiningReferralInvitee {
  invitee_id: number
  nickname: string
  avatar: string
  first_order: Flag
  registered_at: string
  first_order_at?: string
  commission_total: number
}

export interface DiningCommissionRecord {
  id: number
  invitee_nickname: string
  order_no: string
  order_amount: number
  rate: number
  commission_amount: number
  /** One of `COMMISSION`. */
  status: number
  status_text: string
  source_type_text: string
  available_at?: string
  /** It was cut to a cap. */
  cap_applied: Flag
  created_at: string
}

interface OfMerchant {
  merchant_id: number
}
interface Paged {
  page: number
  page_size: number
}
export interface DiningInvitation extends OfMerchant {
  invite_code: string
  brand_id: number
  homepage_id: number
  channel: 'miniprogram'
}

export const diningReferralApi = {
  /** The page has words of its own for a failure. */
  bindInviter: (body: DiningInvitation) =>
    requestClient.post<{ bound: boolean; changed: boolean }>('/dining/referral/bind', body, false, true),
  /** Quiet for a page of the shop, which does without it. */
  getReferralAccount: (query: OfMerchant, isQuiet = false) =>
    requestClient.request<DiningReferralAccount>({ url: '/dining/referral/account', data: query, silent401: isQuiet, silentFail: isQuiet }),
  getReferralInvitees: (query: OfMerchant & Paged) =>
    requestClient.get<PagedList<DiningReferralInvitee> & { total: number; has_more: boolean }>('/dining/referral/invitees', query),
  getReferralRecords: (query: OfMerchant & Paged & { status?: number }) =>
    requestClient.get<
      PagedList<DiningCommissionRecord> & { has_more: boolean; summary: Record<'frozen' | 'available' | 'withdrawn', number> }
    >('/dining/referral/records', query),
  withdrawReferralCommission: (body: OfMerchant & { amount: number }) =>
    requestClient.post<{ withdraw_note: string }>('/dining/referral/withdraw', body, false, true),
}
