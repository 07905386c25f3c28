import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Where a subject stands on one board. */
export interface SubjectRanking {
  board_code: string
  board_name: string
  scope_key: string
  /** The scope in the reader's language; its key stays the same in all. */
  scope_name?: string
  scope_total?: number
  rank_no: number
  score?: number
  /** `weight` is the share of the score, in percent. */
  dims?: { key: string; value: number; weight?: number }[]
  period?: { no: number | string; end_date: string }
}
export interface SubjectRank {
  subject?: RankSubject
  rankings?: SubjectRanking[]
  awards?: { name: string }[]
}

export type RankSubjectType =
  'brand_store' | 'sight' | 'street' | 'mall' | 'hotel' | 'mobility' | 'university' | 'integral_product' | 'merchant_product' | 'task'

/** What stands on a board. Most figures make sense for some kinds only. */
export interface RankSubject {
  type: RankSubjectType
  id: number
  /** By which its own page knows it, if not by the number. */
  key?: string
  name: string
  category?: string
  city?: string
  zone_name?: string
  cover?: string
  /** By which one knows a shop where its front is too small. */
  logo?: string
  zone_cover?: string
  cover_label?: string
  rating?: number
  rating_count?: number
  reviews?: number
  /** In yuan, for one person. */
  avg_price?: number
  /** Gold eggs that it costs, or brings. */
  integral?: number
  sales?: number
  taken?: number
  student_n?: number
  /** What 100 gold eggs buy there, in yuan. */
  value_per_100?: number
}
export interface RankEntry {
  rank_no: number
  /** The place in the chosen view. */
  view_rank: number
  score: number
  /** Out of 5, where the view goes by what people think: with few of them it lies near what is usual. */
  reputation?: number
  subject: RankSubject
  /** Where the subject itself does not say what it is. */
  subject_type?: RankSubjectType
  /** `is_first` when nobody else on the board is as good in it. */
  badges: { code: string; name: string; is_first?: Flag }[]
}
export interface RankScope {
  scope_key: string
  label: string
  count: number
}
export interface RankPeriod {
  period_no: number
  end_date: string
}
export interface RankEntriesQuery {
  board: string
  scope?: string
  view?: string
  page?: number
  limit?: number
  price?: string
  chain?: '0' | '1'
}
export interface RankEntriesPage {
  board: { code: string; name: string }
  period: RankPeriod
  /** Where the board is published. */
  scopes: RankScope[]
  views: { key: string; label: string }[]
  open: boolean
  /** Why it is not published here. */
  reason: string
  total: number
  list: RankEntry[]
}

export interface RankBoardRule {
  code: string
  name: string
  /** So many candidates it takes to publish the board. */
  min_sample: number
  /** So many places are published. */
  top_n: number
  /** Published somewhere in this period. */
  open: boolean
}

export type RankGroup = 'eat' | 'stroll' | 'play' | 'stay' | 'learn' | 'redeem' | 'task' | 'other'
/** One board as it stands in a city. */
export interface RankBoardSection {
  code: string
  name: string
  group: RankGroup
  open: boolean
  entries: number
  scopes: RankScope[]
  /** The first three. */
  leaders: RankSubject[]
  /** What is missing where it is not published. */
  todo?: { candidates: number; min_sample: number }
}
export interface RankCity {
  name: string
  /** So many stand on its boards. */
  entries: number
}
export interface CityRankOverview {
  /** The one that was asked for, or that the server has chosen. */
  city: string
  cities: RankCity[]
  sections: RankBoardSection[]
  totals: { boards: number; entries: number }
}
export interface CityRankQuery {
  city?: string
  lng?: number
  lat?: number
}

export interface RankedStore {
  store_id: number
  store_name: string
  city?: string
  rank_no: number
}
export interface BrandRankSummary {
  store_count?: number
  on_list_count?: number
  groups?: { board_code: string; board_name: string; scope_key: string; entries: RankedStore[] }[]
}

/** Ranking boards of cities and of their subjects. */
export const rankApi = {
  getRankEntries: (query: RankEntriesQuery) => requestClient.get<RankEntriesPage>('/rank/entries', query),
  getCityRank: (query?: CityRankQuery) => requestClient.get<CityRankOverview>('/rank/city', query),
  /** Silent where the ranks only adorn a page. */
  getSubjectRank: (query?: object, silent = false) => requestClient.get<SubjectRank>('/rank/subject', query, silent, silent),

  // Pages stand without them
  getRankBoards: () => requestClient.get<{ boards: RankBoardRule[] }>('/rank/boards', {}, true, true),
  getBrandRankSummary: (brandId: Id) => requestClient.get<BrandRankSummary>(encodePath`/rank/brand/${brandId}/summary`, {}, true, true),
  getRankPage: (code: string) => requestClient.get<{ config?: { enabled?: Flag; collapsed?: Flag } }>('/rank/page', { code }, true, true),
}
