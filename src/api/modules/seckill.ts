import type { Id, PagedList, PageQuery } from '@/api/types'
import type { PaymentOrder } from '@/utils/host-payment'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Something sold at a low price, as long as the time and its pieces last. Prices are in yuan. */
export interface SeckillActivity {
  id: number
  title?: string
  product_name?: string
  product_image?: string
  productImage?: string
  main_image?: string
  seckill_price: number | string
  original_price: number | string
  sold_count?: number
  sold_quantity?: number
  total_quantity?: number
  total_count?: number
  start_time?: string
  end_time?: string
  activity_status?: SaleStatus
  merchant_id?: number
  merchant_name?: string
  merchant_product_count?: number
  merchant_follower_count?: number
  /** The member's own, also while it waits to be paid for. */
  my_order?: { id: number; status: number } | null
  /** Why the member cannot have one now; empty where they can. */
  block_reason?: string
}

export type SaleStatus = 'pending' | 'ongoing' | 'ended' | 'disabled'

/** What the host's payment is opened with, and the number under which the provider knows the order. */
export type SalePayment = PaymentOrder & { out_trade_no?: string }

export interface SaleReceiver {
  consignee: string
  phone: string
  address: string
}

export const seckillApi = {
  getList: (query: PageQuery) => requestClient.get<PagedList<SeckillActivity>>('/seckill/list', query),
  /** Quiet when refused: the page itself says that there is no such sale. */
  getDetail: (id: Id) => requestClient.get<SeckillActivity>(encodePath`/seckill/detail/${id}`, {}, false, true),
  /** Keeps a piece for the member, until the time that it may name, to be sent to where it says. Whoever has one already gets the same order again. */
  rush: (id: Id, body: { merchant_id: Id }) =>
    requestClient.post<{ order_id: number; order_no: string; expire_at?: string } & Partial<SaleReceiver>>(
      encodePath`/seckill/rush/${id}`,
      body,
    ),
  pay: (body: SaleReceiver & { order_id: number; idempotency_key?: string }) =>
    requestClient.post<{ pay_params: SalePayment }>('/seckill/order/pay', body),
  /** Asks whether the provider has told of the money. The page says what it means when not. */
  confirmPayment: (body: { order_no: string }) =>
    requestClient.request<{ message?: string }>({ url: '/seckill/order/pay-confirm', method: 'POST', data: body, silentFail: true }),
}
