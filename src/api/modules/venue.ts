import type { VenueCallResult, Id } from '@/api/types'
import type { PaymentOrder } from '@/utils/host-payment'
import { requestClient } from '@/utils/request'

/** A table or room that members use on site. */
export interface VenueRecord {
  id: number
  venue_type_id: number
  /** Lists tell it. */
  venue_type_name?: string
  venue_name: string
  /** The merchant's own number for it. */
  venue_no: string
  capacity: number
  /** In yuan; nothing where its use is free. */
  hourly_rate: number | null
  description: string
  /** 0 disabled, 1 enabled, 2 in use. */
  status: number
  /** 0 or 1, also while somebody sits there. */
  is_enabled?: number
}

export interface VenueType {
  id: number
  type_name: string
  /** The gold eggs of its guests come out of the shop's own. */
  owner_pays_eggs?: boolean
}

/** Of today. */
export interface VenueStats {
  order_count: number
  total_amount: number
  /** In minutes. */
  avg_duration: number
  points_earned: number
}

/** Gold eggs for the first session at a venue, and for each yuan spent there: none where it is free. */
export interface VenuePointsRule {
  first_scan_points: number
  consume_points_per_yuan: number
  /** What the shop can give for one session. */
  most_points?: number
}

/** What whoever scanned a venue's code may know. */
export interface VenueScanInfo {
  venue: { name: string; type: string; venue_type_id: number; no: string; capacity: number; hourly_rate: number | null; is_free?: boolean }
  points_rule: VenuePointsRule
  is_first_scan: boolean
  /** The member's own session there that is still open. */
  order: { id: number; order_no: string } | null
  /** Why the member can't begin there now; empty where they can. */
  obstacle?: string
  /** A session of theirs, wherever, that has to be ended or paid first. */
  open_order?: { id: number; order_no: string } | null
}

export interface VenueSessionSummary {
  venue_name: string
  venue_type_id: number
  duration_minutes: number
  amount: number
  actual_amount: number
  points_deducted: number
  points_earned: number
  first_scan_points: number
  consume_points: number
  /** What the shop could not give for the money. */
  points_missed: number
}

export interface VenueOrderRecord extends VenueSessionSummary {
  id: number
  order_no: string
  user_name: string
  /** 0 in use, or ended and not paid yet; 1 completed, 2 cancelled. */
  order_status: number
  pay_status: number
  pay_type: string
  start_time: string
  end_time: string
  created_at: string
  /** It costs nothing, however long it takes. */
  is_free: boolean
  /** The session took place at a venue of the member's own shop. */
  can_manage: boolean
}

/** Sessions by state: "-1" counts all of them. */
export type VenueOrderCounts = Record<'-1' | '0' | '1' | '2', number>

export interface VenueForm {
  venue_type_id: number
  venue_name: string
  venue_no: string
  capacity: number | string
  hourly_rate: number | string
  description: string
  /** Whether it is in use follows from its sessions: 2 only goes back to a server that says no more. */
  status?: number
}

/** Places where a scan starts a paid use. */
export const venueApi = {
  getVenues: (query: { page: number; page_size: number; keyword: string; venue_type_id?: number; status?: number }, quiet = false) =>
    requestClient.get<{ data: VenueRecord[] }>('/venue/list', query, quiet, quiet),
  getVenueTypes: () => requestClient.get<{ data: VenueType[] }>('/venue-type/list'),
  getVenueDetail: (venueId: Id) => requestClient.get<VenueCallResult<VenueRecord>>('/venue/detail', { id: venueId }),
  getVenueStats: (venueId: Id) => requestClient.get<VenueStats>('/venue/stats', { venue_id: venueId }),
  createVenue: (form: VenueForm) => requestClient.post<VenueCallResult<{ id: number }>>('/venue/create', form),
  updateVenue: (form: VenueForm & { venue_id: Id }) => requestClient.post<VenueCallResult<{ id: number }>>('/venue/update', form),

  /** It only reads, and the page shows by itself that it waits. */
  handleVenueScan: (data: { venue_id: Id; user_id: Id }) =>
    requestClient.request<VenueCallResult<VenueScanInfo>>({ url: '/venue-scan/handle', method: 'POST', data, showLoading: false }),
  confirmVenueScan: (body: { venue_id: Id; user_id: Id; user_name: string; user_phone: string; hourly_rate?: number }) =>
    requestClient.post<VenueCallResult<{ order_id: number }>>('/venue-scan/confirm', body),
  /** With a way to pay, the member ends their session; without one, the merchant has been paid at the counter. */
  endVenueScan: (body: { order_id: Id; pay_type?: string }) =>
    requestClient.post<VenueCallResult<VenueSessionSummary & { pay_params?: PaymentOrder }>>('/venue-scan/end', body),

  getVenueOrders: (query: { page: number; page_size: number; order_status?: number; venue_id?: Id }, quiet = false) =>
    requestClient.get<{ data: VenueOrderRecord[]; counts: VenueOrderCounts }>('/venue/orders', query, quiet, quiet),
  getVenueOrder: (orderId: Id, silentFail = false) =>
    requestClient.request<VenueOrderRecord>({ url: '/venue/order/detail', data: { order_id: orderId }, silentFail }),
  cancelVenueOrder: (orderId: Id) =>
    requestClient.post<VenueCallResult<{ order_id: number }>>('/venue/order/cancel', { order_id: orderId }),
}
