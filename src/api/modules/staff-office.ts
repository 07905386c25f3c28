import type { Id, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface StaffOption {
  id: number
  name: string
}
/** What every list of the back office tells beside its rows. */
interface StaffListAnswer<Row> {
  list: Row[]
  stores?: StaffOption[]
  store_id?: number
  permissions?: { manage: boolean }
}

/** Prices in yuan. */
export interface MenuItemRecord {
  id: number
  item_name: string
  item_image?: string
  /** 1 on sale. */
  status: number
  status_text?: string
  category_name?: string
  stock_text?: string
  stock?: number
  price?: number
  member_price?: number
  sales_count?: number
}

export interface StaffStoreRecord {
  id: number
  name: string
  address?: string
  /** 1 open for business. */
  status: number | string
  status_text?: string
  business_hours?: string
  contact_phone?: string
  phone_hotline?: string
  delivery_enabled?: number
  queue_enabled?: number
  reservation_enabled?: number
  navigation_url?: string
  /** In yuan. */
  delivery_fee?: number | null
  delivery_min_amount?: number | null
}

/** Prices in yuan. */
export interface ComboRecord {
  id: number
  name?: string
  cover_image?: string
  /** 1 on sale. */
  status: number | string
  status_text?: string
  description?: string
  combo_price?: number | null
  original_price?: number | null
  people_count?: number | null
  item_count?: number
}

export interface StaffMemberRecord {
  id: number
  member_no: string
  nickname: string
  avatar?: string
  /** With its middle hidden. */
  phone?: string
  level_name: string
  growth: number
  /** Gold eggs. */
  points: number
  /** In yuan. */
  stored_value: number
  joined_at: string
  /** The latest first. */
  spending: { id: string; title: string; amount: number; created_at: string }[]
}

export interface CoinGiftOptions {
  /** Gold eggs that this person can still give. */
  balance: number
  /** 0 where there is none. */
  single_limit: number
  daily_limit: number
  today_transferred: number
  remaining_daily: number
  /** Why the shop can give none at all; empty where it can. */
  block_reason?: string
}
export interface CoinGift {
  to_phone?: string
  to_user_id?: number
  merchant_id: number
  amount: number
  remark: string
  request_id: string
}

/** What store staff keep in order behind the counter: dishes, set meals, stores, members, and eggs as a gift. */
export const staffOfficeApi = {
  getMenuItems: (query: { brand_id: number; store_id: number; category_id: number; status: string; keyword: string }) =>
    requestClient.get<StaffListAnswer<MenuItemRecord> & { categories: { id: number; category_name: string }[] }>(
      '/staff/brand/menu-items',
      query,
    ),
  getStores: (query: { brand_id: number }) => requestClient.get<StaffListAnswer<StaffStoreRecord>>('/staff/brand/stores', query),
  getCombos: (query: { brand_id: number; status: string; keyword: string }) =>
    requestClient.get<StaffListAnswer<ComboRecord>>('/staff/brand/combos', query),
  getMembers: (query: { brand_id: number; keyword: string; level_id: Id; page: number; per_page: number }) =>
    requestClient.get<
      PagedList<StaffMemberRecord> & { stats: { total: number; new_month: number; holders: number }; levels: StaffOption[] }
    >('/staff/brand/members', query),
  getCoinGiftOptions: (query?: { merchant_id: number }) => requestClient.get<CoinGiftOptions>('/staff/coin-gift/options', query),
  sendCoinGift: (gift: CoinGift) =>
    requestClient.post<{ to_user_name: string; amount: number; balance_after: number }>('/staff/coin-gift/send', gift),
}
