/** Where an order stands, and what can be done about it. */
import type { OrderRecord } from '@/api/modules/order'
import type { OrderTone } from '@/components/order/OrderCard.vue'
import { hasOwn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { yuanText } from '@/utils/money'

export type OrderAction = 'cancel' | 'pay' | 'logistics' | 'confirm' | 'review' | 'see_review' | 'after_sales' | 'see_after_sale'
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
      ['see_review', 'viewReview'],
      ['after_sales', 'applyAfterSale'],
      ['see_after_sale', 'viewAfterSale'],
    ],
  },
  { name: 'cancelled', labelKey: 'stCancelled', tone: 'cancelled', actions: [] },
  { name: 'refunding', labelKey: 'stRefunding', tone: 'pending', actions: [['see_after_sale', 'viewAfterSale']] },
  { name: 'refunded', labelKey: 'stRefunded', tone: 'refunded', actions: [['see_after_sale', 'viewAfterSale']] },
]
const NAMES: Record<string, string> = {
  pending: 'statusPending',
  processing: 'statusProcessing',
  shipped: 'stShipped',
  completed: 'stCompleted',
  cancelled: 'stCancelled',
  refunding: 'stRefunding',
  refunded: 'stRefunded',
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

/** What the shop would take now. Where it has a review or an application already, the way leads there, not to a second form. */
export function actionsOf(order: OrderRecord): State['actions'] {
  const { type, can_review, review_id, can_return, after_sale_id } = order
  const offered: Partial<Record<OrderAction, boolean>> = {
    // At a table the guest pays at the counter.
    pay: type !== 'food',
    review: can_review !== false,
    see_review: !!review_id,
    after_sales: can_return !== false,
    see_after_sale: !!after_sale_id && !can_return,
  }
  return stateOf(order).actions.filter(([action]) => offered[action] ?? true)
}

/** What comes back, before anybody says yes. Of things sent together the one left alone pays for its parcel. */
export function cancelWords(order: OrderRecord): string {
  if (order.is_gift) return t('orderListPage.cancelGiftMessage')
  const fee = Number(order.cancel_fee) || 0
  return fee ? t('orderListPage.cancelKeepsFee', { fee: yuanText(fee) }) : t('orderListPage.cancelOrderMessage')
}

/** The server's own words where it has any. What is fetched or used somewhere waits for its owner, not for a parcel. */
export function statusWords(order: OrderRecord): string {
  const { labelKey } = stateOf(order)
  return order.status_text || t(`orderListPage.${labelKey === 'statusPaid' && isFetched(order) ? 'statusToUse' : labelKey}`)
}
export const isFetched = ({ fulfillment_type = '' }: OrderRecord) =>
  ['store_pickup', 'device_pickup', 'store_consume'].includes(fulfillment_type)
