/** Orders at a machine. Several goods are one order with one payment, and each has a code of its own. */
import type { DeviceTrialOrderRecord } from '@/api/modules/device'
import type { DeviceOrder, DevicePickup } from '@/api/modules/popup-store'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { refuse, type Database } from '../family'
import { PAY_WITHIN, yuan } from '@/utils/money'
import { SAMPLES_CATEGORY } from '../samples/products'
import { timeText } from '../time'
import { brandById } from '../brands/brands'
import { deviceById, DEVICE_PATIENCE } from '../products/devices'
import type { PaymentMode } from '../orders/order-price'
import { isOver, orderStatusText } from '../orders/order-record'
import { ownOrder, type Order } from '../orders/order'
import { orderPayable, placeOrders, type OrderWish } from '../orders/placing'
import { useUpCode } from '../orders/handing-over'
import { definePayable, type Payable } from '../eggs/payments'
import { limitOf } from '../products/product-limits'
import { reviewFields } from '../products/product-reviews'
import { productById } from '../products/products'
import { defineTrialList, reportFields } from '../trials/trial-applications'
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
  const kept = lines.filter((line) => !isOver(line))
  return kept.length ? kept : lines
}

const hasLeft = (db: Database, deviceId: number, productId: number) =>
  db.has('SELECT 1 FROM device_stock WHERE device_id = :deviceId AND product_id = :productId AND stock > 0', { deviceId, productId })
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
    if (orderPayable.due(db, order.id, memberId, now)) refuse(50006, '这笔订单还要付现金')
    orderPayable.paid(db, order.id, now)
  })
}

/** The code is good for as long as the machine keeps what it stands for. */
function handOut(db: Database, order: Order, now: number): void {
  if (order.status === ORDER.paid && order.changed_at + DEVICE_PATIENCE <= now) refuse(50002, '取货时间过了')
  useUpCode(db, order.id, now)
}

/** The member says that it has been taken, where the machine did not hear of the code. */
export const confirmTaken = (db: Database, id: number, memberId: number, now: number) =>
  db.transaction(() => {
    const order = ownDeviceOrder(db, id, memberId)
    if (order.status === ORDER.unpaid) refuse(50002, '付款后才能取货')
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
    status: word ?? orderStatusText({ ...order, status }),
    pay_status: first.paid_at ? 2 : 0,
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

/** 0 waits, 1 was fetched, 2 waited too long, 3 was cancelled. */
function claimStatus({ status, paid_at, changed_at }: Order): 0 | 1 | 2 | 3 {
  if (status === ORDER.unpaid || status === ORDER.paid) return 0
  if (status !== ORDER.cancelled) return 1
  return paid_at && changed_at >= paid_at + DEVICE_PATIENCE ? 2 : 3
}

const payUntil = ({ status, created_at }: Order) => (status === ORDER.unpaid ? timeText(created_at + PAY_WITHIN) : '')
const reportOf = (db: Database, orderId: number) =>
  db.value<number>('SELECT id FROM trial_report WHERE order_id = :orderId', { orderId }) ?? 0

/** Whether the machine gives this member the same once more. */
function canTakeAgain(db: Database, { device_id, product_id, member_id }: Order): boolean {
  const product = productById(db, product_id)
  return !!product.on_shelf && hasLeft(db, device_id, product_id) && !limitOf(db, product, member_id)
}

/** The same sample, taken again since. */
const newerOf = (db: Database, { id, member_id, product_id }: Order) =>
  db.value<number>(
    `SELECT id FROM purchase WHERE member_id = :member_id AND product_id = :product_id AND id > :id AND status <> ${ORDER.cancelled} ORDER BY id DESC`,
    { id, member_id, product_id },
  ) ?? 0

export function sampleOrderRecord(db: Database, order: Order): DeviceTrialOrderRecord {
  const device = deviceById(db, order.device_id)
  const status = claimStatus(order)
  return {
    id: order.id,
    out_trade_no: order.order_no,
    pay_status: order.paid_at ? 2 : 0,
    money: yuan(order.cash),
    integral: order.points,
    claim_status: status,
    pick_up_code: order.status === ORDER.paid ? order.code : '',
    pay_until: payUntil(order),
    pickup_expired_at: order.paid_at ? timeText(order.paid_at + DEVICE_PATIENCE) : '',
    create_time: timeText(order.created_at),
    product_title: order.name,
    product_image: order.image,
    good_id: order.product_id,
    device_id: order.device_id,
    device_info: { device_name: device.name, device_addr: device.address },
    report_id: reportOf(db, order.id),
    ...(order.status === ORDER.cancelled && { can_take_again: Number(canTakeAgain(db, order)), newer_id: newerOf(db, order) }),
  }
}

export const isReported = (db: Database, orderId: number) => !!reportOf(db, orderId)

/** How the list of all that a member tries counts: 0 unpaid, 1 to be fetched, 2 ended, 3 fetched, 4 told of. */
const TRIED = { [ORDER.unpaid]: 0, [ORDER.paid]: 1, [ORDER.cancelled]: 2 }
const TRIED_TEXT = ['待付款', '待取货', '已结束', '已取走', '已写报告']
const IS_SAMPLE = `product_id IN (SELECT id FROM product WHERE category_id = ${SAMPLES_CATEGORY})`

defineTrialList('device', {
  rows: `SELECT id, CASE status ${Object.entries(TRIED)
    .map(([status, tried]) => `WHEN ${status} THEN ${tried}`)
    .join(
      ' ',
    )} ELSE 3 + (id IN (SELECT order_id FROM trial_report)) END AS status, created_at FROM purchase WHERE member_id = :memberId AND ${IS_SAMPLE}`,
  record: (db, id, memberId) => {
    const order = ownDeviceOrder(db, id, memberId)
    const status = (TRIED as Partial<Record<OrderStatus, number>>)[order.status] ?? 3 + Number(isReported(db, id))
    return {
      id: order.id,
      application_no: order.order_no,
      order_no: order.order_no,
      status,
      status_text: TRIED_TEXT[status]!,
      ...(order.status === ORDER.cancelled && {
        progress: order.paid_at ? (claimStatus(order) === 2 ? 'expired' : 'cancelled') : 'ended',
        can_apply: Number(canTakeAgain(db, order)),
      }),
      type: 'device',
      product: { name: order.name, image: order.image },
      brand_name: order.brand_id ? brandById(db, order.brand_id).name : '',
      good_id: order.product_id,
      cash_price: yuan(order.cash),
      integral_price: order.points,
      amount: yuan(order.cash),
      integral: order.points,
      device_id: order.device_id,
      pay_until: payUntil(order),
      ...reportFields(db, reportOf(db, order.id)),
      created_at: timeText(order.created_at),
    }
  },
})

/** All samples that this member has ordered, the newest first. */
export const sampleOrders = (db: Database, memberId: number) =>
  db.all<Order>(`SELECT * FROM purchase WHERE member_id = :memberId AND ${IS_SAMPLE} ORDER BY id DESC`, { memberId })

/** Who may tell what the sample was like. */
export const fetchedSample = (db: Database, memberId: number, productId: number) =>
  sampleOrders(db, memberId).find((order) => order.product_id === productId && claimStatus(order) === 1)

const payable: Payable = {
  ...orderPayable,
  due: (db, orderId, memberId, now) => orderPayable.due(db, ownDeviceOrder(db, orderId, memberId).id, memberId, now),
}
definePayable('device_popup', payable)
definePayable('device', payable)
