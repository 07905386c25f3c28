/** What a shop has to send, and sending it: once, and only what is paid and still wanted. */
import { REFUSED } from '@/api/codes'
import type { DeliverOrder } from '@/api/modules/merchant'
import { ORDER } from '@/api/codes/order'
import { listPage, refuse, type Database, type Input } from '../family'
import { yuan } from '@/utils/money'
import { dayText, momentOf, timeText } from '../time'
import type { Brand } from '../brands/brands'
import { IS_HELD } from '../orders/offers'
import { GIFT, type Order } from '../orders/order'
import { parcelNo, sendParcel } from '../orders/handing-over'
import { parcelOf, TRAVEL } from '../orders/parcels'
import { IS_EXCHANGED } from '../orders/shared-parcels'
import { holds } from '../shared/find-words'

/** The last one stands for any other, which members read as a usual carrier. */
const COURIERS: Record<string, string> = {
  sf: '顺丰速运',
  yt: '圆通速递',
  yd: '韵达快递',
  zt: '中通快递',
  ht: '申通快递',
  yz: '邮政 EMS',
  jd: '京东物流',
  other: '',
}

const OF_SHOP = "source = 'merchant' AND way = 'express' AND brand_id = :brandId"
/** In SQL, for an order: paid, and not waiting for a friend or for a full group. */
export const TO_SEND = `${OF_SHOP} AND status = ${ORDER.paid} AND gift <> ${GIFT.waiting} AND NOT ${IS_HELD}`
const SENT = `${OF_SHOP} AND sent_at IS NOT NULL`
/** Of what was sent: it has come, whether its buyer says so or its carrier. */
const HAS_COME = `(status = ${ORDER.completed} OR sent_at <= :now - ${TRAVEL})`
/** The buyer asked for something else than what was sent, or was given it: no longer a parcel like others. */
const IS_RETURN = `status IN (${ORDER.refunding}, ${ORDER.refunded})`

const RETURNED = "source = 'merchant' AND brand_id = :brandId AND id IN (SELECT order_id FROM after_sale)"
const COMES_BACK = `${RETURNED} AND status = ${ORDER.refunding}`

const TABS = {
  // What was exchanged or given away waits from then on.
  pending: `${TO_SEND} ORDER BY changed_at, id`,
  shipped: `${SENT} ORDER BY sent_at DESC, id DESC`,
  on_way: `${SENT} AND NOT ${HAS_COME} AND NOT ${IS_RETURN} ORDER BY sent_at DESC, id DESC`,
  completed: `${SENT} AND ${HAS_COME} AND NOT ${IS_RETURN} ORDER BY sent_at DESC, id DESC`,
  all: `((${TO_SEND}) OR (${SENT})) ORDER BY created_at DESC, id DESC`,
  // Also what was fetched at the shop comes back.
  returns: `${RETURNED} ORDER BY (SELECT MAX(a.id) FROM after_sale a WHERE a.order_id = purchase.id) DESC`,
}

const WORDS = "order_no || ' ' || name || ' ' || tracking_no || ' ' || address"

type Address = Partial<Record<'consignee' | 'phone' | 'full_address', string>>

/** Without pictures: what becomes of it is for the platform to say. */
const returnOf = (db: Database, orderId: number) =>
  db.one<NonNullable<DeliverOrder['after_sale']>>(
    'SELECT service, reason, status, description FROM after_sale WHERE order_id = :orderId ORDER BY id DESC',
    { orderId },
  )

type Row = Order & { is_exchange: number; has_come: number }

function stateOf({ status, has_come }: Row): DeliverOrder['state'] {
  if (status === ORDER.refunding) return 'refunding'
  if (status === ORDER.refunded) return 'refunded'
  return has_come ? 'completed' : 'shipped'
}

function record(order: Row, now: number): DeliverOrder {
  const parcel = parcelOf(order, now)
  const { consignee = '', phone = '', full_address = '' } = JSON.parse(order.address) as Address
  return {
    id: order.id,
    order_no: order.order_no,
    created_at: timeText(order.created_at),
    products: [{ name: order.name, spec: order.sku_name, quantity: order.quantity, image: order.image }],
    receiver_name: consignee,
    receiver_phone: phone,
    receiver_address: full_address,
    total_points: order.points,
    total_amount: yuan(order.cash),
    buyer_remark: order.remark,
    is_exchange: !!order.is_exchange && order.way === 'express',
    state: parcel ? stateOf(order) : 'pending',
    is_sent: !!parcel,
    // The same as the buyer reads.
    logistics_name: parcel?.company ?? '',
    tracking_no: parcel?.tracking_number ?? '',
    remark: order.sent_note,
  }
}

export function parcelsOf(db: Database, { id: brandId }: Brand, input: Input, now: number) {
  const status = input.oneOf('status', ['pending', 'shipped', 'on_way', 'completed', 'all', 'returns'], 'pending')
  const keyword = input.text('keyword', '', 50)
  const sql = `SELECT *, ${IS_EXCHANGED} AS is_exchange, ${HAS_COME} AS has_come FROM purchase WHERE ${holds(WORDS)} AND ${TABS[status]}`
  return listPage(db, sql, { brandId, keyword, now }, input.page(20), (order: Row) => ({
    ...record(order, now),
    ...(status === 'returns' && { after_sale: returnOf(db, order.id) }),
  }))
}

export function parcelCounts(db: Database, { id: brandId }: Brand, now: number) {
  const count = (condition: string, since = 0) =>
    db.value<number>(`SELECT COUNT(*) FROM purchase WHERE ${condition} AND :since <= COALESCE(sent_at, 0)`, {
      brandId,
      since,
    })!
  const today = dayText(now)
  return {
    pending: count(TO_SEND),
    today: count(SENT, momentOf(today)),
    total: count(SENT, momentOf(`${today.slice(0, 8)}01`)),
    returns: count(COMES_BACK),
    all: count(`((${TO_SEND}) OR (${SENT}) OR (${RETURNED}))`),
  }
}

/** Alone, or in one parcel with all that waits for the same person at the same address. Returns how many orders left. */
export function sendOrders(db: Database, { id: brandId }: Brand, input: Input, isBatch: boolean, now: number): number {
  const courier = input.pick('logistics_code', COURIERS) ?? refuse(REFUSED.badRequest, '请选择快递公司')
  const parcel = { courier, tracking_no: input.text('tracking_no', undefined, 40), sent_note: input.text('remark', '', 200) }
  return db.transaction(() => {
    const values = { brandId, id: input.id('order_id') }
    const first =
      db.one<Order>(`SELECT * FROM purchase WHERE id = :id AND ${OF_SHOP}`, values) ?? refuse(REFUSED.notThere, '没有找到这笔订单')
    const waiting = db.all<Order>(`SELECT * FROM purchase WHERE ${TO_SEND} ORDER BY id`, { brandId })
    if (!waiting.some(({ id }) => id === first.id)) refuse(REFUSED.notNow, first.sent_at ? '这笔订单已经发货' : '这笔订单现在不用发货')
    const place = placeOf(first)
    const orders = waiting.filter((order) => order.id === first.id || (isBatch && placeOf(order) === place))
    if (orders.some(({ last_tracking_no }) => last_tracking_no.split(' ').includes(parcelNo(parcel.tracking_no))))
      refuse(REFUSED.notNow, '这是上一个包裹的单号，请填新的')
    orders.forEach((order) => sendParcel(db, order, parcel, now))
    return orders.length
  })
}

function placeOf({ address }: Order): string {
  const { consignee, phone, full_address } = JSON.parse(address) as Address
  return JSON.stringify([consignee, phone, full_address])
}
