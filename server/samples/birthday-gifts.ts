/** What members can send a friend on the birthday. */
export interface BirthdayGift {
  id: number
  name: string
  icon: string
  category: 'virtual' | 'physical' | 'coupon' | 'membership'
  /** In eggs; what comes by post costs what the mall asks for it. */
  points: number
  couponId?: number
  vipDays?: number
  /** Of the mall, without a part in money. */
  product?: { id: number; sku?: string }
  mark?: 'hot' | 'new'
}

type More = Partial<Pick<BirthdayGift, 'couponId' | 'vipDays' | 'product' | 'mark'>>
const gift = (
  id: number,
  category: BirthdayGift['category'],
  icon: string,
  name: string,
  points: number,
  more: More = {},
): BirthdayGift => ({
  id,
  category,
  icon,
  name,
  points,
  ...more,
})

export const BIRTHDAY_GIFTS = [
  gift(1, 'virtual', '🎂', '生日蛋糕', 30, { mark: 'hot' }),
  gift(2, 'virtual', '💫', '一颗流星', 20),
  gift(3, 'virtual', '💝', '一份心意', 10),
  gift(4, 'virtual', '🏆', '今日寿星奖杯', 66, { mark: 'new' }),
  gift(11, 'physical', '📦', '纸鸢材料包', 0, { product: { id: 15 } }),
  gift(12, 'physical', '🎁', '折角书店帆布袋', 0, { product: { id: 18, sku: '本白' }, mark: 'hot' }),
  gift(21, 'coupon', '🎫', '喝茶立减', 15, { couponId: 5 }),
  gift(22, 'coupon', '🎫', '面包八五折', 15, { couponId: 4 }),
  gift(31, 'membership', '👑', 'VIP 七天', 240, { vipDays: 7 }),
]

/** What the sample members got last time. */
export const SAMPLE_BIRTHDAY_GIFTS = [
  { gift: 1, from: 2, to: 1, days: 217, wish: '又大一岁啦，愿你走到哪里都有好喝的咖啡。' },
  { gift: 3, from: 4, to: 1, days: 217, wish: '生日快乐！下次一起去看老房子。' },
  { gift: 2, from: 1, to: 2, days: 51, wish: '' },
]
