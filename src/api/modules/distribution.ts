import type { Done, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Where an application stands; empty for whoever never applied. */
export type ApplicationStatus = '' | 'pending' | 'approved' | 'rejected'
export interface DistributionApplicationStatus {
  status: ApplicationStatus
  reject_reason?: string
}
export type DistributionApplyRequest = Record<'real_name' | 'phone' | 'wechat' | 'reason' | 'invite_code', string>

/** What a distributor has earned, in yuan, and by how many people and orders. Without anything earned yet there is no rank. */
export interface DistributionStats {
  total_commission: number
  today_commission: number
  week_commission: number
  month_commission: number
  invite_count: number
  order_count: number
  info?: { name: string; level: string; rank?: number }
  total_team: number
  total_orders: number
  total_products: number
  /** How many in a hundred of the team have bought something. */
  conversion_rate: number
  /** Who brought most in the period. */
  team_rank: { name: string; orderCount: number; commission: number }[]
  /** Each day of the period, today last. */
  trend: { label: string; value: number }[]
  // The same under other names
  user?: DistributionStats['info']
  totalCommission?: unknown
  todayCommission?: unknown
  weekCommission?: unknown
  monthCommission?: unknown
  totalTeam?: unknown
  totalOrders?: unknown
  totalProducts?: unknown
  conversionRate?: unknown
}

export interface CommissionMovement {
  id?: string
  type: 'income' | 'withdraw'
  desc: string
  time: string
  amount: number
  /** The order may still go back. */
  is_frozen?: boolean
}
/** In yuan. The lists hold the latest movements, and those of the team who brought most. */
export interface CommissionSummary {
  available: number
  total: number
  frozen: number
  list: CommissionMovement[]
  team: { name: string; contributed: number; level: string }[]
}
export interface WithdrawableBalance {
  balance: number
  frozen_balance: number
  // The same under other names
  withdrawable_balance?: unknown
  frozenCommission?: unknown
}
export interface DistributionWithdrawRecord {
  id: number
  amount: number
  /** 0 and 1 under review, 2 refused, 3 paid out. */
  status: number
  created_at: string
  method: string
  /** The same in words. */
  method_text?: string
  order_no: string
  arrive_time: string
  reason: string
  // The same under other names
  time?: unknown
  withdraw_no?: unknown
  paid_at?: unknown
  reject_reason?: unknown
}

/** Somebody in a distributor's team. Sums are in yuan. */
export interface TeamMemberRecord {
  user_id: number
  nickname: string
  avatar?: string
  /** 0 for who is no distributor. */
  distributor_level?: number
  invite_code?: string
  /** How many they have brought themselves. */
  team_count?: number
  /** What their orders brought to the distributor. */
  total_commission?: number
  join_time?: string
  /** Only its ends. */
  phone?: string
  // The same under other names
  id?: unknown
  name?: unknown
  level?: unknown
  sub_count?: unknown
  commission?: unknown
  created_at?: unknown
  mobile?: unknown
}
/** Level 1 are friends, level 2 those whom they have brought, level 3 theirs. */
export interface TeamQuery extends PageQuery {
  level: number
  keyword?: string
}
export interface TeamStats {
  total_members: number
  level1_count: number
  level2_count: number
  level3_count?: number
  /** Two pages show one of them each; not every server sends the same sum as both. */
  total_commission: number
  total_team_commission: number
  // The same under other names
  totalMembers?: unknown
  level1Count?: unknown
  level2Count?: unknown
  totalCommission?: unknown
}

export type TeamOrderStatus = 'pending_pay' | 'pending_ship' | 'pending_receive' | 'completed' | 'cancelled'
/** An order of somebody in the team, and what it brings to the distributor. */
export interface DistributionOrderRecord {
  /** Several goods may have been ordered under one number. */
  id?: Id
  order_no: string
  product_name: string
  /** Of one piece: what it cost in gold eggs, beside the money. */
  product_points?: number
  product_price: number
  product_image?: string
  quantity: number
  commission: number
  buyer_name: string
  status: TeamOrderStatus
  created_at: string
  // The same under other names
  order_sn?: unknown
  goods_name?: unknown
  price?: unknown
  cover?: unknown
  goods_num?: unknown
  commission_amount?: unknown
  user_name?: unknown
  create_time?: unknown
}
export interface TeamOrders extends PagedList<DistributionOrderRecord> {
  /** Still to come, released, and gone with orders that went back. */
  stats?: { pending: number; settled: number; expired: number }
}

export interface InviteInfo {
  invite_code: string
  /** Absent where the server has none. */
  poster_url?: string
}
export interface InviteRecord {
  avatar?: string
  nickname?: string
  created_at: string
  track_type: 'click' | 'register' | 'purchase'
}
/** What came of a distributor's links; the sum is in yuan. */
export interface InviteResults {
  total_clicks: number
  total_registers: number
  total_purchases: number
  total_commission: number
  records: InviteRecord[]
}

export interface PromotionMaterial {
  id: number
  type: 'image' | 'video' | 'poster' | 'text'
  title: string
  description?: string
  /** What is copied; it ends with the member's own link. */
  content: string
  cover_url?: string
  image_url?: string
  video_url?: string
  file_url?: string
  created_at: string
  view_count?: number
}

/** What stands on a poster, and what posters have brought. */
export interface PosterOwner {
  is_distributor: boolean
  name?: string
  avatar?: string
  level_name?: string
  invite_code?: string
  total_invites?: number
  total_orders?: number
  total_commission?: number
}

/** A material was passed on, goods are being recommended. */
type Track = { type: 'click'; material_id: PromotionMaterial['id'] } | { type: 'promote'; product_id: number }
/** Figures, for which nobody waits; only goods that are recommended change what the member sees. */
const quietly = { silent401: true, silentFail: true, showLoading: false, changes: false }

/** Referrals: who was invited, and what that earned. */
export const distributionApi = {
  getDistributionInviteInfo: () => requestClient.get<InviteInfo>('/distribution/invite-info'),
  getInviteResults: () => requestClient.get<InviteResults>('/distribution/invite-stats'),
  getMaterials: (query: { type: PromotionMaterial['type'] }) =>
    requestClient.get<{ list: PromotionMaterial[]; types: PromotionMaterial['type'][] }>('/distribution/materials', query),
  getPosterOwner: () => requestClient.get<PosterOwner>('/distribution/info'),
  /** The page says itself that it is being made. */
  generatePoster: (data: { template_id: number }) =>
    requestClient.request<{ poster_url?: string }>({ url: '/socialShare/generatePoster', method: 'POST', data, showLoading: false }),
  /** Somebody came by an invitation. The answer is about the code that an earlier one has left on the phone. */
  trackVisit: (data: { invite_code: string; kept_code: string }) =>
    requestClient.request<{ is_kept_known: boolean }>({
      url: '/distribution/track',
      method: 'POST',
      data: { type: 'visit', ...data },
      ...quietly,
    }),
  track: (data: Track) =>
    requestClient.request<Done>({ url: '/distribution/track', method: 'POST', data, ...(data.type !== 'promote' && quietly) }),
  getStats: (query?: { time_type: 'week' | 'month' }) => requestClient.get<DistributionStats>('/distribution/stats', query),
  getApplication: () => requestClient.get<DistributionApplicationStatus>('/distribution/application-status'),
  apply: (data: DistributionApplyRequest) => requestClient.post<DistributionApplicationStatus>('/distribution/apply', data),
  getCommissionSummary: () => requestClient.get<CommissionSummary>('/distribution/commission-summary'),
  getWithdrawableBalance: () => requestClient.get<WithdrawableBalance>('/distribution/withdrawable-balance'),
  getDistributionWithdrawList: (query?: PageQuery) =>
    requestClient.get<{ list: DistributionWithdrawRecord[] }>('/distribution/withdraw-list', query),
  getDistributionTeam: (query: TeamQuery) => requestClient.get<PagedList<TeamMemberRecord>>('/distribution/team', query),
  getDistributionTeamStats: () => requestClient.get<TeamStats>('/distribution/team-stats'),
  getDistributionCommissions: (query: PageQuery & { status?: TeamOrderStatus }) =>
    requestClient.get<TeamOrders>('/distribution/commissions', query),
}
