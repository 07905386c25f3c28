import type { Id, PagedList, PageQuery } from '@/api/types'
import type { PunchBenefit } from '@/subjects/sales/punch-card'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { SalePayment } from './seckill'

/** The shop that takes a card. */
interface CardBrand {
  brand_id?: number
  brand_name?: string
  brand_logo?: string
}

/** A card on sale: paid once, used several times. Money is in yuan. */
export interface PunchCardRecord extends CardBrand {
  id: number
  name?: string
  description?: string
  total_uses?: number
  reward_type?: string
  total_price?: number | string
  total_points?: number | string
  original_price?: number | string
  valid_days?: number
  /** Per cent of the price for "discount", else yuan, or what `discount_unit` says. */
  discount_value?: number | string
  discount_unit?: string
  terms?: string
  /** Once bought, it can't be returned. */
  is_final?: boolean
  cover_image?: string
  /** Why the member cannot have it now; empty where they can. */
  block_reason?: string
}

/** A card that the member has. */
export interface MemberPunchCardRecord extends PunchBenefit, CardBrand {
  id: number
  card_name?: string
  name?: string
  status?: 'available' | 'used' | 'expired'
  remaining_uses?: number
  remaining?: number
  total_uses?: number
  used_count?: number
  expire_time?: string
}

export interface PunchCardUseRecord {
  id: number
  /** The how manieth use of the card. */
  use_number: number
  created_at?: string
  original_price: number
  discount_amount?: number
  final_price?: number
}

export interface PunchCardPurchase {
  need_pay?: boolean
  pay_params?: SalePayment
  /** The number of the member's card, which exists once it is paid for. */
  order_no: string
}

type OneCard = MemberPunchCardRecord & { records?: PunchCardUseRecord[] }

export const punchCardApi = {
  getList: (query: PageQuery) => requestClient.get<PagedList<PunchCardRecord>>('/punch-card/list', query),
  /** Quiet when refused: the page itself says that there is no such card. */
  getDetail: (id: Id) => requestClient.get<PunchCardRecord>(encodePath`/punch-card/detail/${id}`, {}, false, true),
  /** Whoever has not paid yet gets the same card again. */
  purchase: (body: { card_id: Id; idempotency_key?: string }) => requestClient.post<PunchCardPurchase>('/punch-card/purchase', body),
  getMyCards: (query: PageQuery & { status: string }) => requestClient.get<PagedList<MemberPunchCardRecord>>('/punch-card/my-list', query),
  /** With what it was used for, the latest first. */
  getMyCard: (id: Id) => requestClient.get<OneCard>(encodePath`/punch-card/my/${id}`, {}, false, true),
  use: (id: Id, body: { original_price: number; idempotency_key?: string }) =>
    requestClient.post<PunchCardUseRecord>(encodePath`/punch-card/use/${id}`, body),
}
