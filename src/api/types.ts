/**
 * Records that several server families share, as the server names their fields.
 * Where one value travels under several names, all are listed: the normaliser of the page that reads it decides.
 */

/** An id as pages hold it: a number from a record, or text from an address. */
export type Id = number | string
/** Yes or no as the server stores it. */
export type Flag = boolean | number

export interface Pagination {
  total: number
  current_page: number
  per_page: number
  last_page: number
  has_more?: boolean
}

export interface PagedList<Item> {
  list: Item[]
  total?: number
  has_more?: boolean
  pagination?: Pagination
}

export interface PageQuery {
  page?: number
  per_page?: number
  limit?: number
}

/** The answer of a call that only does something: no page reads it. */
export type Done = unknown

export interface LevelInfo {
  level?: number
  level_name?: string
  name?: string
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
}

/** The answer of every login and of a session refresh; `expires_in` counts seconds. A refused login has a `message` instead. */
export interface SessionBundle {
  token?: string
  refresh_token?: string
  expires_in?: number
  user_info?: Partial<UserInfo>
  is_new_user?: boolean
  message?: string
}

export interface AddressRecord {
  id: number
  consignee?: string
  name?: string
  phone: string
  province: string
  city: string
  district: string
  detail_address?: string
  detail?: string
  full_address?: string
  is_default?: Flag
}

/** A member's gold eggs; `ad_integral` counts ad coins, which are kept apart. */
export interface GoldEggAccount {
  available_integral: number
  withdrawable_integral?: number
  frozen_integral?: number
  expiring_integral?: number
  ad_integral?: number
  total_integral?: number
  total_earned?: number
  total_redeemed?: number
}

/** One signed row of the gold-egg ledger. */
export interface GoldEggRecord {
  id: number
  amount: number
  remark?: string
  type?: string
  type_text?: string
  source_type?: string
  source_desc?: string
  created_at: string
  balance_after?: number
}

/** A published task; the second half tells how far the member who asks is with it. */
export interface TaskRecord {
  id: number
  title: string
  description?: string
  task_type?: string
  task_type_code?: string
  task_period?: string
  reward_integral?: number
  reward_amount?: number
  brand_id?: number
  brand_name?: string
  brand_logo?: string
  merchant_id?: number
  homepage_id?: number
  merchant_task_id?: number
  platform_task_id?: number
  start_time?: string
  end_time?: string
  min_user_level?: number
  taken_count?: number
  verify_mode?: string
  auto_verify_enabled?: Flag
  auto_verify_type?: string
  task_config?: TaskConfig | string
  requirements?: TaskConfig | string
  complete_rule?: { target?: number; action_type?: string } | string
  target_url?: string
  target_route?: string
  target_route_type?: string

  target?: number
  current?: number
  participate_status?: string
  user_task_status?: number
  user_task_record_id?: number
  record_id?: number
  task_locked?: Flag
  lock_reason?: string
  can_review?: Flag
  has_reviewed?: Flag
}

/** Where a task leads and how the server checks it. */
export interface TaskConfig {
  type?: string
  action_type?: string
  verify_mode?: string
  target_route?: string
  target_url?: string
  complete_rule?: { target?: number; action_type?: string } | string
  [setting: string]: unknown
}

/** A member's participation in a task, with what lists show of the task itself. */
export interface TaskParticipationRecord extends Partial<Omit<TaskRecord, 'id'>> {
  id: number
  task_id: number
  /** The tab of "my tasks" that holds it; the number is in `user_task_status`. */
  status: string
  status_text?: string
  created_at?: string
  completed_at?: string
  reject_reason?: string
}

/** A product of the gold-egg mall (source "integral") or of a brand shop (source "merchant"). */
export interface ProductRecord {
  id: number
  source?: 'integral' | 'merchant' | string
  name: string
  title?: string
  subtitle?: string
  description?: string
  detail_html?: string
  image?: string
  images?: string[] | string
  integral_price: number
  price: number
  original_price?: number
  original_integral?: number
  member_price?: number
  member_only?: Flag
  has_member_price?: Flag
  stock: number
  sales_count?: number
  category_id?: number
  brand_id?: number
  brand_name?: string
  brand_logo?: string
  merchant_id?: number
  merchant_product_id?: number
  goods_nature?: string
  fulfillment_methods?: string[]
  kind?: string
  is_benefit?: Flag
  is_hot?: Flag
  is_new?: Flag
  is_recommend?: Flag
  is_newbie_exclusive?: Flag
  is_favorited?: Flag
  favorites_count?: number
  tag?: string
  action?: string
  claimed?: Flag
  detail_url?: string
  specs?: unknown
  spec_groups?: unknown
}

