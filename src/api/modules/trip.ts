import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export type TripStatus = 0 | 1 | 2 | 3
export type TripStopKind = 'sight' | 'food' | 'mall' | 'hotel' | 'metro' | 'street' | 'shop'
export type TripRide = 'walk' | 'metro' | 'car' | 'bike'
/** Who measured the way from the stop before. */
export type TripLegSource = 'amap' | 'estimate' | 'metro_est' | 'nearby'

export interface TripWeatherNow {
  /** There is an official warning. */
  has_alarm: boolean
  alarms: { title: string; text: string }[]
  advice: string
  suggest_rain_plan: boolean
}

export interface TripPlan {
  id: number
  title: string
  city: string
  days: number
  people: number
  start_date: string
  /** Not begun, on the way, walked, called off. */
  status: TripStatus
  progress_stops: number
  done_stops: number
  progress_text: string
  /** Empty in the middle. */
  pace: '' | 'slow' | 'fast'
  /** How fast the member really walks; `insufficient` as long as too few ways were measured. */
  pace_history: { insufficient: boolean; samples: number; avg_kmh: number; used_kmh: number; note: string }
  weather_now: TripWeatherNow
}

export interface TripItem {
  id: number
  /** 0 where it is no place of the walks: a restaurant. */
  spot_id: number
  name: string
  /** The street. */
  address?: string
  kind: TripStopKind
  arrive_time: string
  /** Empty until the member has been there. */
  arrive_at: string
  /** 0 for a night. */
  stay_min: number
  /** From the stop before, with `walk_min` minutes, however one gets here. */
  distance_m: number
  walk_min: number
  transit_mode: TripRide
  leg_source: TripLegSource | ''
  status: 0 | 1
  lat: number
  lng: number
  indoor: boolean
  /** Counted through the whole plan. */
  sort: number
}
export interface TripDay {
  day_index: number
  trip_date: string
  items: TripItem[]
}

export interface TripLedgerEntry {
  id: number
  /** In fen. */
  amount: number
  category: string
  note: string
  created_at: string
  day_index: number
}
export interface TripChecklistEntry {
  id: number
  name: string
  category: string
  checked: 0 | 1
}

/** How many ways between stops were measured, and how many only estimated. */
export interface TripLegs {
  real: number
  estimated: number
}
export interface TripPlanDetail {
  plan: TripPlan
  days: TripDay[]
  legs?: TripLegs
  ledger_total_yuan: number
  ledgers: TripLedgerEntry[]
  checklists: TripChecklistEntry[]
  checklist_done: number
  checklist_total: number
}

export type TripTraveler = 'solo' | 'couple' | 'kids' | 'elders'
export interface TripCreateRequest {
  title: string
  city: string
  days: number
  people: number
  traveler_type: TripTraveler
  traveler_types: TripTraveler[]
  /** Typed in by the member. */
  travelers_custom: string[]
  start_date: string
  start_time: string
  /** Below a day the length of each day, from there on that of the whole trip. */
  duration_min: number
  /** In yuan, 0 for none. */
  budget: number
  preferences: string[]
  rain_mode: 'indoor' | 'keep' | 'ask'
  transport: 'walk' | 'metro' | 'taxi'
  comfort: ('few_transfer' | 'less_walk' | 'elevator')[]
  meal_prefs: string[]
  hotel_prefs: { budget_per_night: number; room: string; type: 'chain' | 'chain_or_homestay'; max_km_to_next: number }
  target_spots: number[]
  /** Those of them that were picked for who picked none: they may give way to a roof when it rains. */
  advised_spots?: number[]
  /** These are a route, to be walked in its order. */
  in_order: boolean
  source: 'pembrik_create'
}

export interface TripArriveResult {
  /** False says in `message` why it doesn't count. */
  ok: boolean
  message: string
  already: boolean
  reward: number
  plan_finished: boolean
  done_stops: number
  total_stops: number
}

export interface TripPhoto {
  id: number
  url: string
  created_at: string
}
/** An uploaded picture, and where it was taken if the phone could tell. `visibility` 0: the member's alone. */
export interface TripPhotoRequest {
  url: string
  lat?: number
  lng?: number
  visibility: 0
}

