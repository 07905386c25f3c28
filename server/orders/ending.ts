/** Orders that are called off, sent back or not paid for in time: all that they cost and brought goes back. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database } from '../family'
import { PAY_WITHIN } from '@/utils/money'
import { returnCoupon, takeBackVerifyReward } from '../coupons/coupon-use'
import { DEVICE_PATIENCE, returnToDevice } from '../products/devices'
import { book } from '../eggs/ledger'
import { tellShop } from '../messages/shop-notices'
import { dropNotices, notify } from '../messages/notifications'
import { isForGroup, isHeld, returnPiece } from './offers'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { payBack } from '../eggs/payments'
import { takeBackReward } from '../products/product-reviews'
import { isSample, OF_SHOP, productById, returnStock } from '../products/products'
import { keepFee, wasExchanged } from './shared-parcels'
import { nameOf, wholeOrder } from './whole-orders'
import { GIFT, GIFT_LIFE, ownOrder, type Order } from './order'
import { canBePacked, countSale, releaseHeld } from './placing'
import { forgetHandOver } from './handing-over'
import { SHOP_PATIENCE } from './unpaid-orders'

/** Why a paid order can't be called off though nothing was sent yet; empty where it can. */
export function keptText(db: Database, order: Order, now: number): string {
  const { id, gift, status, changed_at } = order
  if (status !== ORDER.paid) return ''
  if (gift === GIFT.waiting) return '礼物送出后不能取消，好友没有收下会自动退回'
  if (isHeld(db, id)) return '拼团还在进行，到时没有成团会自动退回'
  // The others pay the price of a whole group. Whoever sent the goods back has neither them nor the money.
  if (isForGroup(db, id) && changed_at + SHOP_PATIENCE > now && !wasExchanged(db, id)) return '拼团已经成功，3 天还没发货就可以取消'
  return ''
}

/** The shop had been asked to send it, and may have packed it: the number tells which of several. */
function tellCalledOff(db: Database, order: Order, now: number): void {
  if (order.status !== ORDER.paid || !canBePacked(db, order)) return
  const content = `「${order.name}」${order.quantity} 件，单号 ${order.order_no}。`
  tellShop(db, order, { title: '顾客取消了订单，不用发货了', content }, now)
}

/** Before it was sent or used. Eggs go back at once; paid money goes back the way it came. `isAlone` keeps what was paid for with it. */
export function cancelOrder(db: Database, id: number, memberId: number, now: number, isAlone = false): void {
  db.transaction(() => {
    const askedOrder = ownOrder(db, id, memberId)
    const reason = keptText(db, askedOrder, now)
    if (reason) refuse(REFUSED.notNow, reason)
    if (askedOrder.used_at || (askedOrder.status !== ORDER.unpaid && askedOrder.status !== ORDER.paid))
      refuse(REFUSED.notNow, askedOrder.status === ORDER.cancelled ? '订单已经取消' : '订单现在不能取消')
    for (const order of isAlone && askedOrder.paid_at ? [askedOrder] : wholeOrder(db, askedOrder)) {
      tellCalledOff(db, order, now)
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
    tellCalledOff(db, order, now)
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
  else {
    // Its first goods had come, and brought their rewards.
    if (order.status === ORDER.paid && wasExchanged(db, order.id)) forgetHandOver(db, order, now)
    countSale(db, order, -1)
    if (order.cash) payBack(db, order.payer_id, order.id, order.cash, now)
  }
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
    returnToDevice(db, order.device_id, order.product_id, order.quantity)
  }
  returnCoupon(db, order.id, now)
  // A gift waits for nobody any more.
  dropNotices(db, 'gift', ':id', { id: order.id })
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

/** Ends what was not paid, claimed or fetched in time. */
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
  clearDevices(db, now)
}

function tellUnpaidSample(db: Database, { id, member_id, name }: Order, now: number): void {
  const content = `「${name}」15 分钟没有付款，留给别人了。想要时可以再领。`
  const route = `/pages/trial/device/pickup?id=${id}`
  notify(db, member_id, { category: 'order', title: '试用装没有付款', content, route, bizType: 'order', bizId: id }, now)
}

function clearDevices(db: Database, now: number): void {
  const forgottenOrders = db.all<Order>(
    "SELECT * FROM purchase WHERE status = :paid AND way = 'device_pickup' AND changed_at <= :since ORDER BY id",
    {
      paid: ORDER.paid,
      since: now - DEVICE_PATIENCE,
    },
  )
  for (const order of forgottenOrders) {
    db.transaction(() => endOrder(db, order, now))
    // One message for all that was ordered at once.
    const others = forgottenOrders.filter(({ id, batch_id }) => id !== order.id && batch_id && batch_id === order.batch_id)
    if (others.some(({ id }) => id < order.id)) continue
    const name = nameOf([order, ...others])
    const isPaid = [order, ...others].some(({ points, cash }) => points || cash)
    const content = isPaid ? `「${name}」24 小时没有取走，付过的已退回。` : `「${name}」24 小时没有取走，留给别人了。`
    const isSampleAlone = !others.length && isSample(productById(db, order.product_id))
    const route = isSampleAlone ? `/pages/trial/device/pickup?id=${order.id}` : `/pages/trade/popup-store/pickup?orderId=${order.id}`
    notify(db, order.member_id, { category: 'order', title: '商品没有取走', content, route, bizType: 'order', bizId: order.id }, now)
  }
}

export default defineFamily({ onLeave: endOpenOrders, onShopClosed: endShopOrders, passTime })
