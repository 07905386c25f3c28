import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface CitywalkQuery extends PageQuery {
  city?: string
  keyword?: string
  sort?: string
  lat?: number
  lng?: number
  [filter: string]: unknown
}

export interface CitywalkZone {
  zone_key: string
  name: string
  city?: string
  district?: string
  lat?: number
  lng?: number
  cover_image?: string
  heat?: number
  /** In metres. */
  radius?: number
  distance_m?: number
  /** Home reads the plural. */
  counts?: Partial<Record<'mall' | 'sight' | 'hotel' | 'metro' | 'malls' | 'sights' | 'hotels', number>>
}
/** How a quarter, a place or a restaurant stands with all members, and with the one who asks. */
export interface CitywalkInteractions {
  target_type: string
  target_id: number
  visit_count: number
  favorite_count: number
  like_count: number
  share_count: number
  my_visit: boolean
  my_favorite: boolean
  my_like: boolean
  my_share: boolean
}
export interface CitywalkGuide {
  id: number
  zone_key?: string
  title: string
  issue_no?: number
  cover_image?: string
  cover_poster?: string
  pdf_cover?: string
}
/** A guide that a member wrote: how many places, how far in metres, how long on foot. */
export interface UserGuideRecord {
  id: number
  title: string
  places_n?: number
  distance_m?: number
  duration_min?: number
}
export interface CitywalkPlace {
  id?: number
  spot_id?: number
  name: string
  address?: string
  lat: number
  lng: number
  zone_key?: string
  kind?: string
}

/** One leg: a ride, or a stretch on foot to what `hint` names. */
export interface TransitStep {
  type: 'transit' | 'walk'
  line?: string
  from_stop?: string
  to_stop?: string
  station_count?: number
  distance_m: number
  duration_min: number
  hint?: string
}
export interface TransitRoute {
  duration_min: number
  distance_m: number
  transfer_count: number
  walk_m: number
  /** In fen, where it is known. */
  price?: number
  steps: TransitStep[]
}
export interface TransitStation {
  name: string
  distance_m: number
  walk_min: number
  lat: number
  lng: number
}
export interface TransitPlan {
  /** "tencent_transit" knows the timetables, all else is an estimate. */
  source: string
  routes: TransitRoute[]
  note?: string
  nearest_stations: TransitStation[]
  to?: { lat: number; lng: number }
}

/** A city that the walks cover. */
export interface CitywalkCity {
  city: string
  label: string
  center?: { lat: number; lng: number }
}
/** Empty where no city is near. */
export interface LocatedCity {
  city?: string
  province?: string
}

/** A quarter, a sight or a shop, ready to be shown. */
export interface PlaceItem {
  type: string
  id: Id
  title: string
  subtitle: string
  image?: string
  // Only in some answers, or the same under other names
  city?: unknown
  district?: unknown
  zone_key?: unknown
}
export type HotPlaces = Partial<Record<'zones' | 'malls' | 'sights' | 'hotels' | 'foods', PlaceItem[]>>

/** City walks: zones, route books, places and food shops. */
export const citywalkApi = {
  getUserGuides: (userId: Id) =>
    requestClient.request<{ list: UserGuideRecord[] }>({ url: encodePath`/guide/user/${userId}`, silentFail: true }),
  /** Both are asked while a page opens, so that a failure is no news for the member. */
  getCitywalkCities: () => requestClient.request<{ list: CitywalkCity[] }>({ url: '/citywalk/cities', silent401: true, silentFail: true }),
  locateCitywalkCity: (place: { lat: number; lng: number }) =>
    requestClient.request<LocatedCity>({ url: '/citywalk/locate-city', data: place, silent401: true, silentFail: true }),
  searchCitywalk: (query?: CitywalkQuery) =>
    requestClient.get<{ groups: { key: string; count: number; items: PlaceItem[] }[]; total: number }>('/citywalk/search', query),
  getCitywalkHotSearch: (city?: string) => requestClient.get<HotPlaces>('/citywalk/hot-search', city ? { city } : {}),
  getCitywalkZones: (query?: CitywalkQuery) => requestClient.get<PagedList<CitywalkZone>>('/citywalk/zones', query),
  getCitywalkZoneMap: (city?: string) =>
    requestClient.get<{ city: string; list: CitywalkZone[] }>(encodePath`/citywalk/zones/map?city=${city || '广州'}`),
  getCitywalkGuides: (query?: CitywalkQuery) => requestClient.get<PagedList<CitywalkGuide>>('/citywalk/guides', query),
  searchCitywalkPlaces: (query?: CitywalkQuery) => requestClient.get<{ list: CitywalkPlace[] }>('/citywalk/place-search', query),
  getFoodShop: (shopId: Id) => requestClient.get(encodePath`/citywalk/food/shop/${shopId}`),
  interactFoodShop: (shopId: Id, action: string) => requestClient.post(encodePath`/citywalk/food/shop/${shopId}/interact`, { action }),
  interactCitywalkTarget: (targetType: string, targetId: Id, action: string) =>
    requestClient.post<CitywalkInteractions>('/citywalk/interact', { target_type: targetType, target_id: targetId, action }),
}
