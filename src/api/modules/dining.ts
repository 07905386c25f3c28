import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { StoreRecord } from './brand'

export interface DishRecord {
  id: number
  category_id: number
  name: string
  description?: string
  image?: string
  /** In yuan. */
  price: number
  original_price?: number
  sales_count?: number
  is_hot?: Flag
  is_recommended?: Flag
}
export interface TableOrder {
  store_id: Id
  table_no: string
  items: { id: number; quantity: number }[]
  idempotency_key?: string
}

/** Ordering at the table. */
export const diningApi = {
  getMenu: (query?: { store_id?: Id }) =>
    requestClient.get<{ store?: StoreRecord; dishes: DishRecord[] }>('/dining/menu', query, false, true),
  /** `total` in yuan is due at the counter. */
  order: (body: TableOrder) => requestClient.post<{ order_id: number; total: number }>('/dining/orders', body),
}
