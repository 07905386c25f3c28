/** Orders of the mall and of the brands' shops. Eggs are set aside while money is open, and spent when it has come. */
import { randomInt } from 'node:crypto'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { fen, FEN_PER_EGG, PAY_WITHIN } from '../../src/utils/money'
import { sampleAddress } from '../samples/members'
import { SAMPLE_STORES } from '../samples/brands'
import { SAMPLE_ORDERS, SAMPLE_SHOP_ORDERS, orderBookings } from '../samples/orders'
import { isBrandShop, productImage, SAMPLE_PRODUCTS } from '../samples/products'
import { DAY, dayText } from '../time'
import { recordAction } from '../tasks/actions'
import { addressOf, addressRecord, usualAddress } from '../members/addresses'
import { returnCoupon, takeBackVerifyReward, takeCoupon } from '../coupons/coupon-use'
import { DEVICE_PATIENCE, devices, returnToDevice, takeFromDevice } from '../devices/devices'
import { grow, ungrow } from '../eggs/growth'
import { balanceOf, book, isBooked } from '../eggs/ledger'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'
import { checkOffer, IS_HELD, isForGroup, isHeld, noteOfferPaid, noteOrder, returnPiece, takePiece, type Offer } from '../sales/offers'
import { billFor, isAsShown, type PaymentMode } from './order-price'
import { bringsRewards } from './order-rewards'
import { REFUSED } from '../../src/api/codes'
import { ORDER, type OrderStatus } from '../../src/api/codes/order'
import { definePayable, payBack, type Payable } from '../eggs/payments'
import { weightOf } from '../products/product-details'
import { limitOf } from '../products/product-limits'
import { takeBackReward } from '../products/product-reviews'
import {
  chosenSku,
  isGiftable,
  isSample,
  OF_SHOP,
  offeredProduct,
  priceFor,
  productById,
  returnStock,
  skuName,
  takeStock,
  type Product,
} from '../products/products'
import { keepFee } from './shared-parcels'
import { shippingFee, templateFor } from '../products/shipping'
import { tellOrder } from '../merchants/shop-notices'
import { worksFor } from '../staff/staff'
import { undoAction } from '../tasks/tasks'
import { checkUnpaid } from './unpaid-orders'
import { nameOf, wholeOrder } from './whole-orders'

/** A gift waits for the friend, whose order it then becomes. */
export const GIFT = { none: 0, waiting: 1, claimed: 2 } as const

export interface Order extends RowOf<typeof TABLES, 'purchase'> {
  /** Who gave the eggs and the money, and gets them back. */
  payer_id: number
  source: 'integral' | 'merchant'
  /** For all pieces together; money in fen, with shipping, less the coupon. */
  points: number
  way: Product['way']
  /** Orders that are paid for together carry the id of the first. */
  batch_id: number
  gift: (typeof GIFT)[keyof typeof GIFT]
  status: OrderStatus
  /** Shown at the counter; exists once the order is paid. */
  code: string
  /** When the parcel left, of an exchange the newer one. */
  sent_at: number | null
  /** What the shop said when it sent it; empty where the carrier is played. */
  courier: string
  /** Those of parcels which came back. */
  last_tracking_no: string
}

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

export interface Receiver {
  /** Where it is one of the member's addresses. */
  id?: number
  consignee: string
  phone: string
  full_address: string
}

export const GIFT_LIFE = DAY

