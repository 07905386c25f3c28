/** The creator programme. Amounts are in yuan unless they are said to be gold eggs. */
import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A brand where the member holds a membership; `member_level` is its name. */
export interface JoinedBrand {
  id?: number
  brand_id?: number
  name?: string
  logo?: string
  color?: string
  member_level?: string
}

/** Who the member is as a creator; `level` is 0 for whoever is none. */
export interface CreatorProfile {
  nickname?: string
  avatar?: string
  level?: number
  is_certified?: Flag
  fans?: number
  likes?: number
  content_count?: number
  brands?: JoinedBrand[]
}

export interface TrendPoint {
  label: string
  value: number
}

/** One record for several pages, each of which reads its own figures. */
export interface CreatorDashboard {
  month_commission?: number
  basic_info?: { daren_level?: number; is_daren?: Flag }
  fans_count?: number
  /** Only true opens withdrawals. */
  withdraw_enabled?: boolean
  income?: { withdraw_enabled?: boolean }
  fans?: { totalFans?: number; newFans?: number; monthNewFans?: number; activeRate?: number }
  totalEarnings?: number
  monthEarnings?: number
  totalFans?: number
  newFans?: number
  content?: { publish_count?: number; like_count?: number; publishCount?: number; views?: number; interactions?: number }
  task?: { completedTasks?: number; earnedCommission?: number; pendingSettlement?: number }
  /** Income of the period that was asked for. */
  trend?: TrendPoint[]
}

/** Who follows a creator. */
export interface CreatorStatistics {
  profile?: { totalFans?: number; monthGrowth?: number; weekNew?: number; activeRate?: number; interactionAvg?: number }
  /** Shares in per cent. */
  gender?: { female?: number; male?: number }
  age?: TrendPoint[]
  region?: { name: string; value: number }[]
  tags?: { name: string; value: number; size?: number; padding?: number; bgColor?: string; textColor?: string }[]
  activeHours?: { hour: number; value: number }[]
  weekTrend?: TrendPoint[]
  monthTrend?: TrendPoint[]
  updateTime?: string
  fans_list?: { id: number; nickname: string; remark?: string; avatar?: string }[]
  /** Who responds most to the creator's words; `points` are the gold eggs that they tipped. */
  active_fans?: { id: number; nickname: string; avatar?: string; interactions: number; points: number }[]
}

/** `type` "income" is money earned, anything else money that left. */
export interface CommissionRecord {
  id?: number
  type: string
  desc: string
  time: string
  amount: number
  title?: string
  type_desc?: string
  status_text?: string
}

export interface CreatorCommission {
  summary: {
    total_commission?: number
    available_commission?: number
    pending_commission?: number
    /** Only true opens withdrawals. */
    withdraw_enabled?: boolean
    /** The most that the level lets go now, at a time and for the rest of the day. */
    withdraw_limit?: number
  }
  list?: CommissionRecord[]
}

/** `settled` is what was released so far, whether it has left or not. */
export interface EarningsSummary {
  total: number
  pending: number
  available: number
  settled: number
  withdrawn: number
  withdraw_enabled?: boolean
}

/** `amount` is signed; `status` "pending", "settled" or "failed", "processing" for money on its way out. */
export interface EarningsRecord {
  id: Id
  /** "task", "promote" or "other". */
  type?: string
  title?: string
  desc?: string
  amount: number
  created_at?: string
  status?: string
  // Only in some answers, or the same under other names
  description?: unknown
  source?: unknown
  remark?: unknown
  time?: unknown
}

export interface CreatorEarnings extends PagedList<EarningsRecord> {
  summary?: EarningsSummary
  withdraw_enabled?: boolean
  week_trend?: TrendPoint[]
  month_trend?: TrendPoint[]
}

export interface CreatorWithdrawal {
  amount: number
  account_type: 'wechat' | 'bank'
  account_info: { method: 'wechat' | 'bank' }
  /** Whose pages the member came from: it is taken from what these have brought first. */
  programme?: string
  idempotency_key?: string
}

