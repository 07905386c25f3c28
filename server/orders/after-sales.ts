/**
 * What members send back or complain about: always a whole order, with one application at a time. Meanwhile the order stands
 * at "refunding", then at "refunded", or where it was before, with the way of its parcel.
 */
import { REFUSED } from '@/api/codes'
import { AFTER_SALE, SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_AFTER_SALES } from '../samples/orders'
import { DAY, HOUR } from '../time'
import { addedToday } from '../members/actions'
import { allBefore } from '../members/former-logins'
import { notify } from '../messages/notifications'
import { ownOrder, type Order } from './order'
import { isSentByShop, replaceGoods } from './handing-over'
import { CAME_AT, cameAt } from './parcels'
import { refundOrder } from './ending'
import { tellReturn, tellShop } from '../messages/shop-notices'
import { isClosed } from '../brands/brands'

/** The platform decides, not the shop: after two minutes. What is sent back arrives a day later. */
const DECIDING = 2 * 60_000
const SENDING_BACK = DAY
const RETURNABLE = 7 * DAY
/** In fen, and 100 eggs count like 1 yuan: what cost more comes back before it is paid back. */
const KEPT_MOST = 5000
const KEPT_ONCE_IN = 30 * DAY
/** At one shop, which hears of each that is called off. */
const MOST_CLOSED_A_DAY = 3
const OUTCOME = '售后有结果了'

export interface AfterSale extends RowOf<typeof TABLES, 'after_sale'> {
  /** When the goods came, or will: neither they nor what they cost go back before. */
  came_at: number
  /** Where the order stood. */
  order_status: OrderStatus
}

/** When the member gets what was granted. */
const dueAt = ({ service, decided_at, came_at }: AfterSale) =>
  Math.max(decided_at, came_at) + (service === SERVICE.refund ? 0 : SENDING_BACK)

/** When eggs and money are back, or will be; 0 while nobody knows. */
export function arrivalOf(application: AfterSale): number {
  const { service, status, ended_at } = application
  if (service === SERVICE.exchange) return 0
  return status === AFTER_SALE.done ? ended_at : status === AFTER_SALE.granted ? dueAt(application) : 0
}

/** What was used or sent online. */
const STAYS: Order['way'][] = ['digital', 'store_consume']

/** From when on what was handed over can't go back any more. */
export const keptSince = (order: Pick<Order, 'way' | 'changed_at' | 'sent_at'>) =>
  cameAt(order) + (STAYS.includes(order.way) ? 0 : RETURNABLE)
/** In SQL, for a purchase `o`: that is so. Not everybody confirms a parcel. */
export const IS_KEPT = `(o.status IN (${ORDER.shipped}, ${ORDER.completed})
  AND ${CAME_AT} + IIF(o.way IN ('${STAYS.join("', '")}'), 0, ${RETURNABLE}) <= :now)`

/** Parcels on their way, and what came or was fetched lately. */
const canReturn = (order: Order, now: number) =>
  (order.status === ORDER.shipped || order.status === ORDER.completed) && keptSince(order) > now

const mustComeBack = ({ points, cash }: Order) => points + cash > KEPT_MOST

/** Tells the pages of an order whether to offer an application, or to lead to the latest that was not called off. */
export const afterSaleFields = (db: Database, order: Order, now: number) => ({
  can_return: canReturn(order, now),
  must_come_back: mustComeBack(order),
  after_sale_id:
    db.value<number>('SELECT id FROM after_sale WHERE order_id = :id AND status <> :closed ORDER BY id DESC', {
      id: order.id,
      closed: AFTER_SALE.closed,
    }) ?? 0,
})