export const ownOrder = (db: Database, id: number, memberId: number): Order =>
  db.one<Order>('SELECT * FROM purchase WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.orderMissing, '订单不存在')

/** One order for each line, all of them or none. */
export function placeOrders(db: Database, memberId: number, lines: OrderLine[], wishes: OrderWish, now: number): Order[] {
  if (!lines.length) refuse(400, '请选择商品')
  if (wishes.couponId && lines.length > 1) refuse(400, '优惠券一次只能用于一件商品')
  const products = lines.map(({ productId }) => offeredProduct(db, productId))
  const shops = products.map(({ source, brand_id }) => (source === 'merchant' ? brand_id : 0))
  if (new Set(shops).size > 1) refuse(400, '一次只能下单同一家店的商品')
  // One thing alone pays for its parcel, whichever way it was ordered and named.
  const things = products.map((product, i) => `${product.id}:${chosenSku(db, product, lines[i]!.skuKey, lines[i]!.skuName)?.key}`)
  const wish = { ...wishes, together: wishes.together && new Set(things).size > 1 }
  // Several things were shown with one sum, and so it is compared once all of them are here.
  if (lines.length > 1) Object.assign(wish, { usePoints: undefined, shownCash: undefined })
  return db.transaction(() => {
    const orders = lines.map((line) => placeOrder(db, memberId, line, wish, now))
    const sum = (part: 'points' | 'cash') => orders.reduce((total, order) => total + order[part], 0)
    if (lines.length > 1) checkPrice({ points: sum('points'), cash: sum('cash') }, wishes)
    const open = orders.filter(({ status }) => status === ORDER.unpaid)
    if (open.length) checkUnpaid(db, memberId, open, now)
    if (!wish.together || open.length < 2) return orders
    open.forEach(({ id }) => db.update('purchase', id, { batch_id: open[0]!.id }))
    return orders.map(({ id }) => ownOrder(db, id, memberId))
  })
}

function checkPrice(bill: Pick<Order, 'points' | 'cash'>, wish: OrderWish): void {
  if (!isAsShown(bill, wish)) refuse(REFUSED.priceChanged, '价格刚刚变了，看看新的价格再下单')
}

function placeOrder(
  db: Database,
  memberId: number,
  { productId, quantity, skuKey = '', skuName: choice = '', storeId = 0, deviceId = 0 }: OrderLine,
  wish: OrderWish,
  now: number,
): Order {
  if (!Number.isInteger(quantity) || quantity < 1) refuse(400, '数量至少为 1')
  const product = productById(db, productId)
  const sku = chosenSku(db, product, skuKey, choice)
  const level = levelOf(memberById(db, memberId).growth)
  const limit = limitOf(db, product, memberId, quantity)
  if (limit) refuse(50002, limit)
  if (wish.gift && !isGiftable(product)) refuse(50002, '该商品暂不支持赠送')
  const address = product.way === 'express' && !wish.gift ? receiverOf(db, memberId, wish) : {}
  if (storeId && !db.has('SELECT 1 FROM store WHERE id = :storeId AND brand_id = :brand', { storeId, brand: product.brand_id }))
    refuse(400, '这家门店没有这件商品')
  if (product.way === 'device_pickup' && !devices(db).some(({ id }) => id === deviceId)) refuse(50002, '请选择取货设备')

  if (wish.offer) takePiece(db, wish.offer, memberId, now)
  else takeStock(db, product, sku, quantity)
  countOwnPeople(db, { payer_id: memberId, product_id: product.id, brand_id: product.brand_id }, -quantity)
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
  if (!cash && !wish.atDevice) markPaid(db, id, now)
  else if (points)
    book(db, { memberId, amount: points, account: 'frozen', kind: 'exchange', title: product.name, source: `order:${id}:held` }, now)
  return ownOrder(db, id, memberId)
}

/** What a shop's own people buy there is no sale to show. */
function countOwnPeople(db: Database, { payer_id, product_id, brand_id }: Pick<Order, 'payer_id' | 'product_id' | 'brand_id'>, by: number) {
  if (worksFor(db, payer_id, brand_id)) db.run('UPDATE product SET sales = sales + :by WHERE id = :product_id', { by, product_id })
}

function receiverOf(db: Database, memberId: number, { addressId, receiver, offer }: OrderWish): object {
  if (!addressId && receiver) return receiver
  const address = addressId ? addressOf(db, memberId, addressId) : usualAddress(db, memberId)
  // In a rush the piece comes first, and where it goes when it is paid for.
  if (!address && offer?.kind === 'seckill') return {}
  return address ? addressRecord(address) : refuse(50005, '请先添加收货地址')
}

function releaseHeld(db: Database, { id, payer_id, points, name }: Order, now: number): void {
  if (points && isBooked(db, `order:${id}:held`))
    book(db, { memberId: payer_id, amount: -points, account: 'frozen', kind: 'exchange', title: name, source: `order:${id}:released` }, now)
}

function markPaid(db: Database, id: number, now: number): void {
  const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id })!
  releaseHeld(db, order, now)
  db.update('purchase', id, { status: ORDER.paid, code: codeFor(db, order), paid_at: now, changed_at: now })
  if (lacksAddress(order)) db.update('purchase', id, { address: receiverOf(db, order.member_id, {}) })
  noteOfferPaid(db, order, now)
  if (canBePacked(db, order)) tellOrder(db, order, now)
}

