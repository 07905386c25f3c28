/**
 * A member who publishes an announcement sets its eggs aside first. Work that was confirmed is paid from them; what is left
 * comes back at the end, and all of it when the platform refuses the announcement.
 */
import { defineFamily, type Database } from '../family'
import type { DarenAnnouncement } from './daren-announcements'
import { book } from '../eggs/ledger'

interface Budget {
  id: number
  rest: number
}
type Subject = Pick<DarenAnnouncement, 'id' | 'writer_id' | 'title'>

const openBudget = (db: Database, { id }: Subject) =>
  db.one<Budget>('SELECT * FROM announcement_budget WHERE announcement_id = :id AND ended_at IS NULL', { id })

const sourceOf = ({ id }: Pick<Budget, 'id'>) => `announcement-budget:${id}`

export function holdBudget(db: Database, announcement: Subject, eggs: number, now: number): void {
  if (!eggs) return
  const source = sourceOf({ id: db.insert('announcement_budget', { announcement_id: announcement.id, rest: eggs }) })
  const row = { memberId: announcement.writer_id, kind: 'announcement', title: announcement.title } as const
  book(db, { ...row, amount: -eggs, source }, now)
  book(db, { ...row, amount: eggs, account: 'frozen', source: `${source}:held` }, now)
}

/** `event` names the work. A brand pays out of its own pocket, which no book of ours knows. */
export function payWork(db: Database, announcement: Subject, memberId: number, eggs: number, event: string, now: number): void {
  const { writer_id: writerId, title } = announcement
  const budget = writerId ? openBudget(db, announcement)! : undefined
  if (budget) {
    db.update('announcement_budget', budget.id, { rest: budget.rest - eggs })
    book(db, { memberId: writerId, amount: -eggs, account: 'frozen', kind: 'announcement', title, source: `${event}:paid` }, now)
  }
  book(db, { memberId, amount: eggs, kind: 'announcement', title, source: event }, now)
}

/** Answers how many eggs came back. */
export function releaseBudget(db: Database, announcement: Subject, now: number): number {
  const budget = openBudget(db, announcement)
  if (!budget) return 0
  db.update('announcement_budget', budget.id, { ended_at: now, rest: 0 })
  if (!budget.rest) return 0
  const source = sourceOf(budget)
  const row = { memberId: announcement.writer_id, kind: 'refund', title: announcement.title } as const
  book(db, { ...row, amount: -budget.rest, account: 'frozen', source: `${source}:released` }, now)
  book(db, { ...row, amount: budget.rest, source: `${source}:refund`, returns: source }, now)
  return budget.rest
}

/** Where the eggs are that were set aside when it was last sent. */
export function eggsOf(db: Database, { id }: Subject): { held: number; paid: number; returned: number } {
  const budget = db.one<Budget>('SELECT * FROM announcement_budget WHERE announcement_id = :id ORDER BY id DESC LIMIT 1', { id })
  if (!budget) return { held: 0, paid: 0, returned: 0 }
  const booked = (event: string) =>
    db.value<number>('SELECT amount FROM ledger WHERE source = :source', { source: `${sourceOf(budget)}:${event}` }) ?? 0
  const returned = booked('refund')
  return { held: budget.rest, paid: booked('held') - budget.rest - returned, returned }
}

export default defineFamily({
  gives: `SELECT h.amount - COALESCE(r.amount, 0) AS amount FROM ledger h LEFT JOIN ledger r ON r.source = replace(h.source, ':held', ':refund')
    WHERE h.member_id = :memberId AND h.account = 'frozen' AND h.kind = 'announcement' AND h.amount > 0 AND h.created_at >= :since`,
  tables: `
    CREATE TABLE announcement_budget (
      id INTEGER PRIMARY KEY AUTOINCREMENT, announcement_id INTEGER NOT NULL, rest INTEGER NOT NULL CHECK (rest >= 0), ended_at INTEGER);
    CREATE UNIQUE INDEX announcement_budget_open ON announcement_budget (announcement_id) WHERE ended_at IS NULL;
  `,
})
