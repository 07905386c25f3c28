/** An order that is fetched, as its code page shows it. What the order does not say is left out. */
import { ORDER } from '@/api/codes/order'
import { orderStatus, type Order } from '@/subjects/orders/order'
import { numberOf, textOf } from '@/utils/fields'
import { sayMoment } from '@/utils/say-time'
import { codesIn, pickupPlaceOf } from '../payment/order-view'

/** A code that came waits for its owner, unless the order says otherwise. */
function stateOf(order: Order): 'Pending' | 'Used' | 'Over' {
  const status = orderStatus(order.status)
  if (!order.pickup_code && !order.verify_code) return 'Over'
  return status === ORDER.completed ? 'Used' : status > ORDER.completed ? 'Over' : 'Pending'
}

export const toPickup = (order: Order) => ({
  storeName: textOf(pickupPlaceOf(order).name, order.merchant_name, order.brand_name),
  storeAddress: pickupPlaceOf(order).address,
  storePhone: textOf(order.store_phone),
  businessHours: textOf(order.business_hours),
  code: order.pickup_code || order.verify_code,
  codes: codesIn(order),
  orderNo: order.order_no,
  productName: order.product_name,
  spec: order.sku_name,
  quantity: order.quantity,
  expireTime: sayMoment(order.pickup_expire_time),
  latitude: numberOf(order.latitude),
  longitude: numberOf(order.longitude),
  /** Nothing is laid out for it: one comes and has it. */
  isVoucher: order.fulfillment_type === 'store_consume',
  isAtDevice: order.fulfillment_type === 'device_pickup',
  state: stateOf(order),
})
