import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** The copy of a trip tells less of a stop than the trip itself, and has kinds of its own. */
export type SharedStopKind = 'sight' | 'shop' | 'food' | 'hotel' | 'transit' | 'street' | 'other'
export interface SharedTripStop {
  day: number
  arrive_time: string
  name: string
  kind: SharedStopKind
  stay_min: number
  /** From the stop before. */
  distance_m: number
}
/** What friends see of a trip, as it was when it was shared last. */
export interface TripShareSnapshot {
  title: string
  city: string
  start_date: string
  days: number
  people: number
  stops_n: number
  km: number
  /** Minutes at all stops together. */
  walk_min: number
  /** How the times were obtained. */
  note: string
  stops: SharedTripStop[]
}

export const tripShareApi = {
  /** Makes the copy anew; a trip has one token for good. `isQuiet`: nobody asked for it, so nobody hears that it failed. */
  share: (planId: Id, isQuiet = false) =>
    requestClient.request<{ token: string }>({
      url: `/trip/plans/${Number(planId)}/share`,
      method: 'POST',
      ...(isQuiet && { silent401: true, silentFail: true, changes: false, showLoading: false }),
    }),
  getShared: (token: string) =>
    requestClient.request<{ snapshot: TripShareSnapshot; published_at: string }>({
      url: encodePath`/trip/share/${token}`,
      silentFail: true,
    }),
}
