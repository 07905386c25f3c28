import type { Flag, Id, PagedList, PageQuery, VenueCallResult } from '@/api/types'
import type { UniversityLevel } from '../codes/campus'
import { requestClient } from '@/utils/request'

/** The quarter of the walks next to a school. */
export interface NearestZone {
  zone_key?: string
  name: string
  zone_name?: string
  city?: string
  district?: string
  /** 0 from inside; null as long as nobody has measured it. */
  distance_m?: number | null
  malls_n?: number
}

export interface UniversityRecord {
  univ_key: string
  school_id?: number
  school_name: string
  city?: string
  district?: string
  /** 本科, 专科 or another. */
  school_type?: string
  category?: string
  /** A list, or a text with signs between them. */
  level_tags?: string[] | string
  student_total?: number
  logo?: string
  cover_image?: string
  nearest_zone?: NearestZone | null
  /** Around it; null where nobody has looked. */
  counts?: Partial<Record<'mall' | 'metro', number | null>>
  // Only in some answers, or the same under other names
  key?: unknown
  school_code?: unknown
  id?: unknown
  name?: unknown
}

export interface UniversityWish extends PageQuery {
  city?: string
  /** All cities are asked for, and this one comes first. */
  near?: string
  keyword?: string
  type?: string
  feature?: string
  category?: string
}
/** Each count says what a choice would show beside the others that are made. */
export interface UniversityCounts {
  features?: Partial<Record<'all' | UniversityLevel, number>>
  categories?: { name: string; count: number }[]
}

/** What the code of a school opens. */
export interface ScannedCampus {
  campus: {
    id: number
    /** Its key in the archive. */
    univ_key?: string
    campus_name?: string
    /** The picture at the top. */
    qr_code?: string
    campus_type?: string
    /** Its city. */
    location?: string
  }
  activities?: {
    id: number
    title?: string
    activity_name?: string
    cover_image?: string
    cover?: string
    start_time?: string
    end_time?: string
    participants?: number
    participant_count?: number
    tags?: string[]
  }[]
  benefits?: { id: number; name?: string; desc?: string; description?: string; icon?: string }[]
  is_verified?: Flag
  // Only in some answers, or the same under other names
  campus_name?: unknown
  qr_code?: unknown
  campus_type?: unknown
  location?: unknown
}
export const CAMPUS_BOARDS = ['integral', 'task', 'checkin'] as const
export type CampusBoard = (typeof CAMPUS_BOARDS)[number]
export interface CampusRank {
  user_id: number
  avatar?: string
  nickname?: string
  department?: string
  score?: number
}

export const campusApi = {
  getScannedCampus: (schoolId: Id) => requestClient.get<VenueCallResult<ScannedCampus>>('/h5/scan/campus', { school_id: schoolId }),
  getCampusRanking: (schoolId: Id, type: CampusBoard) =>
    requestClient.get<VenueCallResult<{ list: CampusRank[] }>>('/h5/scan/campus-ranking', { school_id: schoolId, type }),
  getUniversities: (query?: UniversityWish) =>
    requestClient.get<PagedList<UniversityRecord> & UniversityCounts & { items: UniversityRecord[] }>('/universities', query),
}
