import type { PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

/** A part of the app that can be found by its name. */
export interface SearchCenter {
  id: number
  name: string
  desc: string
  icon: string
  path: string
}

export interface SearchQuery extends PageQuery {
  keyword: string
  type: 'product' | 'task' | 'brand' | 'center' | 'coupon' | 'activity'
  sort?: string
  order?: string
}
export interface SearchSuggestions {
  list: (string | object)[]
  brands?: object[]
  centers?: object[]
  // Only in some answers, or the same under other names
  suggestions?: unknown
}

export const searchApi = {
  searchByType: (query: SearchQuery, { quiet = false } = {}) =>
    requestClient.request<PagedList<object>>({ url: '/search', data: query, silentFail: quiet }),
  /** A search does without them. */
  getHotKeywords: () =>
    requestClient.request<{ list: string[]; keywords?: string[] }>({ url: '/search/hot-keywords', silent401: true, silentFail: true }),
  getSuggestions: (query: { keyword: string; scope: string }) => requestClient.get<SearchSuggestions>('/search/suggestions', query),
}