/** `status`: "pending", "negotiating", "active", "reviewing", "completed", "rejected" or "cancelled". */
export interface CooperationRecord {
  id: number
  merchant_name?: string
  merchant_logo?: string
  /** The brand's store, for getting in touch. */
  store_id?: number
  store_phone?: string
  title?: string
  description?: string
  status?: string
  status_text?: string
  /** Words for the kind of work. */
  type?: string
  color?: string
  reward?: number
  created_at?: string
  start_time?: string
  end_time?: string
  /** In per cent. */
  commission_rate?: number
  merchant_type?: string
  cooperation_count?: number
  completion_rate?: number
  rating?: number
  expected_reward?: number
  base_reward?: number
  sales_reward?: number
  bonus_reward?: number
  /** What has come of it, with the level's share; for some minutes it can't be taken out yet. */
  settled_reward?: number
  /** Nobody looks at the work: its money comes as gold eggs that buy things. */
  pays_eggs_only?: boolean
  /** In place of money, where nobody of the brand has looked at the work. */
  settled_eggs?: number
  eggs_to_come?: number
  is_settling?: boolean
  products?: {
    id?: number
    name?: string
    desc?: string
    price?: number
    commission_rate?: number
    image?: string
    product_name?: unknown
    description?: unknown
    commission?: unknown
  }[]
  requirements?: string[]
  timeline?: { title: string; desc?: string; time?: string; completed?: boolean; current?: boolean }[]
  /** What was handed in, and why it came back. */
  content_url?: string
  content_screenshot?: string
  remark?: string
  // Only in some answers, or the same under other names
  brand_name?: unknown
  task_title?: unknown
  cooperation_type?: unknown
  reward_amount?: unknown
  commission?: unknown
  desc?: unknown
}

/** A task for creators only, which pays gold eggs. `status`: "available", "in_progress", "completed", "expired" or "full". */
export interface ExclusiveTaskRecord {
  id: number
  title: string
  description?: string
  tags?: string[]
  /** Gold eggs. */
  reward_amount?: number
  /** In days. */
  duration?: number
  applicants_count?: number
  remain_count?: number
  /** "high", "medium" or "low". */
  priority?: string
  /** "share", "review", "promotion", "content" or "survey". */
  task_type?: string
  status?: string
  waits_for?: CooperationOpportunity['waits_for']
}

/** The same tasks as the marketplace and the creator's own list show them: eggs stand in `reward_integral`. */
export interface CooperationOpportunity {
  id: number
  /** The task that it is; elsewhere it stands among the tasks for creators. */
  task_id?: number
  title: string
  description?: string
  brand_name?: string
  merchant_name?: string
  merchant_logo?: string
  reward?: number
  reward_amount?: number
  reward_integral?: number
  type?: string
  task_type?: string
  platform?: string
  deadline?: string
  end_time?: string
  applied_count?: number
  join_count?: number
  applicants_count?: number
  status?: string
  /** In per cent. */
  progress?: number
  /** What it waits for: the brand's answer, the member's hand for the reward, or another try after a refusal. */
  waits_for?: '' | 'review' | 'claim' | 'again'
}

/** Other members get an empty list. */
export type ForCreators<Item> = PagedList<Item> & { is_daren?: Flag }

/** A level of creators with what it takes; amounts in yuan. */
export interface CreatorLevel {
  level?: number
  name?: string
  description?: string
  /** 1.2 pays 1.2 times the commission. */
  commission_rate?: number
  /** Above 1 the level has the privilege. */
  task_priority?: number
  brand_cooperation?: number
  data_analysis?: number
  daily_withdraw_limit?: number
  benefits?: { withdraw_limit?: number; priority_support?: number; marketing_support?: number }
  requirements?: { min_fans?: number; min_content_count?: number; min_total_likes?: number }
}

export interface CreatorLevels {
  levels: CreatorLevel[]
  withdraw_enabled?: boolean
}
export interface OwnCreatorLevel {
  level: number
  withdraw_enabled?: boolean
  // Only in some answers
  is_daren?: unknown
}

/** How the member stands for admission; flags count only when they are true. */
export interface CreatorEligibility {
  current_followers?: number
  current_content?: number
  current_likes?: number
  is_realname_verified?: boolean
  invite_fast_track?: boolean
  apply_requirements?: { min_fans?: number | null; min_content?: number | null; min_likes?: number | null }
  level_rules?: CreatorLevel[]
  eligible?: boolean
  suggested_level?: number
  suggested_level_name?: string
  need_realname?: boolean
  reason?: string
  is_daren?: boolean
  is_certified?: boolean
  /** An application that waits for its answer. */
  is_pending?: boolean
  is_certification_pending?: boolean
  /** The conditions of certification, each true once it is met. */
  certification?: { realname: boolean; content: boolean; fans: boolean; violation: boolean; min_fans: number; min_content: number }
}

/** The form of certification. The pictures are addresses of uploads. */
export interface CreatorCertificationForm {
  realName: string
  phone: string
  idCard: string
  socialAccount: string
  reason: string
  idImage: string
}

/** `progress` in per cent. */
export interface CreatorAchievement {
  id?: number
  name?: string
  description?: string
  icon?: string
  /** "task", "income", "social" or "special". */
  category?: string
  unlocked?: boolean
  progress?: number
  current?: number
  target?: number
  reward_points?: number
  tips?: string
}

export interface AchievementStats {
  total: number
  total_points: number
  current_level_name: string
  level_progress: number
  points_to_next_level: number
}

