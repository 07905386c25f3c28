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

export interface RankedStore {
  store_id: number
  store_name: string
  city?: string
  rank_no: number
}
export interface BrandRankSummary {
  store_count?: number
  on_list_count?: number
  groups?: { board_name: string; entries: RankedStore[] }[]
}

/** Ranking boards of cities and of their subjects. */
export const rankApi = {
  getRankEntries: (query?: object) => requestClient.get('/rank/entries', query),
  getRankBoards: () => requestClient.get('/rank/boards'),
  getCityRank: (query?: object) => requestClient.get('/rank/city', query),
  /** Silent where the ranks only adorn a page. */
  getSubjectRank: (query?: object, silent = false) => requestClient.get<SubjectRank>('/rank/subject', query, silent, silent),

  // Only ever an ornament
  getBrandRankSummary: (brandId: Id) => requestClient.get<BrandRankSummary>(encodePath`/rank/brand/${brandId}/summary`, {}, true, true),
  getRankPage: (code: string) => requestClient.get<{ config?: { enabled?: Flag; collapsed?: Flag } }>('/rank/page', { code }, true, true),
}
