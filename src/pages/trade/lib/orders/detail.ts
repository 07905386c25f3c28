/** One order as its page shows it. */
import { ORDER } from '@/api/codes/order'
import { pausedWords } from '@/subjects/brands/opening-hours'
import { orderStatus, type Order } from '@/subjects/orders/order'
import { numberOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { isSent, isStoreMethod, normalizeMethod } from '../checkout/methods'
import { addressIn, factsOf, toOrderView, wentBackFor } from '../payment/order-view'

/** The server names the usual ways by a code, others by words of its own. */
export function paidWith(order: Order): string {
  if (!['', 'wechat', 'integral'].includes(order.payment_method)) return order.payment_method
  const { payMethodKey } = toOrderView(order)
  return payMethodKey ? t(`payResultPage.${payMethodKey}`) : ''
}

/** Of a parcel that is on its way, or has come. */
const whereabouts = ({ logistics }: Order) => [logistics?.company, logistics?.latest_status].filter(Boolean).join(' · ')

export type DetailAction =
  'delivery' | 'pickup_code' | 'logistics' | 'trial_parcel' | 'wallet' | 'review' | 'see_review' | 'after_sales' | 'see_after_sale'

/** Everything that the order leads to, most wanted first. */
function actionsFor(order: Order, isBenefit: boolean, fulfillmentType: string): DetailAction[] {
  const { type, delivery_status, delivery_info, pickup_code, can_review, review_id, can_return, after_sale_id } = order
  const rules: [DetailAction, boolean][] = [
    ['delivery', !!delivery_status || !!delivery_info],
    ['pickup_code', !!pickup_code],
    [type === 'trial' ? 'trial_parcel' : 'logistics', !isBenefit && isSent(fulfillmentType)],
    ['wallet', isBenefit],
    ['review', !!can_review],
    ['see_review', !!review_id],
    ['after_sales', can_return !== false],
    ['see_after_sale', !!after_sale_id],
  ]
  return rules.filter(([, isOffered]) => isOffered).map(([action]) => action)
}

export function toOrderDetail(order: Order) {
  const isBenefit = (order.is_benefit ?? undefined) === undefined ? order.kind === 'benefit' : Number(order.is_benefit) > 0
  const fulfillmentType = normalizeMethod(order.fulfillment_type) || 'express'
  const isPickup = isStoreMethod(fulfillmentType) || fulfillmentType === 'device_pickup'
  const totalPoints = order.integral_amount
  const facts = factsOf(order)
  const { cashAmount } = facts
  const couponOff = numberOf(order.coupon_discount)
  const storedValue = numberOf(order.stored_value_paid)
  const status = orderStatus(order.status)
  const isUnpaid = status === ORDER.unpaid
  const isCancelled = status === ORDER.cancelled
  // Neither open nor called off.
  const isPaid = !isUnpaid && !isCancelled
  const isRefunded = status === ORDER.refunded
  /** Sent to be tried at home: paid for and followed on pages of its own. */
  const isTrial = order.type === 'trial'
  return {
    ...facts,
    id: order.id,
    /** Ordered by a guest at a table, and paid there: its slip brings gold eggs. */
    isEaten: isPaid && order.type === 'food' && !order.is_own,
    isMeal: order.type === 'food',
    isTrial,
    /** At a table the guest pays at the counter. */
    canPay: isUnpaid && order.type !== 'food',
    payBefore: isUnpaid && order.type !== 'food' ? sayMoment(order.expire_at) : '',
    /** Neither on its way nor used yet. What the kitchen has begun is not called off here. */
    canCancel:
      !isTrial && (isUnpaid || (status === ORDER.paid && Number(order.verify_status) !== 1 && order.type !== 'food' && !order.kept_text)),
    /** Eggs and money are back. */
    isOver: isCancelled || isRefunded,
    statusDesc: textOf(order.statusDesc) || (isCancelled || isRefunded ? wentBackFor(order) : order.kept_text || whereabouts(order)),
    time: order.created_at,
    paymentMethod: isPaid && (totalPoints || cashAmount) ? paidWith(order) : '',
    totalPoints,
    couponOff,
    storedValue,
    /** Before the coupon, stored value and the parcel. */
    goodsPrice: Math.round((facts.goodsCash + couponOff + storedValue) * 100) / 100,
    trackingNo: order.tracking_number,
    remark: order.remark,
    isBenefit,
    fulfillmentType,
    isPickup,
    /** Nobody can fetch it now. */
    isPlacePaused: (isUnpaid || status === ORDER.paid) && !!pausedWords(order.business_hours),
    showAddressCard: !isBenefit && isSent(fulfillmentType),
    pickupCode: order.pickup_code || order.verify_code,
    isCodeUsed: Number(order.verify_status) === 1,
    pickupHint: t(`orderDetailPage.hint_${isStoreMethod(fulfillmentType) ? fulfillmentType : 'device_pickup'}`),
    address: addressIn(order),
    items: order.items,
    // A gift has one once it was taken.
    hasReportCard: isPaid && !isRefunded && order.type !== 'food' && order.product_id !== 0 && !order.gift_token,
    // An order that nobody has paid for, or that was taken back, has neither a parcel nor anything to complain about.
    actions: isPaid ? actionsFor(order, isBenefit, fulfillmentType) : [],
  }
}
