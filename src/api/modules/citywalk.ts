import type { RelatedItem } from '@/api/modules/content'
import type { Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface CitywalkQuery extends PageQuery {
  city?: string
  /** All cities are asked for, and this one comes first. */
  near?: string
  keyword?: string
  sort?: string
  lat?: number
  lng?: number
  [filter: string]: unknown
}

export interface CitywalkZone {
  zone_key: string
  key?: string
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
export type CitywalkSpotKind = 'sight' | 'street' | 'mall' | 'hotel' | 'metro' | 'parking' | 'restroom'
/** A place as its quarter lists it. */
export interface ZoneSpot {
  id: number
  kind: CitywalkSpotKind
  name: string
  address: string
  lat: number
  lng: number
  image: string
  /** Empty where nobody has written anything yet. */
  intro: string
  /** A name and an address with "|" between them. */
  intro_src?: string
  open_hours: string
  themes: string[]
}
/** What it costs to get in, and how one books. */
export interface SpotTicket {
  spot_name: string
  text: string
  /** What one searches for in WeChat. */
  reserve_name?: string
  buy_url?: string
}
export interface ZoneEvent {
  id: number
  title: string
  image: string
  place: string
  /** "2026-05-01 18:00 - …", empty for what has no end. */
  time: string
  route: string
}
export type WalkLine = 'half_day' | 'full_day' | 'night'
export interface ZoneLine {
  points: { id: number; name: string; lat: number; lng: number; note: string; walk_min: number }[]
  distance_m: number
  duration_min: number
}
/** Public facts about a place, as far as they are known. */
export interface SpotFacts {
  photos?: { url: string }[]
  rating?: number
  user_rating_count?: number
  price_level?: string
  business_status?: string
  opening_hours?: { weekdayDescriptions?: string[]; raw?: string }
  sources?: { name?: string; url?: string }[]
  source_name?: string
  source_url?: string
  formatted_address?: string
  summary?: string
  phone?: string
  website?: string
  maps_url?: string
}
export interface CitywalkSpot {
  id: number
  name: string
  kind: string
  kind_label: string
  lat: number
  lng: number
  address?: string
  themes?: string[]
  events: ZoneEvent[]
  interactions: CitywalkInteractions
  /** A name and an address with "|" between them. */
  intro_src?: string
  ticket?: SpotTicket
  enrichment?: SpotFacts
}
export interface NearbyPlace {
  id: number
  kind: string
  name: string
  distance_m?: number
  image?: string
}
export interface CitywalkSpotPage {
  spot: CitywalkSpot
  zone?: { zone_key: string; name: string; cover_image?: string }
  nearby: NearbyPlace[]
}
type ReviewScores = Record<'dim1_score' | 'dim2_score' | 'dim3_score', number>
export interface NewSpotReview extends ReviewScores {
  rating: number
  content: string
  images: string[]
}
export interface SpotReview extends NewSpotReview {
  id: number
  user_id: number
  nickname: string
  avatar: string
  time: string
}
export interface SpotReviews extends PagedList<SpotReview> {
  /** Averages of all reviews. */
  summary: Partial<ReviewScores & { rating: number; count: number }>
  my_review: SpotReview | null
}

export interface CitywalkZoneDetail extends CitywalkZone {
  interactions: CitywalkInteractions
  venue_info: { events: ZoneEvent[]; tickets: SpotTicket[] }
  lines: Record<WalkLine, ZoneLine>
  spots: { kind: CitywalkSpotKind; list: ZoneSpot[] }[]
  /** So many gold eggs more for each thing that makes a post fuller. */
  post_step?: number
}
/** How often the member has said "I am here" in a quarter. */
export interface ZoneCheckin {
  checked_today: boolean
  total: number
}
/** What others did in a quarter: said where they are, or wrote something. */
export interface ZoneFeedItem {
  feedType: 'checkin' | 'post'
  id: number
  user_id: number
  nickname: string
  avatar: string
  time: string
  content: string
  location: string
  images: string[]
  /** What a post is about. */
  related: RelatedItem[]
  likes: number
  comments: number
}
export interface ZonePost {
  title: string
  content: string
  images: string[]
  tags: string[]
  related_content: string
  lat: number
  lng: number
  location_text: string
  location_lat?: number
  location_lng?: number
}

/** A route book, as lists show it. */
export interface CitywalkGuide {
  id: number
  /** By which its page is opened. */
  guide_key?: string
  /** The same, in some lists. */
  key?: string
  zone_key?: string
  zone_name?: string
  /** What follows "｜" is its theme. */
  title: string
  /** In one line. */
  hook?: string
  city?: string
  district?: string
  issue_no?: number
  /** Its number in some lists. */
  vol?: number
  /** "full_day", "night", or half a day. */
  duration_type?: string
  stops_n?: number
  km?: number
  walk_min?: number
  theme_tags?: string[]
  start_point?: string
  end_point?: string
  persona_name?: string
  /** How complete it is, of 100. */
  quality_score?: number
  cover_image?: string
  cover_poster?: string
  pdf_cover?: string
  updated_at?: string
  views?: number
  downloads?: number
  favorites?: number
}
/** A guide that a member wrote: how many places, how far in metres, how long on foot. */
export interface UserGuideRecord {
  id: number
  title: string
  places_n?: number
  distance_m?: number
  duration_min?: number
  /** 2 for one that its writer took down; nobody else sees that. */
  status?: number
}
export interface CitywalkPlace {
  id?: number
  spot_id?: number
  name: string
  /** The name, where an answer has it under this one. */
  label?: string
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
  nearest_stations?: TransitStation[]
  last_train?: { hint?: string }
  to?: { lat: number; lng: number; name?: string }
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
export type HotPlaces = Partial<Record<'zones' | 'malls' | 'sights' | 'hotels' | 'foods', PlaceItem[]>> & {
  tasks?: unknown
  products?: unknown
}

/** A restaurant's brand, on a card. */
export interface FoodBrandCard {
  brand_key: string
  name: string
  cat?: string
  logo?: string
  /** How many restaurants it has. */
  stores_n?: number
}
/** A restaurant, as lists show it. */
export interface FoodCard {
  id: number
  name: string
  cat?: string
  img?: string
  /** In yuan, for one person. */
  avg_price?: number
  /** Out of five; null where nobody has said anything. */
  score_all?: number | null
  reviews?: number
  zone_name?: string
  my_visit?: boolean
  my_like?: boolean
}
/** Which restaurants a list holds; what is empty asks for nothing. */
export interface FoodQuery {
  zone_key?: string
  city?: string
  district?: string
  category_group?: string
  cat?: string
  /** "1" for one of several of its brand, "0" for the only one. */
  chain?: '' | '0' | '1'
  /** At least so many points of five. */
  score_range?: '' | '4' | '4.5'
  /** In yuan for one person: up to 50, 100, 200, and above. */
  price_range?: '' | 'p1' | 'p2' | 'p3' | 'p4'
  keyword?: string
  sort?: '' | 'score' | 'price' | 'reviews'
  page?: number
}
export interface FoodFilters {
  categories: string[]
  category_groups: string[]
  zones: { zone_key: string; name: string }[]
  zone_groups: { district: string; children: { zone_key: string; name: string }[] }[]
}
export interface FoodList {
  list: FoodCard[]
  total: number
  pages: number
  filters: FoodFilters
}

/** City walks: zones, route books, places and food shops. */
export const citywalkApi = {
  getUserGuides: (userId: Id) =>
    requestClient.request<{ list: UserGuideRecord[] }>({ url: encodePath`/guide/user/${userId}`, silentFail: true }),
  /** Both are asked while a page opens, so that a failure is no news for the member. */
  getCitywalkCities: () => requestClient.request<{ list: CitywalkCity[] }>({ url: '/citywalk/cities', silent401: true, silentFail: true }),
  locateCitywalkCity: (place: { lat: number; lng: number }) =>
    requestClient.request<LocatedCity>({ url: '/citywalk/locate-city', data: place, silent401: true, silentFail: true }),
  searchCitywalk: (query?: CitywalkQuery, { quiet = false } = {}) =>
    requestClient.request<{ groups: { key: string; label?: string; count: number; items: PlaceItem[] }[]; total: number }>({
      url: '/citywalk/search',
      data: query,
      silentFail: quiet,
    }),
  getCitywalkHotSearch: (city?: string) => requestClient.get<HotPlaces>('/citywalk/hot-search', city ? { city } : {}),
  getCitywalkZones: (query?: CitywalkQuery) => requestClient.get<PagedList<CitywalkZone>>('/citywalk/zones', query),
  getCitywalkZoneMap: (city?: string) =>
    requestClient.get<{ city: string; list: CitywalkZone[] }>(encodePath`/citywalk/zones/map?city=${city || '广州'}`),
  getZone: (key: string) => requestClient.request<CitywalkZoneDetail>({ url: encodePath`/citywalk/zone/${key}`, silentFail: true }),
  getZoneCheckin: (key: string) =>
    requestClient.request<ZoneCheckin>({ url: encodePath`/citywalk/zone/${key}/checkin`, silent401: true, silentFail: true }),
  checkInAtZone: (key: string, place: { lat: number; lng: number }) =>
    requestClient.post<{ message: string }>(encodePath`/citywalk/zone/${key}/checkin`, place),
  getZoneFeed: (key: string, query?: PageQuery) =>
    requestClient.request<PagedList<ZoneFeedItem>>({ url: encodePath`/citywalk/zone/${key}/feed`, data: query, silentFail: true }),
  postInZone: (key: string, post: ZonePost & { idempotency_key: string }) =>
    requestClient.post<{ message: string; reward: number; id: number }>(encodePath`/citywalk/zone/${key}/post`, post),
  getZoneTransit: (key: string, query: { from_lat: number; from_lng: number; to_lat?: number; to_lng?: number }) =>
    requestClient.request<TransitPlan>({ url: encodePath`/citywalk/zone/${key}/transit`, data: query, silentFail: true }),
  getSpot: (id: Id) => requestClient.request<CitywalkSpotPage>({ url: encodePath`/citywalk/spot/${id}`, silentFail: true }),
  getSpotReviews: (id: Id, query: PageQuery) =>
    requestClient.request<SpotReviews>({ url: encodePath`/citywalk/spot/${id}/reviews`, data: query, silent401: true, silentFail: true }),
  reviewSpot: (id: Id, review: NewSpotReview) => requestClient.post<object>(encodePath`/citywalk/spot/${id}/review`, review),
  suggestCover: (suggestion: { zone_key: string; lat: number; lng: number; image_urls: string[] }) =>
    requestClient.post<{ message: string }>('/citywalk/ugc/submit', { type: 'cover', ...suggestion }),
  /** They stand beside other things: without them a page says nothing. */
  getCitywalkGuides: (query?: CitywalkQuery) =>
    requestClient.request<PagedList<CitywalkGuide>>({ url: '/citywalk/guides', data: query, silent401: true, silentFail: true }),
  /** Where a name lies that a member typed; refused when nobody knows it. */
  geocodePlace: (keyword: string, city: string) =>
    requestClient.request<{ lat: number; lng: number; match_name: string; address: string }>({
      url: '/citywalk/geocode',
      data: { keyword, city },
      silentFail: true,
    }),
  searchCitywalkPlaces: (query?: CitywalkQuery) =>
    requestClient.request<{ list: CitywalkPlace[] }>({ url: '/citywalk/place-search', data: query, silentFail: true }),
  getFoodBrands: (query: { city: string; limit: number }) =>
    requestClient.request<{ list: FoodBrandCard[] }>({ url: '/citywalk/food/brands', data: query, silent401: true, silentFail: true }),
  getFoodList: (query: FoodQuery) =>
    requestClient.request<FoodList>({ url: '/citywalk/food/list', data: query, silent401: true, silentFail: true }),
  /** Nobody asked for it, so that a failure is no news. */
  recordShare: (target_type: string, target_id: Id) =>
    requestClient.request<CitywalkInteractions>({
      url: '/citywalk/interact',
      method: 'POST',
      data: { target_type, target_id, action: 'share' },
      silent401: true,
      silentFail: true,
      showLoading: false,
    }),
  interactCitywalkTarget: (targetType: string, targetId: Id, action: string) =>
    requestClient.post<CitywalkInteractions>('/citywalk/interact', { target_type: targetType, target_id: targetId, action }),
}