/** Not while a friend or a group is awaited. */
const canBePacked = (db: Database, { id, way, gift }: Order) => way === 'express' && gift !== GIFT.waiting && !isHeld(db, id)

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
    if (order.status !== ORDER.unpaid || !parcels.length) refuse(50002, '订单现在不能改地址')
    const address = receiverOf(db, memberId, { addressId })
    for (const { id: parcel } of parcels) db.update('purchase', parcel, { address })
  })
}

/** What is fetched or used somewhere is shown there by a code. */
const codeFor = (db: Database, { way }: Order) => (way === 'express' || way === 'digital' ? '' : newCode(db))

function newCode(db: Database): string {
  const code = Array.from({ length: 12 }, () => randomInt(10)).join('')
  return db.has('SELECT 1 FROM purchase WHERE code = :code', { code }) ? newCode(db) : code
}

/** Why a paid order can't be called off though nothing was sent yet; empty where it can. */
export function keptText(db: Database, { id, gift, status }: Order): string {
  if (status !== ORDER.paid) return ''
  if (gift === GIFT.waiting) return '礼物送出后不能取消，好友没有收下会自动退回'
  if (isHeld(db, id)) return '拼团还在进行，到时没有成团会自动退回'
  // The others pay the price of a whole group.
  return isForGroup(db, id) ? '拼团已经成功，收货后可以申请售后' : ''
}

/** Before it was sent or used. Eggs go back at once; paid money goes back the way it came. */
export function cancelOrder(db: Database, id: number, memberId: number, now: number): void {
  db.transaction(() => {
    const asked = ownOrder(db, id, memberId)
    const kept = keptText(db, asked)
    if (kept) refuse(50002, kept)
    if (asked.used_at || (asked.status !== ORDER.unpaid && asked.status !== ORDER.paid))
      refuse(50002, asked.status === ORDER.cancelled ? '订单已经取消' : '订单现在不能取消')
    for (const order of wholeOrder(db, asked)) {
      endOrder(db, { ...order, cash: order.cash - keepFee(db, order, now) }, now)
      if (order.payer_id !== memberId) tellGiver(db, order, `好友取消了「${order.name}」，你付的已退回。`, now)
    }
  })
}

/** For an account that closes: nobody is left to send it to, or to show its code. */
function endOpenOrders(db: Database, memberId: number, now: number): void {
  for (const order of db.all<Order>(
    `SELECT * FROM purchase WHERE member_id = :memberId AND status IN (${ORDER.unpaid}, ${ORDER.paid}) AND gift <> ${GIFT.waiting}`,
    { memberId },
  )) {
    endOrder(db, order, now)
    if (order.payer_id !== memberId) tellGiver(db, order, `好友没有收到「${order.name}」，你付的已退回。`, now)
  }
}

