/** Orders of the mall and of the brands' shops. Eggs are set aside while money is open, and spent when it has come. */
import { randomInt } from 'node:crypto'
import { defineFamily, refuse, type Database } from '../family'
import { sampleAddress } from '../samples/members'
import { SAMPLE_ORDERS } from '../samples/orders'
import { productImage, SAMPLE_PRODUCTS } from '../samples/products'
import { DAY, dayText } from '../time'
import { recordAction } from './actions'
import { addressOf, addressRecord, usualAddress } from './addresses'
import { grow } from './growth'
import { book } from './ledger'
import { levelOf } from './levels'
import { memberById } from './members'
import { notify } from './notifications'
import { definePayable } from './payments'
import { chosenSku, hasTag, priceFor, productById, returnStock, skuName, takeStock, type Product } from './products'

/**
 * These numbers are stored in purchase.status and bound into the queries below, so giving a name
 * another number would change the meaning of rows already written.
 */
export const ORDER = { unpaid: 0, paid: 1, shipped: 2, completed: 3, cancelled: 4, refunding: 5, refunded: 6 } as const
export type OrderStatus = typeof ORDER[keyof typeof ORDER]

/**
 * A row of purchase. Name, image, sku name, points and cash are copied when the order is placed,
 * so a later change of the product leaves the order as it was.
 */
export interface Order {
  id: number
  order_no: string
  member_id: number
  product_id: number
  source: 'integral' | 'merchant'
  brand_id: number
  name: string
  image: string
  sku_key: string
  sku_name: string
  quantity: number
  /** For all pieces together; money in fen. */
  points: number
  cash: number
  /**
   * Decides whether an address is needed, whether a code is drawn at payment, and which rule of
   * passTime moves the order on.
   */
  way: Product['way']
  store_id: number
  address: string
  status: OrderStatus
  /** Shown at the counter; exists once the order is paid. */
  code: string
  /**
   * Once this is set, cancelOrder refuses even though the status may still be paid.
   */
  used_at: number | null
  created_at: number
  paid_at: number | null
  changed_at: number
}

export interface OrderLine {
  productId: number
  quantity: number
  skuKey?: string
  skuName?: string
  /** Where it will be fetched or used. */
  storeId?: number
}

/**
 * In milliseconds. passTime compares with <=, so an order that is exactly 15 minutes old already
 * ends.
 */
export const UNPAID_LIFE = 15 * 60_000

/**
 * The member is part of the condition, so somebody else's order is refused with the same 50001 as
 * one that does not exist.
 */
export const ownOrder = (db: Database, id: number, memberId: number): Order =>
  db.one<Order>('SELECT * FROM purchase WHERE id = :id AND member_id = :memberId', { id, memberId }) ?? refuse(50001, '订单不存在')

/** One order for each line, all of them or none. */
export function placeOrders(db: Database, memberId: number, lines: OrderLine[], addressId: number | undefined, now: number): Order[] {
  // The lines run one after another and see what those before them wrote. Two lines with "newbie"
  // products therefore fail together: the second finds the first one's order, refuses, and the
  // transaction takes back stock and bookings of both.
  return db.transaction(() => lines.map((line) => placeOrder(db, memberId, line, addressId, now)))
}

/**
 * Needs the transaction of placeOrders around it, because it writes stock, order and ledger in
 * separate steps and a later one may still fail. Checks come first, writes from takeStock on.
 */
