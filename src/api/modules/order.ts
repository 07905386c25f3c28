import { encodePath } from '@/api/helpers'
import type { Done, Id, OrderRecord } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface OrderStatusCounts { total: number, pending_ship: number, pending_receive: number, pending_review: number, after_sale: number }

export const orderApi = {
  getOrderDetail: (orderId: Id) => requestClient.get<OrderRecord>(encodePath`/orders/${orderId}`),
  cancelOrder: (orderId: Id) => requestClient.post<Done>(encodePath`/orders/${orderId}/cancel`),

  /** Counts beside icons: without them the icons stand alone. */
  getOrderStatusCounts: () => requestClient.request<OrderStatusCounts>({ url: '/exchanges/order-status-counts', silent401: true, silentFail: true }),
}
