import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { GoldEggAccount } from './points'

/** Who gets the eggs, as the tipping pages show them. */
export interface CreatorProfile {
  id: number
  nickname: string
  avatar: string
  fans_count: number
  is_verified: Flag
}

/** What somebody gave or got in a week. */
export interface DonateRankRow {
  user_id: number
  nickname?: string
  avatar?: string
  total_amount: number
  user_has_avatar_frame?: Flag
  user_is_verified?: Flag
  user_is_daren?: Flag
}

/** Gold eggs given to an author. */
export const donateApi = {
  donate: (body: object) => requestClient.post<{ balance: number }>('/donate', body),
  getDonateRanking: (query?: { period: string; type: 'recipients' | 'donators' }) =>
    requestClient.get<{ list: DonateRankRow[] }>('/donate/ranking', query),
  getDonateBalance: () => requestClient.get<GoldEggAccount>('/integral/account'),
  getCreatorProfile: (userId: Id) => requestClient.get<CreatorProfile>(encodePath`/users/${userId}/creator-profile`),
}
