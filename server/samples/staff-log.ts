/** What happened at the counters of the tea house: who worked, who came, what it was and how long ago. Money in fen. */
import { DAY, HOUR } from '../time'

interface SampleMoney {
  member_id: number
  staff_id: number
  store_id: number
  principal: number
  bonus: number
  points: number
  ago: number
}

const money = (member_id: number, staff_id: number, principal: number, bonus: number, points: number, ago: number): SampleMoney => ({
  member_id,
  staff_id,
  principal,
  bonus,
  points,
  ago,
  store_id: 11,
})

/** Paid at the counter for later, above 0, and spent, below 0. */
export const SAMPLE_COUNTER_MONEY = [
  money(1, 6, 30_000, 1500, 300, 6 * DAY),
  money(4, 9, 10_000, 0, 100, 5 * DAY),
  money(1, 9, -2800, -140, 29, 4 * DAY),
  money(2, 9, 50_000, 4000, 500, 3 * DAY),
  money(4, 9, -3600, 0, 36, 2 * DAY + 3 * HOUR),
  money(2, 6, -6390, -511, 69, DAY + 2 * HOUR),
  money(3, 9, 10_000, 0, 100, 90 * 60_000),
  money(2, 9, -4259, -341, 46, 25 * 60_000),
]

export const SAMPLE_VERIFIED: [member: number, staff: number, action: string, title: string, worth: number, ago: number][] = [
  [4, 9, 'coupon_verify', '下午茶减 10 元', 1000, 3 * DAY + HOUR],
  [2, 6, 'benefit_verify', '多泡一壶', 0, 2 * DAY],
  [3, 9, 'redeem_verify', '龙井一壶', 6800, DAY + HOUR],
  [3, 9, 'redeem_verify', '四时花茶双人份', 12_800, 70 * 60_000],
  [4, 9, 'benefit_verify', '多泡一壶', 0, 40 * 60_000],
]

export const SAMPLE_RECEIVED: [member: number, staff: number, ago: number][] = [
  [4, 9, 5 * DAY],
  [2, 6, 3 * DAY],
  [4, 9, 2 * DAY],
  [3, 9, 95 * 60_000],
  [2, 9, 30 * 60_000],
]
