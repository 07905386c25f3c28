import type { Done, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** An application as the list has it; `status` counts as `AFTER_SALE` does. */
export interface AfterSaleRecord {
  id: number
  order_id: number
  /** "merchant" where a brand's shop sold it. */
  order_type?: string
  service_type_text: string
  reason_desc: string
  /** Gold eggs, with the money beside them. */
  apply_amount: number
  cash_amount: number
  status: number
  created_at: string
  product_title?: string
  product_image?: string
  /** False once it was accepted. */
  can_cancel?: boolean
  /** False once the order has a newer application, or can't go back any more. */
  can_reapply?: boolean
}

export type AfterSaleStatus = 'pending' | 'processing' | 'success' | 'rejected' | 'closed'

export interface AfterSaleProgressStep {
  title: string
  time: string
  desc?: string
  // Only in some answers, or the same under other names
  status_text?: unknown
  created_at?: unknown
  description?: unknown
}

export interface AfterSaleProgress {
  id: number
  refund_no: string
  order_id: number
  order_no: string
  order_type?: string
  service_type_text: string
  product_id?: number
  product_title: string
  product_spec: string
  product_image?: string
  product_price: number
  product_cash?: number
  amount: number
  cash_amount: number
  status: AfterSaleStatus
  apply_time: string
  reason: string
  description?: string
  images?: string[]
  arrive_time?: string
  reject_reason?: string
  can_reapply?: boolean
  /** Newest first. */
  timeline?: AfterSaleProgressStep[]
  // Only in some answers, or the same under other names
  refundNo?: unknown
  orderNo?: unknown
  productTitle?: unknown
  productSpec?: unknown
  productPrice?: unknown
  applyTime?: unknown
  created_at?: unknown
  desc?: unknown
  arriveTime?: unknown
  rejectReason?: unknown
}

export interface AfterSaleApplyRequest {
  order_id: Id
  /** Only of an order of a brand's shop. */
  order_type?: string
  service_type: number
  reason_type: number
  reason_desc: string
  /** In the member's own words. */
  description: string
  apply_amount: number
  quantity: number
  images: string[]
  idempotency_key?: string
}

/** What a page has of an application, under the names of its form. */
export interface AfterSaleWish {
  order_id: Id
  order_type?: string
  type?: number | string
  reason_type?: number | string
  reason?: string
  reason_desc?: string
  description?: string
  amount?: number | string
  refund_amount?: number | string
  quantity?: number | string
  images?: string[]
  idempotency_key?: string
}

const requestOf = (wish: AfterSaleWish): AfterSaleApplyRequest => ({
  order_id: wish.order_id,
  ...(wish.order_type && { order_type: wish.order_type }),
  service_type: Number(wish.type) || 1,
  reason_type: Number(wish.reason_type) || 1,
  reason_desc: wish.reason || wish.reason_desc || wish.description || '用户申请售后',
  description: wish.description ?? '',
  apply_amount: Number(wish.amount || wish.refund_amount) || 0,
  quantity: Number(wish.quantity) || 1,
  images: Array.isArray(wish.images) ? wish.images : [],
  ...(wish.idempotency_key && { idempotency_key: wish.idempotency_key }),
})

export const afterSalesApi = {
  applyAfterSale: (wish: AfterSaleWish) => requestClient.post<{ id: number }>('/after-sales/apply', requestOf(wish)),
  getAfterSaleRecords: (query: number | (PageQuery & { status?: string; order_id?: Id }) = {}) =>
    requestClient.get<PagedList<AfterSaleRecord>>('/after-sales/records', typeof query === 'number' ? { order_id: query } : query),
  getAfterSaleProgress: (afterSaleId: Id) => requestClient.get<AfterSaleProgress>(encodePath`/after-sales/${afterSaleId}/progress`),
  cancelAfterSale: (afterSaleId: Id) => requestClient.post<Done>(encodePath`/after-sales/${afterSaleId}/cancel`),
}
