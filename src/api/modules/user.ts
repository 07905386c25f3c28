import type { WornLooks } from '@/subjects/eggs/prop-kinds'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import type { Done, Flag, Id, PagedList, PageQuery, RankRow } from '@/api/types'
import { isYes, presentIn, type FieldOf } from '@/utils/fields'
import { requestClient } from '@/utils/request'
import type { RequestOptions } from '@/utils/request/options'
import { encodePath } from '@/utils/server-address'
import type {
  FavoriteItem,
  FavoriteKind,
  FootprintCategory,
  FootprintRecord,
  HistoryRecord,
  MyContentItem,
  MyContentStats,
  MyReviewItem,
  OwnedProp,
} from './collections'
import type { GoldEggAccount } from './points'
import type { LevelInfo, SessionBundle, UserInfo } from './session'

/** Somebody whom the member follows. */
export interface FollowedMember {
  id: number
  nickname: string
  avatar?: string
  signature?: string
  user_level?: number
  level_name?: string
  /** The letter under which the name stands. */
  initial?: string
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
  // Only in some answers, or the same under other names
  receiver_name?: unknown
  receiver_phone?: unknown
  tel?: unknown
  address?: unknown
}

export interface PasswordLogin {
  account: string
  phone: string
  password: string
}

/** What the server answers about the member; the session keeps its `UserInfo` part. */
export interface UserProfile extends Partial<Omit<UserInfo, 'credit_score'>> {
  province?: string
  city?: string
  area?: string
  is_verified?: number
  is_vip?: Flag
  vip_level?: number
  vip_expire_time?: string
  /** VIP brings the very amounts that the app knows; other servers have benefits of their own. */
  has_vip_terms?: boolean
  avatar_frame_unlocked?: Flag
  worn?: WornLooks
  following_count?: number
  is_daren?: Flag
  daren_status?: number
  daren_level?: number
  daren_level_text?: string
  /** What others think of a creator's posts. */
  likes_count?: number
  content_count?: number
  credit_score?: UserInfo['credit_score'] | number
  // Only in some answers, or the same under other names
  name?: unknown
  avatar_url?: unknown
  integral?: unknown
  inviteCode?: unknown
  growth_level_name?: unknown
  order_count?: unknown
  task_count?: unknown
  coupon_count?: unknown
  merchant_verified?: unknown
  is_staff?: unknown
  is_moderator?: unknown
}

/** `status` 1 means approved, 2 rejected, anything else under review. */
export interface RealnameRecord {
  is_authenticated: boolean
  status?: number
  real_name?: string
  id_card?: string
  created_at?: string
  updated_at?: string
  reject_reason?: string
}

export interface SecurityInfo {
  phone?: string
  phone_full?: string
  has_password: boolean
  has_pay_password: boolean
  has_wechat: boolean
  has_apple: boolean
  real_name_verified: boolean
  // Only in some answers, or the same under other names
  phoneNumber?: unknown
}

/** The number comes masked; `bankIcon` is a short text for the logo, `gradient` the ground of the card. */
export interface BankCardRecord {
  id: number
  bankName: string
  cardNumber: string
  cardType: string
  cardholder: string
  bankIcon: string
  gradient: string
  isDefault: boolean
}
/** `phone` is the one that the bank knows; `code` was sent to it. */
export interface BankCardBindRequest {
  bank_name: string
  bank_code: string
  holder_name: string
  id_card: string
  card_number: string
  phone: string
  code: string
  is_default: boolean
}

export type AddressDraft = Pick<AddressRecord, 'consignee' | 'phone' | 'province' | 'city' | 'district' | 'detail_address'> & {
  is_default?: boolean
}

export interface AchievementRecord {
  id: number
  achievement_type: string
  achievement_name: string
  description?: string
  achievement_level: number
  is_completed: Flag
  current_level_info?: { name: string }
  next_level_info?: { name: string; target: number }
  current_value: number
  target_value?: number
  progress_percent?: number
  reward_integral?: number
  reward_granted?: Flag
  completed_at?: string
}

