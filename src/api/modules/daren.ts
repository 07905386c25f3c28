import { encodePath } from '@/api/helpers'
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** The creator programme. */
export const darenApi = {
  getDarenInfo: () => requestClient.get('/daren/info'),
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
