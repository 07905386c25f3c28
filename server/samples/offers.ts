/** Flash sales and group-buys with which the server starts. */
import { DAY, HOUR, startOfDay } from '../time'

interface SampleOffer {
  id: number
  kind: 'seckill' | 'group'
  product_id: number
  sku_key: string
  /** Gold eggs and yuan. */
  price: [points: number, cash: number]
  size: number
  quota: number
  taken: number
  /** Beginning, end, and after how long it begins again. */
  times: (now: number) => [number, number, number]
}

type Times = SampleOffer['times']

/** Began so many hours ago. */
const lasting =
  (hours: number, days: number): Times =>
  (now) => [now - hours * HOUR, now - hours * HOUR + days * DAY, days * DAY]
/** Every evening from eight to midnight. */
const atEight: Times = (now) => {
  const start = startOfDay(now) + 20 * HOUR
  return [start, start + 4 * HOUR, DAY]
}
const inDays =
  (days: number): Times =>
  (now) => [now + days * DAY, now + (days + 1) * DAY, 7 * DAY]
const over: Times = (now) => [now - 3 * DAY, now - 2 * DAY, 0]

const sale = (id: number, product_id: number, cash: number, [taken, quota]: [number, number], times: Times, sku_key = ''): SampleOffer => ({
  id,
  kind: 'seckill',
  product_id,
  sku_key,
  price: [0, cash],
  size: 1,
  quota,
  taken,
  times,
})

const group = (id: number, product_id: number, price: [number, number], size: number, quota: number, times: Times, sku_key = '') => ({
  id,
  kind: 'group' as const,
  product_id,
  sku_key,
  price,
  size,
  quota,
  taken: 0,
  times,
})

/** Each costs less than the mall asks for it in money and eggs. */
export const SAMPLE_OFFERS: SampleOffer[] = [
  sale(1, 25, 59, [22, 60], lasting(3, 1), '25-1'),
  sale(2, 1, 12.9, [0, 20], atEight, '1-1'),
  sale(3, 109, 6.9, [64, 80], lasting(16, 2)),
  sale(4, 104, 39, [11, 12], lasting(22, 1)),
  sale(5, 103, 25, [30, 30], lasting(9, 1)),
  sale(6, 10, 29, [0, 40], inDays(2), '10-1'),
  sale(7, 106, 7.9, [50, 50], over),
  group(21, 108, [0, 11], 3, 60, lasting(2, 3)),
  group(22, 107, [0, 52], 5, 40, lasting(5, 4)),
  group(23, 111, [100, 9.9], 2, 80, lasting(30, 6)),
  group(24, 6, [120, 0], 2, 50, lasting(8, 5), '6-2'),
  group(25, 112, [0, 26], 4, 30, inDays(1)),
  group(26, 105, [0, 15], 3, 30, over),
]

/**
 * Who waits for others in a group-buy, the first ones first: one group then lacks one member, the other will hardly be full in time.
 * None of them is a member that people log in as to look around.
 */
export const COMPANY: Record<number, number[]> = { 21: [8, 10, 2, 5, 3, 6], 22: [11, 8] }
