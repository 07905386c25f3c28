import type { Done, Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ConsumerClaimAccount {
  merchant_id?: number
  brand_name: string
  claimed: boolean
  claimed_points: number
  claimable_points: number
  total_orders: number
  total_amount: number
  // The merchant, in some answers
  m?: unknown
}
export interface ConsumerClaimProfile {
  found: boolean
  phone_mask?: string
  total_orders: number
  total_amount: number
  claimable_points: number
  /** Comes with the first claim. */
  claim_gift_points?: number
  claimed_points: number
  accounts: ConsumerClaimAccount[]
}

/** `size_value` is empty where nothing is known yet; `sizes` are those that there are. */
export interface SizeAssistantRow {
  category_l1: string
  category_l2: string
  size_value: string
  sizes: string[]
}
export interface SizeAssistantItem {
  category_l1: string
  category_l2: string
  size_value: string
  /** What the member made of our suggestion; "add" where we had none. */
  action: 'confirm' | 'correct' | 'add'
}
export interface ClaimTouch {
  merchant_id: Id
  src: string
  store_id: number
  table_no: string
}

/** Gold eggs for what a member bought from brands before joining. */
export const consumerClaimApi = {
  getConsumerClaimProfile: (query?: { merchant_id?: Id }) =>
    requestClient.request<ConsumerClaimProfile>({ url: '/consumer/claim/profile', data: query, silent401: true }),
  claimConsumerPoints: () => requestClient.post<{ granted_points: number; claim_gift_points?: number }>('/consumer/claim/claim'),
  touchClaim: (body: ClaimTouch) =>
    requestClient.request<Done>({
      url: '/consumer/claim/touch',
      method: 'POST',
      data: body,
      silent401: true,
      silentFail: true,
      changes: false,
      showLoading: false,
    }),
  /** `sells_sizes` tells whether the brand sells anything to wear. */
  getSizeAssistant: (query: { brand_id?: number }) =>
    requestClient.get<{ agreed: Flag; rows: SizeAssistantRow[]; reward_points: number; sells_sizes?: Flag }>(
      '/consumer/size-assistant',
      query,
      true,
      true,
    ),
  saveSizes: (body: { items: SizeAssistantItem[] }) =>
    requestClient.post<{ reward?: { granted: Flag; points: number }; applied_count?: number }>('/consumer/size-assistant/save', body),
}
