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

export interface MyCouponQuery extends PageQuery {
  category?: string
  status?: string
}

/** The member's coupons, and those to claim. */
export const couponApi = {
  /** With `source` one that the member holds, without it one to claim. */
  getCouponDetail: (query: { id: Id; source?: string }) =>
    requestClient.get<CouponRecord & { products?: CouponProduct[] }>('/coupons/detail', query),
  getCouponList: (query?: PageQuery) => requestClient.get<PagedList<CouponRecord>>('/coupons/list', query),
  getMyCouponList: (query?: MyCouponQuery) =>
    requestClient.get<PagedList<CouponRecord> & { category_counts?: Record<string, number> }>('/coupons/mine', query),
  getAvailableList: () => requestClient.get<PagedList<CouponRecord>>('/coupons/available'),
  receiveCoupon: (couponId: Id) => couponCenterApi.receiveCoupon(couponId),
}
