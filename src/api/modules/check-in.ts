import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { StoreRecord } from './brand'

export interface CheckInRecord {
  date: string
  time: string
  points: number
}
export interface CheckInState {
  /** None without a place and without an id. */
  store?: StoreRecord
  /** What checking in brings, or has brought today. */
  points: number
  /** How much of it is for a number in the store's queue. */
  queue_points?: number
  /** Today, in whichever shop. */
  is_done: boolean
  /** Its name, where it isn't this one. */
  done_at?: string
  /** Newest first. */
  records: CheckInRecord[]
}
interface Here {
  store_id?: Id
  latitude?: number
  longitude?: number
}

/** Checking in at a shop. */
export const checkInApi = {
  /** Without a store the nearest one, or a brand's nearest. */
  getCheckIn: (query: Here & { brand_id?: Id }) => requestClient.get<CheckInState>('/store/check-in', query, true, true),
  checkIn: (body: Required<Here>) => requestClient.post<CheckInRecord>('/store/check-in', body),
}
