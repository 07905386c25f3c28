import type { GoldEggAccount, GoldEggRecord, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

/** The gold-egg ledger; its filter `type` is "income", "expense" or a kind of entry. */
export const pointsApi = {
  getIntegralRecords: (query?: PageQuery & { type?: string }) => requestClient.get<PagedList<GoldEggRecord>>('/integral/records', query),
  getIntegralAccount: () => requestClient.get<GoldEggAccount>('/integral/account'),
}
