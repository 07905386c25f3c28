import { requestClient } from '@/utils/request'

/** Ranking boards of cities and of their subjects. */
export const rankApi = {
  getRankEntries: (query?: object) => requestClient.get('/rank/entries', query),
  getRankBoards: () => requestClient.get('/rank/boards'),
  getCityRank: (query?: object) => requestClient.get('/rank/city', query),
  getSubjectRank: (query?: object) => requestClient.get('/rank/subject', query),
}