function placeOrder(db: Database, memberId: number, { productId, quantity, skuKey = '', skuName: choice = '', storeId = 0 }: OrderLine, addressId: number | undefined, now: number): Order {
  // A negative quantity would turn the price around and book eggs to the member instead of taking
  // them. Number.isInteger also turns away 1.5, NaN and numbers sent as text.
  if (!Number.isInteger(quantity) || quantity < 1)
    refuse(400, '数量至少为 1')
  const product = productById(db, productId)
  const sku = chosenSku(db, product, skuKey, choice)
  const { growth, vip_level } = memberById(db, memberId)
  const level = levelOf(growth)
  // Either one is enough: the privilege that comes with the level, or a vip_level other than 0.
  if (hasTag(product, 'member') && !level.privileges.exclusive_product && !vip_level)
    refuse(50002, '白银会员或 VIP 才能兑换')
  // Any order that is not cancelled counts, even an unpaid one. Who let the first order lapse may
  // try again.
  if (hasTag(product, 'newbie') && db.one('SELECT 1 FROM purchase WHERE member_id = :memberId AND status <> :cancelled', { memberId, cancelled: ORDER.cancelled }))
    refuse(50002, '新人专享，只限第一次兑换')
  // For ways other than express, a given addressId is ignored. For express, a missing or zero
  // addressId falls back to the usual address, which may not exist either.
  const address = product.way !== 'express' ? undefined : addressId ? addressOf(db, memberId, addressId) : usualAddress(db, memberId)
  if (product.way === 'express' && !address)
    refuse(50005, '请先添加收货地址')
  // A storeId of 0 means that none was chosen and skips the check. Otherwise the store must belong
  // to the brand of the product.
  if (storeId && !db.one('SELECT 1 FROM store WHERE id = :storeId AND brand_id = :brand', { storeId, brand: product.brand_id }))
    refuse(400, '这家门店没有这件商品')

  // Stock is taken while the order is still unpaid; endOrder gives it back if the order is
  // cancelled or runs out of time.
  takeStock(db, product, sku, quantity)
  const price = priceFor(product, level)
  // The row holds totals, not prices per piece: 3 pieces at 200 eggs and 990 fen are stored as 600
  // and 2970.
  const [points, cash] = [price.points * quantity, price.cash * quantity]
  // The row comes before the bookings because their source carries its id. The order number is the
  // day without dashes and nine random digits, so a draw of 42 ends in 000000042; the column is
  // UNIQUE, so a repeated number fails the whole batch.
  const id = db.insert('purchase', {
    order_no: `${dayText(now).replaceAll('-', '')}${randomInt(1e9).toString().padStart(9, '0')}`,
    member_id: memberId,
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
    way: product.way,
    store_id: storeId,
    address: address ? addressRecord(address) : {},
    status: ORDER.unpaid,
    created_at: now,
    changed_at: now,
  })
  // The eggs leave the member's account now, also when money is still open, so they cannot be
  // spent twice meanwhile.
  if (points)
    book(db, { memberId, amount: -points, kind: 'exchange', title: product.name, source: `order:${id}` }, now)
  // Without cash nothing is left to wait for, and the order is paid at once. With both, the same
  // eggs are booked to the frozen account: for 600 eggs, -600 here and +600 there, until
  // releaseHeld takes the 600 out again.
  if (!cash)
    markPaid(db, id, now)
  else if (points)
    book(db, { memberId, amount: points, account: 'frozen', kind: 'exchange', title: product.name, source: `order:${id}:held` }, now)
  // Read again, since markPaid may have changed status, code and paid_at after the insert.
  return ownOrder(db, id, memberId)
}

/**
 * Undoes the frozen booking of placeOrder and must test the same condition, points and cash
 * together. It belongs to the moment an order stops being unpaid, whether by payment or by its
 * end.
 */
function releaseHeld(db: Database, { id, member_id, points, cash, name }: Order, now: number): void {
  if (points && cash)
    book(db, { memberId: member_id, amount: -points, account: 'frozen', kind: 'exchange', title: name, source: `order:${id}:released` }, now)
}

/**
 * Reached from placeOrder for orders without cash, and through payable for the others. It does not
 * look at the status, so the caller must know that the order is still unpaid.
 */
function markPaid(db: Database, id: number, now: number): void {
  const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id })!
  releaseHeld(db, order, now)
  // Only what is used or fetched in a store gets a code; the others keep an empty one.
  const code = order.way === 'store_consume' || order.way === 'store_pickup' ? newCode(db) : ''
  db.update('purchase', id, { status: ORDER.paid, code, paid_at: now, changed_at: now })
  recordAction(db, order.member_id, 'exchange', `product:${order.product_id}`, now)
  grow(db, order.member_id, 20, `兑换：${order.name}`, now)
}

/**
 * Twelve digits drawn one by one and kept as text, so leading zeros survive. The column has no
 * UNIQUE constraint, which is why a code already in use is looked up and drawn again.
 */
function newCode(db: Database): string {
  const code = Array.from({ length: 12 }, () => randomInt(10)).join('')
  return db.one('SELECT 1 FROM purchase WHERE code = :code', { code }) ? newCode(db) : code
}

/** Before it was sent or used. Eggs go back at once; paid money goes back the way it came. */
export function cancelOrder(db: Database, id: number, memberId: number, now: number): void {
  db.transaction(() => {
    const order = ownOrder(db, id, memberId)
    // && binds tighter than ||, so this reads: already used, or neither unpaid nor paid.
    if (order.used_at || order.status !== ORDER.unpaid && order.status !== ORDER.paid)
      refuse(50002, order.status === ORDER.cancelled ? '订单已经取消' : '订单现在不能取消')
    endOrder(db, order, now)
  })
}

/**
 * Shared by cancelOrder and passTime; both call it inside a transaction. An unpaid order of 600
 * eggs with cash gets -600 on the frozen account and +600 on the member's own. For a paid one
 * markPaid has emptied the frozen part already, so only the refund is booked.
 */
