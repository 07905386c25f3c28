import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import type { PaymentOrder } from '@/utils/host-payment'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'
import type { TopicRecord } from './content'
import type { VendingDeviceRecord } from './device'

export interface TrialQuery extends PageQuery {
  type?: string
  source?: string
  sort?: string
  category_id?: Id
  [filter: string]: unknown
}

/** A product to try: "online" through the post, or from a vending "device". Prices in yuan and gold eggs. */
export interface TrialRecord {
  id: number
  type?: string
  source?: string
  source_label?: string
  name: string
  image?: string
  images?: string[]
  tags?: string[]
  category_id?: number
  cash_price: number
  integral_price: number
  original_price?: number
  reward_integral?: number
  shipping_fee?: number
  brand_id?: number
  brand_name?: string
  merchant_id?: number
  merchant_name?: string
  homepage_id?: number
  is_followed?: Flag
  applied_count?: number
  total_stock?: number
  available_stock?: number
  specifications?: { id: number; name?: string; stock: number; trial_price?: { cash: number; points: number } }[]
  trial_rules?: string[]
  trial_days?: number
  /** "2026-08-01 12:00:00": until then one may apply. */
  end_time?: string
  has_applied?: Flag
  /** Too many times unpaid: from then on the member may apply again. */
  can_apply_from?: string
  is_available?: Flag
  status?: number
  is_hot?: Flag
  is_new?: Flag
  is_recommend?: Flag
  detail_html?: string
  description?: string
  trialSteps?: TrialFlowStep[]
  reviews?: TrialProductReview[]
  reviewCount?: number
  // Only in some answers, or the same under other names
  goods_id?: unknown
  product_id?: unknown
  device_id?: unknown
  title?: unknown
  brand?: unknown
  merchant?: unknown
  trial_price_cash?: unknown
  cash_cost?: unknown
  integral_cost?: unknown
  trial_price?: unknown
  price?: unknown
  points_price?: unknown
  trial_price_points?: unknown
  integral?: unknown
  points?: unknown
  market_price?: unknown
  apply_count?: unknown
  days?: unknown
  stock?: unknown
  remaining_stock?: unknown
  deadline?: unknown
  condition?: unknown
  isHot?: unknown
  isNew?: unknown
  price_text?: unknown
  product_image?: unknown
  received_count?: unknown
  participant_count?: unknown
  merchant_logo?: unknown
  brand_logo?: unknown
  merchant_product_count?: unknown
  merchant_follower_count?: unknown
  product_detail_html?: unknown
  device_name?: unknown
  distance_formatted?: unknown
  recommend?: unknown
  score?: unknown
  trial_count?: unknown
}

export interface TrialFlowStep {
  title: string
  desc?: string
}

export interface TrialCategoryRecord {
  id: number
  name: string
  product_count?: number
  /** "device" for what machines hand out. */
  type?: string
  // Only in some answers, or the same under other names
  count?: number
  category_id?: unknown
  category_name?: unknown
}

/** A brand that has something to try. */
export interface TrialBrand {
  id: number
  name: string
  logo?: string
  product_count: number
  followed?: Flag
}

export interface TrialStats {
  total_trials: number
  today_trials: number
  /** In per cent. */
  success_rate: number
  user_count: number
  // Only in some answers, or the same under other names
  total?: unknown
  today?: unknown
  rate?: unknown
  users?: unknown
}

