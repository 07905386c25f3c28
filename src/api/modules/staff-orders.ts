import type { Id, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Where a list of the staff belongs; 0 leaves it to the server. */
export interface StaffPlaceQuery {
  brand_id: number
  store_id: number
}
export interface StaffStore {
  id: number
  name: string
}

/** What a guest has ordered at the table. Amounts in yuan. */
export interface StaffDiningOrder {
  id: number
  order_no: string
  source_text?: string
  table_no?: string
  dining_type?: string
  status: number
  status_text: string
  final_amount?: number
  payment_status_text?: string
  created_at?: string
  people_count?: number
  remark?: string
  merchant_remark?: string
  customer_name?: string
  customer_phone?: string
}
export interface StaffDiningOrderItem {
  id: number
  item_name?: string
  name?: string
  remark?: string
  quantity?: number
  total_price?: number
}
export interface DiningFigures {
  today_order_count: number
  pending_count: number
  today_revenue: number
}

/** The order desk of a store, and its figures. */
export const staffOrderApi = {
  getDiningOrders: (query: StaffPlaceQuery & { status: string; keyword: string; page: number; per_page: number }, quiet = false) =>
    requestClient.get<
      PagedList<StaffDiningOrder> & { stats: DiningFigures; stores: StaffStore[]; store_id: number; permissions?: { manage: boolean } }
    >('/staff/brand/dining-orders', query, quiet, quiet),
  getDiningOrder: (id: Id, query: { brand_id: number }) =>
    requestClient.get<{ order?: StaffDiningOrder; items: StaffDiningOrderItem[] }>(encodePath`/staff/brand/dining-orders/${id}`, query),
}
