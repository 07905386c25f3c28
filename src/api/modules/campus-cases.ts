import type { Flag, Id, PagedList, PageQuery } from '@/api/types'
import { getAccessToken } from '@/utils/auth/session'
import { API_BASE_URL } from '@/utils/build-env'
import { withCampusChannelParams } from '@/subjects/campus/campus-channel'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { CampusChannelQuery } from './campus-channel'

/** What the partner did with a brand at some schools. */
export interface CampusCase {
  id: number
  cover?: string
  industry?: string
  category?: string
  brand_name?: string
  title: string
  summary?: string
  school_names?: string[]
  like_count?: number
  favorite_count?: number
  review_count?: number
  /** Of the whole proposal. It opens for a few minutes, and only for who may read all of it. */
  pdf_url?: string
}

export interface CampusCaseMarks {
  liked: Flag
  like_count: number
  favorited: Flag
  favorite_count: number
}

export type CampusCaseDetail = CampusCase & CampusCaseMarks & { can_review: Flag; can_download: Flag }

export interface CasePdfMeta {
  page_count: number
  /** So many are for everybody. */
  preview_page_limit: number
  is_member: Flag
  can_view_all: Flag
}

export interface CaseReview {
  id: number
  nickname: string
  avatar?: string
  rating: number
  content: string
  created_at: string
  /** The member's own comes first. */
  mine?: Flag
}

const PAGE_TIMEOUT = 30_000
const caseUrl = (id: Id, part = '') => encodePath`/campus/partner/cases/${id}` + part

export const campusCaseApi = {
  getCases: (query?: CampusChannelQuery & PageQuery & { industry?: string }) =>
    requestClient.get<PagedList<CampusCase> & { items: CampusCase[]; industries: string[] }>(
      '/campus/partner/cases',
      withCampusChannelParams(query),
      true,
      true,
    ),
  getCase: (id: Id, query?: CampusChannelQuery) => requestClient.get<CampusCaseDetail>(caseUrl(id), withCampusChannelParams(query)),
  getPdfMeta: (id: Id, query?: CampusChannelQuery) =>
    requestClient.get<CasePdfMeta>(caseUrl(id, '/pdf-meta'), withCampusChannelParams(query), true, true),
  /** A page as a PNG picture, which is no record that the request client could read. */
  async getPdfPage(id: Id, page: number, query?: CampusChannelQuery): Promise<{ status: number; bytes: ArrayBuffer }> {
    const values = Object.entries(withCampusChannelParams(query)).map(
      ([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`,
    )
    const token = getAccessToken()
    const { statusCode, data } = await callPlatform('request', {
      url: `${API_BASE_URL}${caseUrl(id, `/pdf-pages/${page}`)}?${values.join('&')}`,
      method: 'GET',
      header: token ? { Authorization: `Bearer ${token}` } : {},
      responseType: 'arraybuffer',
      timeout: PAGE_TIMEOUT,
    })
    return { status: statusCode, bytes: data as ArrayBuffer }
  },
  getReviews: (id: Id, query?: PageQuery) => requestClient.get<PagedList<CaseReview>>(caseUrl(id, '/reviews'), query),
  review: (id: Id, body: CampusChannelQuery & { rating: number; content: string }) =>
    requestClient.post(caseUrl(id, '/reviews'), withCampusChannelParams(body)),
  /** Says how it shall be, so that a second call after a lost answer changes nothing. */
  mark: (id: Id, kind: 'like' | 'favorite', on: boolean) =>
    requestClient.request<CampusCaseMarks>({ url: caseUrl(id, `/${kind}`), method: 'POST', data: { on }, showLoading: false }),
}
