import { requestClient } from '@/utils/request'

export type SportType = 'walk' | 'hike' | 'run' | 'ride'

export interface RecordedTrack {
  /** Each as longitude, latitude. */
  points: [number, number][]
  distance_km: number
  duration_s: number
  /** One for a run, however often it is sent. */
  client_track_id: string
  title: string
  zone_name: string
  source: string
}

export interface TerritoryRun {
  track_id: number
  sport_type: SportType
  /** Each as latitude, longitude. */
  points: [number, number][]
  distance_m: number
  duration_s: number
}

/** What the ground inside a run brought. */
export interface TerritoryClaim {
  ok: boolean
  run_id: number
  /** 0 when no ground was won. */
  polygon_id: number
  zone_key: string
  area_m2: number
  /** Gold eggs: for the ground and for the distance. */
  points: number
  area_points: number
  distance_points: number
  /** How many grounds of others it weakened. */
  weakened: number
  week_no: string
  message: string
}

/** A long way takes its time on a slow connection, and the recorder says itself how it went. */
const SENDING = { method: 'POST', timeout: 60_000, showLoading: false, silentBizError: true } as const

/** A walk or ride that was recorded with the phone. */
export const sportRunApi = {
  saveTrack: (track: RecordedTrack): Promise<{ track_id: number }> =>
    requestClient.request({ url: '/ride/track', data: { ...track }, ...SENDING }),
  claimGround: (run: TerritoryRun): Promise<TerritoryClaim> =>
    requestClient.request({ url: '/territory/run', data: { ...run }, ...SENDING, silent401: true }),
}
