import type { Flag, Id } from '@/api/types'
import { API_BASE_URL } from '@/utils/build-env'
import { t } from '@/utils/i18n'
import { isPlainObject, recordOf, textOf } from '@/utils/fields'
import { isEnvelopeSuccess, requestClient } from '@/utils/request'
import { sendForm } from '@/utils/upload/send'

export interface NearbySpot {
  spot_id: number
  /** The same, from some servers. */
  id?: number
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
/** A `spot_id` of 0 leaves the choice to the server; `client_token` makes a repeated call harmless, `trip_plan_id` says on which trip. */
export interface LightRequest extends Sample {
  spot_type: 'spot'
  spot_id: number
  samples?: Sample[]
  trip_plan_id?: number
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
  /** Somebody has lit it. */
  exists: boolean
  /** False for what nobody can light, such as a car park. */
  lightable?: boolean
  total_users: number
  my_seq: number
  next_seq: number
  /** The member has had the eggs for as many places as a day allows. */
  capped?: Flag
  daily_limit?: number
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
  /** For what the title is given; the first title of everybody asks for nothing. */
  title_of?: TitleDimension['key'] | 'firstLights'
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
    /** None in a year without a way on foot. */
    longest_day?: { day: string; km: number }
  }
}

/** One figure of two years side by side; `result` as the member sees it. */
export interface PkItem {
  key: TitleDimension['key']
  label: string
  result: PkResult
  mine: number
  theirs: number
}
export type PkResult = 'win' | 'lose' | 'tie'
export interface AnnualPk {
  items: PkItem[]
  result: PkResult
  my_title: string
  their_title: string
  /** Figures won and lost. */
  win: number
  lose: number
  /** Gold eggs that the member got for it. */
  reward: number
  /** Why a win brought none. */
  reward_note: string
  /** It stands in this year's record. */
  already: boolean
}
export interface AnnualPkHistory {
  /** The scores are the figures that each was ahead in. */
  items: { peer_name: string; my_score: number; peer_score: number; result: PkResult }[]
  win: number
  lose: number
  total: number
  /** What friends type in. */
  my_user_id: number
}

export type FootprintKind = 'visit' | 'light' | 'favorite' | 'trip' | 'like' | 'share'
export interface FootprintEvent {
  type: FootprintKind
  date?: string
  created_at?: string
  title?: string
  /** The same, from some servers. */
  name?: string
  city?: string
  /** The page that shows the place. */
  route?: string
}
export interface FootprintCity {
  city: string
  zones_visited: number
  zones_total: number
  checkins: number
  lat?: number
  lng?: number
}
export interface FootprintStats {
  cities: number
  zones: number
  checkins: number
  km_walk: number
  far_trips: number
  favorites: number
  likes: number
  shares: number
  egg_total: number
  first_at: string
  last_at: string
}
export interface FootprintOverview {
  stats: FootprintStats
  cities: FootprintCity[]
  timeline: FootprintEvent[]
  /** How the kilometres are counted. */
  km_note: string
}

export interface VisitedPlace {
  /** Empty outside all quarters. */
  zone_key: string
  name: string
  city: string
  at: string
  lat?: number
  lng?: number
}
export interface LitPoint {
  point_id: number
  name: string
  /** The member was the so-manieth to light it. */
  seq_no: number
  total_users: number
  is_first: Flag
  lat?: number
  lng?: number
}
export interface FootprintMapData {
  cities: FootprintCity[]
  spots: VisitedPlace[]
  lights: LitPoint[]
  stats: { cities: number; zones: number; lights: number; first_lights: number }
}

/** Where and when a photo was taken. */
export interface FootprintImportItem {
  id: number
  city: string
  zone_key: string
  zone_name: string
  /** Empty when the photo doesn't say. */
  taken_at: string
}
export interface FootprintPreview {
  batch_no: string
  summary: { parsed: number; skipped: number; duplicated: number }
  items: FootprintImportItem[]
}

/** The server has nothing to say of a photo that arrived. */
const NOT_READ: FootprintPreview = { batch_no: '', summary: { parsed: 0, skipped: 1, duplicated: 0 }, items: [] }

/** Places that a member lights up by being there. */
export const footprintApi = {
  /** Without a report for a year before the member came, or one that has not begun. */
  getAnnualReport: (year: number) => requestClient.request<{ report?: AnnualReport }>({ url: '/footprint/annual', data: { year } }),
  /** Without items when one of the two has no report for the year. The page says itself what went wrong. */
  startPk: (friendId: number, year: number) =>
    requestClient.request<Partial<AnnualPk>>({
      url: '/footprint/annual/pk',
      method: 'POST',
      data: { friend_id: friendId, year },
      silentBizError: true,
      showLoading: false,
    }),
  /** Whoever has asked for it can be challenged by friends. */
  getPkHistory: () => requestClient.request<AnnualPkHistory>({ url: '/footprint/annual/pk/history', silent401: true, silentFail: true }),
  getNearby: (query: { lat: number; lng: number; radius: number; limit: number }) =>
    requestClient.request<{ items: NearbySpot[] }>({ url: '/footprint/nearby', data: query, silent401: true, silentFail: true }),
  getPointInfo: (spotId: Id) =>
    requestClient.request<SpotPointInfo>({
      url: '/footprint/point-info',
      data: { spot_type: 'spot', spot_id: spotId },
      silent401: true,
      silentFail: true,
    }),
  getFootprintOverview: (limit: number) =>
    requestClient.request<FootprintOverview>({ url: '/footprint/overview', data: { limit }, silentFail: true }),
  getFootprintMap: () => requestClient.get<FootprintMapData>('/footprint/map', { spot_limit: 300 }),
  /** Those that the member has not lit yet. */
  getNearbyLightable: (query: { lat: number; lng: number; radius: number; limit: number }) =>
    requestClient.request<{ items: NearbySpot[] }>({ url: '/footprint/nearby-lightable', data: query, silentFail: true }),
  getImportSummary: () =>
    requestClient.request<{ summary: { points: number; cities: number } }>({
      url: '/footprint/import/summary',
      silentFail: true,
      showLoading: false,
    }),
  /**
   * Reads where and when a photo was taken, which the server then forgets. Nothing when the photo did not arrive; rejects with
   * the server's words and number when it was refused.
   */
  async previewPhoto(path: string): Promise<FootprintPreview | undefined> {
    const url = `${API_BASE_URL}/footprint/import/preview`
    const answer = await sendForm(path, {}, { url, name: 'files[0]', timeout: 60_000 }).catch(() => undefined)
    const { code, message, data } = recordOf(answer?.data)
    // Whatever the code beside it.
    if (isPlainObject(data)) return data as unknown as FootprintPreview
    if ((code ?? undefined) === undefined || Number(code) === 500) return undefined
    if (isEnvelopeSuccess({ code })) return NOT_READ
    throw Object.assign(new Error(textOf(message) || t('upload.failed')), { code })
  },
  confirmImport: (body: { batch_no: string; items: FootprintImportItem[]; idempotency_key: string }) =>
    requestClient.request<{ saved: number; summary: { cities: number; zones: number } }>({
      url: '/footprint/import/confirm',
      method: 'POST',
      data: body,
      only200: true,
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
