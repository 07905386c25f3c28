import { requestClient } from '@/utils/request'

export interface OrderStatusCounts { total: number, pending_ship: number, pending_receive: number, pending_review: number, after_sale: number }

export const orderApi = {
  /** Counts beside icons: without them the icons stand alone. */
  getOrderStatusCounts: () => requestClient.request<OrderStatusCounts>({ url: '/exchanges/order-status-counts', silent401: true, silentFail: true }),
}
