/**
 * A shop whose owner leaves for good closes. It stays under the owner's number: were it nobody's, the platform would play its
 * people and pay once more for what the shop had paid for.
 */
import { ANNOUNCEMENT } from '../../src/api/codes/daren-announcement'
import { ORDER } from '../../src/api/codes/order'
import { TASK_STATUS } from '../../src/api/codes/task'
import type { Database } from '../family'
import { Refusal } from '../refusal'
import { isRun } from './brands'
import { endCombos } from '../dining/combo-orders'
import { endDishOrders } from '../dining/dish-orders'
import { notify } from '../messages/notifications'
import { endOrder, type Order } from '../orders/orders'
import { endReservations } from '../in-store/reservations'
import { endQueue } from '../in-store/store-queue'
import { payAtClosing, review } from '../tasks/tasks'
import { endVenueSessions } from '../venues/venues'

export const isClosed = (db: Database, brandId: number) =>
  !!db.one(`SELECT 1 FROM brand WHERE id = :brandId AND NOT (${isRun()})`, { brandId })

/** What the shop sends, or what is only worth something at its counter. */
const ITS_OWN = "brand_id = :id AND (source = 'merchant' OR way IN ('store_pickup', 'store_consume'))"

export function closeShops(db: Database, ownerId: number, now: number): void {
  for (const { id } of db.all<{ id: number }>('SELECT id FROM brand WHERE owner_id = :ownerId', { ownerId })) {
    db.run('UPDATE task SET hidden = 1, ends_at = :last WHERE brand_id = :id AND (ends_at = 0 OR ends_at > :last)', { id, last: now - 1 })
    settleWork(db, id, now)
    db.run(`UPDATE product SET on_shelf = 0 WHERE ${ITS_OWN}`, { id })
    for (const order of db.all<Order>(`SELECT * FROM purchase WHERE ${ITS_OWN} AND status IN (${ORDER.unpaid}, ${ORDER.paid})`, { id })) {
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
    endDishOrders(db, { brandId: id }, now)
    endCombos(db, { brandId: id }, now)
    endVenueSessions(db, { brandId: id }, now)
    endReservations(db, id, now)
    endQueue(db, id, now)
    db.run('UPDATE store SET is_paused = 1 WHERE brand_id = :id', { id })
    // What was promised stays good where somebody else pays for it; nobody new gets any of it.
    db.run('UPDATE coupon SET total = (SELECT COUNT(*) FROM held_coupon h WHERE h.coupon_id = coupon.id) WHERE brand_id = :id', { id })
    db.run(
      'UPDATE brand_benefit SET total = (SELECT COUNT(*) FROM held_benefit h WHERE h.benefit_id = brand_benefit.id) WHERE brand_id = :id',
      { id },
    )
    db.run('UPDATE activity SET quota = taken, ends_at = MIN(ends_at, :now), every = 0 WHERE brand_id = :id', { id, now })
    db.run(
      `UPDATE daren_announcement SET status = ${ANNOUNCEMENT.ended} WHERE brand_id = :id AND writer_id = 0 AND status = ${ANNOUNCEMENT.recruiting}`,
      { id },
    )
    db.run('DELETE FROM brand_staff WHERE brand_id = :id', { id })
  }
}

/** Nobody will look at it any more: it is paid from what the shop has set aside. */
function settleWork(db: Database, brandId: number, now: number): void {
  const waiting = [TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing].join()
  for (const { id } of db.all<{ id: number }>(
    `SELECT p.id FROM participation p JOIN task t ON t.id = p.task_id WHERE t.brand_id = :brandId AND p.status IN (${waiting}) ORDER BY p.id`,
    { brandId },
  ))
    try {
      review(db, id, true, '', now)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      if (!payAtClosing(db, id, now)) review(db, id, false, '店铺关了', now)
    }
}
