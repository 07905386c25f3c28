/** What waits for money is kept from everybody else. So nobody sets a shop aside without paying, for long or again and again. */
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
