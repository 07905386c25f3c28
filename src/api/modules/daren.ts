import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A brand where the member holds a membership; `member_level` is its name. */
export interface JoinedBrand {
  id?: number
  brand_id?: number
  name?: string
  logo?: string
  color?: string
  member_level?: string
}

/** The creator programme. */
export const darenApi = {
  getDarenInfo: () => requestClient.get<{ brands?: JoinedBrand[] }>('/daren/info'),
  getDarenDashboard: () => requestClient.get('/daren/dashboard'),
  getDarenStatistics: (query?: object) => requestClient.get('/daren/statistics', query),
  // Refused to members who are no creators: the page says so itself.
  getDarenCommission: (query?: object) => requestClient.get('/daren/commission', query, false, true),
  getDarenRecommendTasks: (query?: object) => requestClient.get('/daren/recommend-tasks', query),
  getDarenCooperations: (query?: object) => requestClient.get('/daren/cooperations', query),
  listDarenCooperations: (query?: object) => requestClient.get('/daren/cooperations', query),
  respondDarenCooperation: (cooperationId: Id, action: string) =>
    requestClient.post(encodePath`/daren/cooperation/${cooperationId}/respond`, { action }),
}
