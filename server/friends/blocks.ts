/** Whom members don't want to hear of. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database } from '../family'

/** Conditions for a post `p`, and for whatever else has a member's id. The reader is `:me`, 0 for a visitor. */
export const notBlocked = (column: string) => `${column} NOT IN (SELECT blocked_id FROM block WHERE member_id = :me)`
/** Whoever was blocked is not heard of either. */
export const hasBlocked = (db: Database, memberId: number, otherId: number) =>
  db.has('SELECT 1 FROM block WHERE member_id = :memberId AND blocked_id = :otherId', { memberId, otherId })
/** For an answer, which everybody reads: not to whoever has blocked its writer. */
export function needWelcome(db: Database, memberId: number, answered: ({ member_id: number } | undefined)[]): void {
  if (answered.some((each) => each && hasBlocked(db, each.member_id, memberId))) refuse(REFUSED.badRequest, '暂时不能回复 TA')
}

export default defineFamily({
  tables:
    'CREATE TABLE block (member_id INTEGER NOT NULL, blocked_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, blocked_id))',
  personal: { block: 'delete' },
})
