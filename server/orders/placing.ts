/** Placing orders and paying for them. Eggs are set aside while money is open, and spent when it has come. */
import { randomInt } from 'node:crypto'
import { refuse, type Database } from '../family'
import { dayText } from '../time'
import { addressOf, addressRecord, usualAddress } from '../members/addresses'
import { mustTake, type Store } from '../brands/brands'
import { takeCoupon } from '../coupons/coupon-use'
import { devices, takeFromDevice } from '../products/devices'
import { balanceOf, book, isBooked } from '../eggs/ledger'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'
import { checkOffer, isHeld, noteOfferPaid, noteOrder, takePiece, type Offer } from './offers'
import { billFor, isAsShown, type PaymentMode } from './order-price'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { definePayable, type Payable } from '../eggs/payments'
import { weightOf } from '../products/product-details'
import { limitOf } from '../products/product-limits'
import { chosenSku, hasTag, isGiftable, offeredProduct, priceFor, productById, skuName, takeStock } from '../products/products'
import { shippingFee, templateFor } from '../products/shipping'
import { tellOrder } from '../messages/shop-notices'
import { worksFor } from '../staff/staff'
import { checkCalledOff, checkGivenUp, checkUnpaid } from './unpaid-orders'
import { wholeOrder } from './whole-orders'
import { GIFT, ownOrder, type Order, type Receiver } from './order'
import { codeFor } from './handing-over'

export interface OrderLine {
  productId: number
  quantity: number
  skuKey?: string
  skuName?: string
  /** Where it will be fetched or used. */
  storeId?: number
  deviceId?: number
}

/** How an order is paid and where it goes; whatever is missing is the usual way. */
export interface OrderWish {
  mode?: PaymentMode
  usePoints?: number
  /** How much money the member was shown for all of it, in fen; with another price nothing is ordered. */
  shownCash?: number
  /** A coupon that the member holds, for a single product. */
  couponId?: number
  addressId?: number
  /** An address that was typed in. */
  receiver?: Receiver
  templateId?: number
  remark?: string
  /** All lines are paid for at once, and their parcels are free. */
  together?: boolean
  /** For a friend, who will say where it goes. */
  gift?: boolean
  /** At a machine: all waits until the member says yes to the whole sum, and any eggs that are missing can be paid for in money. */
  atDevice?: boolean
  /** A sale, whose price and pieces count in place of the product's own. Nothing that an app sends makes one. */
  offer?: Offer
}

/** One order for each line, all of them or none. */
export function placeOrders(db: Database, memberId: number, lines: OrderLine[], wishes: OrderWish, now: number): Order[] {
  if (!lines.length) refuse(REFUSED.badRequest, '请选择商品')
  if (wishes.couponId && lines.length > 1) refuse(REFUSED.badRequest, '优惠券一次只能用于一件商品')
  const products = lines.map(({ productId }) => offeredProduct(db, productId))
  const shops = products.map(({ source, brand_id }) => (source === 'merchant' ? brand_id : 0))
  if (new Set(shops).size > 1) refuse(REFUSED.badRequest, '一次只能下单同一家店的商品')
  if (shops[0]) checkCalledOff(db, memberId, shops[0], now)
  // One thing alone pays for its parcel, whichever way it was ordered and named.
  const things = products.map((product, i) => `${product.id}:${chosenSku(db, product, lines[i]!.skuKey, lines[i]!.skuName)?.key}`)
  const wish = { ...wishes, together: wishes.together && new Set(things).size > 1 }
  // Several things were shown with one sum, and so it is compared once all of them are here.
  if (lines.length > 1) Object.assign(wish, { usePoints: undefined, shownCash: undefined })
  // What only newcomers get comes first: after the others it would be no first exchange.
  const isForNewcomers = ({ productId }: OrderLine) => Number(hasTag(productById(db, productId), 'newbie'))
  const inTurn = [...lines].sort((one, other) => isForNewcomers(other) - isForNewcomers(one))
  return db.transaction(() => {
    // The same thing in other colours counts from the first line on: else the last one would speak of pieces that nobody has bought.
    const piecesFrom = (at: number) =>
      inTurn.slice(at).reduce((sum, line) => sum + (line.productId === inTurn[at]!.productId ? line.quantity : 0), 0)
    const orders = inTurn.map((line, at) => placeOrder(db, memberId, line, piecesFrom(at), wish, now))
    const sum = (part: 'points' | 'cash') => orders.reduce((total, order) => total + order[part], 0)
    if (lines.length > 1) checkPrice({ points: sum('points'), cash: sum('cash') }, wishes)
    // What is paid for at once waits for the money of all.
    const open = wish.atDevice || (wish.together && sum('cash')) ? orders : orders.filter(({ cash }) => cash)
    for (const order of orders)
      if (!open.includes(order)) markPaid(db, order.id, now)
      else if (order.points) holdEggs(db, order, now)
    if (open.length) checkUnpaid(db, memberId, open)
    if (wish.together && open.length > 1) open.forEach(({ id }) => db.update('purchase', id, { batch_id: open[0]!.id }))
    return orders.map(({ id }) => ownOrder(db, id, memberId))
  })
}

