/**
 * Things ordered together travel free in one parcel. When one is left alone because the others were called off, it pays for
 * the way like any other, out of what goes back for them.
 */
import { AFTER_SALE, SERVICE } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import type { Database } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import { notify } from '../messages/notifications'
import type { Order } from './order'
import { SHOP_PATIENCE } from './unpaid-orders'
import { weightOf } from '../products/product-details'
import { shippingFee, templateFor } from '../products/shipping'

/** In SQL, for an order: its first goods came back, and others go out for them. */
export const IS_EXCHANGED = `id IN (SELECT order_id FROM after_sale WHERE service = ${SERVICE.exchange} AND status = ${AFTER_SALE.done})`
export const wasExchanged = (db: Database, id: number) => db.has(`SELECT 1 FROM purchase WHERE id = :id AND ${IS_EXCHANGED}`, { id })

/** The order that would pay for the parcel of those left, and what, in fen. */
function feeOfOthers(db: Database, gone: Order[], now: number): { first: Order; shipping: number } | undefined {
  const ended = gone.at(-1)!
  // What waits in exchange has travelled with them already.
  if (!ended.batch_id || wasExchanged(db, ended.id)) return undefined
  // Nor is it the buyer's doing that the shop didn't send it.
  if (ended.way === 'express' && ended.changed_at + SHOP_PATIENCE <= now) return undefined
  const otherOrders = db
    .all<Order>('SELECT * FROM purchase WHERE batch_id = :batch_id AND status NOT IN (:cancelled, :refunded) ORDER BY id', {
      batch_id: ended.batch_id,
      cancelled: ORDER.cancelled,
      refunded: ORDER.refunded,
    })
    .filter(({ id }) => !gone.some((order) => order.id === id))
  const [first] = otherOrders
  if (
    first?.way !== 'express' ||
    otherOrders.some(({ product_id, sku_key }) => product_id !== first.product_id || sku_key !== first.sku_key)
  )
    return undefined
  const template = templateFor(db, first.brand_id, 0)
  if (!template || first.shipping) return undefined

  const sum = (part: 'quantity' | 'cash') => otherOrders.reduce((total, order) => total + order[part], 0)
  const fee = shippingFee(template, sum('quantity'), sum('cash'), weightOf(db, first.product_id))
  return fee ? { first, shipping: Math.min(fee, ended.cash) } : undefined
}

/** For the question before an order is called off. */
export const cancelFee = (db: Database, whole: [Order, ...Order[]], now: number): number =>
  whole[0].status === ORDER.paid ? (feeOfOthers(db, whole, now)?.shipping ?? 0) : 0

/** What is left for the parcel of others when this order is called off, in fen. */
export function keepFee(db: Database, ended: Order, now: number): number {
  const { first, shipping } = (ended.status === ORDER.paid && feeOfOthers(db, [ended], now)) || {}
  if (!first || !shipping) return 0
  db.update('purchase', first.id, { shipping, cash: first.cash + shipping })
  // Both together still add up to what was paid for them.
  db.update('purchase', ended.id, { cash: ended.cash - shipping })
  notify(
    db,
    ended.payer_id,
    {
      category: 'order',
      title: '快递费有变化',
      content: `「${first.name}」现在单独寄出，¥${shortAmount(yuan(shipping))} 快递费从退款里扣除。`,
      route: `/pages/trade/order/detail?id=${first.id}`,
      bizType: 'order',
      bizId: first.id,
    },
    now,
  )
  return shipping
}
