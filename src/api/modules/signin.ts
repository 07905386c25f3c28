import type { PagedList, PageQuery, RankRow } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Gold eggs for a streak of `days`; an answer about the member also tells whether it is reached and paid. */
export interface SigninRewardTier {
  days: number
  points: number
  name?: string
  icon?: string
  achieved?: boolean
  can_claim?: boolean
  claimed?: boolean
  // Only in some answers, or the same under other names
  day?: number
  type?: string
  reward?: number
  milestone_id?: number
  settled?: unknown
  claim_status?: string
  claim_error_code?: number
  claim_error_message?: string
  // The same under other names
  reward_integral?: unknown
  id?: number
}

/** Dates are written like 2026-03-07. */
export interface SigninStatus {
  has_signed_today: boolean
  continuous_days: number
  total_days: number
  signed_dates: string[]
  /** Since when the member can sign in at all. */
  joined_date?: string
  base_points: number
  today_reward: number
  continuous_reward: number
  rewards: SigninRewardTier[]
  /** For so many days each of them comes once. */
  reward_round?: number
  // Only in some answers, or the same under other names
  today_signed?: unknown
  signed?: unknown
  checkin_days?: unknown
  signed_days?: unknown
  checked_today?: unknown
  is_checked?: unknown
  is_signed_today?: unknown
}

export interface SigninResult {
  points_earned: number
  bonus_points: number
  base_points: number
  continuous_days?: number
  today_integral?: number
  // Only in some answers, or the same under other names
  total_integral?: unknown
  continuous_reward?: unknown
  today_reward?: unknown
  reward?: unknown
  message?: unknown
}

export interface SigninHistoryRecord {
  id: number
  date: string
  sign_time?: string
  source?: string
  type?: 'normal' | 'makeup' | 'special'
  points: number
}
export interface SigninHistory extends PagedList<SigninHistoryRecord> {
  stats?: { total_days: number; continuous_days: number; total_points: number }
}

export interface MakeupInfo {
  dates: { date: string; cost: number }[]
  used_count: number
  max_count: number
  user_points: number
  continuous_days: number
  // The same under other names
  available_dates?: MakeupInfo['dates']
  usedMakeupCount?: number
  maxMakeupCount?: number
  userPoints?: number
  continuousDays?: number
}

export interface SigninRewards {
  continuous_rewards: SigninRewardTier[]
  milestones?: SigninRewardTier[]
  current_streak: number
  total_days: number
  available_integral: number
  recent_records: { date: string; points: number }[]
  /** For so many days each reward of a streak comes once. */
  reward_round?: number
  // Only in some answers, or the same under other names
  rewards?: unknown
  total_points?: number
  continuous_days?: number
}

export interface StreakRewards {
  rewards: SigninRewardTier[]
  continuous_rewards?: SigninRewardTier[]
  base_points: number
  total_days?: number
}

export interface ClaimedReward {
  points_awarded: number
  // A refusal within the answer
  code?: number
  message?: string
  // The same under another name
  points?: unknown
}

/** One month; dates are written like 2026-03-07. */
export interface SigninCalendar {
  signed_count: number
  current_streak: number
  month_points: number
  joined_date?: string
  calendar: { date: string; signed: boolean; points?: number }[]
}

export interface SigninRankRow extends RankRow {
  continuous_days: number
}
export interface SigninRanking extends PagedList<SigninRankRow> {
  my_rank?: number | SigninRankRow | null
  // The same under another name
  myRank?: SigninRanking['my_rank']
}

/** Daily sign-in: once a day, made up for later, with rewards for streaks. */
export const signinApi = {
  /** The page that asks shows the refusal itself. */
  signIn: (body?: object) => requestClient.request<SigninResult>({ url: '/signin', method: 'POST', data: body, silentBizError: true }),
  getSignInStatus: () => requestClient.get<SigninStatus>('/signin/status'),
  getSignInHistory: (query?: PageQuery & { date_range?: string; selected_date?: string }) =>
    requestClient.get<SigninHistory>('/signin/history', query),
  getCalendar: (query: { year: number; month: number }) => requestClient.get<SigninCalendar>('/signin/calendar', query),
  makeupSignIn: (body: { dates: string[]; idempotency_key?: string }) =>
    requestClient.post<{ new_continuous_days: number }>('/signin/makeup', body),
  getMakeupInfo: () => requestClient.get<MakeupInfo>('/signin/makeup-info'),
  getRewardInfo: (query?: object) => requestClient.get<SigninRewards>('/signin/rewards', query),
  getContinuousRewards: () => requestClient.get<StreakRewards>('/signin/continuous-rewards'),
  claimContinuousReward: (body: { days: number }) => requestClient.post<ClaimedReward>('/signin/claim-reward', body),
  claimMilestoneReward: (body: object) => requestClient.post<ClaimedReward>('/signin/claim-milestone', body),
  claimMilestone: (body: object) => requestClient.post<ClaimedReward>('/signin/claim-milestone', body),
  claimSpecialReward: (body: object) => requestClient.post<ClaimedReward>('/signin/claim-special', body),
  getSignInRanking: (query?: PageQuery & { type?: string }) => requestClient.get<SigninRanking>('/signin/ranking', query),
  getSignInStats: () => requestClient.get<SigninStatus>('/signin/stats'),
  getFriendRankings: (query?: object) => requestClient.get<SigninRanking>('/signin/friend-rankings', query),
  getGlobalRankings: (query?: object) => requestClient.get<SigninRanking>('/signin/global-rankings', query),
}

export const fetchSigninStatus = signinApi.getSignInStatus