function checkPrice(bill: Pick<Order, 'points' | 'cash'>, wish: OrderWish): void {
  // Where a gift did not load, its price was shown as nothing. The page that asks for the money shows it; eggs alone go at once.
  if (wish.gift && !wish.usePoints && !wish.shownCash && bill.cash) return
  if (!isAsShown(bill, wish)) refuse(REFUSED.priceChanged, '价格刚刚变了，看看新的价格再下单')
}

function placeOrder(
  db: Database,
  memberId: number,
  { productId, quantity, skuKey = '', skuName: choice = '', storeId = 0, deviceId = 0 }: OrderLine,
  pieces: number,
  wish: OrderWish,
  now: number,
): Order {
  if (!Number.isInteger(quantity) || quantity < 1) refuse(REFUSED.badRequest, '数量至少为 1')
  const product = productById(db, productId)
  const sku = chosenSku(db, product, skuKey, choice)
  const level = levelOf(memberById(db, memberId).growth)
  const limit = limitOf(db, product, memberId, pieces)
  if (limit) refuse(REFUSED.notNow, limit)
  if (wish.gift && !isGiftable(product)) refuse(REFUSED.notNow, '该商品暂不支持赠送')
  const address = product.way === 'express' && !wish.gift ? receiverOf(db, memberId, wish) : {}
  // The cart names no store: then any of them will do.
  const [store] = db.all<Store>('SELECT * FROM store WHERE brand_id = :brand AND :storeId IN (0, id) ORDER BY is_paused LIMIT 1', {
    storeId,
    brand: product.brand_id,
  })
  if (storeId && !store) refuse(REFUSED.badRequest, '这家门店没有这件商品')
  if (store && product.way.startsWith('store_')) mustTake(store)
  if (product.way === 'device_pickup' && !devices(db).some(({ id }) => id === deviceId)) refuse(REFUSED.notNow, '请选择取货设备')

  if (wish.offer) takePiece(db, wish.offer, memberId, now)
  else {
    checkGivenUp(db, memberId, product, now)
    takeStock(db, product, sku, quantity)
  }
  if (product.way === 'device_pickup') takeFromDevice(db, deviceId, product, quantity)
  const price = wish.offer ?? priceFor(product, level)
  const template =
    product.source === 'merchant' && product.way === 'express' && !wish.together && !wish.gift && !wish.offer
      ? templateFor(db, product.brand_id, wish.templateId ?? 0)
      : undefined
  const bill = billFor(price, quantity, {
    ...wish,
    usePoints: wish.usePoints ?? (wish.atDevice ? balanceOf(db, memberId) : undefined),
    coupon: wish.couponId ? takeCoupon(db, wish.couponId, memberId, product, price.cash * quantity, now) : 0,
    shippingFee: (goods) => (template ? shippingFee(template, quantity, goods, weightOf(db, product.id)) : 0),
  })
  checkPrice(bill, wish)
  const { points, cash, discount, shipping } = bill
  const id = db.insert('purchase', {
    order_no: `${dayText(now).replaceAll('-', '')}${randomInt(1e9).toString().padStart(9, '0')}`,
    member_id: memberId,
    payer_id: memberId,
    product_id: product.id,
    source: product.source,
    brand_id: product.brand_id,
    name: product.name,
    image: product.image,
    sku_key: sku?.key ?? '',
    sku_name: sku ? skuName(sku) : '',
    quantity,
    points,
    cash,
    shipping,
    discount,
    way: product.way,
    store_id: storeId,
    device_id: deviceId,
    address,
    remark: wish.remark ?? '',
    gift: wish.gift ? GIFT.waiting : GIFT.none,
    status: ORDER.unpaid,
    created_at: now,
    changed_at: now,
  })
  if (wish.offer) noteOrder(db, wish.offer, id)
  if (wish.couponId) db.update('held_coupon', wish.couponId, { order_id: id })
  if (points)
    book(db, { memberId, amount: -points, kind: 'exchange', title: product.name, source: `order:${id}`, brandId: product.brand_id }, now)
  return ownOrder(db, id, memberId)
}

