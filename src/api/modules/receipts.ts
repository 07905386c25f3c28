import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { PagedList } from '@/api/types'

export interface ReceiptRecord {
  log_id: number
  image_url: string
  store: string
  order_no: string
  consume_at: string
  created_at: string
  /** In yuan; 0 as long as nobody has read it. */
  amount: number
  /** 1 for granted, 2 under review, 3 rejected. */
  status: number
  reject_reason?: string
}
/** What the server read on the slip, and what came of it. */
export interface ReceiptAnswer {
  amount: number
  order_no: string
  consume_at: string
  store: string
  /** From 0 to 1. */
  confidence: number
  need_manual: Flag
  /** Gold eggs. */
  granted: number
  /** The member's first at this merchant counts double. */
  first_order: Flag
  message: string
}

/** One that waits for the people of the shop. */
export type WaitingReceipt = Pick<ReceiptRecord, 'image_url' | 'store' | 'order_no' | 'consume_at' | 'amount'> & {
  id: number
  nickname: string
  /** Twice as many for a guest's first. */
  eggs_per_yuan?: number
  /** An owner pays one guest no more; new owners least. */
  most_eggs?: number
}

export const receiptApi = {
  /** Nobody misses them where the server keeps none. */
  getWaitingReceipts: (query: { brand_id: number }) =>
    requestClient.get<{ list: WaitingReceipt[] }>('/staff/brand/receipts', query, true, true),
  /** `amount` in yuan, as the slip says it. */
  decideReceipt: (id: Id, body: { brand_id: number; approve: boolean; amount: number; reason?: string }) =>
    requestClient.post<{ granted: number }>(encodePath`/staff/brand/receipts/${id}`, body),
  getReceipts: (query: { page: number; page_size: number }) =>
    requestClient.get<PagedList<ReceiptRecord>>('/dining/voucher/records', query, true),
  /** The page tells in its own words why one was refused. */
  submitReceipt: (body: { merchant_id: Id; store_id: Id; image_base64: string }) =>
    requestClient.post<ReceiptAnswer>('/dining/voucher/submit', body, false, true),
}
