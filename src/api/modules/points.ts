import type { PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'

/** A member's gold eggs; `ad_integral` counts ad coins, which are kept apart. */
export interface GoldEggAccount {
  available_integral: number
  withdrawable_integral?: number
  /** Other eggs only buy things. */
  giveable_integral?: number
  frozen_integral?: number
  expiring_integral?: number
  ad_integral?: number
  total_integral?: number
  total_earned?: number
  total_redeemed?: number
  // Only in some answers, or the same under other names
  expiring_points?: unknown
  available?: unknown
  balance?: unknown
  points?: unknown
  integral?: unknown
  total?: unknown
  current_balance?: unknown
}

/** One signed row of the gold-egg ledger. */
export interface GoldEggRecord {
  id: number
  amount: number
  remark?: string
  type?: string
  type_text?: string
  source_type?: string
  source_desc?: string
  created_at: string
  balance_after?: number
  /** These eggs buy things, and are never paid out. */
  is_spend_only?: boolean
  // Only in some answers, or the same under other names
  change_amount?: number
  title?: string
  description?: string
  integral?: number
  source?: string
  create_time?: string
  reason?: string
  desc?: string
  time?: string
  balance?: number
}

/** The gold-egg ledger; its filter `type` is "income", "expense" or a kind of entry. */
/** What came and went in all. */
interface EggSums {
  total_income: number
  total_expense: number
  // Only in some answers, or the same under other names
  totalEarned?: unknown
  totalSpent?: unknown
}

export const pointsApi = {
  getIntegralRecords: (query?: PageQuery & { type?: string }) => requestClient.get<PagedList<GoldEggRecord>>('/integral/records', query),
  getIntegralAccount: () => requestClient.get<GoldEggAccount>('/integral/account'),
  /** All that was ever earned and spent. */
  getStatistics: () => requestClient.get<EggSums>('/integral/statistics'),
  /** What the last days have brought, today first. */
  getTrend: (query: { days: number }) => requestClient.get<{ list: { date: string; income: number }[] }>('/integral/trend', query),
}
