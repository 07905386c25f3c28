import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface TreasureCard {
  id: number
  title: string
  subtitle: string
  points_mine: number
  points_total: number
  /** All points are found, and the reward for that has come. */
  claimed: boolean
}
export interface TreasurePoint {
  id: number
  title: string
  /** Where to look. */
  subtitle: string
  /** In gold eggs. */
  reward: number
  /** "scan" by the code on the spot alone, "geo" by standing there alone. */
  unlock_type: string
  unlocked: boolean
  /** "scan", or by the position. */
  unlock_method: string
  lat: number
  lng: number
}
export interface TreasureMap extends TreasureCard {
  city: string
  point_reward: number
  complete_reward: number
  config?: { daily_point_limit?: number; today?: number }
  center_lat: number
  center_lng: number
  points?: TreasurePoint[]
}
export interface TreasureBoard {
  list: { user_id: number; rank: number; avatar: string; nickname: string; points_n: number; is_me: boolean }[]
  mine?: { rank: number; points_n: number }
  total_players: number
}
export type TreasureProof = { qr_code: string } | { latitude: number; longitude: number }

/** Hidden things in a city: one walks there, and says so by a code or by where one stands. */
export const treasureApi = {
  getMaps: (city: string) =>
    requestClient.request<{ list: TreasureCard[] }>({ url: '/citywalk/treasure/maps', data: { city }, silent401: true, silentFail: true }),
  getMap: (id: Id) =>
    requestClient.request<TreasureMap>({ url: encodePath`/citywalk/treasure/map/${id}`, silent401: true, silentFail: true }),
  getLeaderboard: (query: { map_id: number; limit: number }) =>
    requestClient.request<TreasureBoard>({ url: '/citywalk/treasure/leaderboard', data: query, silent401: true, silentFail: true }),
  unlock: (attempt: { map_id: number; point_id: number } & TreasureProof) =>
    requestClient.post<{ ok: boolean; status: string; message: string }>('/citywalk/treasure/unlock', attempt),
}
