/** An order that is fetched, as its code page shows it. What the order does not say is left out. */
import { ORDER } from '@/api/codes/order'
import type { OrderRecord } from '@/api/modules/order'
import { numberIn, textIn } from '@/utils/fields'
import { sayMoment } from '@/utils/say-time'
import { codesIn } from '../payment/order-view'

const stateOf = (status: number): 'Pending' | 'Used' | 'Over' =>
  status === ORDER.paid ? 'Pending' : status === ORDER.completed ? 'Used' : 'Over'

export function toPickup(order: OrderRecord) {
  const record = { ...order }
  return {
    storeName: textIn(record, 'store_name', 'pickup_store_name', 'pickup_device_name', 'merchant_name', 'brand_name'),
    storeAddress: textIn(record, 'store_address', 'pickup_store_address', 'pickup_device_address'),
    storePhone: textIn(record, 'store_phone'),
    businessHours: textIn(record, 'business_hours'),
    code: textIn(record, 'pickup_code', 'verify_code'),
    codes: codesIn(record),
    orderNo: textIn(record, 'order_no', 'order_sn'),
    productName: textIn(record, 'product_name', 'goods_name'),
    spec: textIn(record, 'spec', 'sku_name'),
    quantity: numberIn(record, 'quantity', 'num') || 1,
    expireTime: sayMoment(textIn(record, 'expire_time', 'valid_time', 'pickup_expire_time')),
    latitude: numberIn(record, 'latitude'),
    longitude: numberIn(record, 'longitude'),
    /** Nothing is laid out for it: one comes and has it. */
    isVoucher: order.fulfillment_type === 'store_consume',
    isAtDevice: order.fulfillment_type === 'device_pickup',
    state: stateOf(Number(order.status)),
  }
}
