import { ORDER } from '@/api/codes/order'
import type { OpeningBooking } from '../family'
import { DAY, HOUR } from '../time'
import { SAMPLE_PRODUCTS } from './products'

/**
 * What the sample members have ordered: [id, member, product, quantity, status, hours ago]; statuses as in `ORDER`.
 * A gift ends with the friend who took it, or 0 while it waits for one.
 */
export const SAMPLE_ORDERS: [
  id: number,
  member: number,
  product: number,
  quantity: number,
  status: number,
  hours: number,
  friend?: number,
][] = [
  [1, 1, 1, 1, 3, 40 * 24],
  [2, 1, 13, 2, 3, 21 * 24],
  [3, 1, 6, 1, 2, 50],
  [4, 1, 2, 1, 2, 30],
  [5, 1, 5, 1, 1, 26],
  [6, 2, 1, 1, 3, 200],
  [7, 2, 8, 2, 3, 90],
  [8, 3, 5, 2, 3, 70],
  [9, 4, 18, 1, 3, 160],
  [10, 4, 14, 1, 1, 12],
  [11, 5, 16, 1, 3, 48],
  [12, 6, 6, 1, 2, 20],
  [13, 10, 13, 1, 3, 100],
  [14, 11, 3, 1, 3, 300],
  [15, 11, 21, 1, 3, 5],
  [16, 1, 18, 1, 1, 2, 0],
  [17, 1, 6, 1, 3, 320, 3],
  [18, 2, 15, 1, 2, 40, 1],
  [19, 6, 13, 1, 3, 11],
  [20, 1, 43, 1, 3, 25 * 24],
  [21, 1, 48, 1, 3, 12 * 24],
  [22, 1, 41, 1, 3, 9 * 24],
  [23, 1, 26, 1, 3, 5 * 24],
  [24, 1, 24, 1, 3, 8 * 24],
  [25, 1, 28, 1, 1, 2],
  [31, 1, 15, 1, 5, 70],
  [32, 1, 3, 1, 5, 90],
  [33, 1, 11, 1, 3, 110],
  [34, 1, 18, 1, 6, 130],
  // A sample from a machine.
  [35, 1, 35, 1, 3, 40],
  // What several people want on the same day, see below.
  [26, 7, 18, 1, 3, 4],
  [27, 11, 18, 1, 3, 9],
  [29, 3, 18, 1, 3, 16],
]

/** By the day: each has something else that leads its boards. */
const WANTED = [18, 13, 8, 16, 5, 3, 1]
export const ordersAfter = (days: number): typeof SAMPLE_ORDERS =>
  SAMPLE_ORDERS.map((order) => {
    const [id, member, , quantity, status, hours] = order
    return [26, 27, 29].includes(id) ? [id, member, WANTED[days % WANTED.length]!, quantity, status, hours] : order
  })

/** The same from the shops that members run: some wait to be sent. */
export const SAMPLE_SHOP_ORDERS: typeof SAMPLE_ORDERS = [
  [51, 6, 107, 1, 1, 27],
  [52, 6, 113, 2, 1, 26],
  [53, 11, 107, 2, 1, 20],
  [54, 8, 114, 1, 1, 9],
  [55, 9, 113, 1, 1, 3],
  [56, 3, 107, 1, 2, 30],
  [57, 11, 113, 1, 2, 52],
  [58, 3, 114, 1, 3, 75],
  [59, 3, 107, 3, 3, 4 * 24],
  [60, 8, 113, 1, 3, 5 * 24],
  [61, 6, 115, 2, 3, 6 * 24],
  [62, 11, 107, 1, 3, 8 * 24],
  [63, 3, 114, 1, 3, 12 * 24],
  [64, 3, 115, 1, 3, 17 * 24],
  [71, 9, 103, 1, 1, 15],
  [72, 11, 104, 1, 1, 6],
  [73, 6, 103, 2, 3, 7 * 24],
  // From shops that the platform runs, by friends of a distributor.
  [36, 6, 101, 8, 3, 55 * 24],
  [37, 8, 112, 2, 3, 28 * 24],
  [38, 6, 110, 1, 3, 16 * 24],
  [39, 8, 101, 3, 3, 13 * 24],
  [40, 6, 105, 1, 4, 6 * 24],
  [41, 12, 106, 2, 3, 70],
  [42, 6, 109, 2, 3, 64],
  [43, 12, 101, 1, 2, 44],
  [44, 9, 111, 2, 2, 30],
  [45, 6, 102, 2, 1, 1],
  // By customers of a salesperson.
  [46, 10, 112, 1, 3, 15 * 24],
  [47, 3, 101, 12, 3, 9 * 24],
  [48, 11, 102, 1, 1, 2],
]

/** What was wrong with them: [id, order, service, reason, status, hours ago, words]; numbers as in api/codes. */
export const SAMPLE_AFTER_SALES: [
  id: number,
  order: number,
  service: number,
  reason: number,
  status: number,
  hours: number,
  description: string,
][] = [
  [1, 34, 2, 2, 3, 100, '带子的缝线松了。'],
  [2, 33, 1, 5, 2, 60, ''],
  [3, 4, 2, 5, 4, 26, '想换个颜色，后来觉得这个也好看。'],
  [4, 32, 3, 4, 1, 2, '花盆在路上磕破了一角。'],
  [5, 31, 2, 1, 0, 0, '图上有尾巴，收到的没有。'],
]

/** The cards of the gifts among them. */
export const SAMPLE_GIFTS = [
  { order: 16, token: 'sample-waiting', cover: 'cv4', blessing: '谢谢你一直都在', signature: '小满' },
  { order: 17, token: 'sample-taken', cover: 'cv1', blessing: '生日快乐，愿你天天开心', signature: '小满' },
  { order: 18, token: 'sample-received', cover: 'cv2', blessing: '周末一起去放风筝吧', signature: '' },
]

export const orderBookings = (now: number): OpeningBooking[] =>
  SAMPLE_ORDERS.flatMap(([id, member_id, product_id, quantity, status, hours]) => {
    const { points, name: title, brand: brand_id } = SAMPLE_PRODUCTS.find((product) => product.id === product_id)!
    if (!points) return []
    const [amount, source] = [points * quantity, `order:${id}`]
    const spent = { member_id, amount: -amount, kind: 'exchange', title, source, created_at: now - hours * HOUR, brand_id }
    const returned = { ...spent, amount, kind: 'refund', source: `${source}:refund`, created_at: spent.created_at + 2 * DAY }
    return status === ORDER.refunded ? [spent, returned] : [spent]
  })
