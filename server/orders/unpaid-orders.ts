/** What waits for money, or goes back later, is kept from everybody else. So nobody sets a shop aside for long or again and again. */
import { ORDER } from '@/api/codes/order'
import { refuse, type Database } from '../family'
import { DAY } from '../time'
import type { Order } from './order'

/** How often one may order while nothing of it is paid; what is ordered at once counts once. */
const MOST_OPEN = 5
/** Of one thing, in all open orders together. */
const MOST_PIECES = 10
/** How often a day one thing may be ordered and then not paid for. */
const MOST_LAPSED = 5
/** On so many days of a month, one after the other, one thing may be paid for and then called off or left lying. */
const MOST_RETURNED = 3
const MONTH = 30 * DAY

/** Belongs into the transaction that has placed these orders. */
export function checkUnpaid(db: Database, memberId: number, placed: Order[], now: number): void {
  const open = db.value<number>(
    `SELECT COUNT(DISTINCT created_at) FROM purchase WHERE member_id = :memberId AND status = ${ORDER.unpaid}`,
    { memberId },
  )!
  if (open > MOST_OPEN) refuse(50002, `有 ${MOST_OPEN} 次下单还没付款，付款或取消后再下单`)
  for (const { product_id, name } of placed) {
    const { pieces, lapsed } = db.one<{ pieces: number; lapsed: number }>(
      `SELECT SUM(IIF(status = ${ORDER.unpaid}, quantity, 0)) AS pieces, SUM(status = ${ORDER.cancelled} AND created_at > :since) AS lapsed
      FROM purchase WHERE member_id = :memberId AND product_id = :product_id AND paid_at IS NULL`,
      { memberId, product_id, since: now - DAY },
    )!
    if (pieces > MOST_PIECES) refuse(50002, `「${name}」一次最多留 ${MOST_PIECES} 件，付款后可以再下单`)
    if (lapsed >= MOST_LAPSED) refuse(50002, `「${name}」今天下单 ${lapsed} 次都没有付款，明天再来`)
  }
}

/**
 * The same for what was paid for and came back, where nothing was kept meanwhile: regulars may change their mind. Of a sale that is
 * none of the buyer's doing: its group may have stayed incomplete.
 */
export function checkReturned(db: Database, memberId: number, placed: Order[], now: number): void {
  for (const { product_id, name } of placed) {
    const days = db.all<{ last: number; kept: number }>(
      `SELECT MAX(created_at) AS last, MAX(status <> ${ORDER.cancelled}) AS kept FROM purchase
      WHERE payer_id = :memberId AND product_id = :product_id AND paid_at IS NOT NULL AND status <> ${ORDER.paid} AND created_at > :since
        AND id NOT IN (SELECT order_id FROM offer_order)
      GROUP BY created_at / ${DAY} ORDER BY last DESC LIMIT ${MOST_RETURNED}`,
      { memberId, product_id, since: now - MONTH },
    )
    const first = days[MOST_RETURNED - 1]
    if (first && !days.some(({ kept }) => kept))
      refuse(50002, `「${name}」最近 ${MOST_RETURNED} 次下单后都退了，先留给别人，${Math.ceil((first.last + MONTH - now) / DAY)} 天后再来`)
  }
}
