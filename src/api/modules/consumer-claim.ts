import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ConsumerClaimAccount {
  merchant_id?: number
  brand_name: string
  claimed: boolean
  claimed_points: number
  claimable_points: number
  total_orders: number
  total_amount: number
}
export interface ConsumerClaimProfile {
  found: boolean
  phone_mask?: string
  total_orders: number
  total_amount: number
  claimable_points: number
  claimed_points: number
  accounts: ConsumerClaimAccount[]
}

/** Gold eggs for what a member bought from brands before joining. */
export const consumerClaimApi = {
  getConsumerClaimProfile: (query?: { merchant_id?: Id }) =>
    requestClient.request<ConsumerClaimProfile>({ url: '/consumer/claim/profile', data: query, silent401: true }),
  claimConsumerPoints: () => requestClient.post<{ granted_points: number; claim_gift_points?: number }>('/consumer/claim/claim'),
}