export interface BrandRecord {
  id: number
  brand_id?: number
  homepage_id?: number
  merchant_id?: number
  name: string
  slogan?: string
  description?: string
  logo?: string
  cover_image?: string
  category?: string
  verified?: Flag
  fans_count?: number
  followers?: number
  product_count?: number
  tasks?: number
  activity_count?: number
  rating?: number
  review_total?: number
  sales_total?: number
  is_followed?: Flag
  is_favorited?: Flag
  favorite_count?: number
  scene_code?: string
  mini_template?: string
  campus_partner_id?: number
}

/** One shop of a brand. */
export interface StoreRecord {
  id: number
  name?: string
  store_name?: string
  short_name?: string
  merchant_id?: number
  homepage_id?: number
  address?: string
  city?: string
  latitude?: number
  longitude?: number
  distance_m?: number
  business_hours?: string
  phone?: string
  phone_hotline?: string
  image?: string
}

/** `discount_value` is money off in yuan, or for a discount the fold: 8.5 means 85 per cent is paid. */
export interface CouponRecord {
  id: number
  issue_id?: number
  template_id?: number
  source?: string
  merchant_id?: number
  merchant_name?: string
  name: string
  title?: string
  description?: string
  type?: number | string
  discount_value?: number
  min_purchase?: number
  status?: string | number
  start_time?: string | number
  end_time?: string | number
  validity_text?: string
  valid_days?: number
  total_quantity?: number
  used_quantity?: number
  user_received_count?: number
  limit_per_person?: number
  can_receive?: Flag
}

/** An order of any kind; each family of orders counts `status` in its own way. */
export interface OrderRecord {
  id: number
  order_no: string
  /** 1 for what a friend has paid for. */
  is_gift?: number
  status: number | string
  status_text?: string
  type?: string
  created_at?: string
  product_id?: number
  product_name?: string
  product_image?: string
  products?: { id?: number; name: string; image?: string; quantity?: number }[]
  quantity?: number
  integral_amount?: number
  cash_amount?: number
  shipping_fee?: number
  payment_method?: string
  tracking_number?: string
  logistics?: { company?: string; latest_status?: string }
  kind?: string
  is_benefit?: Flag
  fulfillment_type?: string
  pickup_code?: string
  pickup_store_name?: string
  pickup_store_address?: string
  pickup_device_name?: string
  pickup_device_address?: string
  pickup_expire_time?: string
  consignee_name?: string
  consignee_phone?: string
  consignee_address?: string
}

/** Asks the server for a payment order. */
export interface PaymentOrderRequest {
  order_id: Id
  channel: string
  trade_type: string
  scene: string
  order_type?: string
  body?: string
  wx_code?: string
  /** "full_cash" pays for the eggs of the order too. */
  payment_mode?: string
}

/** Opens a round of a game; games add settings of their own (difficulty, mode, level). */
export interface GamePlayStartRequest {
  game_type: string
  device_id?: string
  idempotency_key?: string
  brand_id?: number
  invite_code?: string
  [setting: string]: unknown
}

export interface GameRewardRule {
  mode?: string
  points_per_100_score?: number
  max_reward_per_round?: number
}

export interface GamePlaySession {
  session_id: number
  session_no?: string
  reward_rule?: GameRewardRule
  entry_cost?: number
}

/** Settles a round; games add figures of their own. */
export interface GamePlaySettlement {
  session_id: number
  score: number
  duration_seconds: number
  event_count?: number
  result?: string
  [figure: string]: unknown
}

/** A row of any ranking: what counts stands in a field of the ranking's own. */
export interface RankRow {
  user_id: number
  nickname: string
  avatar?: string
  rank: number
}
