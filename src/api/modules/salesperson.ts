/** People who work in a shop and earn by the customers who scanned their code. Amounts are in yuan. */
import type { PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface SalespersonHome {
  salesperson?: { name?: string; avatar?: string }
  today?: { scan_count?: number; new_customers?: number; new_orders?: number; commission_amount?: number | string }
  total?: {
    customers?: number
    orders?: number
    order_amount?: number | string
    commission?: number | string
    settled?: number | string
    pending?: number | string
  }
  /** Today's place among `total_peers`; 0 for none. */
  rank?: number
  total_peers?: number
  /** Only true opens withdrawals. */
  withdraw_enabled?: boolean
}

export interface SalespersonQrCode {
  qr_image?: string
  /** The link that the picture holds. */
  qr_code_url?: string
  qr_code_key?: string
  scan_count?: number
  /** Members who scanned. */
  unique_user_count?: number
  salesperson_name?: string
  store_name?: string
  /** What is sold by shops that members run brings nothing. */
  skips_member_shops?: boolean
}

export interface SalespersonCommissionSummary {
  total_commission?: number
  available_balance?: number
  pending_commission?: number
  settled_commission?: number
  /** Only true opens withdrawals. */
  withdraw_enabled?: boolean
}

/** "order", "new_customer" and "invite" for what was earned, "withdraw" for what was taken out. */
export type SalesRecordType = 'order' | 'new_customer' | 'invite' | 'withdraw'

export interface SalespersonCommissionRecord {
  id?: number | string
  type_desc?: string
  desc?: string
  customer_name?: string
  /** "pending", "settled", "cancelled"; of a withdrawal "processing", "settled" or "failed". */
  status?: string
  status_desc?: string
  /** Below 0 for what was taken out. */
  commission_amount?: number
  created_at?: string
}

/** "new" has not ordered yet, "regular" has, "vip" has paid ¥500 or more. */
export type CustomerStatus = 'new' | 'regular' | 'vip'

export interface SalesCustomer {
  id: number
  nickname?: string
  avatar?: string
  /** Masked. */
  phone?: string
  status?: CustomerStatus
  has_ordered?: boolean
  bound_at?: string
  first_order_at?: string
  last_interaction_at?: string
  total_spent?: number
}

export const salespersonApi = {
  getHome: () => requestClient.get<SalespersonHome>('/salesperson/home'),
  getQrCode: () => requestClient.get<SalespersonQrCode>('/salesperson/qrcode'),
  /** Somebody has opened a salesperson's link: visitors are counted, members become customers. Who sells no more is not known. */
  scan: (key: string) =>
    requestClient.request<{ is_known: boolean; is_member: boolean }>({
      url: '/salesperson/scan',
      method: 'POST',
      data: { key },
      showLoading: false,
      silent401: true,
      silentFail: true,
      changes: false,
    }),
  getCommissionSummary: () => requestClient.get<SalespersonCommissionSummary>('/salesperson/commission-summary'),
  getCommissionList: (params: PageQuery & { type?: SalesRecordType } = {}) =>
    requestClient.get<PagedList<SalespersonCommissionRecord>>('/salesperson/commission', params),
  /** The page says itself why it was refused. */
  withdraw: (wish: { amount: number; idempotency_key?: string }) =>
    requestClient.post<{ withdraw_no: string }>('/salesperson/withdraw', wish, false, true),
  getCustomers: (params: PageQuery & { keyword?: string; status?: CustomerStatus }) =>
    requestClient.get<PagedList<SalesCustomer>>('/salesperson/customers', params),
}
