/** An order as all pages read it: one name for each fact, whatever the server calls it. */
import type { OrderRecord } from '@/api/modules/order'
import { countOf, filledIn, idOf, isPlainObject, numberOf, presentIn, rowsOf, textOf, type PlainRecord } from '@/utils/fields'

/** In the order of the server's numbers; some answers name a status instead. */
const STATUSES = [
  ['unpaid', 'pending', 'pending_pay'],
  ['paid', 'processing', 'pending_ship'],
  ['shipped', 'shipping', 'pending_receive'],
  ['completed'],
  ['cancelled', 'canceled'],
  ['refunding'],
  ['refunded'],
]
/** The number of a status, however it is written; -1 for a word that is none. */
export const orderStatus = (status: unknown): number =>
  STATUSES.findIndex((names, number) => String(status) === String(number) || names.includes(String(status)))

const itemOf = (row: PlainRecord) => ({
  id: numberOf(row.id),
  name: textOf(row.title, row.product_name, row.name),
  image: textOf(row.image, row.product_image),
  spec: textOf(row.spec, row.specifications, row.sku_name),
  quantity: numberOf(row.quantity) || 1,
  /** Gold eggs. */
  points: numberOf(row.price, row.integral),
})

const EGG_SUMS = ['integral_amount', 'totalPoints', 'points', 'use_points', 'points_amount', 'integral_price', 'total_price']
const CASH_SUMS = ['cash_amount', 'cashAmount', 'total_cash']
/** Where only a sum is named, it is one of eggs, unless money was paid. */
const SUMS = ['total_amount', 'totalAmount', 'amount']

export function toOrder(rawOrder: object) {
  const record = rawOrder as PlainRecord
  const text = (...names: string[]) => textOf(...names.map((name) => record[name]))
  const number = (...names: string[]) => numberOf(...names.map((name) => record[name]))
  const rows = rowsOf(record.items as PlainRecord[])
  // Of a single thing, the order itself may tell how many there are.
  const items = rows.map((row) => itemOf(rows.length === 1 ? { quantity: number('quantity', 'num'), ...row } : row))
  const isNamed = (...names: string[]) => presentIn(record, ...names) !== undefined
  const cash_amount = number(...CASH_SUMS)
  const order = {
    ...(rawOrder as OrderRecord),
    id: idOf(record.id, record.order_id),
    order_no: text('order_no', 'orderNo', 'order_sn'),
    status: (presentIn(record, 'status', 'order_status') ?? '') as string | number,
    status_text: text('status_text', 'statusText'),
    created_at: text('created_at', 'time', 'createTime'),
    product_name: text('product_name', 'productName', 'title', 'product_title', 'productTitle', 'goods_name') || (items[0]?.name ?? ''),
    product_image: text('product_image', 'image', 'cover_image') || (items[0]?.image ?? ''),
    sku_name: text('sku_name', 'spec', 'specifications'),
    quantity: number('quantity', 'num') || 1,
    /** Gold eggs. */
    integral_amount: isNamed(...EGG_SUMS)
      ? number(...EGG_SUMS)
      : countOf(...(cash_amount ? [] : SUMS.map((name) => record[name])), record.integral),
    /** In yuan, with the parcel. */
    cash_amount,
    /** Without any sum nobody knows whether it was free. */
    is_priced: isNamed(...EGG_SUMS, ...CASH_SUMS, ...SUMS, 'integral'),
    shipping_fee: number('shipping_fee', 'shippingFee'),
    payment_method: text('payment_method', 'paymentMethod'),
    remark: text('remark'),
    tracking_number: text('tracking_number', 'trackingNo'),
    fulfillment_type: text('fulfillment_type', 'fulfillment_method') || 'express',
    pickup_code: text('pickup_code'),
    verify_code: text('verify_code', 'verifyCode'),
    pickup_store_name: text('pickup_store_name', 'store_name'),
    pickup_store_address: text('pickup_store_address', 'store_address'),
    pickup_expire_time: text('pickup_expire_time', 'expire_time', 'valid_time'),
    type_name: text('type_name', 'typeName'),
    delivery_info: (filledIn(record, 'delivery_info', 'deliveryInfo') || undefined) as OrderRecord['delivery_info'],
    usage_method: (filledIn(record, 'usage_method', 'usageMethod') || undefined) as OrderRecord['usage_method'],
    /** The newest of its parcel; some answers hold all of its way under this name. */
    logistics: isPlainObject(record.logistics) ? (record.logistics as OrderRecord['logistics']) : undefined,
    tracks: rowsOf((Array.isArray(record.logistics) ? record.logistics : record.tracks) as OrderRecord['tracks']),
    remaining_integral: presentIn(record, 'remaining_integral', 'integral_balance') as number | undefined,
  }
  // What was ordered alone stands in the order itself.
  const whole = { ...order, id: order.product_id, title: order.product_name, price: order.integral_amount }
  return { ...order, items: items.length || !order.product_name ? items : [itemOf(whole)] }
}
export type Order = ReturnType<typeof toOrder>
