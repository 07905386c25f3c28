import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { planPath, type TripDay, type TripPlan, type TripRide } from './trip'

/** The nearest of its kind to a stop, and how long it takes on foot. */
export interface SupplyPoint {
  name: string
  walk_min: number
  lat: number
  lng: number
}
/** Points are missing where there is none within a kilometre. */
export interface SupplyStop {
  item_id: number
  name: string
  restroom: SupplyPoint | null
  /** A station, or where a taxi can stop. */
  metro: SupplyPoint | null
  parking: SupplyPoint | null
  /** One gets away from here within the threshold. */
  retreat_ok: boolean
}
export interface SupplyReport {
  /** False says why in `message`. */
  ok: boolean
  message: string
  stops: SupplyStop[]
  worst_retreat_min: number
  all_retreat_ok: boolean
  retreat_threshold_min: number
}

export interface OfflineStop {
  item_id: number
  name: string
  address: string
  /** Of a restaurant. */
  phone: string
  arrive_time: string
  distance_m: number
  transit_mode: TripRide
  /** The way there, in words. */
  guide: string
}
/** All that a member needs to walk a trip without a signal. */
export interface OfflinePackage {
  ok: boolean
  message: string
  version: string
  /** For whom it was made: others on the same phone don't read it. */
  member_id: number
  stops: OfflineStop[]
  note: string
  plan: TripPlan
  days: TripDay[]
  supply: SupplyReport
}

export interface RainStop {
  name: string
  arrive_time: string
  indoor: boolean
  /** Which outdoor stop it stands for; empty for one that stays. */
  replaced_from: string
}
export interface RainReport {
  ok: boolean
  message: string
  original: Omit<RainStop, 'replaced_from'>[]
  variant: RainStop[]
  swaps: { from: string; to: string; distance_m: number }[]
  /** Outdoor stops with nothing under a roof near them. */
  unswapped: string[]
  rules: string[]
  original_km: number
  variant_km: number
  delta_m: number
  growth_pct: number
  /** It makes the way little longer, else `reject_reason` says by how much. */
  accepted: boolean
  reject_reason: string
}

/** What helps on the way: a package for walking without a signal, another way when it rains, and how to get away. */
export const tripWayApi = {
  getOffline: (planId: Id) => requestClient.request<OfflinePackage>({ url: `${planPath(planId)}/offline`, silentFail: true }),
  getSupply: (planId: Id) => requestClient.request<SupplyReport>({ url: `${planPath(planId)}/supply`, silentFail: true }),
  getRain: (planId: Id) =>
    requestClient.request<RainReport>({
      url: `${planPath(planId)}/rain`,
      method: 'POST',
      data: {},
      silentFail: true,
      changes: false,
      showLoading: false,
    }),
  /** `force` takes a variant that makes the way much longer. */
  applyRain: (planId: Id, force: boolean) =>
    requestClient.request<{ applied: boolean; message: string }>({
      url: `${planPath(planId)}/rain`,
      method: 'POST',
      data: { apply: 1, force: force ? 1 : 0 },
      silentBizError: true,
    }),
}