/** For a shop that closes: buyers have back what they paid. */
function endShopOrders(db: Database, brandId: number, now: number): void {
  const open = `SELECT * FROM purchase WHERE ${OF_SHOP} AND status IN (${ORDER.unpaid}, ${ORDER.paid})`
  for (const order of db.all<Order>(open, { brandId })) {
    endOrder(db, order, now)
    const content = order.status === ORDER.paid ? `「${order.name}」的店铺关了，付过的已退回。` : `「${order.name}」的店铺关了。`
    const message = { category: 'order', title: '订单已取消', content, bizType: 'order', bizId: order.id } as const
    for (const memberId of new Set([order.payer_id, order.member_id])) {
      // Whoever gave it away finds it among the gifts.
      const route =
        order.gift && memberId === order.payer_id ? '/pages/exchange/gift/list?tab=out' : `/pages/trade/order/detail?id=${order.id}`
      notify(db, memberId, { ...message, route }, now)
    }
  }
}

function tellGiver(db: Database, { id, payer_id }: Order, content: string, now: number): void {
  const route = '/pages/exchange/gift/list?tab=out'
  notify(db, payer_id, { category: 'order', title: '礼物已退回', content, route, bizType: 'order', bizId: id }, now)
}

/**
 * Gives back what the order has cost, to whoever paid it, and takes back what it brought. The provider and the book of gold
 * eggs refund an order once. `withGoods` is false where the member keeps them.
 */
export function endOrder(db: Database, order: Order, now: number, status: OrderStatus = ORDER.cancelled, withGoods = true): void {
  if (order.status === ORDER.unpaid) releaseHeld(db, order, now)
  else if (order.cash) payBack(db, order.payer_id, order.id, order.cash, now)
  if (order.points)
    book(
      db,
      {
        memberId: order.payer_id,
        amount: order.points,
        kind: 'refund',
        title: order.name,
        source: `order:${order.id}:refund`,
        returns: `order:${order.id}`,
        brandId: order.brand_id,
      },
      now,
    )
  if (withGoods) {
    if (!returnPiece(db, order, now)) returnStock(db, order.product_id, order.sku_key, order.quantity)
    countOwnPeople(db, order, order.quantity)
    returnToDevice(db, order.device_id, order.product_id, order.quantity)
  }
  returnCoupon(db, order.id)
  takeBackVerifyReward(db, order, now)
  takeBackReward(db, order, now)
  db.update('purchase', order.id, { status, changed_at: now })
}

/** For an order that was handed over already. */
export function refundOrder(db: Database, order: Order, withGoods: boolean, now: number): void {
  forgetHandOver(db, order, now)
  endOrder(db, order, now, ORDER.refunded, withGoods)
  if (order.payer_id !== order.member_id) tellGiver(db, order, `好友退回了「${order.name}」，你付的已退回。`, now)
}

/** As the courier reads it, however it was typed. */
export const parcelNo = (typed: string) =>
  typed
    .normalize('NFKC')
    .replace(/[^0-9a-z]/gi, '')
    .toUpperCase()

/**
 * Other goods for those that came back: a new parcel, or a new code where the first ones were fetched. A shop packs the parcel
 * like that of any paid order.
 */
export function replaceGoods(db: Database, order: Order, now: number): void {
  const parcel = {
    courier: '',
    tracking_no: '',
    last_tracking_no: `${order.last_tracking_no} ${parcelNo(order.tracking_no)}`,
    sent_note: '',
  }
  if (order.way === 'express' && !isSentByShop(db, order))
    return db.update('purchase', order.id, { status: ORDER.shipped, changed_at: now, sent_at: now, ...parcel })
  forgetHandOver(db, order, now)
  db.update('purchase', order.id, {
    status: ORDER.paid,
    code: codeFor(db, order),
    used_at: null,
    sent_at: null,
    changed_at: now,
    ...parcel,
  })
}