/** `status`: 0 waits for the merchant, 1 approved, 2 rejected, 3 done, 4 reviewed. */
export interface TrialApplicationRecord {
  id: number
  application_no: string
  status: number
  status_text?: string
  type: string
  product: { name: string; title?: string; image?: string; cover_image?: string; spec?: string }
  brand_name?: string
  /** The same in some answers. */
  brand?: unknown
  good_id?: number
  good_available?: Flag
  cash_price?: number
  integral_price?: number
  created_at: string
  amount?: number
  integral?: number
  order_no?: string
  can_review?: Flag
  reviewed?: Flag
  /** The kind of trial, as in its own record. */
  source?: string
  /** Where it stands, as a word like that of `getTrialProgress`; a sample that nobody has "expired" or was "cancelled". */
  progress?: string
  /** Part of the amount. */
  shipping_fee?: number
  spec_id?: number
  /** Its report, 0 before there is one. */
  report_id?: number
  report_title?: string
  report_rating?: number
  /** Where a sample waits. */
  device_id?: number
  /** Its own page, where the usual one shows only a part of the order. */
  route?: string
  reject_reason?: string
  /** It lapsed, and the member may apply again. */
  can_apply?: Flag
  /** Not paid for too often: from when on that is possible. */
  can_apply_from?: string
  /** While money is due: when the place goes to others. */
  pay_until?: string
  // Only in some answers, or the same under other names
  product_title?: unknown
  title?: unknown
  product_name?: unknown
  product_image?: unknown
  name?: unknown
  cover_image?: unknown
  cover?: unknown
  image?: unknown
}

/** Without a `status` the member has not applied. */
export interface TrialProgressRecord {
  status?: string
  /** The same words as in the member's lists. */
  status_text?: string
  application_id?: number
  report_id?: number
  spec_id?: number
  /** Why the merchant said no. */
  reject_reason?: string
}

/** Whoever has applied already and not paid goes on with that application. */
export interface TrialApplied {
  application_id: number
  application_no: string
  need_pay: Flag
  /** In yuan. */
  pay_cash: number
}

/** `status`: 1 approved, 2 rejected, anything else waits. */
export interface TrialReportRecord {
  id: number
  user_name: string
  user_avatar?: string
  created_at: string
  status: number
  rating: number
  title?: string
  /** "device" for a sample out of a machine. */
  type?: string
  product_id: number
  product_name: string
  product_image?: string
  device_id?: number
  content: string
  images?: string[]
  tags?: string[]
  like_count?: number
  comment_count?: number
  share_count?: number
  comments?: TrialReportComment[]
}

export interface TrialReportComment {
  id?: number
  user_name: string
  avatar?: string
  time: string
  content: string
}

/** What somebody says who has tried it. */
export interface TrialVoice {
  id: number
  user_name: string
  avatar?: string
  rating: number
  title?: string
  content: string
  images?: string[]
  is_report?: Flag
  created_at: string
  // Only in some answers, or the same under other names
  username?: unknown
  nickname?: unknown
  reply?: unknown
  user_avatar?: unknown
  time?: unknown
  score?: unknown
}

/** What is said about one thing, and whether this member may say something too. */
export interface TrialVoices extends PagedList<TrialVoice> {
  my: { can_comment: Flag; has_commented: Flag; report_id?: number; block_reason?: string }
  /** `reward` is what a report brings, in gold eggs. */
  product: { name: string; image?: string; reward: number }
}

/** The same in the record of a trial. */
export interface TrialProductReview {
  id: number
  avatarChar?: string
  avatar?: string
  name: string
  isReport?: boolean
  score: number
  content: string
  images?: string[]
  time: string
  syncToCommunity?: boolean
}

export interface TrialReportRequest {
  /** "platform", "brand" or "trial", or "device" for a sample. */
  biz_type: string
  biz_id: Id
  /** Of the sample: the same may have been fetched more than once. */
  order_id?: Id
  rating: number
  title: string
  content: string
  /** Addresses of uploaded pictures. */
  images: string[]
  sync_to_community?: boolean
  idempotency_key?: string
}

/** A topic of the community, whose posts some answers count under other names. */
export interface TrialTopicRecord extends TopicRecord {
  discuss_count?: number
  count?: number
}

export interface TrialTopicPost {
  id: number
  user_name: string
  avatar?: string
  created_at: string
  is_report?: boolean
  content: string
  images?: string[]
  liked?: boolean
  like_count?: number
  comment_count?: number
}

