import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { withCampusChannelParams, type CampusNavItem } from '@/subjects/campus/campus-channel'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface CampusChannelQuery {
  partner_id?: Id
  school_id?: Id
  channel_code?: string
}

interface ChannelRecord {
  partner?: { id: number; name: string }
  school?: { school_id: number; name: string } | null
  brand_id?: number
  brand_homepage_id?: number
  navigation?: CampusNavItem[]
  menus?: CampusNavItem[]
  homepage?: { modules: CampusModule[] }
}
/** A part of the channel's home; the partner says which come, and in which order. */
export interface CampusModule {
  type: 'activities' | 'tasks' | 'benefits' | string
}

export interface CampusChannelContext extends ChannelRecord {
  user?: {
    logged_in: Flag
    nickname?: string
    school_name?: string
    level_name?: string
    student_verified: Flag
  }
}

export interface CampusChannelHome extends ChannelRecord {
  activities: CampusActivity[]
  tasks: CampusTaskRow[]
  rights: CampusBenefit[]
  brands: { id: number; name: string; logo?: string }[]
}

/** An event on a campus, where students pick up a sample. */
export interface CampusActivity {
  id: number
  name: string
  type_text?: string
  image?: string
  school_id?: number
  school_name?: string
  /** 1 yet to come, 2 running, 3 being settled, 4 settled. */
  status: number
  status_text?: string
  start_time?: string
  end_time?: string
  venue?: string
  window_text?: string
  rights_remain?: number
  /** How many go out on one day. */
  daily_limit?: number
  rights_done?: number
  rights_total?: number
  rights_list?: { title: string; quantity: number }[]
  partner?: { id: number; name: string }
  brand?: { id: number; name: string; logo?: string; industry?: string }
  /** Of the member's own sample. */
  my_claim?: { claim_id: number; pickup_code: string; status: number } | null
  /** Why this member can't have the sample now; empty for who can. */
  reason_text?: string
  /** In place of its name, in some answers. */
  title?: unknown
}

export interface CampusTaskRow {
  id: number
  title: string
  brand_id?: number
  brand_name: string
  kind_text: string
  verify_text: string
  reward: { text: string }
  my_claimed?: Flag
}

/** Something that a brand gives away in its shops. */
export interface CampusBenefit {
  id: number
  brand_id: number
  brand_name: string
  brand_logo?: string
  title: string
  image?: string
  price_display?: string
  stock_text?: string
  /** Unknown is not 0. */
  stock_left?: number
  limit_per_user?: number
  my_claimed?: Flag
  end_time?: string
  /** Where it is claimed. */
  brand_home_path?: string
  action_path?: { mini?: string }
}

export interface CampusBrandDetail {
  id: number
  name: string
  logo?: string
  cover_image?: string
  slogan?: string
  description?: string
  industry?: string
  rights: CampusBenefit[]
  activities: CampusActivity[]
  tasks: CampusTaskRow[]
  home?: { available: Flag; path?: string }
}

export interface CampusWallBrand {
  id: number
  name: string
  logo?: string
  industry?: string
  claimable?: Flag
  benefit_count?: number
  task_count?: number
  school_eligible?: Flag
  home?: { available: Flag; brand_id: number; homepage_id?: number }
}

export interface CampusProduct {
  id: number
  image?: string
  brand_name: string
  title: string
  stock?: number
  /** In yuan, beside `points` gold eggs. */
  price: number
  points?: number
  action_path?: { mini?: string }
}

/** One thing that a student has claimed. */
export interface CampusClaimRow {
  claim_id: number
  claim_no: string
  reward_title: string
  /** 0 open, 2 used, 3 expired. */
  status: number
  status_text: string
  expires_at?: string
  pickup_code?: string
}

type Listed<Item> = PagedList<Item> & { items: Item[] }
const get = <Answer,>(url: string, query?: object, silent = false) =>
  requestClient.get<Answer>(url, withCampusChannelParams(query), silent, silent)

/** The partner's channel on campus, open to visitors. */
export const campusChannelApi = {
  getChannelContext: (query?: CampusChannelQuery) => get<CampusChannelContext>('/campus/channel/context', query, true),
  /** The pages say in its place that it did not come. */
  getChannelHome: (query?: CampusChannelQuery) =>
    requestClient.get<CampusChannelHome>('/campus/channel/home', withCampusChannelParams(query), false, true),
  getCampusActivity: (id: Id, query?: CampusChannelQuery) => get<CampusActivity>(encodePath`/campus/channel/activities/${id}`, query),
  getCampusBrandDetail: (id: Id, query?: CampusChannelQuery) => get<CampusBrandDetail>(encodePath`/campus/channel/brands/${id}`, query),
  getBrands: (query?: CampusChannelQuery & PageQuery & { industry?: string; keyword?: string }) =>
    get<Listed<CampusWallBrand> & { industries: string[] }>('/campus/partner/brands', query, true),
  getProducts: (query?: CampusChannelQuery & PageQuery) => get<Listed<CampusProduct>>('/campus/partner/products', query, true),
  listCampusClaims: (query?: PageQuery) => requestClient.get<Listed<CampusClaimRow>>('/campus/channel/claims', query),
  claimSample: (body: { placement_id: Id; idempotency_key?: string }) =>
    requestClient.post<{ claim_id: number; pickup_code: string }>('/campus/sample/claim', body),
  /** Nobody waits for it, or hears that it failed. */
  reportCampusEvent: (body: CampusChannelQuery & { event: 'share_open' | 'brand_click'; brand_id?: Id }): void =>
    void requestClient
      .request<Done>({
        url: '/campus/channel/events',
        method: 'POST',
        data: withCampusChannelParams(body),
        silent401: true,
        silentBizError: true,
        silentFail: true,
        changes: false,
        showLoading: false,
      })
      .catch(() => {}),
}
