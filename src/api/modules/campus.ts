import type { PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface UniversityRecord {
  univ_key: string
  school_id?: number
  school_name: string
  city?: string
  district?: string
  school_type?: string
  level_tags?: string[]
  student_total?: number
  logo?: string
  cover_image?: string
  nearest_zone?: { zone_key?: string; name: string } | null
}

export const campusApi = {
  getUniversities: (query?: PageQuery & { keyword?: string; city?: string }) =>
    requestClient.get<PagedList<UniversityRecord> & { items: UniversityRecord[] }>('/universities', query),
}
