import { bodyOf, extractList } from '@/api/helpers'
import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { h5webGet } from '@/api/web-api'
import { thenTellFollow } from '@/subjects/community/follows'
import { countIn, rowsOf } from '@/utils/fields'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { CouponCardRecord } from './coupon-center'
import type { ProductRecord } from './exchange'
import type { TaskRecord } from './task'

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
  /** The same in a list. */
  followed?: Flag
  is_favorited?: Flag
  favorite_count?: number
  scene_code?: string
  mini_template?: string
  campus_partner_id?: number
  // Only in some answers, or the same under other names
  redeem_products?: unknown
  restaurant?: unknown
  followers_count?: unknown
  dining_enabled?: unknown
  industry_code?: unknown
  member_level_name?: unknown
  member_level_color?: unknown
  keyword?: unknown
  desc?: unknown
  module_order?: unknown
  module_visible?: unknown
  is_dining?: unknown
  coverImage?: unknown
  banner?: unknown
  logo_text?: unknown
  is_verified?: unknown
  products?: unknown
  activities?: unknown
  cumulative_sales?: unknown
  brandId?: unknown
  fans?: unknown
  brand_name?: unknown
  brand_logo?: unknown
  brand_desc?: unknown
  brand_category?: unknown
  logo_url?: unknown
  cover?: unknown
  is_following?: unknown
}

/** Something that a brand does for its guests. `conversion` is in percent. */
export interface BrandPromotion {
  id: number
  /** "flash", "group", "bundle", "gift", or something else. */
  type?: string
  name: string
  status?: string
  /** "ongoing", whatever language `status` is in. */
  status_key?: string
  time?: string
  participants?: number
  conversion?: number
  // Only in some answers, or the same under other names
  start_at?: unknown
  start_time?: unknown
  startTime?: unknown
  end_at?: unknown
  end_time?: unknown
  endTime?: unknown
  enabled?: unknown
  is_enabled?: unknown
  threshold_amount?: unknown
  min_amount?: unknown
  discount_amount?: unknown
  reduce_amount?: unknown
  promotion_rules?: unknown
  rules?: unknown
  promotion_scopes?: unknown
  scopes?: unknown
  applicable_scope?: unknown
  promotion_id?: unknown
  code?: unknown
  title?: unknown
  brand_logo?: unknown
  type_name?: unknown
  time_text?: unknown
  timeText?: unknown
  rule_summary?: unknown
  rules_text?: unknown
  promotion_rules_text?: unknown
  scope_summary?: unknown
  scope_text?: unknown
  applicable_scope_text?: unknown
}

/** The brand that the member runs, as its own people look at it. Empty for those without one. */
export interface OwnBrandRecord extends Partial<BrandRecord> {
  /** Its members, apart from those who follow it. */
  fans?: number
  isFollowed?: boolean
  stores?: { id: number; name: string; rating: number; distance: string; image?: string; color?: string }[]
  goods?: { id: number; name: string; price: number; points: number; image?: string; color?: string }[]
  activities?: BrandPromotion[]
  feeds?: { id: number; content: string; time: string }[]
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
  /** Nobody has said where it is: the map shows it about its city. */
  is_guess?: Flag
  business_hours?: string
  phone?: string
  phone_hotline?: string
  image?: string
  images?: string[]
  photos?: string[]
  logo?: string
  /** "citywalk" for a restaurant of the city walks. */
  source?: string
  brand_name?: string
  /** "unclaimed" while the brand has not taken over its page. */
  claim_status?: string
  zone_name?: string
  cuisine?: string
  store_intro?: string
  rating_score?: number
  poi_review_count?: number
  avg_price?: number
  features?: string[]
  special_services?: string[]
  /** Guests order at its tables. */
  has_menu?: Flag
  /** Members eat something here for less, or for nothing. */
  has_member_dishes?: Flag
  /** Guests take a number before they come; `queue_waiting` tables are before them. */
  queue_enabled?: Flag
  reservation_enabled?: Flag
  queue_waiting?: number
  menu_items?: { item_name: string; name?: string; price?: number; item_image?: string; image?: string }[]
  table_gift?: { enabled: Flag; title: string; desc: string }
  /** What its brand has to give away, and which dishes members get for less or for nothing, by their names. */
  benefits?: string[]
  member_dishes?: string[]
  /** The member works there, and leaves its reviews to the guests. */
  is_own?: Flag
  // Only in some answers, or the same under other names
  brand_logo?: unknown
  banner?: unknown
  cover_image?: unknown
  cover?: unknown
  lat?: unknown
  lng?: unknown
  table_gift_title?: unknown
  table_gift_desc?: unknown
  store_id?: unknown
  distance?: unknown
  tags?: unknown
  services?: unknown
  businessHours?: unknown
  images_list?: unknown
  poi_cover_images?: unknown
  business_type_name?: unknown
  brand_id?: unknown
  store_address?: unknown
  poi_rating?: unknown
  feature_icons?: unknown
  service_items?: unknown
  contact_phone?: unknown
  mobile?: unknown
  description?: unknown
  takes_group_meals?: unknown
  store_phone?: unknown
  full_address?: unknown
}