/** A paid gift becomes the friend's order, in another variant if the friend likes that better. */
export function claimGift(db: Database, id: number, friendId: number, receiver: Receiver, choice: string, now: number): void {
  db.transaction(() => {
    const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id AND gift <> 0', { id }) ?? refuse(REFUSED.orderMissing, '礼物不存在')
    if (order.payer_id === friendId) refuse(50002, '不能领取自己送出的礼物')
    if (order.gift === GIFT.claimed || order.status !== ORDER.paid || order.paid_at! + GIFT_LIFE <= now)
      refuse(50002, order.gift === GIFT.claimed ? '这份礼物已被收下' : order.status === ORDER.unpaid ? '好友还未完成支付' : '礼物已过期')
    const sku = { key: order.sku_key, name: order.sku_name }
    if (choice && choice !== order.sku_name) {
      returnStock(db, order.product_id, order.sku_key, order.quantity)
      const product = productById(db, order.product_id)
      const other = chosenSku(db, product, '', choice)
      takeStock(db, product, other, order.quantity)
      Object.assign(sku, other && { key: other.key, name: skuName(other) })
    }
    db.update('purchase', id, {
      member_id: friendId,
      gift: GIFT.claimed,
      address: receiver,
      sku_key: sku.key,
      sku_name: sku.name,
      changed_at: now,
    })
    tellOrder(db, order, now)
  })
}

const NOT_TO_RECEIVE: Partial<Record<OrderStatus, string>> = {
  [ORDER.completed]: '这笔订单已经确认收货',
  [ORDER.cancelled]: '订单已经取消',
  [ORDER.refunding]: '售后正在处理，结束后再确认收货',
  [ORDER.refunded]: '这笔订单已经退款',
}

export function confirmReceipt(db: Database, id: number, memberId: number, now: number): void {
  const { status } = ownOrder(db, id, memberId)
  if (status !== ORDER.shipped) refuse(50002, NOT_TO_RECEIVE[status] ?? '商家还没有发货')
  db.update('purchase', id, { status: ORDER.completed, changed_at: now })
}

/**
 * From here on it can't be cancelled. Only now does it count for tasks, growth and experience: they would stay when the order
 * goes, or lift whoever orders a hundred things for a minute.
 */
function handOver(db: Database, order: Order, status: OrderStatus, now: number): void {
  const { id, payer_id, product_id, brand_id, name } = order
  db.update('purchase', id, { status, changed_at: now, ...(status === ORDER.shipped && { sent_at: now }) })
  if (!bringsRewards(db, order) || isSample(productById(db, product_id)) || worksFor(db, payer_id, brand_id)) return
  recordAction(db, payer_id, 'exchange', `product:${product_id}`, now)
  grow(db, payer_id, 'exchange', name, now, `order:${id}`)
}

/** For an order that comes back. */
function forgetHandOver(db: Database, order: Order, now: number): void {
  const { id, payer_id, product_id, name } = order
  if (!bringsRewards(db, order)) return
  undoAction(db, payer_id, 'exchange', `product:${product_id}`, now)
  ungrow(db, `order:${id}`, `退货：${name}`, now)
}

/** At the counter or the machine, when the member gets what the code stands for. It is worth nothing from then on. */
export function useUpCode(db: Database, id: number, now: number): void {
  db.transaction(() => {
    const order =
      db.one<Order>("SELECT * FROM purchase WHERE id = :id AND code <> ''", { id }) ?? refuse(REFUSED.orderMissing, '订单不存在')
    if (order.used_at) refuse(50002, '这个码已经用过了')
    if (order.status !== ORDER.paid) refuse(50002, '这个码现在不能用')
    db.update('purchase', id, { used_at: now })
    handOver(db, order, ORDER.completed, now)
  })
}

/** The parcel is on its way, and whoever waits for it is told. */
export function sendParcel(
  db: Database,
  order: Order,
  parcel: Partial<Pick<Order, 'courier' | 'tracking_no' | 'sent_note'>>,
  now: number,
): void {
  db.transaction(() => {
    db.update('purchase', order.id, parcel)
    handOver(db, order, ORDER.shipped, now)
  })
  const content = `「${order.name}」正在路上。`
  const route = `/pages/trade/order/detail?id=${order.id}`
  notify(db, order.member_id, { category: 'order', title: '商家已发货', content, route, bizType: 'order', bizId: order.id }, now)
}

