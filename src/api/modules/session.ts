/** What every login answers, and the session keeps. */
export interface LevelInfo {
  level?: number
  level_name?: string
  name?: string
  /** Where this level and the next one begin; the last one has none after it. */
  min_growth?: number
  next_level_growth?: number
  benefits?: string[] | Record<string, string>
  // Only in some answers, or the same under other names
  level_code?: unknown
  exchange_ratio?: unknown
  value?: unknown
}

/** The member, as the session and the `user` store keep it. */
export interface UserInfo {
  id?: number
  nickname: string
  avatar: string
  phone: string
  gender: number
  birthday: string
  signature: string
  email: string
  user_level: number
  level_name: string
  level_info?: LevelInfo | null
  points: number
  total_points: number
  signed_days: number
  total_days: number
  last_sign_date: string
  available_integral: number
  frozen_integral: number
  total_integral: number
  followers_count: number
  exp: number
  growth_value: number
  tags: string[]
  created_at: string
  credit_score?: { credit_score?: number; level_text?: string }
  brand_member?: unknown
  invite_code?: string
  // Only in some answers, or the same under other names
  level_code?: unknown
  user_id?: unknown
  uid?: unknown
  exchange_ratio?: unknown
  real_name?: unknown
  mobile?: unknown
  current_level?: unknown
  vip_expire_time?: unknown
  portrait?: unknown
  level?: unknown
  is_vip?: unknown
  vip_level?: unknown
  location?: unknown
  following_count?: unknown
  is_verified?: unknown
  daren_status?: unknown
}

/** The answer of every login and of a session refresh; `expires_in` counts seconds. A refused login has a `message` instead. */
export interface SessionBundle {
  token?: string
  refresh_token?: string
  expires_in?: number
  user_info?: Partial<UserInfo>
  /** The same in some answers to a login by phone. */
  user?: Partial<UserInfo>
  is_new_user?: boolean
  message?: string
}
