/** Orders at a machine. Several goods are one order with one payment, and each has a code of its own. */
import type { DeviceOrder, DevicePickup } from '@/api/modules/popup-store'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { refuse, type Database } from '../family'
import { yuan } from '@/utils/money'
import { timeText } from '../time'
import { deviceById, DEVICE_PATIENCE } from '../products/devices'
import type { PaymentMode } from '../orders/order-price'
import { isOver, orderStatusText } from '../orders/order-record'
import { ownOrder, type Order } from '../orders/order'
import { orderPayable, placeOrders, type OrderWish } from '../orders/placing'
import { useUpCode } from '../orders/handing-over'
import { definePayable, type Payable } from '../eggs/payments'
import { reviewFields } from '../products/product-reviews'
import { orderNoOf } from '../orders/whole-orders'

/** Where the whole order stands: at the first of these that one of its goods is at. */
const WORDS: [status: OrderStatus, word?: string][] = [
  [ORDER.unpaid, 'unpaid'],
  [ORDER.paid, 'pending_pickup'],
  [ORDER.refunding],
  [ORDER.completed, 'completed'],
  [ORDER.refunded, 'refunded'],
  [ORDER.cancelled, 'cancelled'],
]

/** Also one that was placed in the mall, to be fetched at a machine. */
export function ownDeviceOrder(db: Database, id: number, memberId: number): Order {
  const order = ownOrder(db, id, memberId)
  return order.way === 'device_pickup' ? order : refuse(REFUSED.orderMissing, '订单不存在')
}

/** All that was ordered with it. */
const orderedWith = (db: Database, order: Order): Order[] =>
  order.batch_id ? db.all<Order>('SELECT * FROM purchase WHERE batch_id = :batch_id ORDER BY id', { batch_id: order.batch_id }) : [order]

/** What the order stands for: without what was called off or sent back since, unless nothing else is left. */
function linesOf(db: Database, order: Order): Order[] {
  const lines = orderedWith(db, order)
  const keptLines = lines.filter((line) => !isOver(line))
  return keptLines.length ? keptLines : lines
}
const isIn = (db: Database, deviceId: number, productId: number) =>
  db.has('SELECT 1 FROM device_stock WHERE device_id = :deviceId AND product_id = :productId', { deviceId, productId })

interface Line {
  productId: number
  quantity: number
}

export function placeAtDevice(db: Database, memberId: number, deviceId: number, lines: Line[], mode: PaymentMode, now: number): number {
  const pieces = new Map<number, number>()
  deviceById(db, deviceId)
  for (const { productId, quantity } of lines) {
    if (!isIn(db, deviceId, productId)) refuse(REFUSED.productGone, '这台自助机里没有这件商品')
    pieces.set(productId, (pieces.get(productId) ?? 0) + quantity)
  }
  const goods = [...pieces].map(([productId, quantity]) => ({ productId, quantity, deviceId }))
  return placeOrders(db, memberId, goods, { mode, together: true, atDevice: true }, now)[0]!.id
}

type Shown = Pick<OrderWish, 'usePoints' | 'shownCash'>

/** One thing, at the price that was shown. Where no money is due, its code is there at once. */
export function placeSample(db: Database, memberId: number, deviceId: number, line: Line, now: number, shown: Shown = {}): Order {
  deviceById(db, deviceId)
  if (!isIn(db, deviceId, line.productId)) refuse(REFUSED.productGone, '这台自助机里没有这件商品')
  return placeOrders(db, memberId, [{ ...line, deviceId }], shown, now)[0]!
}

/** The member's yes to an order that eggs alone pay for. Whatever a phone says, money comes from the provider. */
export function confirmFree(db: Database, orderNo: string, memberId: number, now: number): void {
  db.transaction(() => {
    const found = db.one<Order>('SELECT * FROM purchase WHERE order_no = :orderNo AND member_id = :memberId', { orderNo, memberId })
    const order = ownDeviceOrder(db, found?.id ?? 0, memberId)
    if (order.status === ORDER.paid || order.status === ORDER.completed) return
    if (orderPayable.due(db, order.id, memberId, now)) refuse(REFUSED.paymentMissing, '这笔订单还要付现金')
    orderPayable.paid(db, order.id, now)
  })
}

