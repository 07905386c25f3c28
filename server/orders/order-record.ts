/** Orders as the app reads them. */
import { SERVICE } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import type { Database } from '../family'
import { FEN_PER_EGG, PAY_WITHIN, yuan } from '@/utils/money'
import { timeText } from '../time'
import { brandTag, fullStoreName, hoursOf, onlyStore, phoneOf, storeAddress, type Brand, type Store } from '../brands/brands'
import { DEVICE_PATIENCE, devices } from '../products/devices'
import { balanceOf } from '../eggs/ledger'
import { isHeld, offerKind } from './offers'
import { GIFT, type Order } from './order'
import { addressFor } from './placing'
import { keptText } from './ending'
import { buyerOf, isBenefit, shipHours, supplyText } from '../products/product-record'
import { priceFor, productById } from '../products/products'
import { cancelFee } from './shared-parcels'
import { nameOf, orderNoOf, paidWith, wholeOrder } from './whole-orders'

const STATUS_TEXT: Record<number, string> = {
  [ORDER.unpaid]: '待付款',
  [ORDER.paid]: '待发货',
  [ORDER.shipped]: '待收货',
  [ORDER.completed]: '已完成',
  [ORDER.cancelled]: '已取消',
  [ORDER.refunding]: '退款中',
  [ORDER.refunded]: '已退款',
}

/** In SQL, under which status members look for an order: a paid one with a code waits for them, like a parcel on its way. */
export const LOOKED_FOR = `IIF(status = ${ORDER.paid} AND code <> '', ${ORDER.shipped}, status)`

/** While it waits for other goods the order does not end. */
const isExchanged = (db: Database, { id, status }: Order) =>
  status === ORDER.refunding &&
  db.value<number>('SELECT service FROM after_sale WHERE order_id = :id ORDER BY id DESC', { id }) === SERVICE.exchange

/** Where an order stands: the same words on its page, at a shop's desk and from the assistant. */
export function orderStatusText(db: Database, order: Order): string {
  const { id, code, status, way } = order
  if (isExchanged(db, order)) return '换货中'
  if (isHeld(db, id)) return '等待成团'
  if (!code || status !== ORDER.paid) return STATUS_TEXT[status]!
  return way === 'store_consume' ? '待使用' : '待取货'
}

/** Called off or sent back: what it has cost is the member's again. */
export const isOver = ({ status }: Pick<Order, 'status'>) => status === ORDER.cancelled || status === ORDER.refunded

/** A friend never learns what a gift has cost. */
const priceSeen = ({ gift, points, cash, shipping }: Order) =>
  gift === GIFT.claimed ? ([0, 0, 0] as const) : ([points, cash, shipping] as const)

const sumOf = (orders: Order[], part: 0 | 1 | 2) => orders.reduce((total, each) => total + priceSeen(each)[part], 0)
const piecesOf = (orders: Order[]) => orders.reduce((total, { quantity }) => total + quantity, 0)

/** What is still to be fetched or used, each with a code of its own. */
const codesOf = (orders: Order[]) =>
  orders
    .filter(({ code, status }) => code && status === ORDER.paid)
    .map(({ name, quantity, code }) => ({ name, quantity, pickup_code: code }))

/** What the platform gives away itself has none. */
const brandOf = (db: Database, { brand_id }: Order) => db.one<Brand>('SELECT * FROM brand WHERE id = :brand_id', { brand_id })

/** Where it is fetched or used. Where none was chosen, any store of the brand will do, and many have just one. */
function storeOf(db: Database, { brand_id, store_id, way }: Order): Store | undefined {
  const id = store_id || (way.startsWith('store_') ? onlyStore(db, brand_id) : 0)
  return db.one<Store>('SELECT * FROM store WHERE id = :id', { id })
}

