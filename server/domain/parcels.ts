/** The way of a parcel. Here the carrier is played: each stretch takes its usual time. */
import { HOUR, timeText } from '../time'
import { ORDER } from '../../src/api/codes'
import type { Order } from './orders'

const CARRIER = '普通快递'
/** Hours after the shop has handed it over, in the order of the way. */
const STRETCHES: [step: string, hours: number, words: string][] = [
  ['trCollected', 0, '快件已揽收'],
  ['trLeftCenter', 6, '快件离开转运中心'],
  ['trArrived', 20, '快件到达收件城市'],
  ['trDelivering', 30, '快递员正在派送'],
  ['trDelivered', 34, '快件已送达'],
]

/** Nothing before it has left. */
export function parcelOf(order: Order, now: number) {
  if (!order.sent_at || (order.status !== ORDER.shipped && order.status !== ORDER.completed)) return undefined
  const left = order.sent_at
  // A received parcel has arrived, whenever its carrier would have come.
  const steps = STRETCHES.map(([step, hours, words]) => ({
    step,
    words,
    at: order.status === ORDER.shipped ? left + hours * HOUR : Math.min(order.changed_at, left + hours * HOUR),
  }))
  const done = steps.filter(({ at }) => at <= now)
  return {
    company: CARRIER,
    tracking_number: `PB${order.order_no.slice(-10)}`,
    latest_status: done.at(-1)!.words,
    steps: steps.map(({ step, at }) => ({ step, time: at <= now ? timeText(at) : '' })),
  }
}
