/** Where an order stands: the same words and colour for it on every page. */
import type { OrderRecord } from '@/api/modules/order'
import { textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import type { OrderTone } from './tones'

/** In the order of the server's numbers; some answers name a status instead. */
const STATES: { tone: OrderTone; names: [string, ...string[]] }[] = [
  { tone: 'pending', names: ['unpaid', 'pending', 'pending_pay'] },
  { tone: 'paid', names: ['paid', 'processing', 'pending_ship'] },
  { tone: 'shipping', names: ['shipped', 'shipping', 'pending_receive'] },
  { tone: 'completed', names: ['completed'] },
  { tone: 'cancelled', names: ['cancelled', 'canceled'] },
  { tone: 'pending', names: ['refunding'] },
  { tone: 'refunded', names: ['refunded'] },
]

/** `status_text` are the server's own words, where an order goes another way than usual. */
export type Standing = Foreign<Pick<OrderRecord, 'status' | 'status_text' | 'fulfillment_type' | 'verify_code'>>

/** Fetched or used somewhere, it waits for its owner, not for a parcel. */
export function waitingWord({ fulfillment_type, verify_code }: Standing): 'toFetch' | 'toUse' | 'paid' {
  if (fulfillment_type === 'store_pickup' || fulfillment_type === 'device_pickup') return 'toFetch'
  return verify_code || fulfillment_type === 'store_consume' ? 'toUse' : 'paid'
}

export function standOf(order: Standing): { words: string; tone: OrderTone } {
  const status = String(order.status ?? '')
  const state = STATES.find(({ names }, number) => status === String(number) || names.includes(status))
  const name = state?.names[0] ?? 'unknown'
  return {
    words: textOf(order.status_text) || t(`orderState.${name === 'paid' ? waitingWord(order) : name}`),
    tone: state?.tone ?? 'pending',
  }
}
