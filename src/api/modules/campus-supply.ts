import type { Id, PagedList, PageQuery } from '@/api/types'
import { withCampusChannelParams } from '@/subjects/campus/campus-channel'
import { requestClient } from '@/utils/request'

/** Something that members recommend for a commission. Amounts are in yuan, rates in percent. */
export interface SupplyItem {
  id: number
  item_image?: string
  item_title: string
  retail_price?: number
  stock_available?: number
  commission_rate?: number
  /** What one order brings. */
  commission_value?: number
  /** What the commission is a part of, where that isn't the whole price. */
  commission_base?: number
  sold_count?: number
  /** The member's own code for it; empty until they take one. */
  my_code?: string
}

/** A member's code, and what it has brought. */
export interface PromotionCard {
  id: number
  item_image?: string
  /** Absent once it isn't sold any more. */
  item_title?: string
  commission_rate?: number
  retail_price?: number
  click_count?: number
  order_count?: number
  commission_total?: number
  code: string
  url?: string
}

export interface PromotionEarnings {
  summary?: { settled?: number; pending?: number; orders?: number; links?: number }
  links?: PromotionCard[]
  note?: string
}

/** What the partner has admitted to its pool. */
export interface PoolItem {
  id: number
  image?: string
  category?: string
  title: string
  retail_price: number | string
  commission_text: string
  commission_base?: number
  source: string
  supplier?: string
  stock: number
  /** Empty for visitors, and for who may not recommend it. */
  promo_url?: string
}

export const campusSupplyApi = {
  getItems: (query: PageQuery) => requestClient.get<PagedList<SupplyItem>>('/campus/supply/items', query),
  takeCode: (pool_id: Id) => requestClient.post<{ code?: string; url?: string }>('/campus/supply/link', { pool_id }),
  getEarnings: () => requestClient.get<PromotionEarnings>('/campus/supply/my'),
  getPool: (query: PageQuery & { partner_id: number; sort: string }) =>
    requestClient.get<PagedList<PoolItem> & { items: PoolItem[] }>('/campus/partner/supply', withCampusChannelParams(query), true, true),
  /** Somebody has opened a goods link, so long ago. Nobody waits for it. */
  visit: (code: string, seconds_ago: number) =>
    requestClient.request<{ is_known: boolean }>({
      url: '/campus/supply/visit',
      method: 'POST',
      data: { code, seconds_ago },
      showLoading: false,
      silent401: true,
      silentBizError: true,
      silentFail: true,
      changes: false,
    }),
}