/** Why this member can't review it, however often they go there. */
interface Barred {
  block_reason?: string
}

/** A brand is named by whichever of its ids the screen has. */
export interface BrandQuery extends PageQuery {
  id?: Id
  brand_id?: Id
  homepage_id?: Id
  merchant_id?: Id
  store_id?: Id
  page_size?: number
  [field: string]: unknown
}

/** A brand in the member's own list. */
export interface FollowedBrandRecord extends BrandRecord {
  follow_id: number
  brand_logo?: string
  brand_name: string
  brand_category?: string
  merchant_name?: string
  brand_desc?: string
  followed_at: string
  // Only in some answers, or the same under other names
  desc?: unknown
  logo_url?: unknown
  logo_text?: unknown
  fans?: unknown
  is_verified?: unknown
}

export interface BrandFan {
  id: number
  user_id?: number
  nickname: string
  avatar?: string
  is_verified?: number
  daren_status?: number
  user_level?: number
  is_vip?: Flag
  signature?: string
  points?: number
  follow_time?: string
}

export interface BrandMemberLevel {
  level_value: number
  level_name: string
  min_growth: number
  max_growth: number
  discount_rate: number
  integral_rate: number
  upgrade_value?: number
}
export interface BrandMemberCenter {
  brand: { name: string; logo?: string }
  member: { is_member: boolean; level_value?: number; level_name?: string; growth?: number; growth_value?: number; join_time?: string }
  levels: BrandMemberLevel[]
  /** What the member climbs to; none at the top. */
  next_level?: BrandMemberLevel
  highlights: { key: string; title: string }[]
  exclusive_products: Partial<ProductRecord>[]
  growth_progress: number
  member_dishes?: BrandDish[]
  /** Which of the usual perks members have here; all of them where this is missing. */
  perks?: string[]
  // Only in some answers, or the same under other names
  brand_name?: unknown
  current_level?: { level_name?: unknown }
  member_day?: { is_today?: unknown }
}
/** The codes of a pass are good for `expires_in` seconds. */
export interface BrandMemberPass {
  merchant_id: number
  brand_id: number
  member_no: string
  member_level_name: string
  /** What the bars say, for clerks who type it. */
  code: string
  qr_url: string
  barcode_url: string
  expires_in?: number
}

export interface BrandPointsRow {
  id: number
  source_type: string
  source_type_text?: string
  change_amount: number
  balance_after?: number
  created_at: string
  created_at_text?: string
}

export interface BrandActivity {
  id: number
  type: string
  type_name?: string
  title: string
  image?: string
  price_text?: string
  extra_text?: string
  time_text?: string
  status?: number
  status_key?: string
  status_text?: string
  participant_count?: number
  participant_text?: string
}
export interface BrandActivityFeed extends PagedList<BrandActivity> {
  counts?: Record<string, number>
}

