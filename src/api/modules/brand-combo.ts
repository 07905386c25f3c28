import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { PaymentOrder } from '@/utils/host-payment'

/** A set of dishes for a number of people. Money is in yuan; a price of 0 is agreed upon by phone or in the shop. */
export interface BrandCombo {
  id: number
  brand_id?: number
  name: string
  desc?: string
  image?: string
  combo_price?: number
  original_price?: number
  people_count?: number
  item_count?: number
  badge_text?: string
  items?: { name: string; image?: string; unit_price?: number; quantity: number }[]
  merchant?: { name: string; logo?: string; phone?: string }
  // Only in some answers, or the same under other names
  cover_image?: unknown
  price?: unknown
  title?: unknown
  tag?: unknown
}

export interface ComboOrder {
  id: number
  order_no: string
  combo_name: string
  combo_price: number
  /** 1 paid, 3 used. */
  status: number
  verify_code?: string
  created_at: string
  verified_at?: string
}

/** Set meals of a brand, and those that the member has bought. */
export const brandComboApi = {
  getCombos: (query?: PageQuery & { brand_id?: Id }) => requestClient.get<PagedList<BrandCombo>>('/brand-combo/list', query, true),
  getCombo: (id: Id) => requestClient.get<BrandCombo>('/brand-combo/detail', { id }),
  order: (body: { combo_id: number; idempotency_key?: string }) =>
    requestClient.post<{ id: number; order_no: string }>('/brand-combo/order', body),
  pay: (body: { order_id: number }) => requestClient.post<{ pay_params: PaymentOrder }>('/brand-combo/pay', body),
  /** Quiet while the page waits for a payment: another look follows. */
  getOrders: (query?: PageQuery, isQuiet = false) =>
    requestClient.request<PagedList<ComboOrder>>({ url: '/brand-combo/orders', data: query, silent401: isQuiet, silentFail: isQuiet }),
}
