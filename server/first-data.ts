import { createHash } from 'node:crypto'
import type { Database } from './database'
import type { Family, Mode } from './family'

/** The clock for comparing first data: rows that stand relative to today must not look changed tomorrow. */
const COMPARING = Date.UTC(2026, 0, 1)

interface Made {
  name: string
  fingerprint: string
  tables: string
}

/**
 * Makes the tables that are missing and fills them. A family whose tables or rows changed in the source starts anew,
 * alone. Only when the truths in `domain` changed, all do: an order without its member would be worse than none.
 */
export function prepareTables(db: Database, families: Map<string, Family>, now: number, mode: Mode): void {
  db.script('CREATE TABLE IF NOT EXISTS made_family (name TEXT PRIMARY KEY, fingerprint TEXT NOT NULL, tables TEXT NOT NULL)')
  const made = new Map(db.all<Made>('SELECT * FROM made_family').map((row) => [row.name, row]))
  const wanted = [...families]
    .filter(([, family]) => family.tables)
    .map(([name, family]) => ({ name, family, fingerprint: fingerprintOf(family, mode) }))
  // A family that only moved to another file keeps its rows.
  for (const { name, fingerprint } of wanted.filter(({ name }) => !made.has(name))) {
    const old = [...made.values()].find((row) => row.fingerprint === fingerprint && !families.get(row.name)?.tables)
    if (!old) continue
    db.run('UPDATE made_family SET name = :name WHERE name = :old', { name, old: old.name })
    made.delete(old.name)
    made.set(name, { ...old, name })
  }
  const changed = wanted.filter(({ name, fingerprint }) => made.get(name)?.fingerprint !== fingerprint)
  const all = changed.some(({ name }) => !name.includes('/routes/') && made.has(name))

  // Its tables may stand in another family now.
  const gone = [...made.keys()].filter((name) => !wanted.some((family) => family.name === name))

  db.transaction(() => {
    for (const name of [...gone, ...(all ? wanted : changed).map(({ name }) => name)]) {
      for (const table of JSON.parse(made.get(name)?.tables ?? '[]') as string[]) db.script(`DROP TABLE IF EXISTS ${table}`)
      db.run('DELETE FROM made_family WHERE name = :name', { name })
    }
    for (const { name, family, fingerprint } of all ? wanted : changed) {
      db.script(family.tables!)
      for (const [table, rows] of Object.entries(family.firstData?.(now, mode) ?? {})) {
        for (const row of rows) db.insert(table, row)
      }
      const tables = [...family.tables!.matchAll(/CREATE TABLE (?:IF NOT EXISTS )?(\w+)/gi)].map((match) => match[1]!)
      db.run('INSERT OR REPLACE INTO made_family VALUES (:name, :fingerprint, :tables)', { name, fingerprint, tables })
    }
  })
}

const fingerprintOf = (family: Family, mode: Mode) =>
  createHash('sha256')
    .update(family.tables!)
    .update(JSON.stringify(family.firstData?.(COMPARING, mode) ?? {}))
    .digest('hex')
