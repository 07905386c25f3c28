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

export const reservationApi = {
  getReservationStatus: (storeId: Id) => requestClient.get<Partial<ReservationRecord>>('/store/reservation/status', { store_id: storeId }),
  createReservation: (body: ReservationWish) => requestClient.post<ReservationRecord>('/store/reservation/create', body, false, true),
  cancelReservation: (reservationId: Id) =>
    requestClient.post<Done>('/store/reservation/cancel', { reservation_id: reservationId }, false, true),
}