/** In SQL, for an order: the people of the shop send it themselves. */
const SENT_BY_SHOP = "source = 'merchant' AND brand_id IN (SELECT id FROM brand WHERE owner_id > 0)"
export const isSentByShop = (db: Database, { id }: Pick<Order, 'id'>) =>
  db.has(`SELECT 1 FROM purchase WHERE id = :id AND way = 'express' AND ${SENT_BY_SHOP}`, { id })

/** Ends what was not paid or claimed in time. Digital goods arrive at once, and parcels that nobody packs leave after two hours. */
function passTime(db: Database, now: number): void {
  for (const order of db.all<Order>('SELECT * FROM purchase WHERE status = :unpaid AND created_at <= :since', {
    unpaid: ORDER.unpaid,
    since: now - PAY_WITHIN,
  }))
    db.transaction(() => {
      endOrder(db, order, now)
      if (isSample(productById(db, order.product_id))) tellUnpaidSample(db, order, now)
    })
  for (const order of db.all<Order>('SELECT * FROM purchase WHERE status = :paid AND gift = :waiting AND paid_at <= :since', {
    paid: ORDER.paid,
    waiting: GIFT.waiting,
    since: now - GIFT_LIFE,
  })) {
    db.transaction(() => endOrder(db, order, now))
    tellGiver(db, order, `好友没有收下「${order.name}」，你付的已退回。`, now)
  }
  const due = (way: Product['way'], since: number, condition = '1') =>
    db.all<Order>(
      `SELECT * FROM purchase WHERE status = :paid AND way = :way AND gift <> 1 AND changed_at <= :since AND NOT ${IS_HELD} AND ${condition}`,
      {
        paid: ORDER.paid,
        way,
        since,
      },
    )
  clearDevices(db, now)
  due('digital', now - 60_000).forEach((order) => db.transaction(() => handOver(db, order, ORDER.completed, now)))
  due('express', now - 2 * 3600_000, `NOT (${SENT_BY_SHOP})`).forEach((order) => sendParcel(db, order, {}, now))
}

function tellUnpaidSample(db: Database, { id, member_id, name }: Order, now: number): void {
  const content = `「${name}」15 分钟没有付款，留给别人了。想要时可以再领。`
  const route = `/pages/trial/device/pickup?id=${id}`
  notify(db, member_id, { category: 'order', title: '试用装没有付款', content, route, bizType: 'order', bizId: id }, now)
}

function clearDevices(db: Database, now: number): void {
  const left = db.all<Order>("SELECT * FROM purchase WHERE status = :paid AND way = 'device_pickup' AND changed_at <= :since ORDER BY id", {
    paid: ORDER.paid,
    since: now - DEVICE_PATIENCE,
  })
  for (const order of left) {
    db.transaction(() => endOrder(db, order, now))
    // One message for all that was ordered at once.
    const others = left.filter(({ id, batch_id }) => id !== order.id && batch_id && batch_id === order.batch_id)
    if (others.some(({ id }) => id < order.id)) continue
    const name = nameOf([order, ...others])
    const isPaid = [order, ...others].some(({ points, cash }) => points || cash)
    const content = isPaid ? `「${name}」24 小时没有取走，付过的已退回。` : `「${name}」24 小时没有取走，留给别人了。`
    const route = isSample(productById(db, order.product_id))
      ? `/pages/trial/device/pickup?id=${order.id}`
      : `/pages/trade/popup-store/pickup?orderId=${order.id}`
    notify(db, order.member_id, { category: 'order', title: '商品没有取走', content, route, bizType: 'order', bizId: order.id }, now)
  }
}