function endOrder(db: Database, order: Order, now: number): void {
  if (order.status === ORDER.unpaid)
    releaseHeld(db, order, now)
  if (order.points)
    book(db, { memberId: order.member_id, amount: order.points, kind: 'refund', title: order.name, source: `order:${order.id}:refund` }, now)
  returnStock(db, order.product_id, order.sku_key, order.quantity)
  db.update('purchase', order.id, { status: ORDER.cancelled, changed_at: now })
}

export function confirmReceipt(db: Database, id: number, memberId: number, now: number): void {
  if (ownOrder(db, id, memberId).status !== ORDER.shipped)
    refuse(50002, '商家还没有发货')
  db.update('purchase', id, { status: ORDER.completed, changed_at: now })
}

/** Ends what was not paid in time. Parcels leave after two hours, digital goods arrive at once. */
function passTime(db: Database, now: number): void {
  // Each order ends in its own transaction, so those already ended stay ended if a later one
  // fails.
  for (const order of db.all<Order>('SELECT * FROM purchase WHERE status = :unpaid AND created_at <= :since', { unpaid: ORDER.unpaid, since: now - UNPAID_LIFE }))
    db.transaction(() => endOrder(db, order, now))
  // Counted from payment, not from the order: digital goods are complete one minute after paid_at.
  db.run('UPDATE purchase SET status = :completed, changed_at = :now WHERE status = :paid AND way = \'digital\' AND paid_at <= :since', { completed: ORDER.completed, paid: ORDER.paid, now, since: now - 60_000 })
  // Walked row by row rather than in one UPDATE, because each member gets a notification with the
  // name and id of the order.
  for (const { id, member_id, name } of db.all<Order>('SELECT * FROM purchase WHERE status = :paid AND way = \'express\' AND paid_at <= :since', { paid: ORDER.paid, since: now - 2 * 3600_000 })) {
    db.update('purchase', id, { status: ORDER.shipped, changed_at: now })
    notify(db, member_id, { category: 'order', title: '商家已发货', content: `「${name}」正在路上。`, route: '/pages/exchange/exchange-records', bizType: 'order', bizId: id }, now)
  }
}

/**
 * What the payments need to know of an order: due gives the open amount in fen or refuses, paid
 * settles it. Orders from both sources lie in one table, so the same object serves both kinds.
 */
const payable = {
  due: (db: Database, orderId: number, memberId: number) => {
    const { status, cash } = ownOrder(db, orderId, memberId)
    return status === ORDER.unpaid ? cash : refuse(status === ORDER.cancelled ? 50007 : 50002, status === ORDER.cancelled ? '订单已取消' : '订单已经支付')
  },
  paid: markPaid,
}
definePayable('exchange', payable)
definePayable('merchant', payable)

export default defineFamily({
  tables: `
    CREATE TABLE purchase (
      id INTEGER PRIMARY KEY AUTOINCREMENT, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, product_id INTEGER NOT NULL, source TEXT NOT NULL, brand_id INTEGER NOT NULL,
      name TEXT NOT NULL, image TEXT NOT NULL, sku_key TEXT NOT NULL, sku_name TEXT NOT NULL, quantity INTEGER NOT NULL, points INTEGER NOT NULL, cash INTEGER NOT NULL,
      way TEXT NOT NULL, store_id INTEGER NOT NULL DEFAULT 0, address TEXT NOT NULL, status INTEGER NOT NULL, code TEXT NOT NULL DEFAULT '', used_at INTEGER, created_at INTEGER NOT NULL, paid_at INTEGER, changed_at INTEGER NOT NULL);
    CREATE INDEX purchase_member ON purchase (member_id, status);
  `,
  // Sample orders are dated back by their hours from now. They write no ledger entries here, only
  // the rows.
  firstData: (now) => ({
    purchase: SAMPLE_ORDERS.map(([id, member_id, product_id, quantity, status, hours]) => {
      const { key, name, brand, points, way, specs } = SAMPLE_PRODUCTS.find((product) => product.id === product_id)!
      const at = now - hours * 3600_000
      // Computed from the id instead of drawn, so it is the same at every start: id 3 gives
      // 530000023757.
      const code = way === 'store_consume' || way === 'store_pickup' ? String(530000000000 + id * 7919) : ''
      return {
        id,
        order_no: `${dayText(at).replaceAll('-', '')}${String(id).padStart(9, '0')}`,
        member_id,
        product_id,
        source: 'integral',
        brand_id: brand,
        name,
        image: productImage(key),
        sku_key: Object.keys(specs).length ? `${product_id}-1` : '',
        sku_name: Object.values(specs).map(([first]) => first).join(' / '),
        quantity,
        points: points * quantity,
        cash: 0,
        way,
        address: way === 'express' ? addressRecord({ id: member_id, ...sampleAddress(member_id), is_default: 1 }) : {},
        status,
        code,
        used_at: code && status === ORDER.completed ? at + DAY : null,
        created_at: at,
        paid_at: at,
        changed_at: at,
      }
    }),
  }),
  passTime,
})
