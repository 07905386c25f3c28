import type { COST_KINDS, ENTRY_KINDS } from '@/api/codes/trip'
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { planPath } from './trip'

export type CostKind = (typeof COST_KINDS)[number]
export type EntryKind = (typeof ENTRY_KINDS)[number]

export interface TripCostRequest {
  /** In yuan. */
  amount: number
  category: CostKind
  note: string
  day_index: number
}
/** What to bring, and what better stays at home. */
export interface TripPackingList {
  items: { key: string; name: string; why: string }[]
  avoid: { name: string; why: string }[]
}

/** What a trip costs, and what to think of before it. Both lists come with the plan. */
export const tripCostsApi = {
  addCost: (planId: Id, body: TripCostRequest & { idempotency_key: string }) =>
    requestClient.post<{ total_yuan: number }>(`${planPath(planId)}/ledgers`, body),
  getPacking: (planId: Id) =>
    requestClient.request<TripPackingList>({ url: `${planPath(planId)}/packing`, silent401: true, silentFail: true, showLoading: false }),
  addEntry: (planId: Id, body: { name: string; category: EntryKind; idempotency_key: string }) =>
    requestClient.post<{ id: number }>(`${planPath(planId)}/checklists`, body),
  toggleEntry: (planId: Id, entryId: Id) =>
    requestClient.request<{ checked: 0 | 1 }>({
      url: `${planPath(planId)}/checklists/${Number(entryId)}/toggle`,
      method: 'POST',
      showLoading: false,
    }),
}
