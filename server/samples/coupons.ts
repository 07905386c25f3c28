/** What brands give away. */
import { SAMPLE_COUPON_CARDS } from '../../src/utils/sample-coupons'

export interface SampleCoupon {
  id: number
  brand: number
  name: string
  description: string
  /** 1 takes `value` yuan off from `least` yuan on, 2 asks for `value` tenths of the price, 3 takes `value` yuan off whatever the sum, 4 pays the money part of a thing worth at most `value`. */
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
  // What the coupon centre shows on its own is real.
  ...SAMPLE_COUPON_CARDS.map(({ id, amount, least, name, description, days }, i) => coupon(id, [1, 3, 4][i]!, 1, Number(amount), least, [500, 200, 60][i]!, days, name, description)),
  coupon(4, 2, 2, 8.5, 0, 300, 14, '面包八五折', '当天做的面包都算'),
  coupon(5, 7, 3, 5, 0, 400, 30, '喝茶立减', '一壶也能用'),
  coupon(6, 12, 4, 19, 0, 20, 7, '毛巾免单券', '19 元以内的一件，只付金蛋'),
  coupon(7, 9, 3, 3, 0, 800, 30, '新人立减券', '第一次来纸飞机文具可用'),
]
