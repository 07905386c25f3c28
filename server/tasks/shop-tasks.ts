/**
 * Tasks that a member's shop pays for. They bring what it pays, and nothing of the platform's: else two accounts could make
 * eggs and growth with each other.
 */
import { TASK_STATUS } from '../../src/api/codes/task'
import type { Database } from '../family'

const PROVED = [TASK_STATUS.done, TASK_STATUS.claimable, TASK_STATUS.claimed].join()

/** Their ids. */
export const OF_SHOPS = `(SELECT t.id FROM task t JOIN brand b ON b.id = t.brand_id WHERE b.owner_id > 0 AND t.verify = 'screenshot_ocr')`

export const isOfShop = (db: Database, id: number) => db.has(`SELECT 1 WHERE :id IN ${OF_SHOPS}`, { id })

/** What each member got from this owner since then: promised for work that was accepted, or paid for a receipt. */
export const rewardsBy = (db: Database, ownerId: number, since: number) =>
  db.all<{ member_id: number; eggs: number }>(
    `SELECT member_id, SUM(eggs) AS eggs FROM (
      SELECT p.member_id, t.reward AS eggs FROM participation p JOIN task t ON t.id = p.task_id JOIN brand b ON b.id = t.brand_id
        WHERE b.owner_id = :ownerId AND t.id IN ${OF_SHOPS} AND p.status IN (${PROVED}) AND p.changed_at >= :since
      UNION ALL SELECT r.member_id, -l.amount FROM ledger l JOIN receipt r ON r.id = CAST(substr(l.source, 9) AS INTEGER)
        WHERE l.member_id = :ownerId AND l.source GLOB 'receipt:*' AND l.amount < 0 AND l.created_at >= :since
    ) GROUP BY member_id`,
    { ownerId, since },
  )
