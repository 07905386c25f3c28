import type { Done, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { SalePayment, SaleStatus } from './seckill'

/** Something that costs less when enough people buy it together. Money is in yuan. */
export interface GroupBuyActivity {
  id: number
  title?: string
  product_name?: string
  image_url?: string
  product_image?: string
  image?: string
  cover_image?: string
  group_price?: number | string
  group_price_points?: number | string
  original_price?: number | string
  original_price_points?: number | string
  /** Of the group that is full next. */
  current_members?: number
  required_members?: number
  stock?: number
  sales_count?: number
  start_time?: string
  end_time?: string
  activity_status?: SaleStatus
  /** The member's own, also while it waits to be paid for. */
  my_order?: { id: number; status: number } | null
  /** Why the member cannot join now; empty where they can. */
  block_reason?: string
  /** Whoever's group stays incomplete gets back what they paid. */
  pays_back?: boolean
  product?: { main_image?: string; detail_html?: string; description?: string }
  merchant_name?: string
  merchant_product_count?: number
  merchant_follower_count?: number
}

export interface GroupMember {
  id?: number
  nickname?: string
  avatar?: string
}

export interface GroupBuyTeam {
  id: number
  group_no?: string
  members?: GroupMember[]
  current_members?: number
  required_members?: number
  expire_time?: string
}

export interface GroupBuyDetail {
  activity?: GroupBuyActivity
  available_teams?: GroupBuyTeam[]
  /** The member's own, once it is paid for. */
  my_team?: GroupBuyTeam | null
  my_order?: { id: number; order_no: string } | null
}

/** Somebody who has joined. */
export interface GroupBuyJoinRecord extends GroupMember {
  created_at?: string
}

export interface MyGroupRecord {
  id: number
  order_id?: number
  activity_id?: number
  /** Of the sale: whether another group can be started. */
  activity_status?: SaleStatus
  my_order?: GroupBuyActivity['my_order']
  block_reason?: string
  pays_back?: boolean
  /** What can be bought alone, 0 for nothing, and whose it is. */
  product_id?: number
  source?: string
  product_name?: string
  product_image?: string
  title?: string
  required_members?: number
  members?: GroupMember[]
  current_members?: number
  group_price?: number | string
  group_price_points?: number | string
  group_status?: 'ongoing' | 'success' | 'failed' | 'expired'
  group_no?: string
  expire_time?: string
  created_at?: string
}

export interface GroupBuyOrder {
  need_pay?: boolean
  pay_params?: SalePayment
  order_no: string
}

export const groupBuyApi = {
  getList: (query: PageQuery & { status: string }) => requestClient.get<PagedList<GroupBuyActivity>>('/group-buy/list', query),
  /** Quiet when refused: the page itself says that there is no such sale. */
  getDetail: (id: Id) => requestClient.get<GroupBuyDetail>(encodePath`/group-buy/detail/${id}`, {}, false, true),
  getJoinRecords: (query: PageQuery & { activity_id: Id }) => requestClient.get<PagedList<GroupBuyJoinRecord>>('/group-buy/teams', query),
  getMyGroups: (query: PageQuery & { status: string }) => requestClient.get<PagedList<MyGroupRecord>>('/group-buy/my-groups', query),
  /** Into the group of that number, as long as it takes members; to the usual address, unless another was chosen. */
  createOrder: (body: { activity_id: Id; quantity: 1; group_no?: string; address_id?: Id; idempotency_key?: string }) =>
    requestClient.post<GroupBuyOrder>('/group-buy/order/create', body),
  /** After a payment that did not happen; what was paid meanwhile stays. Nobody waits for the answer. */
  cancelOrder: (body: { order_no: string }) =>
    requestClient.request<Done>({ url: '/group-buy/order/cancel', method: 'POST', data: body, silentFail: true }),
  /** Asks whether the provider has told of the money. The page says what it means when not. */
  confirmOrder: (body: { order_no: string }) =>
    requestClient.request<Done>({ url: '/group-buy/order/confirm', method: 'POST', data: body, silentFail: true }),
}
