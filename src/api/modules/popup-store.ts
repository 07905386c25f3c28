import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A brand's stand for some weeks, around a machine that hands out what was ordered. It has the id of its machine. */
export interface PopupStore {
  id: number
  name: string
  lat: number | string
  lng: number | string
  /** Where the question named a place. */
  distance_text?: string
  address?: string
  business_hours?: string
  /** When the brand leaves. */
  end_time?: string
  logo?: string
}

export interface PopupStoreDetail extends PopupStore {
  device: { id: number; name: string; address: string; latitude: number; longitude: number }
  merchant?: {
    id?: number
    name: string
    logo?: string
    follower_count?: number
    is_followed?: boolean
    rating?: number
    description?: string
  }
  store_name?: string
  product_count?: number
  products?: DeviceProductRecord[]
  images?: string[]
  phone?: string
}

export interface Named {
  id: number
  name: string
}

/** Its price stands under the names that `useLevelPrice` reads. */
export interface DeviceProductRecord {
  id: number
  goods_id: number
  system_product_id?: number
  name?: string
  product_title?: string
  product_desc?: string
  product_image?: string
  images?: string[]
  stock: number
  /** Pieces that one member may have; 0 for as many as there are. */
  limit_per_person?: number
  /** Of those, how many this member can still have. */
  limit_left?: number
  category_id?: number
  sale_mode_text?: string
  /** A taste of something, to be tried and told about. */
  is_sample?: Flag
  brand?: string
  claimed_count?: number
  /** In yuan: what it costs, and what it costs elsewhere. */
  money?: number
  market_price?: number
  integral_price?: number
  price_points_payable?: number
  price_cash_payable?: number
  // Only in some answers, or the same under other names
  title?: unknown
  subtitle?: unknown
  image?: unknown
  current_stock?: unknown
  integral?: unknown
  integral_amount?: unknown
  cash_price?: unknown
  cash_amount?: unknown
  price?: unknown
  original_price?: unknown
}

/** `products` are those of `list`, for whoever looks there. */
export interface DeviceGoodsList extends PagedList<DeviceProductRecord> {
  products?: DeviceProductRecord[]
  categories?: Named[]
  device_info?: { name: string; location: string; is_online?: Flag }
}

export interface DeviceOrderItem {
  name?: string
  image?: string
  quantity?: number
  cash_amount?: number
  integral_amount?: number
  /** Fetched, while others still wait. */
  is_taken?: Flag
  /** It was called off or sent back, and what it cost has come back. */
  is_returned?: Flag
  /** Its refund is being looked at. */
  is_refunding?: Flag
}

/** What was ordered at a machine. `status` is a word: "unpaid", "pending_pickup", "completed", … */
export interface DeviceOrder extends Omit<DeviceOrderItem, 'name' | 'image' | 'is_taken' | 'is_returned' | 'is_refunding'> {
  id: number
  order_no?: string
  status?: string
  /** 2 once it is paid. */
  pay_status?: number | string
  is_returned?: Flag
  product_name?: string
  product_image?: string
  /** Where there are several. */
  items?: DeviceOrderItem[]
  pickup_codes?: { name?: string; quantity?: number; pickup_code?: string }[]
  pickup_expire_time?: string
  device_name?: string
  device_address?: string
  /** The pop-up store around the machine, where there is one. */
  store_id?: number
  /** Which of what was ordered together waits for a review; 0 when none does. */
  review_order_id?: number
  created_at?: string
}

export interface DevicePickup {
  order?: DeviceOrder
  pickup_code?: string
  /** The address of a picture of the code. */
  pickup_qrcode?: string
  pay_status?: number | string
  is_returned?: Flag
  status?: string
  // The same under other names
  code?: unknown
  qr_code?: unknown
  qrcode?: unknown
}

interface DevicePurchaseItem {
  firm_product_id: Id
  goods_id: Id
  quantity: number
}
/** One thing, or several as `items`. With "topup" the eggs that are missing are paid for in money. */
export type DevicePurchase = {
  device_id: Id
  scene: string
  payment_mode: 'topup' | 'full_points_cash'
} & (DevicePurchaseItem | { items: DevicePurchaseItem[] })

/** A visit to a pop-up store. */
export interface ShopVisit {
  store_id: string
  /** "2026-05-01" */
  date: string
  /** "10:00-11:00" */
  time_slot: string
  people_count: number
  contact_name: string
  contact_phone: string
  remark: string
}

interface PopupStoreQuery extends PageQuery {
  lat?: number
  lng?: number
  /** In kilometres. */
  radius?: number
  running?: number
  brand_id?: Id
  /** 1 for the member's own orders at machines, in place of stores. */
  my_orders?: number
}

export const popupStoreApi = {
  getPopupStores: <Item extends PopupStore | DeviceOrder = PopupStore>(query?: PopupStoreQuery) =>
    requestClient.get<PagedList<Item> & { brands?: Named[] }>('/popup-stores', query),
  getPopupStore: (storeId: Id) => requestClient.get<PopupStoreDetail>(encodePath`/popup-stores/${storeId}`),
}

export const deviceOrderApi = {
  getDeviceProducts: (deviceId: Id, query?: PageQuery & { category_id?: Id; recommend?: number }) =>
    requestClient.get<DeviceGoodsList>(encodePath`/devices/${deviceId}/products`, query),
  createDeviceOrder: (body: DevicePurchase | ShopVisit) => requestClient.post<{ order_id: number; id?: number }>('/device-orders', body),
  getDevicePickupCode: (orderId: Id) => requestClient.get<DevicePickup>(encodePath`/device-orders/${orderId}/pickup-code`),
  /** For an order that costs no money: of money the server hears from the provider. */
  confirmFreeOrder: (body: { order_no: string; transaction_id: string }) =>
    requestClient.post<Done>('/device-orders/payment-callback', body),
}
