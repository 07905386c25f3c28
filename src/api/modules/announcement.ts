import type { Done, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface AnnouncementRecord {
  id: number
  title?: string
  summary?: string
  content?: string
  /** Wins over `content`. */
  content_html?: string
  /** "platform", "activity", "merchant" or "system". */
  type?: string
  /** A short word beside the title. */
  tag?: string
  /** Concerns everybody: stands above the others. */
  is_top?: boolean
  publish_time?: string
  created_at?: string
  view_count?: number
  author?: string
  source?: string
  is_read?: boolean
  like_count?: number
  read_count?: number
}

/** The platform's news. */
export const announcementApi = {
  getList: (query?: PageQuery & { type?: string }) => requestClient.get<PagedList<AnnouncementRecord>>('/announcements', query),
  getDetail: (id: Id) => requestClient.get<AnnouncementRecord | undefined>(encodePath`/announcements/${id}`),
  /** Nobody waits for it. */
  recordView: (body: { announcement_id: Id }) =>
    requestClient.request<Done>({
      url: '/announcements/view',
      method: 'POST',
      data: body,
      showLoading: false,
      silent401: true,
      silentFail: true,
    }),
}
