import type { Flag, Id, VenueCallResult } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ScannedBrand {
  id: number
  name?: string
  brand_name?: string
  logo?: string
  cover?: string
  cover_image?: string
  description?: string
  fans_count?: number
  is_following?: Flag
}
export interface ScannedActivity {
  id: number
  title?: string
  name?: string
  activity_name?: string
  description?: string
  start_time?: string
  end_time?: string
  cover?: string
  cover_image?: string
  image?: string
  participant_count?: number
  is_hot?: Flag
  // Only in some answers, or the same under other names
  type?: unknown
  rules?: unknown
  subtitle?: unknown
  banner?: unknown
  rewards?: { name?: unknown; description?: unknown; quantity?: unknown }[]
  enable_checkin?: unknown
  max_participants?: unknown
  limit_count?: unknown
  location?: unknown
}
export interface ScannedTask {
  id: number
  title?: string
  task_name?: string
  description?: string
  image?: string
  deadline?: string
  end_time?: string
  reward?: number
  points?: number
  integral_reward?: number
  participant_count?: number
}
export interface ScannedProduct {
  id: number
  name?: string
  product_name?: string
  image?: string
  product_image?: string
  points?: number
  integral?: number
  /** In yuan, besides the eggs. */
  cash_price?: number
}
export interface ScannedStore {
  id: number
  name?: string
  store_name?: string
  cover_image?: string
  image?: string
  logo?: string
  address?: string
  full_address?: string
  business_hours?: string
  phone?: string
  mobile?: string
  contact_phone?: string
  distance?: string
}
export interface ScannedTable {
  id: number
  table_no?: string
  number?: string
  location?: string
  capacity?: number
  /** "vacant" or 1 for a free one. */
  status?: string | number
}
export interface ScannedActivityPage {
  activity: ScannedActivity & {
    subtitle?: string
    banner?: string
    type?: string
    rules?: string | string[]
    rewards?: { name: string; description: string; quantity: number }[]
    enable_checkin?: Flag
    /** 0 for no limit. */
    max_participants?: number
    limit_count?: number
    location?: string
  }
  /** 0 to come, 1 running, 2 over, 3 cancelled. */
  status: number
  has_joined?: Flag
  has_checkin?: Flag
}

/** The pages say themselves what became of a tap, so the client keeps quiet. */
const act = <Data,>(url: string, data: object) =>
  requestClient.request<VenueCallResult<Data>>({ url, method: 'POST', data, showLoading: false, silentBizError: true })

/** What lies behind printed codes. */
export const scanApi = {
  getBrand: (brandId: Id) =>
    requestClient.get<
      VenueCallResult<{ brand: ScannedBrand; activities?: ScannedActivity[]; products?: ScannedProduct[]; tasks?: ScannedTask[] }>
    >('/h5/scan/brand', { brand_id: brandId }),
  getStore: (storeId: Id, brandId: Id) =>
    requestClient.get<VenueCallResult<{ store: ScannedStore; brand?: ScannedBrand; activities?: ScannedActivity[] }>>('/h5/scan/store', {
      store_id: storeId,
      brand_id: brandId,
    }),
  getTable: (tableId: Id, storeId: Id) =>
    requestClient.get<VenueCallResult<{ table: ScannedTable; store?: ScannedStore; brand?: ScannedBrand; brand_tasks?: ScannedTask[] }>>(
      '/h5/scan/table',
      { table_id: tableId, store_id: storeId },
    ),
  getActivity: (activityId: Id, type: string) =>
    requestClient.get<VenueCallResult<ScannedActivityPage>>('/h5/scan/activity', { activity_id: activityId, type }),

  followBrand: (brandId: Id) => act<object>('/h5/scan/brand-follow', { brand_id: brandId }),
  joinActivity: (activityId: Id) => act<object>('/h5/scan/activity-join', { activity_id: activityId }),
  /** In a store or at a table `activity_id` is 0. */
  checkIn: (body: { activity_id: Id; store_id?: Id; table_id?: Id }) => act<{ reward: number }>('/h5/scan/activity-checkin', body),
  /** The codes of a brand's customer service, through which members join its group. */
  getGroupCodes: (brandId: Id) =>
    requestClient.get<VenueCallResult<{ qrcodes: { qr_code_url: string }[] }>>('/h5/scan/brand-wecom-qr', { brand_id: brandId }),
}
