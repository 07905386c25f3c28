import { bodyOf } from '@/api/helpers'
import type { Id } from '@/api/types'
import { rowsOf } from '@/utils/fields'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { Coordinates } from '@/utils/location'
import type { PaymentOrder } from '@/utils/host-payment'
import { getChallengeJson as readPublic } from './challenge'

/** How ground becomes gold eggs. */
export interface TerritoryRule {
  points_per_m2: number
  max_area_m2_per_run: number
  max_points_per_run: number
  max_points_per_week: number
  /** For ground and distance together. */
  daily_points_cap_shared: number
  /** The share of its strength that ground keeps when somebody else takes it. */
  weaken_ratio: number
}

/** Ground that the member won with one run. */
export interface TerritoryPolygon {
  id: number
  zone_key: string
  zone_name: string
  points: Coordinates[]
  center: { lat: number; lng: number }
  area_m2: number
  week_no: string
  /** In percent. */
  strength: number
  points_awarded: number
  distance_m: number
}
export interface TerritoryZoneSummary {
  zone_key: string
  name: string
  area_m2: number
  blocks: number
  first_week: string
}
export interface TerritoryZoneOption {
  zone_key: string
  name: string
  city: string
  center_lat: number | null
  center_lng: number | null
  has_territory: boolean
}
export interface TerritoryLeague {
  tier: string
  progress: string
  streak_weeks: number
}
export interface TerritoryMap {
  zones: TerritoryZoneSummary[]
  polygons: TerritoryPolygon[]
  available_zones: TerritoryZoneOption[]
  total_area_m2: number
  week_points: number
  today_points: number
  week_no: string
  league: TerritoryLeague
  rule?: TerritoryRule
  /** Where the map opens. */
  focus_zone_key: string
}

export interface ZoneBoardRow {
  rank: number
  owner_user_id: number
  nickname: string
  avatar: string
  blocks: number
  takeovers: number
  area_m2: number
}
export interface ZoneBoardStat {
  total_area_m2: number
  participants: number
  contests: number
  coverage_pct: number | null
}

export interface TerritoryEvent {
  id: number
  title: string
  subtitle: string
  fee_cents: number
  fee_yuan: string
  start_at: string
  signup_deadline: string
  /** 0 for no limit. */
  max_participants: number
  signup_count: number
  signup_open: boolean
  /** How the member who asks stands with it; nothing without a sign-up that counts. */
  my_status: number | null
}
export interface EventSignupResult {
  status: 'signed' | 'pending_pay'
  pay_ready: boolean
  pay_params?: PaymentOrder
  message: string
}
export interface TerritoryEventSignup {
  id: number
  event_id: number
  title: string
  status: number
  start_at: string
  /** Empty for a race that belongs to no quarter. */
  zone_key: string
  zone_name: string
  bib_no: string
  amount_cents: number
  amount_yuan: string
  order_no: string
  /** Why the member can't leave it any more. */
  block_reason: string
}

/** The page says itself what did not load. What is the member's own leads to the login once their session can't be renewed. */
const readOwn = <Answer,>(url: string) => requestClient.request<Answer>({ url, timeout: 15_000, silentFail: true, only200: true })

/** Ground that members win by going round it, and the races of its quarters. */
export const territoryApi = {
  getTerritoryRule: (zoneKey = '') => readPublic<{ rule?: TerritoryRule }>('/territory/rule', zoneKey ? { zone_key: zoneKey } : {}),
  getTerritoryMap: () => readOwn<TerritoryMap>('/territory/map'),
  getTerritoryZoneBoard: (zoneKey: string, limit = 20) =>
    readPublic<{ list: ZoneBoardRow[]; stat: ZoneBoardStat }>(encodePath`/territory/zone/${zoneKey}`, { limit }),
  getTerritoryEvents: (zoneKey = '') => readPublic<{ list: TerritoryEvent[] }>('/territory/events', zoneKey ? { zone_key: zoneKey } : {}),
  getMyTerritoryEvents: () => readOwn<{ list: TerritoryEventSignup[] }>('/territory/event-mine'),
  signUpTerritoryEvent: (eventId: Id, openid = '') =>
    requestClient.post<EventSignupResult>(encodePath`/territory/event/${eventId}/signup`, { openid }),
  cancelTerritoryEventSignup: (eventId: Id) => requestClient.post<{ message: string }>(encodePath`/territory/event/${eventId}/cancel`, {}),
  /** The quarters that have a board; none where they can't be read. */
  getBoardZoneOptions: () =>
    requestClient
      .request<{ list: { zone_key: string; name: string }[] }>({
        url: '/citywalk/zones',
        data: { limit: 30 },
        silentFail: true,
        silent401: true,
      })
      .then((answer) => rowsOf(bodyOf(answer).list).map(({ zone_key, name }) => ({ zone_key, name })))
      .catch(() => []),
}
