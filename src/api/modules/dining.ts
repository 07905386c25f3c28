import type { Flag, Id, PagedList, PageQuery } from '@/api/types'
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
  /** One is free for this member with whatever else they order. */
  member_gift?: Flag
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

/** A dish for gold eggs, in the shop that has it. */
export interface DishForEggs {
  id: number
  name: string
  image?: string
  points: number
  cash_price?: number
  store_id?: number
  store_name?: string
  distance_m?: number
}

/** What was ordered last; `total` in yuan is due at the counter for all that the guest has not paid for there, `count` orders. */
export interface PlacedMeal {
  order_id: number
  count: number
  total: number
}

/** Ordering at the table, and dishes for gold eggs. */
export const diningApi = {
  getMenu: (query?: { store_id?: Id }) =>
    requestClient.get<{ store?: StoreRecord; dishes: DishRecord[]; placed?: PlacedMeal }>('/dining/menu', query, false, true),
  order: (body: TableOrder) => requestClient.post<PlacedMeal>('/dining/orders', body),
  /** Of gold eggs: what the member has, and what came today and this month. */
  getBalance: (query?: { brand_id?: Id }) =>
    requestClient.get<{
      available_integral: number
      balance?: number
      integral?: number
      today_integral?: number
      month_integral?: number
    }>('/user/integral/balance', query),
  getDishesForEggs: (query?: PageQuery & { scene?: string; latitude?: number; longitude?: number; merchant_id?: Id }) =>
    requestClient.get<PagedList<DishForEggs>>('/dining/redeem/items', query),
  exchangeDish: (body: { menu_item_id: number; quantity: number; use_points?: number; scene?: string; idempotency_key?: string }) =>
    requestClient.post<{ order_id: number; verify_code?: string; store_name?: string; valid_until?: string }>(
      '/dining/redeem/orders',
      body,
    ),
}
