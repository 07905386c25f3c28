import { requestClient } from '@/utils/request'
import type { Id } from '@/api/types'

export interface RecommendationItem {
  id: Id
  name?: string
  title?: string
  image?: string
  badge?: string
  tag?: string
  /** In gold eggs. */
  points?: number
  reward?: number
  /** In yuan, to be paid beside the eggs. */
  cash?: number
  /** In percent; of a visitor nothing is known that could fit. */
  match_score?: number
  matchScore?: number
}
interface RecommendationQuery {
  limit: number
  /** "全部", "热门", "新品" or "高匹配". */
  tag: string
}
const recommended = (path: string) => (query: RecommendationQuery) =>
  requestClient.get<{ list: RecommendationItem[] }>(`/recommendations/${path}`, query)

/** A figure of the last 30 days beside the 30 before; without a change where there was nothing before. */
export interface PortraitFigure {
  key: 'earned' | 'spent' | 'tasks' | 'orders' | 'posts' | 'comments' | 'games' | 'signins'
  value: number
  change?: number
}
/** What a member does and likes, worked out from their own records. */
export interface UserPortrait {
  id: number
  nickname: string
  avatar: string
  level: number
  level_name: string
  /** Days since they joined. */
  days: number
  /** On how many of the last 30 days they did something. */
  active_days: number
  updated_at: string
  figures: PortraitFigure[]
  /** Eggs earned in each of the last weeks, the oldest first. */
  weeks: { label: string; value: number }[]
  /** How much they care for something, beside what they care for most: in percent. */
  interests: { name: string; score: number }[]
  brands: { id: number; name: string; logo: string }[]
}

/** "points" is the member's own; the other two are for those who run a brand. */
export type ForecastKind = 'points' | 'sales' | 'user'
export interface ForecastBar {
  label: string
  value: number
  /** Carried on, not seen. */
  expected?: boolean
}
export interface Forecast {
  type: ForecastKind
  /** What the member may look at. */
  kinds: ForecastKind[]
  days: number
  /** How many past days the average is of; below the fewest there is no forecast. */
  based_on: number
  fewest: number
  /** What the coming days bring in all: eggs earned, yuan taken, or guests who buy, each day anew. */
  expected: number
  /** The same for one day. */
  average: number
  bars: ForecastBar[]
  /** Of eggs alone. */
  flow?: { balance: number; income: number; expense: number; balance_then: number; uses: { name: string; value: number }[] }
  /** What sold best, for those who run the brand. */
  ranking?: { name: string; count: number }[]
}
export interface ChurnWarning {
  level: 'high' | 'medium'
  /** Members who bought before, and not for at least so many days. */
  count: number
  days: number
}

export interface OverviewFigure {
  value: number
  display?: string
  /** In percent beside the days before. */
  trend?: number
  before?: number
  before_display?: string
}
export type OverviewKey = 'active_users' | 'points_consumed' | 'trial_rate' | 'engagement_rate'
export interface AnalyzeOverview {
  charts?: Partial<Record<OverviewKey, OverviewFigure>>
}

/** What may suit a member, and where things are going. */
export const aiInsightsApi = {
  getRecommendedProducts: recommended('products'),
  getRecommendedTasks: recommended('tasks'),
  getRecommendedContents: recommended('contents'),
  getForecast: (query: { type: ForecastKind; days: number }) => requestClient.get<Forecast>('/ai-advanced/forecast', query, false, true),
  getChurnWarnings: (query: { level: string }) => requestClient.get<ChurnWarning[]>('/ai-advanced/churn-warnings', query, false, true),
  getOverview: (query: { days: number }) => requestClient.get<AnalyzeOverview>('/ai/analyze/overview', query),
}
