import { requestClient } from '@/utils/request'
import type { GoldEggAccount } from './points'

/** Gold eggs given to an author. */
export const donateApi = {
  donate: (body: object) => requestClient.post('/donate', body),
  getDonateRanking: (query?: object) => requestClient.get('/donate/ranking', query),
  getDonateBalance: () => requestClient.get<GoldEggAccount>('/integral/account'),
}