/** In lists eggs and money are those of one piece, or of all where they are different things. */
export function orderRecord(db: Database, anyOrder: Order, now: number) {
  const whole = wholeOrder(db, anyOrder)
  const [order] = whole
  const brand = brandOf(db, order)
  const store = storeOf(db, order)
  const device = order.device_id ? devices(db).find(({ id }) => id === order.device_id) : undefined
  const isMerchant = order.source === 'merchant'
  const [points, cash, shipping] = [sumOf(whole, 0), sumOf(whole, 1), sumOf(whole, 2)]
  const quantity = piecesOf(whole)
  const alike = whole.length > 1 ? 1 : quantity
  // Nobody takes the code of an order that was called off.
  const code = order.status === ORDER.cancelled ? '' : order.code
  return {
    id: order.id,
    order_id: order.id,
    order_no: orderNoOf(db, order),
    status: order.status,
    // For the usual way of an order the app has words in the member's own language.
    status_text: order.status > ORDER.cancelled || isHeld(db, order.id) ? orderStatusText(db, order) : '',
    source: order.source,
    is_gift: Number(order.gift === GIFT.claimed),
    order_type: isMerchant ? 'merchant' : 'exchange',
    ...brandTag(brand),
    merchant_id: isMerchant ? order.brand_id : 0,
    product_id: order.product_id,
    product_name: nameOf(whole),
    name: nameOf(whole),
    product_image: order.image,
    image: order.image,
    sku_key: order.sku_key,
    sku_name: whole.length > 1 ? '' : order.sku_name,
    quantity,
    integral_amount: points / alike,
    cash_amount: yuan(Math.round((cash - shipping) / alike)),
    total_points: points,
    total_cash: yuan(cash),
    shipping_fee: yuan(shipping),
    cancel_fee: yuan(cancelFee(db, whole, now)),
    type: 'exchange',
    channel: order.way === 'device_pickup' ? 'device' : 'online',
    products: whole.map((each) => ({ id: each.product_id, name: each.name, image: each.image, quantity: each.quantity })),
    total_price: points,
    kind: isBenefit(order) ? 'benefit' : 'product',
    is_benefit: Number(isBenefit(order)),
    fulfillment_type: order.way,
    pickup_store_id: order.store_id,
    pickup_store_name: store ? fullStoreName(db, store.id) : (order.way.startsWith('store_') && brand?.name) || '',
    pickup_store_address: store ? storeAddress(store) : '',
    pickup_device_name: device?.name ?? '',
    pickup_device_address: device?.address ?? '',
    pickup_expire_time: device && order.status === ORDER.paid ? timeText(order.changed_at + DEVICE_PATIENCE) : '',
    verify_code: code,
    pickup_code: order.way === 'store_pickup' || order.way === 'device_pickup' ? code : '',
    pickup_codes: codesOf(whole),
    verify_status: order.used_at ? 1 : 0,
    created_at: timeText(order.created_at),
    paid_at: order.paid_at ? timeText(order.paid_at) : '',
  }
}

/** Most things cost the same at any level. */
function dependsOnLevel(db: Database, { product_id, payer_id }: Order): boolean {
  const product = productById(db, product_id)
  return priceFor(product, buyerOf(db, payer_id).level).points !== product.points
}

/** What is paid at once, for one order or for several. */
function billOf(db: Database, orders: [Order, ...Order[]]) {
  return {
    product_name: nameOf(orders),
    quantity: piecesOf(orders),
    pickup_codes: codesOf(orders),
    integral_amount: sumOf(orders, 0),
    use_points: sumOf(orders, 0),
    cash_amount: yuan(sumOf(orders, 1)),
    shipping_fee: yuan(sumOf(orders, 2)),
    // What the product pages name beside the price.
    price_retail: yuan(orders.reduce((total, { product_id, quantity }) => total + productById(db, product_id).worth * quantity, 0)),
    has_level_price: Number(orders.some((order) => dependsOnLevel(db, order))),
  }
}

/** How soon a paid parcel leaves, as the product's page has promised. A group has to be full first. */
function promise(db: Database, order: Order) {
  const ship_hours = order.status === ORDER.paid && !isHeld(db, order.id) && shipHours(order, brandOf(db, order))
  return ship_hours ? { supply_type_text: supplyText(order), ship_hours } : {}
}

/** In the detail and while paying they are those of the whole order, and of all that is paid for with it. */
export function orderDetail(db: Database, anyOrder: Order, now: number) {
  const orders = wholeOrder(db, anyOrder)
  const [order] = orders
  const { id: address_id = 0, consignee = '', phone = '', full_address = '' } = addressFor(db, order)
  const bill = billOf(db, orders)
  const [stillPaid, ...others] = order.batch_id && order.paid_at ? paidWith(db, order) : []
  const store = storeOf(db, order)
  return {
    ...orderRecord(db, order, now),
    ...bill,
    // Each goes its own way once it is paid, but the payment was one.
    ...(stillPaid && { paid_together: billOf(db, [stillPaid, ...others]) }),
    ...promise(db, order),
    offer_kind: offerKind(db, order.id),
    amount: bill.integral_amount,
    product_title: order.name,
    ...(store && {
      store_phone: phoneOf(store),
      business_hours: hoursOf(store),
      // A guess would lead astray: the address stands beside it.
      ...(!store.is_guess && { latitude: store.latitude, longitude: store.longitude }),
    }),
    coupon_discount: yuan(order.discount),
    payment_method: order.cash ? 'wechat' : 'integral',
    remaining_integral: balanceOf(db, order.member_id),
    // Already set aside, so the member's balance lacks them.
    frozen_integral: order.status === ORDER.unpaid ? bill.integral_amount : 0,
    point_cash_rate: 100 / FEN_PER_EGG,
    remark: order.remark,
    kept_text: keptText(db, order, now),
    address_id,
    consignee_name: consignee,
    consignee_phone: phone,
    consignee_address: full_address,
    expire_at: order.status === ORDER.unpaid ? timeText(order.created_at + PAY_WITHIN) : '',
    items: orders.map((each) => ({
      id: each.product_id,
      name: each.name,
      title: each.name,
      image: each.image,
      spec: each.sku_name,
      quantity: each.quantity,
      price: priceSeen(each)[0],
      points: priceSeen(each)[0],
      cash: yuan(priceSeen(each)[1] - priceSeen(each)[2]),
    })),
  }
}
