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
  dims?: { key: string; value: number }[]
  period?: { no: number | string; end_date: string }
}
export interface SubjectRank {
  rankings?: SubjectRanking[]
  awards?: { name: string }[]
}

export type RankSubjectType =
  'brand_store' | 'sight' | 'street' | 'mall' | 'hotel' | 'mobility' | 'university' | 'integral_product' | 'merchant_product' | 'task'

/** What stands on a board. Most figures make sense for some kinds only. */
export interface RankSubject {
  type: RankSubjectType
  id: number
  name: string
  category?: string
  city?: string
  zone_name?: string
  cover?: string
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
  subject: RankSubject
  badges: { code: string; name: string }[]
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

export interface RankedStore {
  store_id: number
  store_name: string
  city?: string
  rank_no: number
}
export interface BrandRankSummary {
  store_count?: number
  on_list_count?: number
  groups?: { board_code: string; board_name: string; entries: RankedStore[] }[]
}

/** Ranking boards of cities and of their subjects. */
export const rankApi = {
  getRankEntries: (query: RankEntriesQuery) => requestClient.get<RankEntriesPage>('/rank/entries', query),
  getRankBoards: () => requestClient.get('/rank/boards'),
  getCityRank: (query?: object) => requestClient.get('/rank/city', query),
  /** Silent where the ranks only adorn a page. */
  getSubjectRank: (query?: object, silent = false) => requestClient.get<SubjectRank>('/rank/subject', query, silent, silent),

  // Only ever an ornament
  getBrandRankSummary: (brandId: Id) => requestClient.get<BrandRankSummary>(encodePath`/rank/brand/${brandId}/summary`, {}, true, true),
  getRankPage: (code: string) => requestClient.get<{ config?: { enabled?: Flag; collapsed?: Flag } }>('/rank/page', { code }, true, true),
}
