/*
 * Reads what a start screen needs, from the balance and notices to tasks, trials, games and
 * rankings, with one GET request per method. Most methods come out of the small factory `get`,
 * which ties a path to the type of its answer and passes an optional query on. The others are
 * written out and take no query. Nothing is kept between calls, so they can run in any order or
 * side by side.
 */
import type { Id, PagedList, PageQuery, RankRow } from '@/api/types'
import type { UserLevelRecord } from '@/api/modules/level'
import type { SigninStatus } from '@/api/modules/signin'
import type { TrialRecord } from '@/api/modules/trial'
import { requestClient } from '@/utils/request'
import type { ContentRecord } from './content'
import type { ProductRecord } from './exchange'
import type { GoldEggAccount } from './points'
import type { TaskRecord } from './task'

/** Lists of the home page may be asked for the member's place. */
export interface HomeQuery extends PageQuery {
  sort?: string
  types?: string
  /**
   * Lets a caller add further filters without a change here. The price is that a misspelt key
   * compiles too and goes out with the query.
   */
  [filter: string]: unknown
}

export interface HomeNotice {
  id: number
  title: string
  content?: string
  url?: string
  /**
   * A number and not a boolean, so a comparison with `true` by `===` never holds.
   */
  is_top: number
  created_at: string
}
export interface NewbieTasks {
  is_newbie: boolean
  list: TaskRecord[]
}
export interface HomeActivity {
  id: number
  activity_type: string
  type_name?: string
  title: string
  image?: string
  route?: string
  participant_count?: number
  price_text?: string
  end_time?: string
  /** How many of its kind are on offer now. */
  item_count?: number
  // Only in some answers, or the same under other names
  join_count?: unknown
  /**
   * `unknown` makes the reader check the type before using the value.
   */
  name?: unknown
}
export interface HomeGame {
  game_id: Id
  game_type: string
  name: string
  description?: string
  icon?: string
  participant_user_count?: number
  sent_integral?: number
  consumed_integral?: number
  last_played_at?: string
}

/**
 * Takes the path first and the query later: `get<HomeNotice[]>('/home/notices')` sends nothing
 * yet, it returns the function that does. `Answer` can't be inferred from the path, so a member
 * that leaves it out hands its callers `unknown`.
 */
const get =
  <Answer = unknown,>(path: string) =>
  (query?: HomeQuery) =>
    requestClient.get<Answer>(path, query)

/** What the home tab shows: summaries, recommendations, rankings. */
export const homeApi = {
  getHomePageData: get<GoldEggAccount>('/integral/account'),
  // The same path as `getHomePageData`, but an argument handed in, say by an event handler,
  // doesn't reach the request.
  getUserBalance: () => requestClient.get<GoldEggAccount>('/integral/account'),
  getHomeCarousels: () => requestClient.get<{ id: number; image: string; url?: string }[]>('/home/carousels'),
  getHomeStats: () => requestClient.get<{ available_points: number; today_earnings: number }>('/home/stats'),
  getHomeNotices: get<HomeNotice[]>('/home/notices'),
  getNewbieTasks: get<NewbieTasks>('/home/newbie-tasks'),
  getRecommendTasks: get<TaskRecord[]>('/home/recommend-tasks'),
  getHomeHotTasks: get<TaskRecord[]>('/home/hot-tasks'),
  getHomeHighRewardTasks: get<TaskRecord[]>('/home/high-reward-tasks'),
  getVipTasks: get<PagedList<TaskRecord>>('/home/vip-tasks'),
  getHotTrials: get<PagedList<TrialRecord>>('/home/hot-trials'),
  getFreeTrials: get<PagedList<TrialRecord>>('/home/free-trials'),
  getBrandTrials: get<PagedList<TrialRecord>>('/home/brand-trials'),
  getHotExchangeProducts: get<ProductRecord[]>('/home/hot-exchange-products'),
  getHomeActivities: get<PagedList<HomeActivity>>('/home/activities'),
  getHotActivities: get<PagedList<HomeActivity>>('/home/hot-activities'),
  getHotGames: get<HomeGame[]>('/home/hot-games'),
  getHomeTopics: get<PagedList<ContentRecord>>('/home/topics'),
  getHomeRankings: get<PagedList<RankRow>>('/home/rankings'),
  getRecentReviews: get('/home/reviews'),
  getMicroDramas: get('/home/micro-dramas'),
  getBrandPlaza: get('/home/brand-plaza'),
  getSignInStatus: () => requestClient.get<SigninStatus>('/signin/status'),
  getExpiringPoints: () => requestClient.get<{ expiring_integral: number; expire_at?: string }>('/user/expiring-points'),
  getUserLevelInfo: () => requestClient.get<UserLevelRecord>('/user/level-info'),
  getUnreadNotificationCount: () => requestClient.get<{ unread_count: number }>('/notifications/unread-count'),
  getAvailableCoupons: get<{ count: number }>('/coupons/available/count'),
}
