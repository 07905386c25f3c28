import type { CampusChannelQuery, CampusTaskRow } from './campus-channel'
import type { Done, Flag, Id } from '@/api/types'
import { withCampusChannelParams } from '@/subjects/campus/campus-channel'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A brand that wants to be followed, and how far the student has come with it. */
export interface CampusPartnerTask extends CampusTaskRow {
  /** 1 and 2 by a QR code, 3 to 5 shops and accounts elsewhere, others as the brand says. */
  task_kind: number
  /** 1 and 2 by themselves, 3 by the code at the stall, 5 by the people there. */
  verify_mode?: number
  target_name: string
  target_url?: string
  qr_image?: string
  limit_per_user?: number
  /** 0 not sent in, 1 waits, 2 checked. */
  my_status?: number
  claim?: { claim_id: number } | null
  campus_context?: CampusChannelQuery
}

interface TaskStanding {
  status?: number
  claimed?: Flag
  claim_id?: number
}
type TaskWish = CampusChannelQuery & { task_id: Id }

export const campusTaskApi = {
  getCampusTask: (id: Id, query?: CampusChannelQuery) =>
    requestClient.get<CampusPartnerTask>(encodePath`/campus/channel/tasks/${id}`, withCampusChannelParams(query)),
  /** Begins by itself as the page opens, so nothing covers the page meanwhile. */
  start: (body: TaskWish) =>
    requestClient.request<Done>({
      url: '/campus/partner/tasks/start',
      method: 'POST',
      data: withCampusChannelParams(body),
      showLoading: false,
    }),
  verify: (body: TaskWish & { code: string; mode: number }) =>
    requestClient.post<{ status?: number }>('/campus/partner/tasks/verify', withCampusChannelParams(body)),
  claim: (body: { task_id: Id; idempotency_key: string }) =>
    requestClient.post<{ message?: string; claim_id?: number }>('/campus/partner/tasks/claim', body),
  getStatus: (id: Id) =>
    requestClient.get<TaskStanding>(encodePath`/campus/partner/tasks/${id}/status`, withCampusChannelParams(), false, true),
}
