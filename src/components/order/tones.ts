export type OrderTone = 'pending' | 'paid' | 'shipping' | 'completed' | 'cancelled' | 'refunded'

/** The colour of the tag that says where an order stands. */
export const TONE_TAGS: Record<OrderTone, string> = {
  pending: 'is-warn',
  paid: 'is-info',
  shipping: 'is-info',
  completed: 'is-good',
  cancelled: '',
  refunded: '',
}
