import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { isSilent401, type ApiRequestError } from '@/utils/request/errors'
import type { RequestOptions } from '@/utils/request/options'
import { encodePath } from '@/utils/server-address'

/** Nobody asked for it, so nobody hears that it failed. */
const QUIET = { silent401: true, silentFail: true, showLoading: false } as const

/** How a member stands in a challenge. */
export interface ChallengeParticipation {
  /** 0 waits for an answer, 2 was refused. */
  audit_status: number
  distance_km: number
  /** How many rides counted. */
  checkin_days: number
  score: number
  can_record_today: boolean
  today_records: number
  /** The latest run that counted; 0 without one. */
  track_id: number
  /** The first ride has brought it. */
  has_badge?: boolean
}

export interface ChallengeRecord {
  id: number
  challenge_name: string
  description: string
  merchant_name: string
  cover_image: string
  /** The least that counts. */
  min_distance_km: number
  daily_punch_limit: number
  need_audit: Flag
  participant_count: number
  start_time: string
  end_time: string
  reward_config: { integral?: number; coupon_id?: number; badge?: string }
  /** Why nobody can ride for it now; empty while they can. */
  closed_reason: string
  /** In lists. */
  my_join?: Flag
  my_audit_status?: number
  /** On its own page; missing for whoever has not signed up. */
  mine?: ChallengeParticipation
}

/** As the member's own list has them. */
export interface OwnChallenge
  extends
    Pick<ChallengeRecord, 'challenge_name' | 'cover_image' | 'min_distance_km' | 'daily_punch_limit'>,
    Pick<ChallengeParticipation, 'audit_status'> {
  challenge_id: number
}

export interface ChallengeRank {
  id: number
  nickname: string
  avatar: string
  distance_km: number
}

/** What a run counts for in a challenge, and what it brought. */
export interface ChallengeRide {
  distance_km: number
  /** Points in the challenge. */
  score: number
  /** Gold eggs. */
  integral: number
  challenge_progress: object
  message: string
}

export interface ChallengeProduct {
  id: number
  title: string
  description: string
  /** With commas between them. */
  images: string
  /** In gold eggs. */
  score: number
  stock: number
}

/** Sport challenges of merchants. */
export const challengeApi = {
  recordChallengeRide: (challengeId: Id, distanceKm: number, clientTrackId = '', isQuiet = false): Promise<ChallengeRide> =>
    requestClient.request({
      url: encodePath`/challenge/${challengeId}/ride`,
      method: 'POST',
      data: { distance_km: distanceKm, client_track_id: clientTrackId },
      ...(isQuiet && QUIET),
    }),
  getMyChallenges: (isQuiet = false): Promise<{ list: OwnChallenge[] }> =>
    requestClient.request({ url: '/challenge/my', ...(isQuiet && QUIET) }),
  getChallenges: () => getChallengeJson<{ list: ChallengeRecord[] }>('/challenge/list', { page: 1, per_page: 20 }),
  getChallenge: (id: Id) => getChallengeJson<ChallengeRecord>(encodePath`/challenge/${id}`),
  getChallengeRanking: (id: Id) => getChallengeJson<{ list: ChallengeRank[] }>(encodePath`/challenge/${id}/ranking`, { limit: 10 }),
  joinChallenge: (id: Id): Promise<{ audit_status: number; message: string }> => requestClient.post(encodePath`/challenge/${id}/join`),
  /** Of a visitor nobody knows the balance. */
  getChallengeShop: (id: Id): Promise<{ list: ChallengeProduct[]; balance?: number }> =>
    requestClient.request({ url: encodePath`/challenge/${id}/shop`, silent401: true, silentFail: true }),
  exchangeChallengeProduct: (id: Id, wish: { product_id: number; qty: number; idempotency_key: string }): Promise<{ message: string }> =>
    requestClient.post(encodePath`/challenge/${id}/shop/exchange`, wish),
}

/** Lists and details are public: a session that can't be renewed must not keep a reader out. */
export async function getChallengeJson<T = unknown>(url: string, data: object = {}): Promise<T> {
  const request: RequestOptions = { url, data, timeout: 15_000, silent401: true, silentFail: true, only200: true }
  try {
    return await requestClient.request<T>(request)
  } catch (error) {
    if (isSilent401(error as ApiRequestError)) return requestClient.request<T>({ ...request, headers: { Authorization: '' } })
    throw error
  }
}