export const ownAfterSale = (db: Database, id: number, memberId: number) =>
  db.one<AfterSale>('SELECT * FROM after_sale WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.notThere, '售后申请不存在')

type Wish = Pick<AfterSale, 'service' | 'reason' | 'description'> & { images: string[] }

export function applyAfterSale(db: Database, orderId: number, memberId: number, wish: Wish, now: number): number {
  return db.transaction(() => {
    const order = ownOrder(db, orderId, memberId)
    if (order.status === ORDER.refunding) refuse(REFUSED.notNow, '这笔订单的售后正在处理')
    if (!canReturn(order, now)) refuse(REFUSED.notNow, order.status === ORDER.refunded ? '这笔订单已经退款' : '这笔订单现在不能申请售后')
    if (wish.service === SERVICE.refund && wish.reason === SERVICE_REASON.unwanted && !mustComeBack(order))
      refuse(REFUSED.notNow, refusalOf(wish))
    const closed = `status = ${AFTER_SALE.closed} AND order_id IN (SELECT id FROM purchase WHERE brand_id = ${order.brand_id})`
    if (addedToday(db, 'after_sale', memberId, now, closed) >= MOST_CLOSED_A_DAY) refuse(REFUSED.notNow, '今天撤销的申请够多了，明天再来')
    db.update('purchase', order.id, { status: ORDER.refunding })
    const content =
      wish.service === SERVICE.exchange
        ? `「${order.name}」要换货，平台会处理，结果会告诉你。`
        : wish.service === SERVICE.return
          ? `「${order.name}」要退货退款，平台会处理，结果会告诉你。`
          : `「${order.name}」要退款，平台会处理，结果会告诉你。`
    tellReturn(db, order, { title: '顾客申请了售后', content }, now)
    return db.insert('after_sale', {
      ...wish,
      order_id: order.id,
      member_id: memberId,
      order_status: order.status,
      came_at: cameAt(order),
      status: AFTER_SALE.waiting,
      created_at: now,
    })
  })
}

function end(db: Database, { id, order_id, order_status }: AfterSale, status: number, now: number): void {
  db.update('after_sale', id, { status, ended_at: now })
  if (status !== AFTER_SALE.done) db.update('purchase', order_id, { status: order_status })
}

export function cancelAfterSale(db: Database, id: number, memberId: number, now: number): void {
  db.transaction(() => {
    const application = ownAfterSale(db, id, memberId)
    // From then on a courier may have the goods.
    if (application.status !== AFTER_SALE.waiting)
      refuse(REFUSED.notNow, application.status === AFTER_SALE.granted ? '申请已经通过，不能撤销了' : '这个申请已经结束')
    end(db, application, AFTER_SALE.closed, now)
    const order = ownOrder(db, application.order_id, memberId)
    tellReturn(db, order, { title: OUTCOME, content: `「${order.name}」的顾客撤销了售后申请。` }, now)
  })
}

/** Why the answer is no: for nothing but a change of mind, or when it comes again and again, the goods have to come back. */
export const refusalOf = ({ reason }: Pick<AfterSale, 'reason'>) =>
  reason === SERVICE_REASON.unwanted ? '商品没有问题时，需要退货才能退款' : '最近已经免退货退过款，这次需要退货才能退款'

/** In SQL, for an application `a`: its member keeps the goods and is paid back, or may be. */
const KEEPS = `a.service = ${SERVICE.refund} AND a.status NOT IN (${AFTER_SALE.refused}, ${AFTER_SALE.closed})`

/** Or all that one says is broken would be had for nothing; with a gift by two, each time with a new friend or a new account. */
const hasKeptLately = (db: Database, { id, member_id, created_at }: AfterSale, { payer_id }: Order) =>
  [member_id, payer_id].some((one) => allBefore(db, one, 'kept-refund').some((day) => day * DAY > created_at - KEPT_ONCE_IN)) ||
  db.has(
    `SELECT 1 FROM after_sale a JOIN purchase o ON o.id = a.order_id
    WHERE (a.member_id IN (:member_id, :payer_id) OR o.payer_id IN (:member_id, :payer_id))
    AND a.id <> :id AND a.decided_at AND ${KEEPS} AND a.created_at > :since`,
    { member_id, payer_id, id, since: created_at - KEPT_ONCE_IN },
  )

const NEXT: Record<number, string> = {
  [SERVICE.refund]: '核实快件送达后退款',
  [SERVICE.return]: '由快递员上门取回，商家收到后退款',
  [SERVICE.exchange]: '由快递员上门取回，商家收到后换新的给你',
}

function decide(db: Database, application: AfterSale, order: Order, now: number): void {
  const { id, created_at } = application
  const service = application.service === SERVICE.refund && mustComeBack(order) ? SERVICE.return : application.service
  // Also when nobody looked at that moment: what follows counts from then.
  const decided_at = created_at + DECIDING
  db.update('after_sale', id, { service, decided_at })
  if (service === SERVICE.refund && hasKeptLately(db, application, order)) {
    end(db, application, AFTER_SALE.refused, now)
    tellMember(db, application, '售后申请没有通过', `「${order.name}」：${refusalOf(application)}。`, now)
    return tellReturn(db, order, { title: OUTCOME, content: `「${order.name}」的售后没有通过。` }, now)
  }
  db.update('after_sale', id, { status: AFTER_SALE.granted })
  if (dueAt({ ...application, service, decided_at }) > now)
    tellMember(db, application, '售后申请已通过', `「${order.name}」${NEXT[service]}。`, now)
}

/** The member gets what was granted. */
function settle(db: Database, application: AfterSale, order: Order, now: number): void {
  end(db, application, AFTER_SALE.done, now)
  const tell = (title: string, content: string, route?: string) => tellMember(db, application, title, content, now, route)
  // A shop that has closed sends nothing any more.
  if (application.service === SERVICE.exchange && !(isSentByShop(db, order) && isClosed(db, order.brand_id))) {
    replaceGoods(db, order, now)
    if (isSentByShop(db, order)) {
      tell('换货的商品已退回', `新的「${order.name}」商家寄出时会告诉你。`)
      const content = `「${order.name}」${order.quantity} 件，寄出时填新的快递单号。`
      return tellShop(db, order, { title: '换货的商品退回来了，等你寄新的', content }, now)
    }
    // The new parcel, or the new code, stands with the order.
    const route = `/pages/trade/order/detail?id=${order.id}`
    tell('换货完成', `新的「${order.name}」${order.way === 'express' ? '已经寄出' : '可以去取了'}。`, route)
  } else {
    refundOrder(db, order, application.service !== SERVICE.refund, now)
    tellReturn(db, order, { title: OUTCOME, content: `「${order.name}」已退款给顾客。` }, now)
    tell('退款完成', `「${order.name}」的退款已${order.payer_id === order.member_id ? '原路退回' : '退给送礼物的好友'}。`)
  }
}

function tellMember(
  db: Database,
  { id, member_id }: AfterSale,
  title: string,
  content: string,
  now: number,
  route = `/pages/trade/order/refund-detail?id=${id}`,
): void {
  notify(db, member_id, { category: 'order', title, content, route, bizType: 'after_sale', bizId: id }, now)
}

function passTime(db: Database, now: number): void {
  const due = (status: number, at: (application: AfterSale) => number) =>
    db.all<AfterSale>('SELECT * FROM after_sale WHERE status = :status ORDER BY id', { status }).filter((one) => at(one) <= now)
  const orderOf = ({ order_id }: AfterSale) => db.one<Order>('SELECT * FROM purchase WHERE id = :order_id', { order_id })!
  for (const application of due(AFTER_SALE.waiting, ({ created_at }) => created_at + DECIDING))
    db.transaction(() => decide(db, application, orderOf(application), now))
  for (const application of due(AFTER_SALE.granted, dueAt)) db.transaction(() => settle(db, application, orderOf(application), now))
}

const TABLES = `
  CREATE TABLE after_sale (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_id INTEGER NOT NULL, member_id INTEGER NOT NULL, service INTEGER NOT NULL, reason INTEGER NOT NULL,
    description TEXT NOT NULL DEFAULT '', images TEXT NOT NULL DEFAULT '[]', order_status INTEGER NOT NULL, status INTEGER NOT NULL,
    created_at INTEGER NOT NULL, came_at INTEGER NOT NULL DEFAULT 0, decided_at INTEGER NOT NULL DEFAULT 0, ended_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX after_sale_member ON after_sale (member_id, id);
  CREATE INDEX after_sale_order ON after_sale (order_id);
`

export default defineFamily({
  noticeKinds: [{ category: 'order', type: 'after_sale', name: '退换货和退款', note: '进度和退款到账', place: 20 }],
  notices: { after_sale: { kind: 'after_sale' } },
  tables: TABLES,
  personal: { after_sale: { description: '', images: [] } },
  // Nobody is left to whom other goods could go, nor of whom one could know whether they keep goods again and again.
  onLeave: (db, memberId) =>
    void db.run(
      `UPDATE after_sale SET service = ${SERVICE.return}
      WHERE member_id = :memberId AND service = ${SERVICE.exchange} AND status <= ${AFTER_SALE.granted}
      OR service = ${SERVICE.refund} AND status = ${AFTER_SALE.waiting}
        AND (member_id = :memberId OR order_id IN (SELECT id FROM purchase WHERE payer_id = :memberId))`,
      { memberId },
    ),
  // Of refunds for what was kept the day on which they were asked for.
  once: {
    'kept-refund': `SELECT a.created_at / ${DAY} AS id FROM after_sale a JOIN purchase o ON o.id = a.order_id
      WHERE :memberId IN (a.member_id, o.payer_id) AND a.decided_at AND ${KEEPS}`,
  },
  firstData: (now) => ({
    after_sale: SAMPLE_AFTER_SALES.map(([id, order_id, service, reason, status, hours, description]) => {
      const created_at = now - hours * HOUR
      return {
        id,
        order_id,
        member_id: 1,
        service,
        reason,
        description,
        order_status: order_id === 4 ? ORDER.shipped : ORDER.completed,
        status,
        created_at,
        decided_at: status && status !== AFTER_SALE.closed ? created_at + DECIDING : 0,
        ended_at:
          status === AFTER_SALE.done ? created_at + DECIDING + SENDING_BACK : status > AFTER_SALE.granted ? created_at + DECIDING : 0,
      }
    }),
  }),
  passTime,
})
