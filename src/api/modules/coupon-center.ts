import { encodePath } from '@/api/helpers'
import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export const couponCenterApi = {
  getCoupons: (query?: object) => requestClient.get('/coupons', query),
  receiveCoupon: (couponId: Id) => requestClient.post(encodePath`/coupons/${couponId}/receive`),
}
