/** One order as its page shows it. */
import { ORDER } from '@/api/codes/order'
import type { OrderRecord } from '@/api/modules/order'
import { filledIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { isSent, isStoreMethod, normalizeMethod } from '../checkout/methods'
import { addressIn, factsOf, toOrderView, wentBack } from '../payment/order-view'

/** The server names the usual ways by a code, others by words of its own. */
export function paidWith(record: Foreign<OrderRecord>): string {
  const paymentMethod = textIn(record, 'payment_method', 'paymentMethod')
  return ['', 'wechat', 'integral'].includes(paymentMethod) ? t(`payResultPage.${toOrderView(record).payMethodKey}`) : paymentMethod
}

/** Of a parcel that is on its way, or has come. */
const whereabouts = ({ logistics }: OrderRecord) => (logistics ? `${logistics.company} · ${logistics.latest_status}` : '')

export type DetailAction = 'delivery' | 'pickup_code' | 'logistics' | 'wallet' | 'review' | 'see_review' | 'after_sales' | 'see_after_sale'

/** Everything that the order leads to, most wanted first. */
function actionsFor(order: OrderRecord, isBenefit: boolean, isPickup: boolean): DetailAction[] {
  const { delivery_status, pickup_code, can_review, review_id, can_return, after_sale_id } = order
  const rules: [DetailAction, boolean][] = [
    ['delivery', !!delivery_status],
    ['pickup_code', !!pickup_code],
    ['logistics', !isBenefit && !isPickup],
    ['wallet', isBenefit],
    ['review', !!can_review],
    ['see_review', !!review_id],
    ['after_sales', can_return !== false],
    ['see_after_sale', !!after_sale_id],
  ]
  return rules.filter(([, isOffered]) => isOffered).map(([action]) => action)
}

export function toOrderDetail(order: OrderRecord) {
  const record: Foreign<OrderRecord> = order
  const isBenefit =
    record.is_benefit === undefined || record.is_benefit === null ? record.kind === 'benefit' : Number(record.is_benefit) > 0
  const fulfillmentType = normalizeMethod(filledIn(record, 'fulfillment_type', 'fulfillment_method') ?? 'express') || 'express'
  const isPickup = isStoreMethod(fulfillmentType) || fulfillmentType === 'device_pickup'
  const totalPoints = numberIn(record, 'integral_amount', 'totalPoints')
  const facts = factsOf(record)
  const { cashAmount } = facts
  const status = String(record.status ?? '')
  const isUnpaid = status === '0' || status === 'pending'
  // Neither open nor called off.
  const isCancelled = status === '4' || status === 'cancelled'
  const isPaid = !isUnpaid && !isCancelled
  const isRefunded = Number(status) === ORDER.refunded
  return {
    ...facts,
    id: order.id,
    /** Ordered at a table, and paid there: its slip brings gold eggs. */
    isEaten: isPaid && order.type === 'food',
    isMeal: order.type === 'food',
    /** At a table the guest pays at the counter. */
    canPay: isUnpaid && order.type !== 'food',
    /** Neither on its way nor used yet. What the kitchen has begun is not called off here. */
    canCancel:
      isUnpaid ||
      ((status === '1' || status === 'paid') && Number(record.verify_status) !== 1 && order.type !== 'food' && !order.kept_text),
    /** Eggs and money are back. */
    isOver: isCancelled || isRefunded,
    statusText: textIn(record, 'status_text', 'statusText'),
    statusDesc:
      textIn(record, 'statusDesc') ||
      (isCancelled || isRefunded ? wentBack(totalPoints, record.paid_at ? cashAmount : 0) : order.kept_text || whereabouts(order)),
    time: textIn(record, 'created_at', 'time'),
    paymentMethod: isPaid && (totalPoints || cashAmount) ? paidWith(record) : '',
    totalPoints,
    couponOff: numberIn(record, 'coupon_discount'),
    trackingNo: textIn(record, 'tracking_number', 'trackingNo'),
    isBenefit,
    fulfillmentType,
    isPickup,
    showAddressCard: !isBenefit && isSent(fulfillmentType),
    pickupCode: textIn(record, 'pickup_code', 'verify_code'),
    isCodeUsed: Number(record.verify_status) === 1,
    pickupHint: t(`orderDetailPage.hint_${isStoreMethod(fulfillmentType) ? fulfillmentType : 'device_pickup'}`),
    address: addressIn(record),
    items:
      Array.isArray(record.items) && record.items.length
        ? (record.items as { id: number; name: string; image?: string; spec?: string; quantity: number }[])
        : [
            {
              id: numberIn(record, 'product_id'),
              name: textIn(record, 'product_name'),
              image: textIn(record, 'product_image'),
              spec: textIn(record, 'sku_name'),
              quantity: numberIn(record, 'quantity') || 1,
            },
          ],
    hasReportCard: isPaid && !isRefunded && order.type !== 'food' && record.product_id !== 0,
    // An order that nobody has paid for, or that was taken back, has neither a parcel nor anything to complain about.
    actions: isPaid ? actionsFor(order, isBenefit, isPickup) : [],
  }
}
