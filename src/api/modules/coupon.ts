import type { CouponRecord, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { couponCenterApi } from './coupon-center'

export interface MyCouponQuery extends PageQuery {
  category?: string
  status?: string
}

/** The member's coupons, and those to claim. */
export const couponApi = {
  /** With `source` one that the member holds, without it one to claim. */
  getCouponDetail: (query: { id: Id; source?: string }) =>
    requestClient.get<CouponRecord & { products?: object[] }>('/coupons/detail', query),
  getCouponList: (query?: PageQuery) => requestClient.get<PagedList<CouponRecord>>('/coupons/list', query),
  getMyCouponList: (query?: MyCouponQuery) =>
    requestClient.get<PagedList<CouponRecord> & { category_counts?: Record<string, number> }>('/coupons/mine', query),
  getAvailableList: () => requestClient.get<PagedList<CouponRecord>>('/coupons/available'),
  receiveCoupon: (couponId: Id) => couponCenterApi.receiveCoupon(couponId),
}
