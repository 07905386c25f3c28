import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A thing in an order. */
interface OrderItem {
  id?: unknown
  name?: unknown
  image?: unknown
  spec?: unknown
  quantity?: unknown
}
/** An order of any kind; each family of orders counts `status` in its own way. Pages read it with `toOrder`, which knows its other names. */
export interface OrderRecord {
  id: number
  order_no: string
  /** 1 for what a friend has paid for. */
  is_gift?: number
  status: number | string
  status_text?: string
  type?: string
  created_at?: string
  product_id?: number
  product_name?: string
  product_image?: string
  channel?: string
  products?: { id?: number; name: string; image?: string; quantity?: number }[]
  /** Gold eggs and money for all of it. */
  total_price?: number
  total_cash?: number
  quantity?: number
  integral_amount?: number
  cash_amount?: number
  shipping_fee?: number
  /** What the parcel of the things sent with it costs once this order is called off. */
  cancel_fee?: number
  payment_method?: string
  tracking_number?: string
  logistics?: { company?: string; latest_status?: string }
  /** `status`: "pending", "shipping" or "delivered". */
  express?: { status: string; company: string; tracking_no: string }
  /** What has happened to the parcel, newest first. */
  tracks?: { status: string; time: string }[]
  address?: { name: string; phone: string; address: string }
  kind?: string
  is_benefit?: Flag
  /** Eaten by somebody who works there. */
  is_own?: Flag
  fulfillment_type?: string
  pickup_code?: string
  /** What is still to be fetched or used, each with a code of its own. */
  pickup_codes?: { name: string; quantity: number; pickup_code: string }[]
  pickup_store_name?: string
  pickup_store_address?: string
  pickup_device_name?: string
  pickup_device_address?: string
  pickup_expire_time?: string
  /** Whether it can be returned now, and the latest application for it, 0 without any. */
  can_return?: boolean
  /** It cost too much to be paid back while the member keeps it. */
  must_come_back?: boolean
  after_sale_id?: number
  /** Its review, 0 without one; a review that was deleted is not written anew. */
  review_id?: number
  can_review?: boolean
  /** Gold eggs for writing one; 0 where it brings none. */
  review_reward?: number
  /** What came online. */
  delivery_status?: DeliveryStatus
  delivery_info?: { label?: string; value?: string; code?: string; password?: string; valid_date?: string; validDate?: string }
  type_name?: string
  usage_method?: string[]
  notice?: string
  /** Why a paid order can't be called off though nothing was sent yet. */
  kept_text?: string
  consignee_name?: string
  consignee_phone?: string
  consignee_address?: string
  // Only in some answers
  verify_status?: unknown
  statusDesc?: unknown
  paid_at?: unknown
  coupon_discount?: unknown
  /** What stored value has paid of a meal: the sums are without it. */
  stored_value_paid?: unknown
  verify_code?: string
  items?: OrderItem[]
  sku_name?: string
  source?: unknown
  title?: unknown
  product_title?: unknown
  productTitle?: unknown
  point_cash_rate?: unknown
  frozen_integral?: unknown
  paid_together?: Partial<OrderRecord>
  total_points?: unknown
  brand_id?: number
  price_retail?: unknown
  /** 0 where everybody pays the same. */
  has_level_price?: unknown
  pay_time?: unknown
  remaining_integral?: number
  offer_kind?: unknown
  supply_type_text?: unknown
  ship_hours?: unknown
  after_sale_rule?: unknown
  address_id?: unknown
  gift_token?: unknown
  expire_at?: unknown
  store_phone?: unknown
  business_hours?: unknown
  latitude?: unknown
  longitude?: unknown
  merchant_id?: number
  pickup_store_id?: number
  merchant_name?: string
  brand_name?: string
}

export type DeliveryStatus = 'pending' | 'success' | 'failed' | 'expired' | 'used'

export interface OrderStatusCounts {
  total: number
  pending_payment?: number
  pending_ship: number
  pending_receive: number
  pending_review: number
  after_sale: number
}

export interface OrderBenefit {
  id: number
  name: string
  code: string
  status_text?: string
}
/** Steps are named by what the parcel went through; those still to come have no time. Without a parcel there are none. */
export interface ShipmentView {
  company: string
  tracking_number: string
  latest_status: string
  steps: { step: string; time: string }[]
  /** Where nothing is known of its way, the steps don't tell. */
  has_arrived?: boolean
  /** The shop has not sent it yet, and will. */
  is_coming: boolean
  receiver: string
  phone: string
  full_address: string
}

export const orderApi = {
  getOrderList: (
    query?: PageQuery & { brand_id?: Id; status?: string | number; type?: string; channel?: string; keyword?: string; pageSize?: number },
  ) => requestClient.get<PagedList<OrderRecord> & { status_counts?: Record<string, number> }>('/orders', query),
  getLogistics: (orderId: Id) => requestClient.get<ShipmentView>(encodePath`/orders/${orderId}/logistics`, {}, false, true),
  confirmReceive: ({ order_id }: { order_id: Id }) => requestClient.post<Done>(encodePath`/orders/${order_id}/confirm`),
  /** Quiet when refused: the page itself says that there is no such order. */
  getOrderDetail: (orderId: Id) => requestClient.get<OrderRecord>(encodePath`/orders/${orderId}`, {}, false, true),
  /** Until it is paid for. */
  changeAddress: (orderId: Id, body: { address_id: Id }) => requestClient.post<Done>(encodePath`/orders/${orderId}/address`, body),
  cancelOrder: (orderId: Id) => requestClient.post<Done>(encodePath`/orders/${orderId}/cancel`),

  /** Counts beside icons: without them the icons stand alone. */
  getOrderStatusCounts: () =>
    requestClient.request<OrderStatusCounts>({ url: '/exchanges/order-status-counts', silent401: true, silentFail: true }),
}
