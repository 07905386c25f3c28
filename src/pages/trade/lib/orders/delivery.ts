/** What an order brought online: a code with its password, how to use it, and whether it is there yet. */
import type { DeliveryStatus } from '@/api/modules/order'
import { standOf, waitingWord } from '@/components/order/stand'
import type { Order } from '@/subjects/orders/order'
import { isPlainObject, textIn, numberOf, textOf } from '@/utils/fields'
import type { KeyPart } from '@/utils/i18n'
import { paidWith } from './detail'

/** How far the delivery is. An order that counts its own way says so beside it, others name it as their status, or count it. */
function deliveryStatus(order: Order): string {
  const isWord = !!order.status && !Number.isFinite(Number(order.status))
  // What only comes online has these, or says so.
  const isOnline = !!(order.delivery_info || order.type_name || order.usage_method) || waitingWord(order) === 'online'
  return textOf(order.delivery_status) || (isWord ? String(order.status) : isOnline ? standOf(order).words : '')
}

export function toVirtualDelivery(order: Order) {
  const info = order.delivery_info
  const steps = order.usage_method
  return {
    id: order.id,
    orderNo: order.order_no,
    productId: numberOf(order.product_id),
    source: textOf(order.source),
    // What comes online may have a name of its own.
    productTitle: textIn(order, 'product_title', 'productTitle') || order.product_name,
    image: order.product_image,
    typeName: order.type_name,
    amount: order.integral_amount,
    cash: order.cash_amount,
    payment: order.cash_amount ? paidWith(order) : '',
    status: deliveryStatus(order),
    createTime: order.created_at,
    deliveryInfo: isPlainObject(info)
      ? {
          label: textIn(info, 'label') || '激活码',
          value: textIn(info, 'value', 'code'),
          password: textIn(info, 'password'),
          validDate: textIn(info, 'valid_date', 'validDate'),
        }
      : undefined,
    usageMethod: Array.isArray(steps) ? steps.map(String) : [],
    notice: textOf(order.notice),
  }
}
export type VirtualDeliveryView = ReturnType<typeof toVirtualDelivery>

interface DeliveryLook {
  /** Ends the keys of its label and its explanation. */
  word?: KeyPart<'virtualDeliveryPage', 'desc'>
  icon: string
  tone: string
  duck?: string
}
const LOOKS: Record<DeliveryStatus, DeliveryLook> = {
  pending: { word: 'Pending', icon: 'spinner-cycle', tone: 'is-info', duck: 'duck_run' },
  success: { word: 'Success', icon: 'checkmarkempty', tone: 'is-good', duck: 'duck_cheer' },
  failed: { word: 'Failed', icon: 'closeempty', tone: 'is-bad', duck: 'duck_sad' },
  expired: { word: 'Expired', icon: 'calendar', tone: '' },
  used: { word: 'Used', icon: 'checkmarkempty', tone: 'is-good', duck: 'duck_cheer' },
}
export const deliveryLook = (status: string): DeliveryLook => new Map(Object.entries(LOOKS)).get(status) ?? { icon: 'list', tone: '' }
