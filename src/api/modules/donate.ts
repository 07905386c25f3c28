import { requestClient } from '@/utils/request'

/** Gold eggs given to an author. */
export const donateApi = {
  donate: (body: object) => requestClient.post('/donate', body),
  getDonateRanking: (query?: object) => requestClient.get('/donate/ranking', query),
  getDonateBalance: () => requestClient.get('/integral/account'),
}
