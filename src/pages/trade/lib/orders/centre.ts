/** Orders of every kind as the order centre lists them. It has names and numbers of its own for where an order stands. */
import type { OrderRecord } from '@/api/modules/order'
import type { Id } from '@/api/types'
import { standOf } from '@/components/order/stand'
import type { OrderTone } from '@/components/order/tones'
import { toOrder } from '@/subjects/orders/order'
import { numberOf, rowsOf, textIn, textOf } from '@/utils/fields'

export const KINDS = [
  { id: 'all', labelKey: 'common.all', look: '' },
  { id: 'exchange', labelKey: 'orderCenterPage.typeExchange', look: 'is-brand' },
  { id: 'food', labelKey: 'orderCenterPage.typeFood', look: 'is-warn' },
  { id: 'trial', labelKey: 'orderCenterPage.typeTrial', look: 'is-good' },
  { id: 'activity', labelKey: 'orderCenterPage.typeActivity', look: 'is-info' },
] as const
export const CHANNELS = [
  { id: 'online', labelKey: 'orderCenterPage.onlineOrder' },
  { id: 'device', labelKey: 'orderCenterPage.deviceOrder' },
] as const
/** Only these are ordered on both ways. */
export const hasChannels = (kind: string) => kind === 'exchange' || kind === 'trial'

/** The place in the list is the number that is sent. */
export const CENTRE_STATUSES = [
  { name: 'all', labelKey: 'orderCenterPage.statusAll' },
  { name: 'pending_pay', labelKey: 'orderState.unpaid' },
  { name: 'pending_ship', labelKey: 'orderState.paid' },
  { name: 'pending_receive', labelKey: 'orderState.toReceive' },
  { name: 'completed', labelKey: 'orderState.completed' },
  { name: 'canceled', labelKey: 'orderState.cancelled' },
] as const

export interface OrderCenterItem {
  id: Id
  order_no: string
  type: string
  channel: string
  status: string
  /** The same as in the order list. */
  words: string
  tone: OrderTone
  title: string
  points: number
  cash: number
  /** Nothing was to be paid, and that is no secret as with a gift. */
  showsFree: boolean
  created_at: string
  image: string
}

export function toOrderCenterItem(record: OrderRecord): OrderCenterItem {
  const order = toOrder(record)
  const [product, ...others] = rowsOf(record.products)
  const status = /^\d+$/.test(String(order.status)) ? (CENTRE_STATUSES[Number(order.status)]?.name ?? 'all') : String(order.status || 'all')
  const { words, tone } = standOf({ ...order, status })
  return {
    id: order.id,
    order_no: order.order_no,
    type: textOf(order.type),
    channel: textOf(order.channel),
    status,
    words,
    tone,
    title:
      (others.length && textOf(record.product_name)) || textIn(product, 'name') || textOf(record.title) || order.product_name || '商品',
    // Other sums may be those of one piece.
    points: numberOf(record.total_price, order.integral_amount),
    cash: numberOf(record.total_cash, order.cash_amount),
    showsFree: order.is_priced && !order.is_gift,
    created_at: order.created_at,
    image: textIn(product, 'image') || order.product_image,
  }
}
