/** The way of a parcel. Here the carrier is played: each stretch takes its usual time. */
import { HOUR, timeText } from '../time'
import { ORDER } from '@/api/codes/order'
import type { TextKeys } from '@/generated/text-keys'
import type { Order } from './order'

const CARRIER = '普通快递'
/** Hours after the shop has handed it over, in the order of the way. The app has words for each step. */
const STRETCHES: [step: TextKeys['logisticsPage'], hours: number, words: string][] = [
  ['trCollected', 0, '快件已揽收'],
  ['trLeftCenter', 6, '快件离开转运中心'],
  ['trArrived', 20, '快件到达收件城市'],
  ['trDelivering', 30, '快递员正在派送'],
  ['trDelivered', 34, '快件已送达'],
]

export type Sent = Pick<Order, 'order_no' | 'status' | 'changed_at' | 'sent_at'> & Partial<Pick<Order, 'courier' | 'tracking_no'>>

/** How long a parcel travels. */
export const TRAVEL = STRETCHES.at(-1)![1] * HOUR

/**
 * When the goods came, or will. Of a parcel its carrier tells, not its buyer: some confirm it as soon as it leaves, and
 * others long after it came.
 */
export const cameAt = ({ sent_at, changed_at }: Pick<Order, 'sent_at' | 'changed_at'>) => (sent_at ? sent_at + TRAVEL : changed_at)
/** The same in SQL, for a purchase `o`. */
export const CAME_AT = `COALESCE(o.sent_at + ${TRAVEL}, o.changed_at)`

/** Money that went back stops no carrier. */
const LEFT: Order['status'][] = [ORDER.shipped, ORDER.completed, ORDER.refunding, ORDER.refunded]

/** A received parcel has arrived, whenever its carrier would have come. */
const receivedAt = ({ status, changed_at, sent_at }: Sent) =>
  status === ORDER.completed || (status === ORDER.refunding && changed_at > sent_at!) ? changed_at : Infinity

/** Nothing before it has left. */
export function parcelOf(order: Sent, now: number) {
  if (!order.sent_at || !LEFT.includes(order.status)) return undefined
  const sentAt = order.sent_at
  const steps = STRETCHES.map(([step, hours, words]) => ({
    step,
    words,
    at: Math.min(receivedAt(order), sentAt + hours * HOUR),
  }))
  const done = steps.filter(({ at }) => at <= now)
  return {
    company: order.courier || CARRIER,
    // What is sent in exchange travels under a number of its own.
    tracking_number: order.tracking_no || `PB${Math.trunc(sentAt / 1000)}${order.order_no.slice(-4)}`,
    latest_status: done.at(-1)!.words,
    steps: steps.map(({ step, at }) => ({ step, time: at <= now ? timeText(at) : '' })),
  }
}

interface Receiver {
  consignee?: string
  phone?: string
  full_address?: string
}

/** The same for pages that follow a parcel from its order: newest first, and only what has happened. */
export function deliveryFields(order: Sent, { consignee = '', phone = '', full_address = '' }: Receiver, now: number) {
  const parcel = parcelOf(order, now)
  const steps = parcel?.steps.filter(({ time }) => time).reverse() ?? []
  const hasArrived = !!parcel && steps.length === parcel.steps.length
  return {
    express: {
      status: hasArrived ? 'delivered' : parcel ? 'shipping' : 'pending',
      company: parcel?.company ?? '',
      tracking_no: parcel?.tracking_number ?? '',
    },
    tracks: steps.map(({ step, time }) => ({ status: STRETCHES.find(([name]) => name === step)![2], time })),
    address: { name: consignee, phone, address: full_address },
  }
}
