/** From a paid order to its goods: the parcel, the code at a counter or a machine, and the friend who gets a gift. */
import { randomInt } from 'node:crypto'
import { TENDED } from '../brands/left-alone'
import { defineFamily, refuse, type Database } from '../family'
import { recordAction } from '../members/actions'
import { grow, ungrow } from '../eggs/growth'
import { dropNotices, notify } from '../messages/notifications'
import { IS_HELD } from './offers'
import { bringsRewards } from '../products/order-rewards'
import { REFUSED } from '@/api/codes'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { chosenSku, isSample, productById, returnStock, skuName, takeStock, type Product } from '../products/products'
import { tellOrder } from '../messages/shop-notices'
import { worksFor } from '../staff/staff'
import { undoAction } from '../tasks/tasks'
import { GIFT, GIFT_LIFE, ownOrder, type Order, type Receiver } from './order'
import { wasExchanged } from './shared-parcels'
import { SHOP_PATIENCE } from './unpaid-orders'

/** What is fetched or used somewhere is shown there by a code. */
export const codeFor = (db: Database, { way }: Order) => (way === 'express' || way === 'digital' ? '' : newCode(db))

function newCode(db: Database): string {
  const code = Array.from({ length: 12 }, () => randomInt(10)).join('')
  return db.has('SELECT 1 FROM purchase WHERE code = :code', { code }) ? newCode(db) : code
}

/** A paid gift becomes the friend's order, in another variant if the friend likes that better. */
export function claimGift(db: Database, id: number, friendId: number, receiver: Receiver, choice: string, now: number): void {
  db.transaction(() => {
    const order =
      db.one<Order>('SELECT * FROM purchase WHERE id = :id AND gift <> :none', { id, none: GIFT.none }) ??
      refuse(REFUSED.orderMissing, '礼物不存在')
    if (order.payer_id === friendId) refuse(REFUSED.notNow, '不能领取自己送出的礼物')
    if (order.gift === GIFT.claimed || order.status !== ORDER.paid || order.paid_at! + GIFT_LIFE <= now)
      refuse(
        REFUSED.notNow,
        order.gift === GIFT.claimed ? '这份礼物已被收下' : order.status === ORDER.unpaid ? '好友还未完成支付' : '礼物已过期',
      )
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
    dropNotices(db, 'gift', ':id', { id })
    tellOrder(db, order, now)
  })
}

const UNSENT = '商家还没有发货'
const NOT_TO_RECEIVE: Partial<Record<OrderStatus, string>> = {
  [ORDER.completed]: '这笔订单已经确认收货',
  [ORDER.cancelled]: '订单已经取消',
  [ORDER.refunding]: '售后正在处理，结束后再确认收货',
  [ORDER.refunded]: '这笔订单已经退款',
}

export function confirmReceipt(db: Database, id: number, memberId: number, now: number): void {
  const { status } = ownOrder(db, id, memberId)
  if (status !== ORDER.shipped) refuse(REFUSED.notNow, NOT_TO_RECEIVE[status] ?? UNSENT)
  db.update('purchase', id, { status: ORDER.completed, changed_at: now })
}

/**
 * From here on it can't be cancelled. Only now does it count for tasks, growth and experience: they would stay when the order
 * goes, or lift whoever orders a hundred things for a minute. What replaces broken goods brings nothing more.
 */
function handOver(db: Database, order: Order, status: OrderStatus, now: number): void {
  const { id, payer_id, product_id, brand_id, name } = order
  db.update('purchase', id, { status, changed_at: now, ...(status === ORDER.shipped && { sent_at: now }) })
  if (wasExchanged(db, id) || !bringsRewards(db, order) || isSample(productById(db, product_id)) || worksFor(db, payer_id, brand_id)) return
  recordAction(db, payer_id, 'exchange', `product:${product_id}`, now)
  grow(db, payer_id, 'exchange', name, now, `order:${id}`)
}

/** For an order that comes back. */
export function forgetHandOver(db: Database, order: Order, now: number): void {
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
    if (order.used_at) refuse(REFUSED.notNow, '这个码已经用过了')
    if (order.status !== ORDER.paid) refuse(REFUSED.notNow, '这个码现在不能用')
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
const SENT_BY_SHOP = `source = 'merchant' AND brand_id IN ${TENDED}`
export const isSentByShop = (db: Database, { id }: Pick<Order, 'id'>) =>
  db.has(`SELECT 1 FROM purchase WHERE id = :id AND way = 'express' AND ${SENT_BY_SHOP}`, { id })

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
  db.update('purchase', order.id, {
    status: ORDER.paid,
    code: codeFor(db, order),
    used_at: null,
    sent_at: null,
    changed_at: now,
    ...parcel,
  })
}

/** In SQL, for an order: its buyer has heard so since it began to wait. */
const IS_TOLD = `EXISTS (SELECT 1 FROM notification n
  WHERE n.biz_type = 'order' AND n.biz_id = purchase.id AND n.title = '${UNSENT}' AND n.created_at > purchase.changed_at)`

function tellUnsent(db: Database, { id, member_id, payer_id, name }: Order, now: number): void {
  const content =
    payer_id === member_id
      ? `「${name}」等了 3 天。不想再等可以取消订单，付过的全部退回。`
      : `「${name}」等了 3 天。不想再等可以取消订单，好友付的全部退回。`
  const route = `/pages/trade/order/detail?id=${id}`
  notify(db, member_id, { category: 'order', title: UNSENT, content, route, bizType: 'order', bizId: id }, now)
}

/** Digital goods arrive at once, and parcels that nobody packs leave after two hours. */
function passTime(db: Database, now: number): void {
  const due = (way: Product['way'], since: number, condition = '1') =>
    db.all<Order>(
      `SELECT * FROM purchase WHERE status = :paid AND way = :way AND gift <> ${GIFT.waiting} AND changed_at <= :since AND NOT ${IS_HELD} AND ${condition}`,
      {
        paid: ORDER.paid,
        way,
        since,
      },
    )
  due('digital', now - 60_000).forEach((order) => db.transaction(() => handOver(db, order, ORDER.completed, now)))
  due('express', now - 2 * 3600_000, `NOT (${SENT_BY_SHOP})`).forEach((order) => sendParcel(db, order, {}, now))
  due('express', now - SHOP_PATIENCE, `${SENT_BY_SHOP} AND NOT ${IS_TOLD}`).forEach((order) => tellUnsent(db, order, now))
}

export default defineFamily({ passTime })
