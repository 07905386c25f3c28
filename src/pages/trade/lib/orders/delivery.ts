/** What an order brought online: a code with its password, how to use it, and whether it is there yet. */
import type { DeliveryStatus, OrderRecord } from '@/api/modules/order'
import { filledIn, isPlainObject, numberIn, textIn, type Foreign } from '@/utils/fields'
import { paidWith } from './detail'

export function toVirtualDelivery(order: OrderRecord) {
  const record: Foreign<OrderRecord> = order
  const info = record.delivery_info || record.deliveryInfo
  const steps = filledIn(record, 'usage_method', 'usageMethod')
  return {
    id: order.id,
    orderNo: textIn(record, 'order_no', 'orderNo'),
    productId: numberIn(record, 'product_id'),
    source: textIn(record, 'source'),
    productTitle: textIn(record, 'product_title', 'productTitle'),
    image: textIn(record, 'product_image'),
    typeName: textIn(record, 'type_name', 'typeName'),
    amount: numberIn(record, 'amount', 'integral'),
    cash: numberIn(record, 'cash_amount'),
    payment: numberIn(record, 'cash_amount') ? paidWith(record) : '',
    /** How far the delivery is; the order counts its own way. */
    status: textIn(record, 'delivery_status'),
    createTime: textIn(record, 'created_at', 'createTime'),
    deliveryInfo: isPlainObject(info)
      ? {
          label: textIn(info, 'label') || '激活码',
          value: textIn(info, 'value', 'code'),
          password: textIn(info, 'password'),
          validDate: textIn(info, 'valid_date', 'validDate'),
        }
      : undefined,
    usageMethod: Array.isArray(steps) ? steps.map(String) : [],
    notice: textIn(record, 'notice'),
  }
}
export type VirtualDeliveryView = ReturnType<typeof toVirtualDelivery>

interface DeliveryLook {
  /** Ends the keys of its label and its explanation. */
  word?: string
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