export interface TripForecastDay {
  date: string
  day_weather: string
  night_weather: string
  day_temp: number
  night_temp: number
  wind: string
  rain: boolean
}
export interface TripForecast {
  city: string
  future: TripForecastDay[]
}
export interface TripSpotOption {
  spot_id: number
  name: string
  kind: TripStopKind
  indoor: boolean
  /** The member's themes that it fits, with "、" between them. */
  match: string
  city: string
  /** Where it lies. */
  zone_name: string
  image: string
}

export interface TripStaySuggestion {
  zone_key: string
  zone_name: string
  district: string
  why: string
  budget_hint: string
}
export interface TripAdvice {
  intent: {
    city: string
    days: number
    people: number
    budget_level: '' | 'economy' | 'comfort' | 'quality'
    interests: string[]
    warnings: string[]
  }
  stay: { items: TripStaySuggestion[]; note: string }
  booking: { type: string; label: string; links: { platform: string; url: string }[]; note: string }[]
  checklist: string[]
  disclaimer: string
}

const QUIET = { silent401: true, silentFail: true, showLoading: false } as const
export const planPath = (planId: Id) => `/trip/plans/${Number(planId)}`

/** Days in a city, laid out stop by stop, and how far the member has come. */
export const tripApi = {
  /** `total` counts all that fit, with their cities and stops. */
  getPlans: (query: { status: TripStatus | -1; page: number; limit: number }) =>
    requestClient.request<{ items: TripPlan[]; total: number; cities: number; stops: number }>({
      url: '/trip/plans',
      data: query,
      silentFail: true,
    }),
  /** The same wish with the same key makes one plan. An ended session stays with the caller, who keeps what was filled in. */
  createPlan: (body: TripCreateRequest & { idempotency_key: string }) =>
    requestClient.request<{ id: number }>({ url: '/trip/plans', method: 'POST', data: body, silent401: true, silentBizError: true }),
  /** Stops that were reached stay. */
  layOut: (planId: Id, body: { spot_ids?: number[] } = {}) =>
    requestClient.request<{ legs: TripLegs; paused_seconds: number }>({
      url: `${planPath(planId)}/generate`,
      method: 'POST',
      data: body,
      silent401: true,
      silentBizError: true,
    }),
  getPlan: (planId: Id) => requestClient.request<TripPlanDetail>({ url: planPath(planId), silentFail: true }),
  getElevation: (planId: Id) => requestClient.request<{ available: boolean }>({ url: `${planPath(planId)}/elevation`, ...QUIET }),
  /** The stops of one day. */
  reorder: (planId: Id, ids: number[]) => requestClient.post(`${planPath(planId)}/items/reorder`, { ids }),
  deleteStop: (planId: Id, stopId: Id) => requestClient.delete(`${planPath(planId)}/items/${Number(stopId)}`),
  /** `arrived_at` in milliseconds, for an arrival that was kept on the device. A failure stays with the caller, who keeps it there. */
  arrive: (planId: Id, stopId: Id, body: { lat: number; lng: number; arrived_at?: number }, showLoading = true) =>
    requestClient.request<TripArriveResult>({
      url: `${planPath(planId)}/items/${Number(stopId)}/arrive`,
      method: 'POST',
      data: body,
      silent401: true,
      silentFail: true,
      showLoading,
    }),

  getPhotos: (planId: Id) => requestClient.request<{ photos: TripPhoto[] }>({ url: `${planPath(planId)}/photos`, ...QUIET }),
  addPhoto: (planId: Id, body: TripPhotoRequest) => requestClient.post<{ id: number }>(`${planPath(planId)}/photos`, body),

  getWeather: (city: string) => requestClient.request<TripForecast>({ url: '/trip/weather', data: { city }, ...QUIET }),
  getDistricts: (city: string) => requestClient.get<{ items: { district: string; spots: number }[] }>('/trip/options/districts', { city }),
  /** By their ids instead, those of a route. */
  searchSpots: (query: { city: string; district: string; keyword: string; limit: number } | { ids: string }) =>
    requestClient.get<{ items: TripSpotOption[] }>('/trip/options/spots', query),
  getRecommendedSpots: (query: { city: string; prefs: string; exclude: string; limit: number }) =>
    requestClient.get<{ items: TripSpotOption[]; basis: string }>('/trip/recommend/spots', query),
  askConcierge: (body: { text: string; city?: string; days?: number; people?: number }, isQuiet = false) =>
    requestClient.request<TripAdvice>({ url: '/trip/concierge', method: 'POST', data: body, changes: false, ...(isQuiet && QUIET) }),
}
