import { createHash } from 'node:crypto'
import type { Database } from './database'
import type { Family } from './family'

/** The clock for comparing first data: rows that stand relative to today must not look changed tomorrow. */
const COMPARING = Date.UTC(2026, 0, 1)

/**
 * Makes the tables that are missing and fills them. A family whose tables or rows changed in the source starts anew,
 * alone: members and sessions survive a new product.
 */
export function prepareTables(db: Database, families: Map<string, Family>, now: number): void {
  db.script('CREATE TABLE IF NOT EXISTS made_family (name TEXT PRIMARY KEY, fingerprint TEXT NOT NULL, tables TEXT NOT NULL)')
  for (const [name, family] of families) {
    if (!family.tables)
      continue
    const rows = JSON.stringify(family.firstData?.(COMPARING) ?? {})
    const fingerprint = createHash('sha256').update(family.tables).update(rows).digest('hex')
    const made = db.one<{ fingerprint: string, tables: string }>('SELECT fingerprint, tables FROM made_family WHERE name = :name', { name })
    if (made?.fingerprint === fingerprint)
      continue

    const tables = [...family.tables.matchAll(/CREATE TABLE (?:IF NOT EXISTS )?(\w+)/gi)].map((match) => match[1]!)
    db.transaction(() => {
      for (const table of made ? JSON.parse(made.tables) as string[] : [])
        db.script(`DROP TABLE IF EXISTS ${table}`)
      db.script(family.tables!)
      for (const [table, entries] of Object.entries(family.firstData?.(now) ?? {})) {
        for (const entry of entries)
          db.insert(table, entry)
      }
      db.run('INSERT OR REPLACE INTO made_family VALUES (:name, :fingerprint, :tables)', { name, fingerprint, tables })
    })
  }
}