/** A friend who came through the member's code; `status` "completed" means that all of the reward was earned. */
export interface InviteListItem {
  /** The friend's own number; a plain `id` would be that of the invitation. */
  user_id?: number
  avatar?: string
  name: string
  date: string
  status: string
  status_text?: string
  // Only in some answers, or the same under other names
  invited_at?: unknown
  statusText?: unknown
}
export interface InviteStats {
  invite_code: string
  total: number
  registered: number
  completed: number
  pending: number
  invite_list: InviteListItem[]
  // Only in some answers, or the same under other names
  total_invited?: unknown
}

/** `points` in gold eggs and `commission` in yuan are what the friend has brought. */
export interface InviteRecordItem {
  id: number
  avatar?: string
  /** For whoever has no picture. */
  avatarClass: string
  avatarText: string
  name: string
  level: number
  registerTime: string
  points: number
  commission: number
}
/** The second level are those whom the friends invited. */
export interface InviteRecordsSummary {
  totalInvites: number
  totalPoints: number
  totalCommission: string
  firstLevelList: InviteRecordItem[]
  secondLevelList: InviteRecordItem[]
  /** Of so many friends the rewards come within a month. */
  month_friends?: number
}

export interface TrustScore {
  trust_score: number
  trust_level: string
  level_label: string
  total_submissions: number
  approved_count: number
  rejected_count: number
  avg_approval_rate: number
  violation_count?: number
  consecutive_approvals?: number
  account_age_days?: number
}
export interface TrustOverview {
  dimensions: { name: string; weight: number | string; score: number; desc: string }[]
  level_ranges: { level: string; label: string; range: string }[]
}
export interface TrustChange {
  change_type_label: string
  created_at: string
  change_points: number
}

export interface PointsRankRow extends RankRow {
  id: number
  portrait?: string
  total_integral: number
  // Only in some answers, or the same under other names
  uid?: unknown
  name?: unknown
  points?: unknown
  score?: unknown
  integral?: unknown
  user_name?: unknown
}
export interface PointsRanking extends PagedList<PointsRankRow> {
  user_id?: number
  user_rank?: number
  user_total_integral?: number
  // Only in some answers, or the same under other names
  userId?: unknown
  my_rank?: unknown
  my_points?: unknown
}

export interface GrowthPanel {
  integral_balance?: number
  growth_value?: number
  exp?: number
  level_info?: LevelInfo
  credit_score?: UserInfo['credit_score'] | null
  brand_member?: unknown
}
/** The server wraps the experience answers once more than others. */
export interface ExpSummary {
  data: { current_exp: number; total_earned?: number; rank?: number; type_breakdown?: { type_name: string }[] }
}
export interface ExpEntry {
  id: number
  /** "signin", "task", "game", "exchange", "unlock". */
  type?: string
  name?: string
  title?: string
  desc?: string
  description?: string
  amount?: number
}
export interface ExpLog {
  data: { list: ExpEntry[] }
}
/** `growth_type` 1 means that growth was gained. */
export interface GrowthLog {
  id?: number
  growth_value?: number
  value?: number
  growth_type?: number
  description?: string
  source_text?: string
  /** "signin", "task", "game", "exchange" or "earlier". */
  kind?: string
  create_time_text?: string
  /** Seconds. */
  create_time?: number
}
export interface ExpUnlockItem {
  id: number
  name: string
  description?: string
  icon?: string
  benefits?: string[] | string
  is_unlocked: Flag
  exp_cost: number
  user_exp: number
}

export interface TransferSettings {
  global_enabled: Flag
  enable_transfer: Flag
  min_amount: number
  max_amount: number
  daily_count: number
  daily_limit: number
  fee_rate: number
  today_count_remaining: number
  today_amount_remaining: number
  available_integral: number
  // Only in some answers, or the same under other names
  min_per_transfer?: unknown
  max_per_transfer?: unknown
}

/** Something that gold eggs were spent on; `status` is "completed", "pending" or "cancelled". */
export interface ExchangeRecord {
  id: number
  name: string
  status: string
  orderNo: string
  date: string
  points: number
  image?: string
  /** Missing for a gift, which is the friend's to look after. */
  orderId?: number
}

/** `payment_status` 1 means paid; `vip_type` is "month", "quarter" or "year". */
export interface VipRecord {
  id: number
  order_no: string
  vip_type: string
  vip_days: number
  points_amount: number
  cash_amount: number
  pay_method: string
  payment_status: number
  status_text: string
  created_at: string
  paid_at?: string
  valid_start?: string
  expire_at?: string
}
export interface VipPurchase extends Partial<VipRecord> {
  record_id: number
  order_id?: number
}

