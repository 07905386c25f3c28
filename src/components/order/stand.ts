/** Where an order stands: the same words and colour for it on every page. */
import type { OrderRecord } from '@/api/modules/order'
import { orderStatus } from '@/subjects/orders/order'
import { textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import type { OrderTone } from './tones'

/** In the order of the server's numbers. */
const STATES = [
  { tone: 'pending', word: 'unpaid' },
  { tone: 'paid', word: 'paid' },
  { tone: 'shipping', word: 'shipped' },
  { tone: 'completed', word: 'completed' },
  { tone: 'cancelled', word: 'cancelled' },
  { tone: 'pending', word: 'refunding' },
  { tone: 'refunded', word: 'refunded' },
] as const satisfies { tone: OrderTone; word: string }[]

/** `status_text` are the server's own words, where an order goes another way than usual. */
export type Standing = Foreign<Pick<OrderRecord, 'status' | 'status_text' | 'fulfillment_type' | 'verify_code' | 'kind' | 'is_benefit'>>

/** Fetched or used somewhere, it waits for its owner, not for a parcel. */
export function waitingWord(order: Standing): 'toFetch' | 'toUse' | 'online' | 'paid' {
  const { fulfillment_type, verify_code, kind, is_benefit = kind === 'benefit' } = order
  if (fulfillment_type === 'store_pickup' || fulfillment_type === 'device_pickup') return 'toFetch'
  if (verify_code || fulfillment_type === 'store_consume') return 'toUse'
  return fulfillment_type === 'digital' || Number(is_benefit) > 0 ? 'online' : 'paid'
}

export function standOf(order: Standing): { words: string; tone: OrderTone } {
  const { tone, word } = STATES[orderStatus(order.status)] ?? ({ tone: 'pending', word: 'unknown' } as const)
  return { words: textOf(order.status_text) || t(`orderState.${word === 'paid' ? waitingWord(order) : word}`), tone }
}
