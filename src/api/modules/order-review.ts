import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface OrderReviewRequest {
  order_id: Id
  /** Only of an order of a brand's shop. */
  order_type?: string
  /** One to five. */
  rating: number
  content: string
  /** Addresses of uploaded pictures. */
  images: string[]
  tags?: string[]
  /** The writer is named nowhere then. */
  anonymous?: boolean
  idempotency_key?: string
}

export interface ReviewDetailRecord {
  id: number
  /** Empty for a writer who does not want to be named. */
  user_name: string
  user_avatar?: string
  rating: number
  created_at: string
  content: string
  images: string[]
  tags: string[]
  product?: { id: number; source: string; title: string; name?: string; spec: string; image: string }
  merchant_reply?: string
  reply_date?: string
  /** For the writer alone. */
  reward?: string
  // Only in some answers, or the same under other names
  date?: unknown
  merchantReply?: unknown
  userName?: unknown
  replyDate?: unknown
}

export interface ReviewCheck {
  eligible: Flag
  reviewed: Flag
  /** Why not. */
  message?: string
}

interface ReviewedOrder {
  product_name?: string
  goods_name?: string
  title?: string
  image?: string
  cover_image?: string
}

export const orderReviewApi = {
  checkReview: (targetType: 'order', targetId: Id) =>
    requestClient.get<ReviewCheck>('/review/check', { target_type: targetType, target_id: targetId }, false, true),
  getReviewedOrder: (orderId: Id) =>
    requestClient.get<{ order?: ReviewedOrder } & ReviewedOrder>(encodePath`/integral/orders/${orderId}`, {}, false, true),
  submitOrderReview: (review: OrderReviewRequest) => requestClient.post<{ id: number }>('/review/order', review),
  /** Quiet for visitors and when refused: the page itself says what is wrong. */
  getReviewDetail: (reviewId: Id) => requestClient.get<ReviewDetailRecord>(encodePath`/reviews/${reviewId}`, {}, true, true),
}
