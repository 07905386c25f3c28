/** Punch cards on sale. No card gives back more eggs than it costs. */

export interface PunchCard {
  id: number
  brand_id: number
  name: string
  description: string
  terms: string
  uses: number
  reward_type: 'discount' | 'service' | 'cash' | 'points'
  /** Of one use: per cent that are paid for "discount", else fen. */
  value: number
  /** In fen. */
  cash: number
  points: number
  /** What the uses would cost without the card, in fen. */
  worth: number
  valid_days: number
}

const card = (
  id: number,
  brand_id: number,
  [name, description, terms]: [string, string, string],
  [reward_type, value, uses]: [PunchCard['reward_type'], number, number],
  [cash, points, worth]: [number, number, number],
  valid_days: number,
): PunchCard => ({ id, brand_id, name, description, terms, uses, reward_type, value, cash, points, worth, valid_days })

export const PUNCH_CARDS = [
  card(1, 1, ['十杯咖啡卡', '慢渡咖啡，每次八五折', '两家店都能用，豆子和杯子除外'], ['discount', 85, 10], [1990, 0, 3000], 90),
  card(2, 2, ['早餐卡', '麦口袋，每次少付 5 元', '早上 10 点前用'], ['cash', 500, 8], [0, 2800, 0], 30),
  card(3, 10, ['单车养护卡', '骑乐单车，一次洗车加链条保养', '先打电话约时间'], ['service', 2500, 5], [8800, 0, 12500], 180),
  card(4, 13, ['汤圆见面卡', '阿婆汤圆，每次九折', '每位会员领一张'], ['discount', 90, 3], [0, 0, 0], 30),
  card(5, 7, ['喝茶常客卡', '一盏茶社，来一次返 30 枚金蛋', '来满 10 次，金蛋全部回来'], ['points', 30, 10], [0, 300, 0], 60),
  card(6, 8, ['夏天冰卡', '野果冰室，每次八折', '当季水果冰都能用'], ['discount', 80, 6], [1200, 0, 0], 45),
]
