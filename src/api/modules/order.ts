import { encodePath } from '@/api/helpers'
import type { Done, Id, OrderRecord, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface OrderStatusCounts {
  total: number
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
  /** The shop has not sent it yet, and will. */
  is_coming: boolean
  receiver: string
  phone: string
  full_address: string
}

export const orderApi = {
  getOrderList: (query?: PageQuery & { status?: string; keyword?: string }) =>
    requestClient.get<PagedList<OrderRecord> & { status_counts?: Record<string, number> }>('/orders', query),
  getLogistics: (orderId: Id) => requestClient.get<ShipmentView>(encodePath`/orders/${orderId}/logistics`, {}, false, true),
  confirmReceive: ({ order_id }: { order_id: Id }) => requestClient.post<Done>(encodePath`/orders/${order_id}/confirm`),
  /** Quiet when refused: the page itself says that there is no such order. */
  getOrderDetail: (orderId: Id) => requestClient.get<OrderRecord>(encodePath`/orders/${orderId}`, {}, false, true),
  cancelOrder: (orderId: Id) => requestClient.post<Done>(encodePath`/orders/${orderId}/cancel`),

  /** Counts beside icons: without them the icons stand alone. */
  getOrderStatusCounts: () =>
    requestClient.request<OrderStatusCounts>({ url: '/exchanges/order-status-counts', silent401: true, silentFail: true }),
}
