import type { Done, Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** What a coupon can be used for, at the member's own price. */
export interface CouponProduct {
  id?: number
  source?: string
  image?: string
  name: string
  price: number | string
  points?: number
}

/** A coupon whose words the server has put together. */
export interface CouponCardRecord {
  id: number
  amount: string
  unit: string
  condition: string
  name: string
  expireAt: string
  description: string
  count?: string
  status: string
  btnText?: string
  claimed?: Flag
  image?: string
  cover?: string
  cover_image?: string
  products?: CouponProduct[]
}

export const couponCenterApi = {
  getCoupons: (query?: object) => requestClient.get<{ list: CouponCardRecord[] }>('/coupons', query),
  getCoupon: (couponId: Id) => requestClient.get<CouponCardRecord>(encodePath`/coupons/${couponId}`),
  receiveCoupon: (couponId: Id) => requestClient.post<Done>(encodePath`/coupons/${couponId}/receive`),
}
