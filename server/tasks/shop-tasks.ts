/**
 * Tasks that a member's shop pays for. They bring what it pays, and nothing of the platform's: else two accounts could make
 * eggs and growth with each other.
 */
import { PROVED } from '@/api/codes/task'
import { defineFamily, type Database } from '../family'

/** Their ids. */
export const OF_SHOPS = `(SELECT t.id FROM task t JOIN brand b ON b.id = t.brand_id WHERE b.owner_id > 0 AND t.verify = 'screenshot_ocr')`

export const isOfShop = (db: Database, id: number) => db.has(`SELECT 1 WHERE :id IN ${OF_SHOPS}`, { id })

export default defineFamily({
  pays: `SELECT p.member_id, t.reward AS eggs FROM participation p JOIN task t ON t.id = p.task_id JOIN brand b ON b.id = t.brand_id
    WHERE b.owner_id = :memberId AND t.id IN ${OF_SHOPS} AND p.status IN (${PROVED.join()}) AND p.changed_at >= :since`,
})