export const orderPayable: Payable = {
  due: (db: Database, orderId: number, memberId: number, now: number) => {
    const order = ownOrder(db, orderId, memberId)
    if (order.status !== ORDER.unpaid)
      refuse(order.status === ORDER.cancelled ? 50007 : 50002, order.status === ORDER.cancelled ? '订单已取消' : '订单已经支付')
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

const TABLES = `
  CREATE TABLE purchase (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, payer_id INTEGER NOT NULL, product_id INTEGER NOT NULL, source TEXT NOT NULL, brand_id INTEGER NOT NULL,
    name TEXT NOT NULL, image TEXT NOT NULL, sku_key TEXT NOT NULL, sku_name TEXT NOT NULL, quantity INTEGER NOT NULL, points INTEGER NOT NULL, cash INTEGER NOT NULL,
    shipping INTEGER NOT NULL DEFAULT 0, discount INTEGER NOT NULL DEFAULT 0, way TEXT NOT NULL, store_id INTEGER NOT NULL DEFAULT 0, device_id INTEGER NOT NULL DEFAULT 0, address TEXT NOT NULL,
    remark TEXT NOT NULL DEFAULT '', batch_id INTEGER NOT NULL DEFAULT 0, gift INTEGER NOT NULL DEFAULT 0, status INTEGER NOT NULL, code TEXT NOT NULL DEFAULT '', used_at INTEGER, created_at INTEGER NOT NULL, paid_at INTEGER, changed_at INTEGER NOT NULL, sent_at INTEGER,
    courier TEXT NOT NULL DEFAULT '', tracking_no TEXT NOT NULL DEFAULT '', last_tracking_no TEXT NOT NULL DEFAULT '', sent_note TEXT NOT NULL DEFAULT '');
  CREATE INDEX purchase_member ON purchase (member_id, status);
  CREATE INDEX purchase_status ON purchase (status, changed_at);
`

export default defineFamily({
  deeds: { orders: 'payer_id AS member_id, paid_at AS at FROM purchase WHERE paid_at IS NOT NULL' },
  noticeKinds: [{ category: 'order', type: 'order', name: '订单进度', note: '发货、取货、套餐和礼物', place: 10 }],
  tables: TABLES,
  personal: { purchase: { address: {}, remark: '' } },
  onLeave: endOpenOrders,
  onShopClosed: endShopOrders,
  openingEggs: orderBookings,
  firstData: (now) => ({
    purchase: [...SAMPLE_ORDERS, ...SAMPLE_SHOP_ORDERS].map(([id, payer_id, product_id, quantity, status, hours, friend]) => {
      const { key, name, brand, way, specs, ...price } = SAMPLE_PRODUCTS.find((product) => product.id === product_id)!
      const at = now - hours * 3600_000
      const member_id = friend || payer_id
      const code = way === 'express' || way === 'digital' ? '' : String(530000000000 + id * 7919)
      const isAtDevice = way === 'device_pickup'
      const isShop = isBrandShop(product_id)
      return {
        id,
        order_no: `${dayText(at).replaceAll('-', '')}${String(id).padStart(9, '0')}`,
        member_id,
        payer_id,
        product_id,
        source: isShop ? 'merchant' : 'integral',
        brand_id: brand,
        name,
        image: productImage(key),
        sku_key: Object.keys(specs).length ? `${product_id}-1` : '',
        sku_name: Object.values(specs)
          .map(([first]) => first)
          .join(' / '),
        quantity,
        // In the shops they paid with money alone.
        points: isShop ? 0 : price.points * quantity,
        cash: isShop ? (fen(price.cash) + price.points * FEN_PER_EGG) * quantity : 0,
        way,
        store_id: code && !isAtDevice ? SAMPLE_STORES.find((store) => store.brand_id === brand)!.id : 0,
        device_id: isAtDevice ? 2 : 0,
        address: way === 'express' && friend !== 0 ? addressRecord({ id: member_id, ...sampleAddress(member_id), is_default: 1 }) : {},
        gift: friend === undefined ? GIFT.none : friend ? GIFT.claimed : GIFT.waiting,
        status,
        code,
        used_at: code && status === ORDER.completed ? at + DAY : null,
        created_at: at,
        paid_at: at,
        changed_at: at,
        sent_at: way === 'express' && status > ORDER.paid && status !== ORDER.cancelled ? at : null,
      }
    }),
  }),
  passTime,
})
