import type { WornLooks } from '@/subjects/eggs/prop-kinds'
import type { Flag, Id } from '@/api/types'
import { getAccessToken } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What a level grants; a quantity counts when above 0. */
export interface LevelPrivilegeSet {
  trial_monthly_quota?: number
  ad_watch_daily_quota?: number
  game_daily_play_limit?: number
  service_level?: number
  birthday_integral?: number
  sign_bonus?: number
  priority_service?: number
  dedicated_service?: number
  exclusive_product?: number
  free_shipping?: number
}

export interface LevelRecord {
  id: number
  value: number
  name: string
  growth_min: number
  growth_max?: number
  icon?: string
  color?: string
  badge_color?: string
  description?: string
  exchange_ratio: number
  integral_rate: number
  discount_rate?: number
  privileges: LevelPrivilegeSet
  is_current?: Flag
  // Only in some answers, or the same under other names
  level?: unknown
  level_value?: unknown
  min_points?: unknown
  max_points?: unknown
  need_growth?: unknown
  level_name?: unknown
  min_growth?: unknown
  max_growth?: unknown
  exchangeRate?: unknown
}

export interface LevelMetrics {
  points_balance: number
  growth_value: number
  experience_value: number
  credit_score: number
  credit_level_text?: string
  // The same under other names
  pointsBalance?: unknown
  growthValue?: unknown
  experienceValue?: unknown
  creditScore?: unknown
  creditLevelText?: unknown
}

export interface UserLevelRecord {
  current_level: Partial<LevelRecord>
  next_level?: { value: number; name: string; growth_min: number; need_growth: number } | null
  current_growth: number
  today_growth?: number
  upgrade_progress: number
  upgrade_remaining: number
  is_max_level: boolean
  metrics: LevelMetrics
  multipliers?: { name: string; value: string }[]
  user_id?: number
  nickname?: string
  avatar?: string
  level_name?: string
  is_verified?: number
  avatar_frame_unlocked?: Flag
  worn?: WornLooks
  // Only in some answers, or the same under other names
  privileges?: LevelPrivilegeSet
  current_level_value?: unknown
  level?: unknown
}

/** A privilege granted to the member: `status` 0 waits to be claimed. */
export interface MemberPrivilegeRecord {
  id: number
  name: string
  status: number
  desc?: string
  icon?: string
  unlocked?: Flag
  expire_time_text?: string
}

/** Member levels and what they grant. */
export const levelApi = {
  getUserLevel: () => requestClient.get<UserLevelRecord>('/user/level'),
  /** Nothing for a visitor, and no way to the login page for anybody. */
  getUserLevelSilent: async (): Promise<UserLevelRecord | null> =>
    getAccessToken() ? requestClient.request<UserLevelRecord>({ url: '/user/level', silent401: true }) : null,
  /** Lets the server work the level out anew; nobody waits for it and nobody hears when it fails. */
  refreshUserLevel: () =>
    requestClient.request<UserLevelRecord>({
      url: '/user/level/refresh',
      method: 'POST',
      silent401: true,
      silentFail: true,
      changes: false,
      showLoading: false,
    }),
  getUserLevels: () => requestClient.get<{ list: LevelRecord[] }>('/user/levels'),
  getUserPrivileges: (query?: object) => requestClient.get<{ list: MemberPrivilegeRecord[] }>('/user/privileges', query),
  /** The page says why it was refused. */
  claimPrivilege: (privilegeId: Id) =>
    requestClient.post<{ code?: unknown; message?: string; integral?: number }>(
      encodePath`/user/privileges/${privilegeId}/claim`,
      {},
      false,
      true,
    ),
}
