import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { RecycleCondition } from '@/subjects/eggs/recycling'

/** A device that many people hand in, with the most it brings in gold eggs. */
export interface RecycleHotProduct {
  id: number
  name: string
  maxPrice: number
}

/** An old device on its way to becoming gold eggs. */
export interface RecycleRecord {
  id: number
  deviceName: string
  /** Its kind, by which the app has a picture of it. */
  catId?: number
  model: string
  condition: string
  estimatePrice: number
  /** 0 until the device was inspected. */
  finalPrice: number
  status: 'pending' | 'processing' | 'completed'
  statusText: string
  time: string
  timeline: { title: string; time: string; active: boolean }[]
}

export const recycleApi = {
  getRecycleHotProducts: () => requestClient.get<{ hotProducts: RecycleHotProduct[] }>('/recycle/hot-products'),
  getMyRecycleRequests: () => requestClient.get<{ records: RecycleRecord[] }>('/recycle/requests'),
  getRecycleRequest: (id: Id) => requestClient.get<RecycleRecord>(encodePath`/recycle/requests/${id}`),
  /** The page says why not. */
  fileRecycleRequest: (wish: { cat_id: number; condition: RecycleCondition; idempotency_key: string }) =>
    requestClient.post<{ id: number; message: string }>('/recycle/requests', wish, false, true),
}
