import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Two people and their city. */
export interface MeetupPoints {
  my_lat: number
  my_lng: number
  peer_lat: number
  peer_lng: number
  city: string
}
export interface MeetupShop {
  id: Id
  name: string
  /** Out of five; nothing where nobody has said anything. */
  rating?: number
  distance_to_me_m: number
  distance_to_peer_m: number
  diff_m: number
  /** In yuan, for one person. */
  avg_price?: number
  /** Parties at the door, where it has a queue. */
  queue_waiting?: number
  queue_est_minutes?: number
  /** One can take a number or book a table there at all. */
  booking_supported: boolean
  booking?: { merchant_store_id: number; queue_enabled: boolean; reservation_enabled: boolean }
}
export interface MeetupResult {
  center: { lat: number; lng: number }
  /** The fairest first. */
  zones: { zone_key: string; name: string; district: string; distance_to_me_m: number; distance_to_peer_m: number }[]
  shops: MeetupShop[]
  /** Of 100, when both have the same way. */
  balance_score: number
  /** No quarter lay near enough: these are others of the city. */
  zone_fallback: boolean
  radius_m: number
  /** Between the two. */
  distance_m: number
}
export interface MeetupRecord extends MeetupPoints {
  id: number
  zone_name: string
  balance_score: number
  distance_m: number
  created_at: string
}

/** A fair place for two to meet. */
export const meetupApi = {
  find: (points: MeetupPoints) =>
    requestClient.request<MeetupResult>({ url: '/meetup/find', method: 'POST', data: points, silent401: true, silentFail: true }),
  getMine: () =>
    requestClient.request<{ items: MeetupRecord[]; list?: MeetupRecord[] }>({ url: '/meetup/mine', silent401: true, silentFail: true }),
}
