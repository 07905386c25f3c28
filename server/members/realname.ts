/** Who members are by their ID cards. The number itself is never kept: only how it looks and a keyed trace that finds it again. */
import { createHmac, randomBytes } from 'node:crypto'
import { defineFamily, type Database } from '../family'

export const REALNAME = { checking: 0, approved: 1, rejected: 2 } as const
const ID_NUMBER = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/
/** What each of the first 17 digits counts; their sum names the last sign. */
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

export const isIdNumber = (text: string): boolean =>
  ID_NUMBER.test(text) && text[17] === '10X98765432'[WEIGHTS.reduce((sum, weight, at) => sum + weight * Number(text[at]), 0) % 11]

export function traceOf(db: Database, idNumber: string): string {
  const stored = db.one<{ secret: string }>('SELECT secret FROM realname_key WHERE id = 1')
  const secret = stored?.secret ?? randomBytes(32).toString('hex')
  if (!stored) db.insert('realname_key', { id: 1, secret })
  return createHmac('sha256', secret).update(idNumber).digest('hex')
}

/** False for the number, or the name, of somebody else than the member who passed the check. */
export function mayBeOwn(db: Database, memberId: number, idNumber: string, name?: string): boolean {
  const checked = db.one<{ id_trace: string; name: string }>(
    'SELECT id_trace, name FROM realname WHERE member_id = :memberId AND status = :status',
    {
      memberId,
      status: REALNAME.approved,
    },
  )
  return !checked || (checked.id_trace === traceOf(db, idNumber) && (name ?? checked.name) === checked.name)
}

export default defineFamily({
  tables: `
    CREATE TABLE realname_key (id INTEGER PRIMARY KEY, secret TEXT NOT NULL);
    CREATE TABLE realname (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, name TEXT NOT NULL, id_mask TEXT NOT NULL, id_trace TEXT NOT NULL,
      status INTEGER NOT NULL, reason TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL, updated_at INTEGER NOT NULL)`,
  personal: { realname: 'delete' },
})
