/**
 * Whoever closed an account and comes back is no new friend of anybody's: else the same two people could earn the reward for an
 * invitation again and again. Of a phone number or a host account only a keyed trace is kept, for a year.
 */
import { defineFamily, type Database } from '../family'
import { DAY } from '../time'
import { traceOf } from './realname'

type Logins = Partial<Record<'phone' | 'wechat_id' | 'apple_id', string | null>>

const tracesOf = (db: Database, { phone, wechat_id, apple_id }: Logins) =>
  [phone, wechat_id, apple_id].filter((login) => typeof login === 'string').map((login) => traceOf(db, login))

export function rememberLogins(db: Database, logins: Logins, now: number): void {
  for (const trace of tracesOf(db, logins)) db.run('INSERT OR REPLACE INTO former_login VALUES (:trace, :now)', { trace, now })
}

export const wasHere = (db: Database, logins: Logins): boolean =>
  tracesOf(db, logins).some((trace) => db.one('SELECT 1 FROM former_login WHERE trace = :trace', { trace }))

export default defineFamily({
  tables: 'CREATE TABLE former_login (trace TEXT PRIMARY KEY, closed_at INTEGER NOT NULL)',
  passTime: (db, now) => void db.run('DELETE FROM former_login WHERE closed_at < :since', { since: now - 365 * DAY }),
})