const ofProduct = (productId: Id, source?: string) => ({ product_id: productId, ...(source ? { source } : {}) })

/** Product trials: applying, paying, reporting. */
export const trialApi = {
  getTrialProducts: (query?: TrialQuery) => requestClient.get<PagedList<TrialRecord>>('/trials/products', query),
  getTrialCategories: (query?: TrialQuery) => requestClient.get<TrialCategoryRecord[]>('/trials/categories', query),
  getCategoryProducts: (query?: TrialQuery, options: { silent401?: boolean; silentBizError?: boolean } = {}) =>
    requestClient.get<PagedList<TrialRecord>>('/trials/category-products', query, !!options.silent401, !!options.silentBizError),
  getTrialBrands: (query?: PageQuery) => requestClient.get<PagedList<TrialBrand>>('/trials/brands', query),
  /** Not every server counts: the page shows dashes then. */
  getTrialStats: () => requestClient.request<TrialStats>({ url: '/trials/stats', silentFail: true }),
  getHotProducts: (query?: TrialQuery) => requestClient.get<PagedList<TrialRecord>>('/trials/hot-products', query),
  getOnlineTrials: (query?: TrialQuery) => requestClient.get<PagedList<TrialRecord>>('/trials/online', query),
  getTrialProductDetail: (productId: Id, source?: string) =>
    requestClient.get<TrialRecord>('/trial/product/detail', ofProduct(productId, source)),
  getNearbyDevices: (query?: TrialQuery) => requestClient.get<PagedList<VendingDeviceRecord>>('/trial/devices/nearby', query),

  getTrialProgress: (productId: Id, source?: string) =>
    requestClient.request<TrialProgressRecord>({ url: '/trial/progress', data: ofProduct(productId, source), silent401: true }),
  applyTrial: (body: object) => requestClient.post<TrialApplied>('/trial/apply', body),
  applyBrandTrial: (brandId: Id, trialId: Id, body?: object) =>
    requestClient.post<TrialApplied>(encodePath`/brand/${brandId}/trials/${trialId}/apply`, body),
  /** Asks whether the money has come. Quiet: "not yet" is no failure. */
  confirmBrandTrialPayment: (applicationId: Id, payNo = '') =>
    requestClient.request<Done>({
      url: '/brand/trials/apply/confirm',
      method: 'POST',
      data: { application_id: applicationId, pay_no: payNo },
      showLoading: false,
      silentFail: true,
    }),
  /** "paid" when eggs were enough, else what the host's payment needs. */
  payOrder: (body: object) => requestClient.post<{ application_id: number; paid: boolean; pay_params?: PaymentOrder }>('/trial/pay', body),
  getMyApplications: (query?: TrialQuery) => requestClient.get<PagedList<TrialApplicationRecord>>('/trial/my/applications', query),
  getPayOrder: (query?: object) => requestClient.get<TrialApplicationRecord>('/trial/my/order-detail', query),

  getTopicDetail: ({ id, sort }: { id: Id; sort?: string }) =>
    requestClient.get<{ topic: TrialTopicRecord; posts: TrialTopicPost[] }>(encodePath`/trial/topics/${id}`, { sort }),

  // Reports and comments
  submitTrialReport: (applicationId: Id, fields: object) =>
    requestClient.post<Done>('/trial/submit-report', { id: applicationId, application_id: applicationId, ...fields }),
  /** The page says itself that it is gone. */
  getTrialReport: (reportId: Id) => requestClient.get<TrialReportRecord>('/trial/report/detail', { report_id: reportId }, false, true),
  commentReport: (body: { report_id: Id; content: string; idempotency_key?: string }) =>
    requestClient.post<{ id: number }>('/trial/report/comment', body),
  getTrialComments: (query?: TrialQuery) => requestClient.get<TrialVoices>('/trial/comments', query),
  submitTrialComment: (body: TrialReportRequest) => requestClient.post<{ id: number }>('/trial/comment', body),
}