export interface CreatorBadge {
  id?: number
  badge_config_id?: number
  config_id?: number
  name?: string
  description?: string
  icon?: string
  /** "bronze", "silver", "gold", "diamond", "legendary" or "king". */
  grade?: string
  has_badge?: number
  status?: number
  unlocked?: boolean
  is_equipped?: number
}

export interface CreatorRank {
  user_id: number
  nickname: string
  avatar?: string
  rank: number
  value: number
  level?: number
}

export interface CreatorRanking extends PagedList<CreatorRank> {
  my_ranking?: CreatorRank
}

/** Followed brands, as the creator's network lists them. */
export interface FollowedBrand {
  id: number
  name?: string
  logo?: string
  description?: string
  // Only in some answers, or the same under other names
  brand_name?: unknown
  intro?: unknown
}

/** Pages tell themselves why a member who is no creator sees nothing. */
const quiet = <Answer,>(path: string, query?: object) => requestClient.get<Answer>(path, query, false, true)

export const darenApi = {
  getDarenInfo: () => requestClient.get<CreatorProfile>('/daren/info'),
  getDarenDashboard: (query?: { period?: string }) => requestClient.get<CreatorDashboard>('/daren/dashboard', query),
  getDarenStatistics: (query?: object) => requestClient.get<CreatorStatistics>('/daren/statistics', query),
  getDarenCommission: (query?: object) => quiet<CreatorCommission>('/daren/commission', query),
  getDarenRecommendTasks: (query?: PageQuery & { type?: string; status?: string }) =>
    requestClient.get<
      ForCreators<CooperationOpportunity> & {
        stats?: { in_progress: number; completed: number; total_reward: number; week_income?: number }
      }
    >('/daren/recommend-tasks', query),
  /** With an id the answer is that cooperation alone, as `info`. */
  getDarenCooperations: (query?: PageQuery & { status?: string; id?: Id }) =>
    requestClient.get<PagedList<CooperationRecord> & { info?: CooperationRecord }>('/daren/cooperations', query),
  listDarenCooperations: (query?: PageQuery & { status?: string }) =>
    requestClient.get<PagedList<CooperationRecord>>('/daren/cooperations', query),
  respondDarenCooperation: (cooperationId: Id, action: string) =>
    requestClient.post<{ status: string }>(encodePath`/daren/cooperation/${cooperationId}/respond`, { action }),
  deliverDarenCooperation: (cooperationId: Id, work: { content_url: string; content_screenshot: string }) =>
    requestClient.post<{ status: string }>(encodePath`/daren/cooperation/${cooperationId}/deliver`, work),

  getDarenInvites: () => requestClient.get<{ is_daren?: Flag; invites?: { reason?: string; created_at?: string }[] }>('/daren/invites'),
  checkDaren: () => requestClient.get<CreatorEligibility>('/daren/check'),
  /** `proof_materials` is the JSON text of a list of uploaded pictures. */
  applyDaren: (body: { reason: string; proof_materials: string }) => requestClient.post<Done>('/daren/apply', body),
  certifyDaren: (form: CreatorCertificationForm) => requestClient.post<{ id: number }>('/daren/apply', form),

  getDarenLevels: () => requestClient.get<CreatorLevels>('/daren/levels'),
  getMyDarenLevel: () => requestClient.get<OwnCreatorLevel>('/daren/my-level'),
  getDarenRanking: (query: PageQuery & { type: string; period: string }) => requestClient.get<CreatorRanking>('/daren/ranking', query),
  getDarenAchievements: () =>
    requestClient.get<{ list: CreatorAchievement[]; stats: AchievementStats; rewarded: number }>('/daren/achievement'),
  getDarenBadges: () => requestClient.get<{ list: CreatorBadge[] }>('/daren/badges'),
  toggleDarenBadge: (body: { badge_config_id: number; equip: 0 | 1 }) =>
    requestClient.post<{ is_equipped: number }>('/daren/badges/toggle', body),

  getDarenEarnings: (query: PageQuery & { type?: string }) => requestClient.get<CreatorEarnings>('/daren/earnings', query),
  /** The page says itself why it was refused. */
  withdrawDaren: (wish: CreatorWithdrawal) => requestClient.post<{ withdraw_no: string }>('/daren/withdraw', wish, false, true),

  getDarenTasks: (query: PageQuery & { status?: string; task_type?: string; priority?: string }) =>
    requestClient.get<ForCreators<ExclusiveTaskRecord> & { available?: number; completed?: number }>('/daren/tasks', query),
  claimDarenTask: (taskId: Id) => requestClient.post<Done>('/daren/tasks/claim', { task_id: taskId }),
  getDarenNetwork: (query: PageQuery & { type?: string; keyword?: string }) =>
    requestClient.get<PagedList<FollowedBrand>>('/daren/network', query),
}
