/** What waits for money, or goes back later, is kept from everybody else. So nobody sets a shop aside for long or again and again. */
import { REFUSED } from '@/api/codes'
import { SERVICE_REASON } from '@/api/codes/after-sales'
import { ORDER } from '@/api/codes/order'
import { refuse, type Database } from '../family'
import { checkPause } from '../members/pauses'
import type { Product } from '../products/products'
import { DAY, startOfDay } from '../time'
import { GIFT, type Order } from './order'

/** How often one may order while nothing of it is paid; what is ordered at once counts once. */
const MOST_OPEN = 5
/** A day, at one shop, whose phone tells of each that was paid for. */
const MOST_CALLED_OFF = 5
/** Of one thing, in all open orders together. */
const MOST_PIECES = 10
/** So long a shop has to send what was bought. */
export const SHOP_PATIENCE = 3 * DAY
const GIVEN_UP = `${ORDER.cancelled}, ${ORDER.refunded}`

/** Belongs into the transaction that has placed these orders. */
export function checkUnpaid(db: Database, memberId: number, placed: Order[]): void {
  const open = db.value<number>(
    `SELECT COUNT(DISTINCT created_at) FROM purchase WHERE member_id = :memberId AND status = ${ORDER.unpaid}`,
    { memberId },
  )!
  if (open > MOST_OPEN) refuse(REFUSED.notNow, `有 ${MOST_OPEN} 次下单还没付款，付款或取消后再下单`)
  for (const { product_id, name } of placed) {
    const pieces = db.value<number>(
      `SELECT SUM(quantity) FROM purchase WHERE member_id = :memberId AND product_id = :product_id AND status = ${ORDER.unpaid}`,
      { memberId, product_id },
    )!
    if (pieces > MOST_PIECES) refuse(REFUSED.notNow, `「${name}」一次最多留 ${MOST_PIECES} 件，付款后可以再下单`)
  }
}

/** What was ordered at once and called off counts once. */
export function checkCalledOff(db: Database, memberId: number, brandId: number, now: number): void {
  const calledOff = db.value<number>(
    `SELECT COUNT(DISTINCT created_at) FROM purchase WHERE member_id = :memberId AND created_at >= :today
      AND source = 'merchant' AND brand_id = :brandId AND way = 'express' AND status = ${ORDER.cancelled} AND paid_at > 0`,
    { memberId, brandId, today: startOfDay(now) },
  )!
  if (calledOff >= MOST_CALLED_OFF) refuse(REFUSED.notNow, '今天在这家店取消得够多了，明天再来')
}

/**
 * Ordered, and then not paid for, called off, left lying or sent back unwanted. A group that stayed incomplete, a shop that sent
 * nothing for days, a fault or a friend who doesn't keep the gift is none of the buyer's doing.
 */
export const checkGivenUp = (db: Database, memberId: number, { id, name }: Pick<Product, 'id' | 'name'>, now: number): void =>
  checkPause(
    db,
    name,
    `SELECT created_at AS since, changed_at AS until, status NOT IN (${GIVEN_UP}) AS used FROM purchase
    WHERE payer_id = :memberId AND product_id = :id AND status NOT IN (${ORDER.unpaid}, ${ORDER.paid}) AND NOT (
      status IN (${GIVEN_UP}) AND paid_at IS NOT NULL AND (gift <> ${GIFT.none}
        OR status = ${ORDER.cancelled} AND way = 'express' AND changed_at >= created_at + ${SHOP_PATIENCE}
        OR status = ${ORDER.refunded} AND NOT EXISTS (SELECT 1 FROM after_sale WHERE order_id = purchase.id AND reason = ${SERVICE_REASON.unwanted})
        OR EXISTS (SELECT 1 FROM offer_order JOIN offer ON offer.id = offer_id WHERE order_id = purchase.id AND kind = 'group')))`,
    { memberId, id },
    now,
  )
