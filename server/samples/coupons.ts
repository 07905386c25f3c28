/** What brands give away. */
import { CAMPUS_BRANDS } from './campus-channel'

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

const coupon = (
  id: number,
  brand: number,
  type: SampleCoupon['type'],
  value: number,
  least: number,
  total: number,
  days: number,
  name: string,
  description: string,
): SampleCoupon => ({ id, brand, type, value, least, total, days, name, description })

export const SAMPLE_COUPONS = [
  coupon(1, 1, 1, 8, 25, 500, 30, '咖啡满减券', '咖啡豆和挂耳都能用'),
  coupon(2, 3, 1, 3, 9, 200, 30, '文创满减券', '挑一套明信片寄给朋友'),
  coupon(3, 4, 1, 10, 29, 60, 15, '粗陶满减券', '小杯和花瓶都能用'),
  coupon(4, 2, 2, 8.5, 0, 300, 14, '面包八五折', '当天做的面包都算'),
  coupon(5, 7, 3, 5, 0, 400, 30, '喝茶立减', '一壶也能用'),
  coupon(6, 12, 4, 19, 0, 20, 7, '毛巾免单券', '19 元以内的一件，只付金蛋'),
  coupon(7, 9, 3, 3, 0, 800, 30, '新人立减券', '第一次来纸飞机文具可用'),
]

/** One of each brand that the campus partner works with. */
export const STUDENT_COUPONS = CAMPUS_BRANDS.map(({ brand_id }) => ({
  ...coupon(100 + brand_id, brand_id, 2, 9, 0, 100_000, 60, '学生九折券', '认证学生专享，付钱的部分打九折'),
  for_students: 1,
}))
