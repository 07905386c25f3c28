import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { NearestZone, UniversityRecord } from './campus'
import type { CampusActivity, CampusTaskRow } from './campus-channel'
import type { TransitPlan, TransitStation } from './citywalk'

export interface UniversityCity {
  city: string
  schools: number
}

/** A place around a school, or another school; without a distance as long as nobody has measured it. */
export interface NearbyPlace {
  name: string
  distance_m?: number
  univ_key?: string
}
export const SURROUNDINGS = ['mall', 'market', 'convenience', 'metro', 'bus', 'school'] as const
/** null is not 0: nobody has counted. */
export type SurroundingCounts = Partial<Record<(typeof SURROUNDINGS)[number], number | null>>
type SurroundingPlaces = Partial<Record<'top_malls' | 'top_markets' | 'top_conveniences' | 'nearby_schools', NearbyPlace[]>>
type Station = Pick<TransitStation, 'name'> & Partial<TransitStation>

export interface UniversityNearby {
  school_name: string
  city?: string
  address?: string
  /** Somebody has looked around the school itself. */
  poi_collected?: boolean
  counts?: SurroundingCounts & SurroundingPlaces
  nearby?: { counts?: SurroundingCounts & SurroundingPlaces; top_malls?: NearbyPlace[] }
  traffic?: { metro?: NearbyPlace[]; bus_top?: NearbyPlace[] }
  nearest_zone?: NearestZone | null
  note?: string
}

export const ACADEMIC_FIGURES = ['doctor', 'doctor_2nd', 'master', 'master_2nd', 'key_subject', 'lab'] as const
export interface UniversityProfile extends Omit<UniversityRecord, 'counts'> {
  province?: string
  address?: string
  lat?: number
  lng?: number
  intro?: string
  links?: Partial<Record<'official_site' | 'admission_site' | 'wechat_mp' | 'sun_gaokao_url' | 'baike_url', string>>
  /** The body that it belongs to. */
  authority?: string
  /** Somebody has looked around the school itself. */
  poi_collected?: boolean
  /** `rank` names places: "综合:1,理工:2". */
  counts?: SurroundingCounts & Partial<Record<(typeof ACADEMIC_FIGURES)[number], number>> & { rank?: string; belong?: string }
  /** Its students. */
  scale?: number
  campus_n?: number
  campuses?: UniversitySiteRow[]
  traffic?: { metro?: Station[] }
  contact?: { phone?: string; email?: string }
}

export interface UniversitySiteRow {
  id: number
  campus_name: string
  is_main?: boolean
  district?: string
  zone_dist_m?: number | null
}
/** One of the grounds of a school. */
export interface UniversitySite extends Omit<UniversitySiteRow, 'zone_dist_m'> {
  school?: { univ_key?: string; school_name?: string }
  address?: string
  city?: string
  student_n?: number
  lat?: number
  lng?: number
  zone?: { key?: string; name: string; dist_m?: number | null; walk_min?: number; malls_n?: number } | null
  siblings?: UniversitySiteRow[]
  note?: string
}

/** One of the member's own samples. */
export interface CampusSample {
  placement_id: number
  claim_id: number
  /** 0 open, 2 used, 3 expired. */
  status: number
  pickup_code: string
}

export const universityApi = {
  getCities: () => requestClient.get<{ items: UniversityCity[] }>('/universities/cities'),
  getUniversity: (key: string) => requestClient.get<UniversityProfile>(encodePath`/university/${key}`),
  getNearby: (key: string) => requestClient.get<UniversityNearby>(encodePath`/university/${key}/nearby`),
  getTransit: (key: string, query: { from_lat: number; from_lng: number }) =>
    requestClient.request<TransitPlan>({ url: encodePath`/university/${key}/transit`, data: query, silentFail: true }),
  getTasks: (key: string) => requestClient.get<{ items: CampusTaskRow[] }>(encodePath`/university/${key}/tasks`, {}, true, true),
  /** Samples that are handed out there. */
  getPlacements: (key: string) => requestClient.get<{ items: CampusActivity[] }>(encodePath`/campus/${key}/placements`, {}, true, true),
  getMySamples: () => requestClient.get<{ items: CampusSample[] }>('/campus/sample/my', {}, true, true),
  getSite: (id: Id) => requestClient.get<UniversitySite>(encodePath`/campus-site/${id}`),
}