export interface BrandNavItem {
  link_type: string
  key?: string
  name: string
  path?: string
  url_mini?: string
  icon_type?: string
  nav_type?: 'navigate' | 'switchTab' | 'current' | string
  sort?: number
}
export interface BrandNavConfig {
  enabled: Flag
  items?: BrandNavItem[]
  style?: { bg_color?: string; inactive_color?: string }
  /** The look that the brand has chosen for its pages. */
  template_code?: string
}

/** Amounts in yuan. */
export interface StoredValueAccount {
  available_amount: number
  principal_balance: number
  bonus_balance: number
  frozen_amount?: number
  /** Of the member's last top-up: "open" while the money may be on its way. */
  latest_payment?: string
  latest_order_id?: number
  // Only in some answers, or the same under other names
  available_balance?: unknown
  available_principal?: unknown
  available_bonus?: unknown
}
export interface StoredValuePackage {
  id: number
  pay_amount: number
  total_amount: number
  bonus_amount?: number
  bonus_integral?: number
  benefits?: string[]
  recommended?: Flag
  refundable?: Flag
  // Only in some answers, or the same under other names
  price?: unknown
  is_recommended?: unknown
}
export interface StoredValueTransaction {
  id: number
  title: string
  created_at: string
  principal_change: number
  bonus_change: number
  // Only in some answers, or the same under other names
  type_text?: unknown
}

export interface BrandNewsPost {
  id: number
  title: string
  content?: string
  content_text?: string
  is_html?: Flag
  image?: string
  author?: string
  author_avatar?: string
  created_at: string
  view_count?: number
  like_count?: number
  comment_count?: number
  // Only in some answers, or the same under other names
  images?: unknown
}

export interface BrandReview {
  id: number
  username: string
  user_avatar?: string
  rating: number
  content: string
  images?: string[]
  created_at: string
  liked?: Flag
  like_count?: number
  view_count?: number
  // Only in some answers, or the same under other names
  name?: unknown
  avatar?: unknown
}
export interface BrandReviewStats {
  brand: { name: string; logo?: string }
  fans: { total: number; month_new: number }
  sales: { year_total: number; month_hot: number }
  review: { total: number; rated_count: number; avg_rating: number; good_rate_3m: number }
  experience: { score?: number; tier: string; beat_percent: number; dimensions: { quality: number; service: number; reputation: number } }
  certificates: { business_license: string; others: string[] }
}

/** `qr_url` is empty where a brand has no Wi-Fi. */
export interface BrandWifi {
  brand_name: string
  wifi_name: string
  qr_url: string
  gift_points: number
  claimed: Flag
}

/** A benefit is a "coupon", "digital" or a sample from a "device". */
export interface BrandBenefit {
  id: number
  kind: string
  name?: string
  title?: string
  description?: string
  /** What it is worth, in a few characters. */
  value?: string
  /** From which price on a coupon counts. */
  condition?: string
  image?: string
  source?: string
  action?: string
  merchant_id?: number
  product_id?: number
  /** What it takes where it is exchanged. */
  points?: number
  cash?: number
  remain_count?: number
  expire_days?: number
  claimed?: Flag
  /** Of one that the member holds: what the shop or the machine asks for. */
  code?: string
  order_id?: number
  /** "available", "used", "expired", or "credited" for gold eggs. */
  status?: string
  merchant_name?: string
  received_at?: string
  expire_at?: string
  // Only in some answers, or the same under other names
  kind_tag?: unknown
  price_text?: unknown
  priceText?: unknown
  egg_value?: unknown
  cover?: unknown
  desc?: unknown
  platform?: unknown
}
export interface BrandBenefits {
  benefits: BrandBenefit[]
  my?: BrandBenefit[]
  device_benefits?: BrandBenefit[]
}

