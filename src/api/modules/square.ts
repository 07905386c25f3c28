import type { Id, PagedList } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { BrandRecord, StoreRecord } from './brand'
import type { TaskRecord } from './task'

/** Something new that a brand did. */
export interface SquareEvent {
  id: number
  type: string
  brand: { id: number; name: string; logo: string }
  action: string
  target: string
  created_at: string
}

type SquareCounts = Record<'brand_count' | 'store_count' | 'task_count' | 'benefit_count', number>

/** The discovery square: brands and stores around, and what is new there. */
export const squareApi = {
  getSquareOverview: () => requestClient.get<{ overview: SquareCounts }>('/geo/square/overview'),
  getSquareTasks: (query?: object) => requestClient.get<PagedList<TaskRecord>>('/geo/square/tasks', query),
  getSquareBrands: (query?: object) => requestClient.get<PagedList<BrandRecord>>('/geo/square/brands', query),
  getSquareStores: (query?: object) => requestClient.get<PagedList<StoreRecord>>('/geo/square/stores', query),
  getSquareStore: (storeId: Id, query?: object) =>
    requestClient.get<{ store: StoreRecord }>(encodePath`/geo/square/store/${storeId}`, query),
  getSquareDynamics: (query?: object) => requestClient.get<{ dynamics: SquareEvent[] }>('/geo/square/dynamics', query),
}
