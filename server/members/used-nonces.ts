/** The numbers that signed requests carry. */
import { defineFamily, type Database } from '../family'

/**
 * Each serves once: whoever caught the request cannot send it again, not even after a restart. `endsAt` is the same for the same
 * request, so that new ones stand together at the end of the table: each call writes here.
 */
export const isFirstUse = (db: Database, nonce: string, endsAt: number) =>
  db.run('INSERT OR IGNORE INTO used_nonce VALUES (:endsAt, :nonce)', { nonce, endsAt }).changes > 0

export default defineFamily({
  tables: 'CREATE TABLE used_nonce (ends_at INTEGER NOT NULL, nonce TEXT NOT NULL, PRIMARY KEY (ends_at, nonce)) WITHOUT ROWID',
  passTime: (db, now) => void db.run('DELETE FROM used_nonce WHERE ends_at < :now', { now }),
})
