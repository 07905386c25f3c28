import type { CitywalkSpotKind } from '@/api/modules/citywalk'
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export type RouteSource = 'official' | 'creator'

export interface TripRouteStop {
  name: string
  kind: CitywalkSpotKind
  spot_id: number
  /** From the stop before, with `walk_min` minutes; 0 for the first. */
  leg_km: number
  walk_min: number
}
/** A walk through one quarter, ready to be walked. */
export interface TripRoute {
  id: Id
  title: string
  source: RouteSource
  cover: string
  city: string
  zone_key: string
  zone_name: string
  km: number
  stops_n: number
  walk_min: number
  /** How many members have walked it. */
  walked_count: number
  /** What speaks for it, in a few words: "全程有顶". */
  label: string
  /** From where the member stands, when the nearest were asked for. */
  distance_m?: number
  owner_name: string
  /** What its maker says of themselves. */
  owner_tag: string
  summary: string
}
export interface TripRouteDetail extends TripRoute {
  stops: TripRouteStop[]
  /** 0 for ours. */
  owner_user_id: number
  is_following: boolean
}
/** Being looked at, shown to all, returned. */
export type RouteStatus = 0 | 1 | 2
export interface OwnTripRoute extends TripRoute {
  stops: TripRouteStop[]
  status: RouteStatus
  status_text: string
  /** Why it was returned. */
  audit_note: string
  can_resubmit: boolean
}

/** A place that a route may lead to. */
export interface RouteSpotOption {
  spot_id: number
  name: string
  kind_text: string
  indoor: boolean
}
/** Made of where the member has been, in that order. */
export interface RouteDraft {
  spot_ids: number[]
  zone_key: string
  zone_name: string
  title: string
  stops_n: number
  km: number
  walk_min: number
  /** It could be sent as it is. */
  passes_gate: boolean
}
export interface NewTripRoute {
  title: string
  zone_key: string
  /** In the order in which they are walked. */
  spot_ids: number[]
  summary: string
  owner_tag: string
}

export interface PlazaQuery {
  city: string
  type: 'all' | RouteSource
  page?: number
  limit: number
  sort?: 'near'
  lat?: number
  lng?: number
}

/** Walks that we and members have put together, for others to walk. */
export const tripRouteApi = {
  getPlaza: (query: PlazaQuery) =>
    requestClient.request<{ items: TripRoute[]; total: number }>({ url: '/trip/plaza', data: query, silentFail: true }),
  getRoute: (id: Id) => requestClient.request<{ route: TripRouteDetail }>({ url: encodePath`/trip/routes/${id}`, silentFail: true }),
  /** Nobody waits for it, so that a failure is no news. */
  markWalked: (id: Id) =>
    requestClient.request({
      url: encodePath`/trip/routes/${id}/walked`,
      method: 'POST',
      silent401: true,
      silentFail: true,
      showLoading: false,
    }),
  /** Follows who made it, or no longer does. An ended session stays with the caller. */
  follow: (id: Id, action: 'follow' | 'unfollow') =>
    requestClient.request<{ following: boolean }>({
      url: encodePath`/trip/routes/${id}/follow`,
      method: 'POST',
      data: { action },
      silent401: true,
    }),

  getRouteSpots: (query: { zone_key: string; limit: number }) =>
    requestClient.request<{ items: RouteSpotOption[] }>({ url: '/trip/route-spots', data: query, silentFail: true }),
  draftRoute: (body: { limit: number; days: number }) =>
    requestClient.request<{ draft: RouteDraft | null; message: string }>({
      url: '/trip/route-draft',
      method: 'POST',
      data: body,
      silent401: true,
      silentFail: true,
      changes: false,
      showLoading: false,
    }),
  /** The page says why it was refused. */
  submitRoute: (body: NewTripRoute & { idempotency_key: string }) =>
    requestClient.request({ url: '/trip/route-submit', method: 'POST', data: body, silent401: true, silentFail: true }),
  getMyRoutes: () => requestClient.request<{ items: OwnTripRoute[] }>({ url: '/trip/my-routes', silent401: true, silentFail: true }),
  resubmitRoute: (id: Id) => requestClient.post('/trip/route-resubmit', { id }),
}
