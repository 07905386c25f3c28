/** What brands give away. */
export interface SampleCoupon {
  id: number
  brand: number
  name: string
  description: string
  /** 1 takes `value` yuan off from `least` yuan on, 2 asks for `value` tenths of the price, 3 takes `value` yuan off whatever the sum, 4 gives a thing. */
  type: 1 | 2 | 3 | 4
  value: number
  least: number
  total: number
  /** Days for which it is good once it was claimed. */
  days: number
}

const coupon = (id: number, brand: number, type: SampleCoupon['type'], value: number, least: number, total: number, days: number, name: string, description: string): SampleCoupon =>
  ({ id, brand, type, value, least, total, days, name, description })

export const SAMPLE_COUPONS = [
  coupon(1, 1, 1, 10, 39, 500, 30, '咖啡满减券', '任一家慢渡咖啡可用'),
  coupon(2, 3, 1, 20, 88, 200, 30, '买书满减券', '旧书和地图也可以'),
  coupon(3, 4, 1, 50, 199, 60, 15, '粗陶满减券', '茶具和花瓶都能用'),
  coupon(4, 2, 2, 8.5, 0, 300, 14, '面包八五折', '当天做的面包都算'),
  coupon(5, 7, 3, 5, 0, 400, 30, '喝茶立减', '一壶也能用'),
  coupon(6, 12, 4, 0, 0, 20, 7, '桂花皂试用装', '到店领一块小的'),
]