/** The code is good for as long as the machine keeps what it stands for. */
function handOut(db: Database, order: Order, now: number): void {
  if (order.status === ORDER.paid && order.changed_at + DEVICE_PATIENCE <= now) refuse(REFUSED.notNow, '取货时间过了')
  useUpCode(db, order.id, now)
}

/** The member says that it has been taken, where the machine did not hear of the code. */
export const confirmTaken = (db: Database, id: number, memberId: number, now: number) =>
  db.transaction(() => {
    const order = ownDeviceOrder(db, id, memberId)
    if (order.status === ORDER.unpaid) refuse(REFUSED.notNow, '付款后才能取货')
    handOut(db, order, now)
  })

/** The machine's own call: it opens once for each code, and hands out what is named here. */
export function takeAtDevice(db: Database, code: string, now: number) {
  return db.transaction(() => {
    const order =
      db.one<Order>("SELECT * FROM purchase WHERE code = :code AND way = 'device_pickup'", { code }) ??
      refuse(COUPON_REFUSED.missing, '没有找到这个取货码')
    handOut(db, order, now)
    return { order_id: order.id, device_id: order.device_id, product_id: order.product_id, name: order.name, quantity: order.quantity }
  })
}

export function deviceOrderRecord(db: Database, order: Order): DeviceOrder & { status: string; pay_status: number } {
  const [lines, ordered] = [linesOf(db, order), orderedWith(db, order)]
  const [first] = lines as [Order]
  const [status, word] = WORDS.find(([at]) => lines.some((line) => line.status === at))!
  const sum = (part: 'quantity' | 'points' | 'cash') => lines.reduce((total, line) => total + line[part], 0)
  const waiting = lines.filter((line) => line.status === ORDER.paid)
  const device = deviceById(db, order.device_id)
  return {
    id: order.id,
    order_no: orderNoOf(db, order),
    status:
      word ??
      orderStatusText(
        db,
        lines.find((line) => line.status === status)!,
      ),
    pay_status: first.paid_at ? 2 : 0,
    is_returned: isOver(first) ? 1 : 0,
    product_name: lines.length > 1 ? `${first.name} 等 ${lines.length} 种` : first.name,
    product_image: first.image,
    quantity: sum('quantity'),
    integral_amount: sum('points'),
    cash_amount: yuan(sum('cash')),
    ...(ordered.length > 1 && {
      items: ordered.map((line) => ({
        name: line.name,
        image: line.image,
        quantity: line.quantity,
        integral_amount: line.points,
        cash_amount: yuan(line.cash),
        is_taken: line.used_at ? (1 as const) : (0 as const),
        is_returned: isOver(line) ? (1 as const) : (0 as const),
        is_refunding: line.status === ORDER.refunding ? (1 as const) : (0 as const),
      })),
      pickup_codes: waiting.map(({ name, quantity, code }) => ({ name, quantity, pickup_code: code })),
    }),
    pickup_expire_time: waiting[0] ? timeText(waiting[0].changed_at + DEVICE_PATIENCE) : '',
    device_name: device.name,
    device_address: device.address,
    store_id: db.value<number>('SELECT id FROM popup_store WHERE id = :id', { id: device.id }) ?? 0,
    review_order_id: lines.find((line) => reviewFields(db, line).can_review)?.id ?? 0,
    created_at: timeText(order.created_at),
  }
}

export function devicePickup(db: Database, order: Order): DevicePickup {
  const record = deviceOrderRecord(db, order)
  return {
    order: record,
    pickup_code: linesOf(db, order).find(({ status }) => status === ORDER.paid)?.code ?? '',
    pay_status: record.pay_status,
    status: record.status,
  }
}

const payable: Payable = {
  ...orderPayable,
  due: (db, orderId, memberId, now) => orderPayable.due(db, ownDeviceOrder(db, orderId, memberId).id, memberId, now),
}
definePayable('device_popup', payable)
definePayable('device', payable)
