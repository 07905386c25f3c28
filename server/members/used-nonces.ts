/** The numbers that signed requests carry. */
import { defineFamily, type Database } from '../family'

/** Each serves once: whoever caught the request cannot send it again, not even after a restart. */
export const isFirstUse = (db: Database, nonce: string, endsAt: number) =>
  db.run('INSERT OR IGNORE INTO used_nonce VALUES (:nonce, :endsAt)', { nonce, endsAt }).changes > 0

export default defineFamily({
  tables: `
    CREATE TABLE used_nonce (nonce TEXT PRIMARY KEY, ends_at INTEGER NOT NULL) WITHOUT ROWID;
    CREATE INDEX used_nonce_end ON used_nonce (ends_at);
  `,
  passTime: (db, now) => void db.run('DELETE FROM used_nonce WHERE ends_at < :now', { now }),
})
