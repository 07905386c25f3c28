import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface NearbySpot {
  spot_id: number
  name: string
  lat: number
  lng: number
  distance_m?: number
  lighted?: Flag
}

interface Sample {
  lat: number
  lng: number
  accuracy?: number
}
/** A `spot_id` of 0 leaves the choice to the server; `client_token` makes a repeated call harmless. */
export interface LightRequest extends Sample {
  spot_type: 'spot'
  spot_id: number
  samples?: Sample[]
  client_token?: string
}
export interface LightedSpot {
  ok: boolean
  already?: Flag
  name?: string
  spot_name?: string
  reward?: number
  seq_no?: number
  is_first?: Flag
  capped?: Flag
  daily_limit?: number
}

/** How a place stands: how many have lit it, as which of them the member did, and the place of whoever comes next. */
export interface SpotPointInfo {
  /** Not every place can be lit. */
  exists: boolean
  total_users: number
  my_seq: number
  next_seq: number
}

export interface TitleDimension {
  key: 'cities' | 'km' | 'favorites' | 'lights' | 'checkins'
  label: string
  value: number
  /** What gives full marks. */
  gate: string
}
/** Where a member was in one year. */
export interface AnnualReport {
  year: number
  title_name: string
  title_slogan: string
  score: number
  cities: number
  km_walk: number
  /** How the kilometres were worked out. */
  km_note: string
  checkins: number
  zones: number
  favorites: number
  lights: number
  first_lights: number
  eggs_earned: number
  data: {
    cities: { city: string; zones_visited: number; zones_total: number }[]
    dims: TitleDimension[]
    title_basis: string
  }
}

/** Places that a member lights up by being there. */
export const footprintApi = {
  /** Without a report for a year before the member came, or one that has not begun. */
  getAnnualReport: (year: number) => requestClient.get<{ report?: AnnualReport }>('/footprint/annual', { year }),
  getNearby: (query: { lat: number; lng: number; radius: number; limit: number }) =>
    requestClient.request<{ items: NearbySpot[] }>({ url: '/footprint/nearby', data: query, silent401: true, silentFail: true }),
  getPointInfo: (spotId: Id) =>
    requestClient.request<SpotPointInfo>({
      url: '/footprint/point-info',
      data: { spot_type: 'spot', spot_id: spotId },
      silent401: true,
      silentFail: true,
    }),
  lightSpot: (body: LightRequest) => requestClient.post<LightedSpot>('/footprint/light', body),
  /** The same beside whatever the member is doing. */
  lightSpotQuietly: (body: LightRequest) =>
    requestClient.request<LightedSpot>({
      url: '/footprint/light',
      method: 'POST',
      data: body,
      silent401: true,
      silentFail: true,
      showLoading: false,
    }),
}
