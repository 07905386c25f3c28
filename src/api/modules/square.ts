import type { Done, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { StoreRecord } from './brand'
import type { TaskRecord } from './task'

/** A brand of the directory, or a sight or restaurant of the city walks that stands among them. */
export interface SquareBrandEntry {
  id?: Id
  /** "citywalk_spot", "citywalk_food_brand", or nothing for a brand. */
  source_type?: string
  source_id?: Id
  brand_key?: string
  shop_id?: Id
  name?: string
  logo?: string
  pic_url?: string
  category?: string
  industry?: string
  business_category?: string
  intro?: string
  task_count?: number
  benefit_count?: number
  store_count?: number
  latest_activity?: string
}

/** Something new that a brand or a member did. */
export interface SquareDynamicItem {
  id?: number
  /** "exchange", "brand_event", "daren_share" or "community_topic". */
  type: string
  user?: { id?: number; nickname?: string; avatar?: string }
  brand?: { id: number; name: string; logo: string }
  /** Of what it is about. */
  image?: string
  action?: string
  target?: string
  title?: string
  name?: string
  time?: string
  publish_time?: string
}

export interface SquareTaskRecord {
  id: number
  title?: string
  cover_image?: string
  brand_logo?: string
  brand_name?: string
  /** "platform" or "merchant". */
  source?: string
  points_reward?: number
  /** "ad_coin" for a task that brings no gold eggs. */
  reward_unit?: string
  participant_count?: number
  completed_count?: number
  /** 3 in progress, 4 paused. */
  status?: number
  start_time?: string
  end_time?: string
  description?: string
  /** The task of the task system behind it, 0 without one. */
  unified_id?: number
  related_tasks?: {
    id: number
    unified_id?: number
    title?: string
    image?: string
    cover_image?: string
    points_reward?: number
    reward_unit?: string
  }[]
}

export interface SquareContentItem {
  id: number
  content_type?: string
  source?: string
  title?: string
  summary?: string
  description?: string
  image?: string
  cover?: string
  cover_image?: string
  brand_name?: string
  brand_id?: number
  author?: { id?: number; nickname?: string; avatar?: string }
  publish_time?: string
}

export interface SquareCreatorRecord {
  id: number
  user_id?: number
  nickname?: string
  avatar?: string
  level_name?: string
  specialty?: string
  expertise?: string
  description?: string
  follower_count?: number
  content_count?: number
  total_points?: number
}

/** One find; each kind names its title and picture in its own way. */
export interface SquareSearchItem {
  id: number
  /** Of a product: "integral" or "merchant". */
  source?: string
  unified_id?: number
  name?: string
  title?: string
  store_name?: string
  nickname?: string
  description?: string
  content?: string
  address?: string
  summary?: string
  business_hours?: string
  image?: string
  logo?: string
  cover?: string
  cover_image?: string
  avatar?: string
  points?: number
  points_reward?: number
  reward_integral?: number
  integral_price?: number
  cash_price?: number
  price?: number
  // Only in some answers, or the same under other names
  integral_reward?: unknown
  integral?: unknown
}
export type SquareSearchResults = Partial<
  Record<'tasks' | 'brands' | 'benefits' | 'products' | 'stores' | 'topics' | 'contents', SquareSearchItem[]>
>
export interface SquareSuggestion {
  term: string
  search_term: string
  type: string
  count: number
}

export interface ListicleItem {
  rank?: number
  product_id?: number
  id?: number
  name?: string
  image?: string
  cover_image?: string
  brand_name?: string
  description?: string
  points?: number
  integral?: number
  /** What is paid in money besides. */
  cash_price?: number
  exchange_count?: number
}
export interface Listicle {
  /** Instead of the app's own words for the list. */
  title?: string
  description?: string
  items: ListicleItem[]
}

export type SquareCounts = Record<'brand_count' | 'store_count' | 'task_count' | 'benefit_count', number>

/** Who scans a code is not asked, and hears of no failure. */
const quietly = <Answer,>(url: string, data: object) =>
  requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false, silent401: true, silentFail: true, changes: false })

/** The discovery square: what there is around, and what is new there. */
export const squareApi = {
  getSquareOverview: () => requestClient.get<{ overview: SquareCounts }>('/geo/square/overview'),
  getSquareTasks: (query?: object) => requestClient.get<PagedList<TaskRecord>>('/geo/square/tasks', query),
  getSquareTask: (taskId: Id, silentBizError = false) =>
    requestClient.get<SquareTaskRecord>(encodePath`/geo/square/task/${taskId}`, undefined, false, silentBizError),
  getSquareCategories: () => requestClient.get<{ categories: string[] }>('/geo/square/categories'),
  getSquareBrands: (query?: object) => requestClient.get<SquareBrandEntry[]>('/geo/square/brands', query),
  /** Quiet for pages that show some of them beside other things. */
  getSquareStores: (query?: object, isQuiet = false) =>
    requestClient.get<PagedList<StoreRecord>>('/geo/square/stores', query, isQuiet, isQuiet),
  getSquareStore: (storeId: Id, query?: object, silentBizError = false) =>
    requestClient.get<{ store: StoreRecord }>(encodePath`/geo/square/store/${storeId}`, query, false, silentBizError),
  getSquareDynamics: (query?: object) => requestClient.get<{ dynamics: SquareDynamicItem[] }>('/geo/square/dynamics', query),
  getSquareContents: (query?: PageQuery & { sort?: string }) =>
    requestClient.get<PagedList<SquareContentItem>>('/geo/square/content-feeds', query),
  getSquareCreators: (query?: PageQuery) => requestClient.get<PagedList<SquareCreatorRecord>>('/geo/square/daren', query),

  search: (query: PageQuery & { q: string; type: string }) =>
    requestClient.get<{ results: SquareSearchResults }>('/geo/square/search', query),
  suggest: (q: string) => requestClient.get<{ suggestions: SquareSuggestion[] }>('/geo/square/suggest', { q }),
  getDailyHot: (query?: PageQuery) => requestClient.get<Listicle>('/geo/listicles/daily-hot', query),
  getWeeklyTop: (query?: PageQuery) => requestClient.get<Listicle>('/geo/listicles/weekly-top', query),

  // Whoever opens a store by the code on its table gets a ticket, and claims it once logged in.
  requestScanTicket: (body: { scan_type: 'store' | 'table'; brand_id: number; merchant_id: number; store_id: number }) =>
    quietly<{ ticket: string }>('/scan/ticket', body),
  claimScanTicket: (ticket: string) => quietly<Done>('/scan/claim', { ticket }),
}
