import type { Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { couponCenterApi, type CouponProduct } from './coupon-center'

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
  /** Eight digits that are shown in a shop. */
  code?: string
  value?: number | string
  unit?: string
  condition?: string
  expire_time?: string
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
  // Only in some answers, or the same under other names
  products?: unknown
  status_code?: unknown
  use_status?: unknown
  coupon_type?: string
  amount?: number | string
  discount_amount?: unknown
  min_amount?: number
  min_spend?: unknown
  threshold?: unknown
  coupon_id?: unknown
  coupon_name?: unknown
  status_text?: string
  use_status_text?: string
  is_new_user?: unknown
  target_user_type?: unknown
  type_text?: string
  received_at?: string
  receive_time?: string
  type_label?: string
  typeName?: string
  use_condition?: string
  condition_desc?: string
  date?: string
  store_name?: string
  category?: string
  start_date?: string
  valid_start?: string
  end_date?: string
  valid_end?: string
}

export interface MyCouponQuery extends PageQuery {
  category?: string
  status?: string
}

/** A code that was used up in a shop: of a coupon, or with `order_id` of a voucher or of goods that were fetched. */
export interface VerificationRecord {
  id: number
  success: boolean
  message: string
  code: string
  type: string
  name: string
  /** Empty for what a friend has paid for. */
  value: string
  unit: string
  validity: string
  time: string
  store: string
  store_address: string
  brand_id: number
  order_id: number
  /** What it was for waits for a review. */
  can_review?: boolean
  /** Gold eggs that it brought. */
  points: number
  // The same under other names
  msg?: unknown
  coupon_code?: unknown
  coupon_type?: unknown
  amount?: unknown
  valid_time?: unknown
  verify_time?: unknown
  merchant_name?: unknown
  storeAddress?: unknown
  merchant_id?: number
}

/** The member's coupons, and those to claim. */
export const couponApi = {
  /** With `source` one that the member holds, without it one to claim. */
  getCouponDetail: (query: { id: Id; source?: string }) =>
    requestClient.get<CouponRecord & { products?: CouponProduct[] }>('/coupons/detail', query),
  getCouponList: (query?: PageQuery) => requestClient.get<PagedList<CouponRecord>>('/coupons/list', query),
  /** Two pages list them: `exchange/coupon-list` by kind, `exchange/coupon/my-coupons` by state. */
  getMyCouponList: (query?: MyCouponQuery, isQuiet = false) =>
    requestClient.get<PagedList<CouponRecord> & { category_counts?: Record<string, number> }>('/coupons/mine', query, isQuiet, isQuiet),
  getAvailableList: () => requestClient.get<PagedList<CouponRecord>>('/coupons/available'),
  receiveCoupon: (couponId: Id) => couponCenterApi.receiveCoupon(couponId),
  /** Uses the code up for good. Quiet when refused: the page itself says why. Whoever stands in the shop may review it then. */
  verifyCoupon: (body: { code: string; idempotency_key?: string; latitude?: number; longitude?: number }) =>
    requestClient.post<VerificationRecord>('/coupons/verify', body, false, true),
  /** The newest first, or with `id` that one alone. */
  getVerifications: (query?: PageQuery & { id?: Id }, silent = false) =>
    requestClient.get<PagedList<VerificationRecord>>('/coupons/verifications', query, silent, silent),
}
