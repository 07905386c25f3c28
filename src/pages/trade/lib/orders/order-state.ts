/** Where an order stands, and what can be done about it. */
import type { OrderRecord } from '@/api/modules/order'
import type { OrderTone } from '@/components/order/OrderCard.vue'
import { hasOwn } from '@/utils/fields'
import { t } from '@/utils/i18n'

export type OrderAction = 'cancel' | 'pay' | 'logistics' | 'confirm' | 'review' | 'after_sales'
interface State {
  name: string
  labelKey: string
  tone: OrderTone
  actions: [action: OrderAction, labelKey: string][]
}

const STATES: State[] = [
  {
    name: 'pending',
    labelKey: 'statusPending',
    tone: 'pending',
    actions: [
      ['cancel', 'cancelOrder'],
      ['pay', 'payNow'],
    ],
  },
  { name: 'processing', labelKey: 'statusPaid', tone: 'paid', actions: [['logistics', 'viewOrderDetail']] },
  {
    name: 'shipped',
    labelKey: 'stShipped',
    tone: 'shipping',
    actions: [
      ['confirm', 'confirmReceipt'],
      ['logistics', 'viewLogistics'],
    ],
  },
  {
    name: 'completed',
    labelKey: 'stCompleted',
    tone: 'completed',
    actions: [
      ['review', 'reviewProduct'],
      ['after_sales', 'applyAfterSale'],
    ],
  },
  { name: 'cancelled', labelKey: 'stCancelled', tone: 'cancelled', actions: [] },
]
const NAMES: Record<string, string> = {
  pending: 'statusPending',
  processing: 'statusProcessing',
  shipped: 'stShipped',
  completed: 'stCompleted',
  cancelled: 'stCancelled',
}

/** A status is a number, or the name of one; only a number says what can be done. */
export function stateOf({ status }: Pick<OrderRecord, 'status'>): Pick<State, 'labelKey' | 'tone' | 'actions'> {
  const known = status === '' || status === null || status === undefined ? undefined : STATES[Number(status)]
  if (known) return known
  const name = String(status ?? '')
  return {
    labelKey: hasOwn(NAMES, name) ? NAMES[name]! : 'statusUnknown',
    tone: STATES.find((state) => state.name === name)?.tone ?? 'pending',
    actions: [],
  }
}

/** The server's own words where it has any. What is fetched or used somewhere waits for its owner, not for a parcel. */
export function statusWords(order: OrderRecord): string {
  const { labelKey } = stateOf(order)
  return order.status_text || t(`orderListPage.${labelKey === 'statusPaid' && isFetched(order) ? 'statusToUse' : labelKey}`)
}
const isFetched = ({ fulfillment_type = '' }: OrderRecord) => ['store_pickup', 'device_pickup', 'store_consume'].includes(fulfillment_type)
