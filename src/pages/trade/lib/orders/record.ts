/** Where an order stands, and what can be done about it. */
import type { OrderRecord } from '@/api/types'
import type { OrderTone } from '@/components/order/OrderCard.vue'
import { hasOwn } from '@/utils/records'

/**
 * Narrower than the type of the same name in order-state.ts, which also has see_review and
 * see_after_sale.
 */
export type OrderAction = 'cancel' | 'pay' | 'logistics' | 'confirm' | 'review' | 'after_sales'
interface State { name: string, labelKey: string, tone: OrderTone, actions: [action: OrderAction, labelKey: string][] }

/**
 * The place in the array is the server's number, 0 for pending up to 4 for cancelled, so a state
 * put in between would shift the ones after it.
 */
const STATES: State[] = [
  { name: 'pending', labelKey: 'statusPending', tone: 'pending', actions: [['cancel', 'cancelOrder'], ['pay', 'payNow']] },
  { name: 'processing', labelKey: 'statusPaid', tone: 'paid', actions: [['logistics', 'viewOrderDetail']] },
  { name: 'shipped', labelKey: 'stShipped', tone: 'shipping', actions: [['logistics', 'viewLogistics'], ['confirm', 'confirmReceipt']] },
  { name: 'completed', labelKey: 'stCompleted', tone: 'completed', actions: [['after_sales', 'applyAfterSale'], ['review', 'reviewProduct']] },
  { name: 'cancelled', labelKey: 'stCancelled', tone: 'cancelled', actions: [] },
]
const NAMES: Record<string, string> = { pending: 'statusPending', processing: 'statusProcessing', shipped: 'stShipped', completed: 'stCompleted', cancelled: 'stCancelled' }

/** A status is a number, or the name of one; only a number says what can be done. */
export function stateOf({ status }: Pick<OrderRecord, 'status'>): Pick<State, 'labelKey' | 'tone' | 'actions'> {
  // Number('') and Number(null) are both 0, which would show an order without a status as unpaid
  // and offer to pay it. A text such as '2' still finds the shipped state.
  const known = status === '' || status === null || status === undefined ? undefined : STATES[Number(status)]
  // This is the shared entry of STATES itself, so a caller must not change its actions.
  if (known)
    return known
  const name = String(status ?? '')
  // 'shipped' gives stShipped with the tone shipping; a number outside the table, such as 7, gives
  // statusUnknown with the tone pending. The own-key check keeps a name like 'toString' from
  // reaching the prototype.
  return { labelKey: hasOwn(NAMES, name) ? NAMES[name]! : 'statusUnknown', tone: STATES.find((state) => state.name === name)?.tone ?? 'pending', actions: [] }
}
