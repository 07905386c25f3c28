import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A place as its writer sent it; what the server knows of it holds. */
export interface GuidePlace {
  name: string
  matched_name: string
  address: string
  /** 0 when it has no page. */
  spot_id: number
  zone_key: string
  poi_kind: string
  /** None where nobody knows it. */
  lat?: number
  lng?: number
  /** From 100 on it is just there, above 0 near it. */
  match_score: number
  note: string
}
export interface PlacedGuidePlace extends GuidePlace {
  id: number
  /** The member has checked in here. */
  checked: boolean
}

/** A city walk that a member wrote. */
export interface MemberGuide {
  id: number
  title: string
  summary: string
  content_text: string
  city: string
  district: string
  distance_m: number
  duration_min: number
  places: PlacedGuidePlace[]
  route?: { polyline?: { lat: number; lng: number }[] }
  /** In gold eggs. */
  checkin_reward: number
  status: number
  is_owner: boolean
  source_type: string
  source_url: string
  source_platform: string
}

export interface NewGuide {
  title: string
  summary: string
  content_text: string
  city: string
  district: string
  zone_key: string
  source_type: string
  source_url: string
  source_platform: string
  source_note: string
  is_public: number
  mode: string
  /** As JSON text. */
  places: string
}
export interface ParsedGuide {
  places: GuidePlace[]
  /** What was pasted, without its links. */
  text: string
  source_url: string
  source_platform: string
  title: string
}

/** City walks that members write. */
export const guideApi = {
  getGuide: (id: Id) => requestClient.request<MemberGuide>({ url: encodePath`/guide/${id}`, silent401: true, silentFail: true }),
  createGuide: (guide: NewGuide & { idempotency_key: string }) => requestClient.post<{ guide_id: number }>('/guide/create', guide),
  parseGuide: (source: { source_type: string; source_value: string; city: string; mode: string }) =>
    requestClient.post<ParsedGuide>('/guide/parse', source),
  checkIn: (place: { guide_id: number; place_id: number; latitude: number; longitude: number }) =>
    requestClient.post<{ ok: boolean; message: string }>('/guide/checkin', place),
  setStatus: (id: number, status: number) => requestClient.post<object>('/guide/status', { id, status }),
  deleteGuide: (id: number) => requestClient.post<object>('/guide/delete', { id }),
}
