import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What a member did on the walks: suggested, applied for, been to, kept, liked and shared. */
export const ARCHIVE_LISTS = ['ugc', 'join', 'trip', 'favorite', 'like', 'share'] as const
export type ArchiveList = (typeof ARCHIVE_LISTS)[number]

export interface CityArchiveItem {
  id: string
  kind_label: string
  title: string
  subtitle?: string
  /** "pending", "approved" or "rejected". */
  status?: string
  status_text?: string
  meta?: string
  /** In gold eggs. */
  reward?: number
  note?: string
  images?: string[]
  time: string
  /** The page that it leads to. */
  url?: string
  zone_key?: string
  zone_name?: string
}
export interface CityArchive extends Record<ArchiveList, CityArchiveItem[]> {
  counts: Record<ArchiveList, number>
  settings: { sync_community: boolean }
}

/** A business that wants to be found in a quarter. */
export interface CitywalkJoinApplication {
  module: string
  /** 1 a company, 2 a sole trader, 3 a person. */
  subject_type: number
  subject_name: string
  license_no: string
  contact: string
  mobile: string
  address: string
  category: string
  intro: string
  zone_keys: string[]
  image_urls: string[]
}

/** What a shop offers for a while, to whoever comes. */
export interface CitywalkActivity {
  title: string
  cover_image: string
  start_time: string
  end_time: string
  location: string
  merchant: { name: string; address: string }
  /** How often one may take part, where that is limited. */
  participation_limit?: number
  description: string
  /** One text or several. */
  rules: string | string[]
}
export interface NearbyActivity {
  id: number
  /** "activity", "promotion" or "coupon". */
  source: string
  title: string
  subtitle: string
  city: string
  cover_image: string
  status_text: string
  start_date: string
  end_date: string
  start_at?: string
  end_at?: string
  lat?: number
  lng?: number
  /** "zone_center" when only the quarter is known. */
  geo_precision?: string
  zone_name?: string
  zone_key?: string
  distance_m?: number
  jump_path: string
}
export interface NearbyActivities {
  list: NearbyActivity[]
  mode: 'geo' | 'city'
  city: string
  center?: { lat: number; lng: number }
}
export interface CitywalkCoupon {
  id: number
  type_text: string
  name: string
  desc: string
  merchant: { name: string; address: string }
  start_time?: string
  end_time?: string
  /** Counted from the day on which it is claimed. */
  valid_days: number
  /** Null for no limit. */
  left: number | null
  total_count: number
  stackable: boolean
}

export const cityArchiveApi = {
  getArchive: () => requestClient.request<CityArchive>({ url: '/citywalk/mine', data: { limit: 50 }, silent401: true, silentFail: true }),
  setCommunitySync: (isOn: boolean) =>
    requestClient.request<object>({ url: '/citywalk/sync-settings', method: 'POST', data: { enabled: Number(isOn) }, silentFail: true }),
  apply: (application: CitywalkJoinApplication) => requestClient.post<object>('/citywalk/join/submit', application),
  /** `store` is the one whose address is wanted. */
  getActivity: (id: Id, store = 0) =>
    requestClient.request<CitywalkActivity>({
      url: encodePath`/citywalk/activity/${id}?store=${store}`,
      silent401: true,
      silentFail: true,
    }),
  getNearbyActivities: (query: { radius_m: number; limit: number; city?: string; lat?: number; lng?: number }) =>
    requestClient.request<NearbyActivities>({ url: '/citywalk/nearby-activity', data: query, silent401: true, silentFail: true }),
  getCoupon: (id: Id, store = 0) =>
    requestClient.request<CitywalkCoupon>({ url: encodePath`/citywalk/coupon/${id}?store=${store}`, silent401: true, silentFail: true }),
  claimCoupon: (templateId: number) => requestClient.post<{ msg: string }>('/coupons/receive', { template_id: templateId }),
}
