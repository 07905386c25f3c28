import type { Done, Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** A table asked for in advance. */
export interface ReservationRecord {
  id: number
  reservation_no: string
  reservation_date: string
  reservation_time: string
  guest_count: number
  hall_type?: string
  status?: number
  status_text?: string
}

/** What the store did with the last wish: declined it, for a reason that may be empty, or received the guests. */
export interface ReservationAnswer extends ReservationRecord {
  refusal: string
  table_name: string
}

export interface ReservationWish {
  store_id: Id
  guest_count: number
  reservation_date: string
  reservation_time: string
  hall_type: string
  contact_name: string
  contact_phone: string
  remark: string
}

/** A number or a table that the member holds somewhere. */
export interface Booking {
  store_id: number
  store_name: string
  mode: 'queue' | 'reservation'
  /** The number, or day and hour. */
  name: string
}

export const reservationApi = {
  /** In all stores, what comes first in front. */
  getBookings: () => requestClient.request<{ list: Booking[] }>({ url: '/store/bookings', silent401: true, silentFail: true }),
  /** The open wish. Without one the answer holds at most `answer`. */
  getReservationStatus: (storeId: Id) =>
    requestClient.request<Partial<ReservationRecord> & { answer?: ReservationAnswer }>({
      url: '/store/reservation/status',
      data: { store_id: storeId },
    }),
  /** The same for a page that asks again and again: a lost answer is no news. */
  pollReservationStatus: (storeId: Id) =>
    requestClient.request<Partial<ReservationRecord> & { answer?: ReservationAnswer }>({
      url: '/store/reservation/status',
      data: { store_id: storeId },
      silent401: true,
      silentFail: true,
    }),
  createReservation: (body: ReservationWish) => requestClient.post<ReservationRecord>('/store/reservation/create', body, false, true),
  cancelReservation: (reservationId: Id) =>
    requestClient.post<Done>('/store/reservation/cancel', { reservation_id: reservationId }, false, true),
}