/** An order that is paid for, or that ends after it was, with `by` -1. What a shop's own people buy there is no sale to show. */
export function countSale(db: Database, { payer_id, product_id, brand_id, quantity }: Order, by: 1 | -1): void {
  if (!worksFor(db, payer_id, brand_id))
    db.run('UPDATE product SET sales = sales + :pieces WHERE id = :product_id', { pieces: by * quantity, product_id })
}

function receiverOf(db: Database, memberId: number, { addressId, receiver, offer }: OrderWish): object {
  if (!addressId && receiver) return receiver
  const address = addressId ? addressOf(db, memberId, addressId) : usualAddress(db, memberId)
  // In a rush the piece comes first, and where it goes when it is paid for.
  if (!address && offer?.kind === 'seckill') return {}
  return address ? addressRecord(address) : refuse(REFUSED.addressMissing, '请先添加收货地址')
}

const holdEggs = (db: Database, { id, payer_id, points, name }: Order, now: number) =>
  void book(db, { memberId: payer_id, amount: points, account: 'frozen', kind: 'exchange', title: name, source: `order:${id}:held` }, now)

export function releaseHeld(db: Database, { id, payer_id, points, name }: Order, now: number): void {
  if (points && isBooked(db, `order:${id}:held`))
    book(db, { memberId: payer_id, amount: -points, account: 'frozen', kind: 'exchange', title: name, source: `order:${id}:released` }, now)
}

type OnPaid = (db: Database, orderId: number, now: number) => void
const paidHooks: OnPaid[] = []
/** What follows from each order that is paid for. Part of the same transaction. */
export const onOrderPaid = (hook: OnPaid) => void paidHooks.push(hook)

function markPaid(db: Database, id: number, now: number): void {
  const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id })!
  releaseHeld(db, order, now)
  db.update('purchase', id, { status: ORDER.paid, code: codeFor(db, order), paid_at: now, changed_at: now })
  countSale(db, order, 1)
  if (lacksAddress(order)) db.update('purchase', id, { address: receiverOf(db, order.member_id, {}) })
  noteOfferPaid(db, order, now)
  for (const hook of paidHooks) hook(db, id, now)
  if (canBePacked(db, order)) tellOrder(db, order, now)
}

/** Its shop has heard of it: it is paid, and no friend or group is awaited. */
export const canBePacked = (db: Database, { id, way, gift }: Order) => way === 'express' && gift !== GIFT.waiting && !isHeld(db, id)

const lacksAddress = ({ way, gift, address }: Order) => way === 'express' && gift === GIFT.none && address === '{}'

/** Where a parcel goes, or would go if it were paid for now. */
export function addressFor(db: Database, order: Order): Partial<Receiver> {
  const usual = order.status === ORDER.unpaid && lacksAddress(order) && usualAddress(db, order.member_id)
  return usual ? addressRecord(usual) : (JSON.parse(order.address) as Partial<Receiver>)
}

/** Until they are paid for, all parcels of an order can be sent to another of the member's addresses. */
export function sendTo(db: Database, id: number, memberId: number, addressId: number): void {
  db.transaction(() => {
    const order = ownOrder(db, id, memberId)
    const parcels = wholeOrder(db, order).filter(({ way, gift }) => way === 'express' && gift === GIFT.none)
    if (order.status !== ORDER.unpaid || !parcels.length) refuse(REFUSED.notNow, '订单现在不能改地址')
    const address = receiverOf(db, memberId, { addressId })
    for (const { id: parcel } of parcels) db.update('purchase', parcel, { address })
  })
}

export const orderPayable: Payable = {
  due: (db: Database, orderId: number, memberId: number, now: number) => {
    const order = ownOrder(db, orderId, memberId)
    if (order.status !== ORDER.unpaid)
      refuse(
        order.status === ORDER.cancelled ? REFUSED.orderCancelled : REFUSED.notNow,
        order.status === ORDER.cancelled ? '订单已取消' : '订单已经支付',
      )
    checkOffer(db, orderId, now)
    if (lacksAddress(order)) receiverOf(db, memberId, {})
    return wholeOrder(db, order).reduce((sum, { cash }) => sum + cash, 0)
  },
  paid: (db: Database, orderId: number, now: number) => {
    const order = db.one<Order>('SELECT * FROM purchase WHERE id = :orderId', { orderId })!
    wholeOrder(db, order).forEach(({ id }) => markPaid(db, id, now))
  },
}
definePayable('exchange', orderPayable)
definePayable('merchant', orderPayable)