/** A dish as a brand's home shows it: prices in yuan. */
export interface BrandDish {
  id: number
  name: string
  image?: string
  description?: string
  price: number
  original_price?: number
  origin_price?: number
  points?: number
  member_price?: number
  member_gift?: Flag
  member_benefit?: string
  store_id?: number
  store_name?: string
  stock?: number
  sales_count?: number
  is_hot?: Flag
  is_recommended?: Flag
  category_id?: number
  // Only in some answers, or the same under other names
  item_name?: unknown
  item_image?: unknown
  cash_price?: unknown
  source?: unknown
  cover?: unknown
  integral?: unknown
  integral_price?: unknown
  merchant_id?: unknown
  distance_m?: unknown
}
/** The value of a "discount" is in tenths of the price, of any other type in yuan. */
export interface BrandHomeCoupon {
  id: number
  title: string
  type: string
  discount_value: number
  min_amount: number
  claimed?: Flag
}
export interface BrandHomeRecord {
  brand: BrandRecord & {
    is_dining?: Flag
    module_order?: string[]
    module_visible?: Record<string, Flag>
    modules?: object[]
    member_level_name?: string
    member_level_color?: string
    /** What a meal brings in gold eggs: in words, or as so many for each yuan. */
    dining_rule?: { text?: string; ratio?: number }
    /** The member works there, and leaves its receipts to the guests. */
    is_own?: Flag
    restaurant?: { table_gift?: { enabled: Flag; title: string; desc: string } }
    /** "dining" for restaurants. */
    industry_code?: string
    /** Gold eggs for staying in touch. */
    private_rewards?: { mp?: number; wework?: number }
  }
  homepage_id?: number
  merchant_id?: number
  /** As in `BrandMemberCenter`. */
  perks?: string[]
  /** The member's own at this brand. */
  assets?: { points: number; coupons: number }
  member_dishes?: BrandDish[]
  redeem_products?: Partial<ProductRecord>[]
  coupons?: BrandHomeCoupon[]
  /** `action` "exchange" for what costs gold eggs. */
  digital_benefits?: { id: number; title: string; platform?: string; remain_count?: number; action?: string }[]
  group_meals?: {
    id: number
    name?: string
    title?: string
    combo_price?: number
    price?: number
    original_price?: number
    people_count?: number
    image?: string
    tag?: string
    badge_text?: string
  }[]
  signature_dishes?: BrandDish[]
  products?: Partial<ProductRecord>[]
  /** What the brand has posted. */
  topics?: { id: number; title: string; content: string; images: string[]; created_at: string }[]
}

/** Servers differ in where the stores stand in the answer, and in what a store calls its number. */
function numberedStores(answer: PagedList<StoreRecord> & { stores?: StoreRecord[] }): PagedList<StoreRecord> {
  const body = bodyOf(answer)
  const stores = Array.isArray(body.stores) ? body.stores : extractList<StoreRecord>(answer)
  return { ...body, list: rowsOf(stores).map((store) => ({ ...store, id: countIn(store, 'id', 'store_id') })) }
}

const setFollow = (body: BrandQuery, isFollowed: boolean) =>
  thenTellFollow(requestClient.post<Done>(isFollowed ? '/brand/follow' : '/brand/unfollow', body), `brand ${body.brand_id}`, isFollowed)

