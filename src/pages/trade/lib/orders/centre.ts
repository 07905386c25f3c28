/** Orders of every kind as the order centre lists them. It has names and numbers of its own for where an order stands. */
import type { OrderRecord } from '@/api/modules/order'
import type { OrderTone } from '@/components/order/OrderCard.vue'
import { numberIn, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { isFetched } from './order-state'

export const KINDS = [
  { id: 'all', labelKey: 'common.all', look: '' },
  { id: 'exchange', labelKey: 'orderCenterPage.typeExchange', look: 'is-brand' },
  { id: 'food', labelKey: 'orderCenterPage.typeFood', look: 'is-warn' },
  { id: 'trial', labelKey: 'orderCenterPage.typeTrial', look: 'is-good' },
  { id: 'activity', labelKey: 'orderCenterPage.typeActivity', look: 'is-info' },
]
export const CHANNELS = [
  { id: 'online', labelKey: 'orderCenterPage.onlineOrder' },
  { id: 'device', labelKey: 'orderCenterPage.deviceOrder' },
]
/** Only these are ordered on both ways. */
export const hasChannels = (kind: string) => kind === 'exchange' || kind === 'trial'

interface CentreStatus {
  name: string
  labelKey: string
  /** Where more is under it than what has this status. */
  tab?: string
  tone: OrderTone
}
/** The place in the list is the number that is sent. */
export const CENTRE_STATUSES: CentreStatus[] = [
  { name: 'all', labelKey: 'statusUnknown', tone: 'refunded' },
  { name: 'pending_pay', labelKey: 'statusPendingPay', tone: 'pending' },
  { name: 'pending_ship', labelKey: 'statusPendingShip', tone: 'paid' },
  { name: 'pending_receive', labelKey: 'statusPendingReceive', tab: 'toReceive', tone: 'shipping' },
  { name: 'completed', labelKey: 'statusCompleted', tone: 'completed' },
  { name: 'canceled', labelKey: 'statusCanceled', tone: 'cancelled' },
]
const UNKNOWN = CENTRE_STATUSES[0]!
/** Where an order stands while something is wrong with it; it brings the words. */
const RETURN_TONES: Record<string, OrderTone> = { refunding: 'pending', refunded: 'refunded' }

export interface OrderCenterItem {
  id: number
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
  created_at: string
  image: string
}

export function toOrderCenterItem(order: OrderRecord): OrderCenterItem {
  const record = order as unknown as PlainRecord
  const [product = {}, ...others] = rowsOf(record.products)
  const status = Number.isFinite(Number(order.status ?? NaN))
    ? (CENTRE_STATUSES[Number(order.status)]?.name ?? 'all')
    : String(order.status ?? 'all')
  const { labelKey, tone } = CENTRE_STATUSES.find(({ name }) => name === status) ?? UNKNOWN
  return {
    id: order.id,
    order_no: textIn(record, 'order_no'),
    type: textIn(record, 'type'),
    channel: textIn(record, 'channel'),
    status,
    words: order.status_text || t(`orderCenterPage.${status === 'pending_ship' && isFetched(order) ? 'statusToUse' : labelKey}`),
    tone: RETURN_TONES[status] ?? tone,
    title: (others.length && textIn(record, 'product_name')) || textIn(product, 'name') || textIn(record, 'title') || '商品',
    points: numberIn(record, 'total_price'),
    cash: numberIn(record, 'total_cash'),
    created_at: textIn(record, 'created_at'),
    image: textIn(product, 'image'),
  }
}
