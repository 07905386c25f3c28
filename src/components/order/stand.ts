/** Where an order stands: the same words and colour for it on every page. */
import { t } from '@/utils/i18n'
import type { OrderTone } from './OrderCard.vue'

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

export interface Standing {
  status?: string | number | null
  /** The server's own words, where an order goes another way than usual. */
  status_text?: string
  fulfillment_type?: string
  verify_code?: string
}

/** Fetched or used somewhere, it waits for its owner, not for a parcel. */
function waitingWord({ fulfillment_type = '', verify_code }: Standing): string {
  if (['store_pickup', 'device_pickup'].includes(fulfillment_type)) return 'toFetch'
  return verify_code || fulfillment_type === 'store_consume' ? 'toUse' : 'paid'
}

export function standOf(order: Standing): { words: string; tone: OrderTone } {
  const status = String(order.status ?? '')
  const state = STATES.find(({ names }, number) => status === String(number) || names.includes(status))
  const name = state?.names[0] ?? 'unknown'
  return {
    words: order.status_text || t(`orderState.${name === 'paid' ? waitingWord(order) : name}`),
    tone: state?.tone ?? 'pending',
  }
}