/** Brands: their pages, members, points, goods, stores and benefits. */
export const brandApi = {
  /** Without a name it is the member's own brand, which few have. */
  getDetail: (query?: BrandQuery, silentBizError = false) =>
    requestClient.request<BrandRecord>({ url: '/brand/detail', data: query, silentBizError }),
  getList: (query?: BrandQuery) => requestClient.get<PagedList<BrandRecord>>('/brand/list', query),
  search: (query?: BrandQuery) => requestClient.get<PagedList<BrandRecord>>('/brand/search', query),
  getBrandBottomNav: (query?: BrandQuery, silent401 = false) => requestClient.get<BrandNavConfig>('/brand/bottom-nav', query, silent401),
  getBrandHomeDining: (brandId: Id, silent401 = true) =>
    requestClient.request<BrandHomeRecord>({ url: encodePath`/community/brand-home/${brandId}`, silent401, silentBizError: true }),
  getBrandMiniQr: (query?: BrandQuery, silent401 = false) => requestClient.get<{ qr_url: string }>('/brand/mini-qr', query, silent401),

  // Fans and members
  getBrandFans: (query?: BrandQuery) => requestClient.get<PagedList<BrandFan>>('/brand/fans', query),
  getBrandMemberCenter: (query?: BrandQuery, silent401 = false, silentBizError = false) =>
    requestClient.get<BrandMemberCenter>('/brand/member-center', query, silent401, silentBizError),
  getBrandMemberPass: (query?: BrandQuery) => requestClient.get<BrandMemberPass>('/brand/member-pass', query),
  joinBrandMember: (body: BrandQuery) => requestClient.post<Done>('/brand/member-join', body),
  getWifiJoin: (query?: BrandQuery) => requestClient.get<BrandWifi>('/brand/wifi-join', query),
  claimWifiGift: (body: BrandQuery) => requestClient.post<{ points: number; already_claimed: Flag }>('/brand/wifi-join/claim', body),
  follow: (body: BrandQuery) => setFollow(body, true),
  unfollow: (body: BrandQuery) => setFollow(body, false),
  getBrandFavorite: (query?: BrandQuery, silent401 = false) =>
    requestClient.get<{ is_favorited: Flag }>('/brand/favorite/status', query, silent401),
  favoriteBrand: (body: BrandQuery) => requestClient.post<{ is_favorited?: Flag; favorite_count?: number }>('/brand/favorite', body),
  unfavoriteBrand: (body: BrandQuery) => requestClient.post<{ is_favorited?: Flag; favorite_count?: number }>('/brand/unfavorite', body),

  // The brand's own points
  getIntegralBalance: (query?: BrandQuery, silent401 = false) =>
    requestClient.get<{ balance: number; available_integral?: number }>('/brand-integral/balance', query, silent401),
  getIntegralDetail: (query?: BrandQuery, silent401 = false) =>
    requestClient.get<PagedList<BrandPointsRow>>('/brand-integral/detail', query, silent401),

  // Tasks, products, activities, stores, news
  getBrandTasks: (query?: BrandQuery) => requestClient.get<PagedList<TaskRecord>>('/brand-task/list', query),
  getBrandTaskDetail: (query?: BrandQuery) => requestClient.get<TaskRecord>('/brand-task/detail', query),
  getBrandTaskStats: (query?: BrandQuery) => requestClient.get('/brand-task/stats', query),
  getBrandProducts: (query?: BrandQuery) => requestClient.get<PagedList<ProductRecord>>('/brand-product/list', query),
  getBrandProductDetail: (query?: BrandQuery) => requestClient.get<ProductRecord>('/brand-product/detail', query),
  getBrandProductCategories: (query?: BrandQuery) =>
    requestClient.get<{ list: { id: number; name: string; title?: string }[] }>('/brand-product/categories', query),
  getBrandActivities: (query?: BrandQuery) => requestClient.get<PagedList<BrandActivity>>('/brand-activity/list', query),
  getBrandActivityFeed: (query?: BrandQuery) => requestClient.get<BrandActivityFeed>('/brand-activity/feed', query),
  getBrandActivityDetail: (query?: BrandQuery) => requestClient.get<BrandActivity>('/brand-activity/detail', query),
  getBrandActivityStats: (query?: BrandQuery) => requestClient.get('/brand-activity/stats', query),
  getBrandStores: (query?: BrandQuery) => requestClient.get<PagedList<StoreRecord>>('/brand-store/list', query).then(numberedStores),
  getBrandNews: (query?: BrandQuery) => requestClient.get<PagedList<BrandNewsPost>>('/brand-news/list', query),

  // Stored value
  getStoredValueAccount: (query?: BrandQuery, silent401 = true) =>
    requestClient.get<StoredValueAccount>('/stored-value/account', query, silent401),
  getStoredValuePackages: (query?: BrandQuery, silent401 = true) =>
    requestClient.get<{ list: StoredValuePackage[]; sold_out?: Flag }>('/stored-value/packages', query, silent401),
  getStoredValueTransactions: (query?: BrandQuery, silent401 = true) =>
    requestClient.get<PagedList<StoredValueTransaction>>('/stored-value/transactions', query, silent401),
  getStoredValueSummary: (query?: BrandQuery, silent401 = true) => requestClient.get('/stored-value/summary', query, silent401),
  purchaseStoredValue: (body: BrandQuery) => requestClient.post<{ order_id?: number; pay_params?: object }>('/stored-value/purchase', body),

  // Reviews
  getBrandReviews: (query?: BrandQuery) => requestClient.get<PagedList<BrandReview>>('/brand-review/list', query),
  getBrandReviewStats: (query?: BrandQuery) => requestClient.get<BrandReviewStats>('/brand-review/stats', query),
  getBrandReviewPermission: (query?: BrandQuery) =>
    requestClient.get<{ reviewed: Flag; eligible: Flag } & Barred>('/brand-review/permission', query),
  submitBrandReview: (body: BrandQuery) => requestClient.post<Done>('/brand-review/submit', body),
  /** Where the member has been since writing last, the eggs for a review with photos, and whether today's check-in is still to come. */
  getStoresToReview: (query?: BrandQuery) =>
    requestClient.request<{ store_ids: number[]; reward: number; can_check_in?: Flag } & Barred>({
      url: '/review/store/visits',
      data: query,
      silentFail: true,
    }),
  likeBrandReview: (body: { review_id: Id }) => requestClient.post<{ liked: Flag; like_count: number }>('/brand-review/like', body),

  // Benefits and coupons
  getBrandBenefits: (query?: BrandQuery, silent401 = false, silentBizError = false) =>
    requestClient.get<BrandBenefits>('/brand-benefit/list', query, silent401, silentBizError),
  getMyBrandBenefits: (query?: BrandQuery) => requestClient.get<PagedList<BrandBenefit>>('/brand-benefit/my', query),
  claimBrandBenefit: (body: object) => requestClient.post<{ already_claimed?: Flag; order_id?: number }>('/brand-benefit/claim', body),
  claimDeviceBenefit: (body: object) =>
    requestClient.post<{ already_claimed?: Flag; order_id?: number }>('/brand-benefit/claim', { ...body, kind: 'device' }),
  getFeaturedBenefits: (query?: BrandQuery) => requestClient.get<PagedList<BrandBenefit>>('/benefits/featured', query),
  getBrandBenefitCoupon: (couponId: Id, query?: object, silent401 = false) =>
    requestClient.get<CouponCardRecord>(encodePath`/benefits/coupon/${couponId}`, query, silent401),
  claimFeaturedCoupon: (body: { coupon_id: Id }) => requestClient.post<Done>('/benefits/coupon/receive', body),

  // The menu comes from the brand's web pages.
  getBrandMenuCategories: (brandId: Id, query?: object) =>
    h5webGet<{ categories: { id: number; category_name: string }[] }>(encodePath`/h5web/api/brand/${brandId}/menu/categories`, query),
  getBrandMenuItems: (brandId: Id, query?: object) =>
    h5webGet<{ items: BrandDish[] }>(encodePath`/h5web/api/brand/${brandId}/menu/items`, query),
}

/** Following a brand by its id alone. */
export const brandFollowApi = {
  getFollowedList: (query?: PageQuery) => requestClient.get<PagedList<FollowedBrandRecord>>('/brand/followed-list', query),
  followBrand: (brandId: Id) => setFollow({ brand_id: brandId }, true),
  unfollowBrand: (brandId: Id) => setFollow({ brand_id: brandId }, false),
  getFollowStatus: (brandId: Id) =>
    requestClient.get<{ is_followed: Flag; followed?: Flag }>('/brand/follow/status', { brand_id: brandId }),
}