export interface StyleLook {
  id?: number
  theme?: string
  score?: number
  stars?: number
  slots?: Record<string, unknown>
  render_status?: number
  render_image?: string
}
/** `status`: 0 waits for review, 1 is drawn, 2 is live, 3 was refused; 4 answers that the library holds the outfit. */
export interface StyleRequest {
  id: number
  status: number
  status_text?: string
  review_note?: string
  render_image?: string
  is_read?: Flag
}

/** An outfit that is ready to be worn. */
export interface LibraryLook {
  code: string
  sort_order: number
  slots: Record<string, string | null>
  theme: string
  image_url: string
}

const PROFILE_NAMES: FieldOf<UserProfile>[][] = [
  ['nickname', 'name'],
  ['avatar', 'avatar_url', 'portrait'],
  ['available_integral', 'integral', 'points'],
  ['user_level', 'level'],
]
/** All pages find the member under the first of the names, whichever the server uses. */
export async function requestProfile(options: Partial<RequestOptions> = {}): Promise<UserProfile> {
  const answer = await requestClient.request<UserProfile>({ ...options, url: '/user/profile' })
  const profile = bodyOf(answer)
  for (const names of PROFILE_NAMES) {
    const value = presentIn(profile, ...names)
    if (value !== undefined) Object.assign(profile, { [names[0]!]: value })
  }
  if (isYes(profile.is_daren)) profile.daren_status = 1
  return answer
}

