import type { Done, Id, Pagination } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** 0 leaves it to the server. */
interface Place {
  brand_id: number
  store_id: number
}

/** What every list of the floor tells beside its rows. */
interface Desk {
  stores: { id: number; name: string }[]
  store_id: number
}

/** A party that waits at the door, or did today. */
export interface StaffQueueEntry {
  id: number
  queue_no: string
  /** 0 waits, 1 was called, 2 sits, 3 has gone, 4 cancelled, 5 missed. */
  status: number | string
  store_id: number
  store_name?: string
  contact_name?: string
  contact_phone?: string
  guest_count?: number
  party_size?: number
  assigned_table_id?: number
  assigned_table_name?: string
  /** The kind of table the party waits for. */
  table_type?: string
  /** "18:00" for whoever comes later. */
  arrive_at?: string
}
export interface StaffQueueFigures {
  waiting_count: number
  today_completed: number
  avg_wait_minutes: number
}
export type QueueAction = 'call' | 'recall' | 'remind' | 'seat' | 'skip' | 'cancel'

export interface StaffTable {
  id: number
  table_name: string
  table_no: string
  /** 0 out of service, 1 free, 2 in use. */
  status: number
  status_text: string
  capacity?: number
  location?: string
  /** Since when its guests sit there. */
  taken_at?: number
}
export interface StaffTableFigures {
  available: number
  occupied: number
  disabled: number
}
export type TableAction = 'open' | 'clear' | 'disable' | 'enable'

export interface StaffTableCode {
  table_name?: string
  table_no?: string
  /** Absolute, or relative to the site. */
  qr_image?: string
  /** The same for guests without a camera. */
  typed_code?: string
}

export interface StaffReservation {
  id: number
  reservation_no: string
  status: number
  status_text: string
  contact_name?: string
  contact_phone?: string
  reservation_date: string
  reservation_time?: string
  guest_count?: number
  hall_type?: string
  store_id: number
  store_name?: string
  table_name?: string
  remark?: string
  /** Also once it was confirmed: the store has paused. */
  can_decline?: boolean
  /** Why the store declined. */
  refusal?: string
  created_at?: string
}
export interface StaffReservationFigures {
  pending: number
  confirmed: number
  arrived: number
  completed: number
}
export type ReservationAction = 'decline' | 'confirm' | 'arrived' | 'complete'

interface Managed {
  permissions: { manage: boolean }
}

/** Queue, tables and reservations of a store, as its staff run them. */
export const staffFloorApi = {
  getQueue: (query: Place & { status: string }, quiet = false) =>
    requestClient.get<Desk & { list: StaffQueueEntry[]; stats: StaffQueueFigures }>('/staff/brand/queue', query, quiet, quiet),
  actOnQueue: (body: { brand_id: number; queue_id: Id; action: QueueAction; message?: string; table_id?: number }) =>
    requestClient.post<Done>('/staff/brand/queue/action', body),
  getQueueTables: (query: Place) => requestClient.get<{ list: StaffTable[] }>('/staff/brand/queue/tables', query),

  getTables: (query: Place & { status: string }, quiet = false) =>
    requestClient.get<Desk & Managed & { list: StaffTable[]; stats: StaffTableFigures }>('/staff/brand/tables', query, quiet, quiet),
  actOnTable: (tableId: Id, body: { brand_id: number; action: TableAction; taken_at?: number }) =>
    requestClient.post<Done>(encodePath`/staff/brand/tables/${tableId}/action`, body),
  getTableCode: (tableId: Id, query: { brand_id: number }) =>
    requestClient.get<StaffTableCode>(encodePath`/staff/brand/tables/${tableId}/qrcode`, query),

  getReservations: (query: Place & { date: string; status: string; keyword: string; page: number; per_page: number }, quiet = false) =>
    requestClient.get<Desk & Managed & { list: StaffReservation[]; stats: StaffReservationFigures; pagination: Pagination }>(
      '/staff/brand/reservations',
      query,
      quiet,
      quiet,
    ),
  getReservation: (reservationId: Id, query: { brand_id: number }) =>
    requestClient.get<{ reservation: StaffReservation }>(encodePath`/staff/brand/reservations/${reservationId}`, query),
  actOnReservation: (reservationId: Id, body: { brand_id: number; action: ReservationAction; reason?: string; table_id?: number }) =>
    requestClient.post<{ reservation: StaffReservation }>(encodePath`/staff/brand/reservations/${reservationId}/action`, body),
  getReservationTables: (query: Place) => requestClient.get<{ list: StaffTable[] }>('/staff/brand/reservations/tables', query),
}
