import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { GoldEggAccount } from './points'

/** Who gets the eggs, as the tipping pages show them. */
export interface DonateCreator {
  id: number
  nickname: string
  // The same under another name
  name?: string
  avatar: string
  signature: string
  fans_count: number
  /** How often others gave them eggs. */
  reward_count: number
  is_verified: Flag
}

export interface Tip {
  target_user_id: Id
  amount: number
  message: string
  /** The giver's name is told to nobody. */
  anonymous?: boolean
  /** What the tip is for. */
  content_id?: number
  content_type?: string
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
  /** The pages say themselves why it failed. */
  donate: (body: Tip) => requestClient.post<{ balance: number } | null>('/donate', body, false, true),
  getDonateRanking: (query?: { period: string; type: 'recipients' | 'donators' }) =>
    requestClient.get<{ list: DonateRankRow[] }>('/donate/ranking', query),
  /** The pages offer to ask again where the balance stands. */
  getDonateBalance: () =>
    requestClient.get<GoldEggAccount & { balance?: number; integral_balance?: number }>('/integral/account', {}, false, true),
  /** The card of the page says that nobody was found. */
  getCreatorProfile: (userId: Id) => requestClient.get<DonateCreator>(encodePath`/users/${userId}/creator-profile`, {}, false, true),
}