/** The member's own account. */
export const userApi = {
  login: (body: PasswordLogin) => requestClient.post<SessionBundle>('/auth/password-login', body),
  logout: () => requestClient.post<Done>('/auth/logout'),

  // An operation whose name ends in Silent never leads to the login page.
  getUserInfo: () => requestProfile(),
  getUserInfoSilent: () => requestProfile({ silent401: true }),
  updateUserInfo: (body: Partial<UserProfile>) => requestClient.put<UserProfile>('/user/profile', body),
  /** `rewarded`: eggs that came just now for levels reached since the last look. */
  getAchievements: () => requestClient.get<{ achievements: AchievementRecord[]; rewarded?: number }>('/tasks/getAchievements'),
  getInviteStats: () => requestClient.get<InviteStats>('/user/invite/stats'),
  getInviteRecords: () => requestClient.get<InviteRecordsSummary>('/user/invite/records'),

  // Identity and security
  getRealnameStatus: () => requestClient.get<RealnameRecord>('/user/realname/status'),
  submitRealname: (body: { real_name: string; id_card: string }) => requestClient.post<Done>('/user/realname/submit', body),
  getSecurityInfo: () => requestClient.get<SecurityInfo>('/user/security-info'),
  bindPhone: (body: { phone: string; sms_code: string }) => requestClient.post<Done>('/user/bind-phone', body),
  bindWechat: (body: { code: string; platform: string }) => requestClient.post<Done>('/user/bind-wechat', body),
  unbindWechat: () => requestClient.post<Done>('/user/unbind-wechat'),
  /** The page says why it was refused: the answer tells whose account it is. */
  bindApple: (body: { identity_token: string }) => requestClient.post<Done>('/user/bind-apple', body, false, true),
  appleTransfer: (body: { identity_token: string }) => requestClient.post<Done>('/user/apple-transfer', body),
  unbindApple: () => requestClient.post<Done>('/user/unbind-apple'),
  setPassword: (body: { old_password: string; password: string }) => requestClient.post<Done>('/user/set-password', body),
  setPayPassword: (body: { pay_password: string; old_pay_password: string }) => requestClient.post<Done>('/user/pay-password/set', body),
  deleteAccount: (body: { confirm: 1; phone_tail: string }) =>
    requestClient.post<{ request_no: string; expected_complete_date: string }>('/user/account/delete', body, false, true),
  getDeleteAccountStatus: () =>
    requestClient.request<{ pending: boolean; expected_complete_date?: string; has_refunds?: boolean }>({
      url: '/user/account/delete/status',
      silentFail: true,
    }),
  cancelDeleteAccount: (body: { phone_tail: string }) => requestClient.post<Done>('/user/account/delete/cancel', body),

  // Trust score
  getTrustScore: () => requestClient.get<TrustScore>('/user/trust-score'),
  getTrustScoreHistory: (query?: PageQuery) => requestClient.get<PagedList<TrustChange>>('/user/trust-score/history', query),
  getTrustScoreOverview: () => requestClient.get<TrustOverview>('/user/trust-score/overview'),

  // Delivery addresses
  getAddressList: () => requestClient.get<{ list: AddressRecord[] }>('/user/addresses'),
  /** Some servers say by a refusal that there is none. */
  getDefaultAddress: () => orMissing(requestClient.get<AddressRecord | null>('/user/addresses/default'), REFUSED.addressMissing),
  /** Whoever asks looks into the list where this fails, and that speaks up. */
  getAddressDetail: (addressId: Id) =>
    requestClient.request<AddressRecord>({ url: encodePath`/user/addresses/${addressId}`, silentFail: true }),
  addAddress: (body: AddressDraft) => requestClient.post<AddressRecord>('/user/addresses', body),
  updateAddress: (addressId: Id, body: AddressDraft) => requestClient.put<AddressRecord>(encodePath`/user/addresses/${addressId}`, body),
  setDefaultAddress: (addressId: Id) => requestClient.put<Done>(encodePath`/user/addresses/${addressId}/default`),
  deleteAddress: (addressId: Id) => requestClient.delete<Done>(encodePath`/user/addresses/${addressId}`),

  // Bank cards
  getBankCards: () => requestClient.get<{ list: BankCardRecord[] }>('/user/bank-cards'),
  sendBankSms: (phone: string) => requestClient.post<Done>('/user/bank-cards/sms', { phone }, false, true),
  /** The page says why it was refused. */
  addBankCard: (body: BankCardBindRequest) => requestClient.post<Done>('/user/bank-cards', body, false, true),
  setDefaultBankCard: (cardId: Id) => requestClient.put<Done>(encodePath`/user/bank-cards/${cardId}/default`),
  unbindBankCard: (cardId: Id) => requestClient.delete<Done>(encodePath`/user/bank-cards/${cardId}`),

  // Gold eggs
  getUserBalance: () => requestClient.request<GoldEggAccount>({ url: '/integral/account' }),
  getUserBalanceSilent: () => requestClient.request<GoldEggAccount>({ url: '/integral/account', silent401: true }),
  getIntegralDetail: () => requestClient.get('/user/integral/detail'),
  getExchangeRecords: (query: { type: string }) => requestClient.get<{ list: ExchangeRecord[] }>('/user/exchange-records', query),
  getPointsRanking: (query?: PageQuery & { period?: string }) => requestClient.get<PointsRanking>('/integral/ranking', query),
  getFriends: (query?: PageQuery) => requestClient.get<PagedList<FollowedMember>>('/follow/get-following-list', query),
  /** The page says why it was refused. */
  transferIntegral: (body: { to_user_id: Id; amount: number; message?: string }) =>
    requestClient.post<{ message: string } | null>('/integral-transfer/execute', body, false, true),
  previewTransferIntegral: (amount: number) => requestClient.post('/integral-transfer/preview', { amount }),
  getTransferRecords: (query?: PageQuery) => requestClient.get('/integral-transfer/records', query),
  getTransferSettings: () => requestClient.get<TransferSettings>('/integral-transfer/settings'),
  getTransferSettingsSilent: () => requestClient.request<TransferSettings>({ url: '/integral-transfer/settings', silent401: true }),

  // Growth and experience
  getGrowthPanel: () => requestClient.get<GrowthPanel>('/user/growth-panel'),
  getGrowthLogs: (query?: PageQuery) => requestClient.get<PagedList<GrowthLog>>('/user/growth-logs', query),
  getFeatureFlags: () => requestClient.request<Record<string, unknown>>({ url: '/user/feature-flags' }),
  getExpSummary: () => requestClient.get<ExpSummary>('/user/exp-summary'),
  getExpLog: () => requestClient.get<ExpLog>('/user/exp-log'),
  getExpRanking: () => requestClient.get('/user/exp-ranking'),
  getExpUnlockItems: () => requestClient.get<{ list: ExpUnlockItem[] }>('/user/exp-unlock-items'),
  getExpUserUnlockedItems: () => requestClient.get<{ list: { id: number; name: string }[] }>('/user/exp-unlocked-items'),
  unlockExpItem: (body: { item_id: Id }) => requestClient.post<{ message?: string }>('/user/exp-unlock', body),

  // What the member keeps, looks back on and owns
  getFavorites: (query: { type: FavoriteKind; page: number }) => requestClient.get<{ list: FavoriteItem[] }>('/user/favorites', query),
  getHistory: (query?: PageQuery) => requestClient.get<PagedList<HistoryRecord>>('/user/history', query),
  /** Without ids all of it. */
  clearHistory: (productIds?: number[]) => requestClient.delete<Done>('/user/history', productIds ? { ids: productIds } : {}),
  getFootprints: (query: PageQuery & { type: FootprintCategory }) =>
    requestClient.get<PagedList<FootprintRecord>>('/user/footprints', query),
  getMyContent: () => requestClient.get<{ list: MyContentItem[]; stats: MyContentStats }>('/user/content'),
  getMyReviews: () => requestClient.get<{ list: MyReviewItem[] }>('/user/reviews'),
  deleteMyReview: (reviewId: Id) => requestClient.delete<Done>(encodePath`/user/reviews/${reviewId}`),
  appendMyReview: (reviewId: Id, body: { content: string }) => requestClient.post<Done>(encodePath`/user/reviews/${reviewId}/append`, body),
  getMyProps: (query?: { prop_type?: string }) => requestClient.get<OwnedProp[]>('/integral/props/my', query),
  equipProp: (propId: Id) => requestClient.post<Done>(encodePath`/integral/props/${propId}/equip`),
  unequipProp: (propId: Id) => requestClient.post<Done>(encodePath`/integral/props/${propId}/unequip`),

  // VIP membership
  buyVip: (body: { type: string; pay_method: string }) => requestClient.post<VipPurchase>('/user/buy-vip', body),
  getVipRecords: (query?: PageQuery & { method?: string }) => requestClient.get<PagedList<VipRecord>>('/user/vip-records', query),
  getVipRecord: (recordId: Id) => requestClient.get<VipRecord>(encodePath`/user/vip-records/${recordId}`),

  // Looks
  /** `quietly`: nobody waits for it. */
  saveStyleLook: (body?: object, { quietly = false } = {}) =>
    requestClient.request<StyleLook>({
      url: '/user/style/looks',
      method: 'POST',
      data: body,
      silent401: true,
      ...(quietly && { silentBizError: true, showLoading: false }),
    }),
  getStyleLooks: (query?: object) =>
    requestClient.request<{ list: StyleLook[] }>({ url: '/user/style/looks', data: query, silent401: true }),
  getCurrentStyleLook: ({ quietly = false } = {}) =>
    requestClient.request<{ look: StyleLook | null }>({
      url: '/user/style/looks/current',
      silent401: true,
      ...(quietly && { silentFail: true }),
    }),
  setCurrentStyleLook: (lookId: Id) =>
    requestClient.request<Done>({ url: encodePath`/user/style/looks/${lookId}/current`, method: 'POST', silent401: true }),
  getStyleLookLibrary: () => requestClient.request<{ list: LibraryLook[] }>({ url: '/style/looks/library', silent401: true }),
  getStyleRequests: ({ quietly = false } = {}) =>
    requestClient.request<{ list: StyleRequest[]; unread: number }>({
      url: '/user/style/requests',
      silent401: true,
      ...(quietly && { silentFail: true }),
    }),
  createStyleRequest: (body: object = {}) =>
    inBackground<{ status: number; id?: number; library_code?: string; image_url?: string }>('/user/style/requests', body),
  readStyleRequest: (requestId: Id) => inBackground<Done>(encodePath`/user/style/requests/${requestId}/read`),
  useStyleRequest: (requestId: Id) => inBackground<Done>(encodePath`/user/style/requests/${requestId}/use`),
}

/** A write that neither covers the page nor speaks up when it fails. */
function inBackground<T>(url: string, data: object = {}) {
  return requestClient.request<T>({ url, method: 'POST', data, silent401: true, silentBizError: true, showLoading: false })
}
