/** Orders as the app reads them. */
import type { Database } from '../family'
import { yuan } from '../money'
import { timeText } from '../time'
import { brandTag, type Brand, type Store } from './brands'
import { ORDER, UNPAID_LIFE, type Order } from './orders'
import { isBenefit } from './product-record'

/**
 * Not the last word for paid orders: one that carries a code is shown as waiting to be used, not
 * as waiting to be sent.
 */
const STATUS_TEXT: Record<number, string> = {
  [ORDER.unpaid]: '待付款',
  [ORDER.paid]: '待发货',
  [ORDER.shipped]: '待收货',
  [ORDER.completed]: '已完成',
  [ORDER.cancelled]: '已取消',
  [ORDER.refunding]: '退款中',
  [ORDER.refunded]: '已退款',
}

/** In lists eggs and money are those of one piece. */
export function orderRecord(db: Database, order: Order) {
  // An order without a brand or store skips the lookup; the store's name and address are then
  // empty text.
  const brand = order.brand_id ? db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: order.brand_id }) : undefined
  const store = order.store_id ? db.one<Store>('SELECT * FROM store WHERE id = :id', { id: order.store_id }) : undefined
  // Only for such orders is the brand given as the merchant; otherwise `merchant_id` is 0.
  const isMerchant = order.source === 'merchant'
  // Eggs and cash are stored for the whole order and divided here: 3 pieces for 450 eggs show 150.
  // The quantity must therefore be at least 1. Some values go out under two names, such as `id`
  // and `order_id`, and have to stay equal.
  return {
    id: order.id,
    order_id: order.id,
    order_no: order.order_no,
    status: order.status,
    status_text: order.code && order.status === ORDER.paid ? '待使用' : STATUS_TEXT[order.status]!,
    source: order.source,
    order_type: isMerchant ? 'merchant' : 'exchange',
    ...brandTag(brand),
    merchant_id: isMerchant ? order.brand_id : 0,
    product_id: order.product_id,
    product_name: order.name,
    name: order.name,
    product_image: order.image,
    image: order.image,
    sku_key: order.sku_key,
    sku_name: order.sku_name,
    quantity: order.quantity,
    integral_amount: order.points / order.quantity,
    cash_amount: yuan(order.cash / order.quantity),
    shipping_fee: 0,
    kind: isBenefit(order) ? 'benefit' : 'product',
    is_benefit: Number(isBenefit(order)),
    fulfillment_type: order.way,
    pickup_store_id: order.store_id,
    pickup_store_name: store?.name ?? '',
    pickup_store_address: store?.address ?? '',
    verify_code: order.code,
    pickup_code: order.way === 'store_pickup' ? order.code : '',
    verify_status: order.used_at ? 1 : 0,
    created_at: timeText(order.created_at),
    paid_at: order.paid_at ? timeText(order.paid_at) : '',
  }
}

/** In the detail and while paying they are those of the whole order. */
export function orderDetail(db: Database, order: Order) {
  // The address is JSON text and must parse, or the detail fails. Parts missing from it become
  // empty text.
  const { consignee = '', phone = '', full_address = '' } = JSON.parse(order.address) as Record<string, string>
  // The spread has to come first: the totals below replace the amounts for one piece. For 3 pieces
  // at 150 eggs the detail says 450. The time of expiry is given only while the order is unpaid,
  // and the single item repeats the order's one product.
  return {
    ...orderRecord(db, order),
    integral_amount: order.points,
    use_points: order.points,
    cash_amount: yuan(order.cash),
    consignee_name: consignee,
    consignee_phone: phone,
    consignee_address: full_address,
    expire_at: order.status === ORDER.unpaid ? timeText(order.created_at + UNPAID_LIFE) : '',
    items: [{ id: order.product_id, name: order.name, image: order.image, spec: order.sku_name, quantity: order.quantity }],
  }
}
