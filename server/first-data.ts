/**
 * Makes the tables and fills them with what the source gives. A newer version finds the data of an older one: rows are
 * carried over to the new form of their table, new samples join, and what members wrote or changed stays as it is.
 */
import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Database, Values } from './database'
import type { Family, Mode } from './family'

/** The clock for comparing first data: rows that stand relative to today must not look changed tomorrow. */
const COMPARING = Date.UTC(2026, 0, 1)

const NOTES = `
  DROP TABLE IF EXISTS made_family;
  CREATE TABLE IF NOT EXISTS made_tables (name TEXT PRIMARY KEY, fingerprint TEXT NOT NULL, mode TEXT NOT NULL, made_at INTEGER NOT NULL);
  CREATE TABLE IF NOT EXISTS given_row (
    table_name TEXT NOT NULL, row_id INTEGER NOT NULL, given TEXT NOT NULL, stood TEXT NOT NULL, keyed INTEGER NOT NULL,
    PRIMARY KEY (table_name, row_id));
`

/** When and how the first data of a family was made: a start in another mode changes no data. */
interface Made {
  name: string
  fingerprint: string
  mode: Mode
  made_at: number
}

/** A row from the source: what the source said, how it then stood in its table, and whether the source chose its key. */
export interface GivenRow {
  row_id: number
  given: string
  stood: string
  keyed: number
}

type Row = Record<string, unknown>

export const hashOf = (value: unknown) => createHash('sha256').update(JSON.stringify(value)).digest('base64url')
const namesOf = (tables: string) => [...tables.matchAll(/CREATE TABLE (?:IF NOT EXISTS )?(\w+)/gi)].map((match) => match[1]!)
const fingerprintOf = (family: Family, mode: Mode) =>
  hashOf([family.tables, family.catalogues, family.firstData?.(COMPARING, mode, COMPARING)])
/** Running totals, which triggers keep: they are worked out anew from the rows that are carried over. */
const isWorkedOut = (tables: string, table: string) => new RegExp(`CREATE TRIGGER[^]*INSERT INTO ${table}\\b`).test(tables)
const isThere = (db: Database, table: string) => db.has("SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = :table", { table })
interface Column {
  name: string
  type: string
  pk: number
  /** Must hold something, and does where nobody says what. */
  notnull: number
  dflt_value: string | null
}
const columnsOf = (db: Database, table: string) => db.all<Column>(`PRAGMA table_info(${table})`)

/** `folder` is where the data lies; without one they end with the program, and nothing needs to be noted for later. */
export function prepareTables(db: Database, families: Map<string, Family>, now: number, mode: Mode, folder?: string): void {
  const toMake = [...families].filter(([, { tables }]) => tables)
  needOwnTables(toMake)
  db.script(NOTES)
  if (!folder) {
    db.transaction(() => toMake.forEach(([, family]) => makeTables(db, family, { now, made_at: now, mode, isKept: false })))
    return
  }

  // All that was there, until the new form holds it. A start that was killed on the way has left its copy.
  const copy = join(folder, 'app-before.db')
  rmSync(copy, { force: true })

  const made = new Map(db.all<Made>('SELECT * FROM made_tables').map((row) => [row.name, row]))
  const changed = toMake.filter(([name, family]) => {
    const formerTables = made.get(name)
    return formerTables?.fingerprint !== fingerprintOf(family, formerTables?.mode ?? mode)
  })
  if (!changed.length) return

  const tables = changed.flatMap(([, family]) => namesOf(family.tables!))
  if (tables.some((table) => isThere(db, table))) copyData(db, folder, copy)
  db.transaction(() => {
    const lost = changed.flatMap(([name, family]) => {
      const { mode: first = mode, made_at = now } = made.get(name) ?? {}
      const lost = makeTables(db, family, { now, made_at, mode: first, isKept: true })
      db.run('INSERT OR REPLACE INTO made_tables VALUES (:name, :fingerprint, :first, :made_at)', {
        name,
        fingerprint: fingerprintOf(family, first),
        first,
        made_at,
      })
      return lost
    })
    if (!lost.length) return
    const copyPath = copy.replace(/(?=\.db$)/, `-${new Date(now).toISOString().replace(/\D/g, '').slice(0, 14)}`)
    renameSync(copy, copyPath)
    console.warn(`Some rows of ${lost.join(', ')} fit no longer and were left out. All that was there is kept in ${copyPath}.`)
  })
  rmSync(copy, { force: true })
}

/** Two families with one table would bring it into their own form in turn, and each time rows of the other would be lost. */
function needOwnTables(families: [string, Family][]): void {
  const owners = new Map<string, string>()
  for (const [name, { tables }] of families)
    for (const table of namesOf(tables!)) {
      const owner = owners.get(table)
      if (owner) throw new Error(`server/${owner}.ts and server/${name}.ts both make a table '${table}': give the newer one another name.`)
      owners.set(table, name)
    }
}

function copyData(db: Database, folder: string, copy: string): void {
  db.all('PRAGMA wal_checkpoint(TRUNCATE)')
  // By a process of its own: to close a file is to give up all locks on it, and then the next program that looks into the
  // database would throw away what this one still writes.
  execFileSync(process.execPath, ['-e', 'fs.copyFileSync(process.argv[1], process.argv[2])', join(folder, 'app.db'), copy])
}

interface Making {
  now: number
  made_at: number
  mode: Mode
  isKept: boolean
}

/** Returns the tables that lost rows. */
function makeTables(db: Database, family: Family, { now, made_at, mode, isKept }: Making): string[] {
  const tables = namesOf(family.tables!)
  const old = tables.filter((table) => isThere(db, table))
  const knownRows = new Map(old.map((table) => [table, untouchedRows(db, table)]))
  old.forEach((table) => setAside(db, table))
  db.script(family.tables!)
  const lost = old.filter((table) => (isWorkedOut(family.tables!, table) ? db.script(`DROP TABLE former_${table}`) : !carryOver(db, table)))

  // In its new form a row is still what the source gave: it goes on moving with the clock, and takes later corrections.
  for (const [table, { untouched }] of knownRows)
    for (const id of untouched.keys()) {
      const row = standing(db, table, id)
      if (row) noteStanding(db, table, id, row)
    }

  for (const table of old.filter((name) => family.catalogues?.includes(name))) {
    db.run(`DELETE FROM ${table}`)
    db.run('DELETE FROM given_row WHERE table_name = :table', { table })
    knownRows.delete(table)
  }

  // The same rows at two times: by the first they are known again, by the second they are as new as today.
  const rowsAt = (moment: number) => (family.firstData?.(moment, mode, made_at) ?? {}) as Record<string, Values[]>
  const firstRows = rowsAt(made_at)
  const fresh = made_at === now ? firstRows : rowsAt(now)
  const goesOn = (table: string) => family.books?.includes(table) && knownRows.get(table)?.isOnlyGiven === false
  for (const [table, rows] of Object.entries(firstRows).filter(([table]) => !goesOn(table)))
    giveRows(db, table, {
      rows,
      fresh: fresh[table]?.length === rows.length ? fresh[table] : rows,
      knownRows: knownRows.get(table),
      isKept,
    })
  return lost
}

interface Known {
  given: GivenRow[]
  /** Those that nobody has changed. */
  untouched: Map<number, GivenRow>
  /** Whether nobody but the source has ever written here. */
  isOnlyGiven: boolean
}

function untouchedRows(db: Database, table: string): Known {
  const givenRows = db.all<GivenRow>('SELECT * FROM given_row WHERE table_name = :table', { table })
  if (!givenRows.length) return { given: givenRows, untouched: new Map(), isOnlyGiven: !db.has(`SELECT 1 FROM ${table} LIMIT 1`) }
  // Somebody may have deleted it.
  const isUntouched = ({ row_id, stood }: GivenRow) => stood === hashOf(standing(db, table, row_id) ?? null)
  const untouched = new Map(givenRows.filter(isUntouched).map((row) => [row.row_id, row]))
  return {
    given: givenRows,
    untouched,
    isOnlyGiven: untouched.size === db.value(`SELECT COUNT(*) FROM ${table}`) && untouched.size === givenRows.length,
  }
}

export const standing = (db: Database, table: string, rowId: number) =>
  db.one<Row>(`SELECT * FROM ${table} WHERE rowid = :rowId`, { rowId })
export const noteStanding = (db: Database, table: string, rowId: number, row: Row) =>
  db.run('UPDATE given_row SET stood = :stood WHERE table_name = :table AND row_id = :rowId', { stood: hashOf(row), table, rowId })

/** The names of indexes and triggers belong to the whole database, so the old ones go first. */
function setAside(db: Database, table: string): void {
  const indexesAndTriggers = db.all<{ type: string; name: string }>(
    "SELECT type, name FROM sqlite_master WHERE type IN ('index', 'trigger') AND tbl_name = :table AND sql IS NOT NULL",
    { table },
  )
  for (const { type, name } of indexesAndTriggers) db.script(`DROP ${type} ${name}`)
  db.script(`ALTER TABLE ${table} RENAME TO former_${table}`)
}

/** Into the new form of a table go all rows that fit; false when some did not. What they must hold from now on and never had is 0 or empty. */
function carryOver(db: Database, table: string): boolean {
  const former = `former_${table}`
  const before = new Set(columnsOf(db, former).map(({ name }) => name))
  const columns = columnsOf(db, table)
  const shared = columns.flatMap(({ name }) => (before.has(name) ? [name] : []))
  const missing = columns.filter(({ name, pk, notnull, dflt_value }) => !before.has(name) && !pk && notnull && dflt_value === null)
  const hasRowId = !/WITHOUT ROWID\s*$/i.test(db.value<string>('SELECT sql FROM sqlite_master WHERE name = :table', { table }) ?? '')
  const carried = [...(hasRowId ? ['rowid'] : []), ...shared]
  const into = [...carried, ...missing.map(({ name }) => name)].join(', ')
  const from = [...carried, ...missing.map(({ type }) => (type === 'TEXT' ? "''" : '0'))].join(', ')
  db.run(`INSERT OR IGNORE INTO ${table} (${into}) SELECT ${from} FROM ${former}`)
  const [now, then] = [table, former].map((name) => db.value<number>(`SELECT COUNT(*) FROM ${name}`))
  // An id that was used once is never given again, also not that of a deleted row.
  if (isThere(db, 'sqlite_sequence')) {
    db.run(
      `UPDATE sqlite_sequence SET seq = MAX(seq, (SELECT COALESCE(MAX(seq), 0) FROM sqlite_sequence WHERE name = :former)) WHERE name = :table`,
      { table, former },
    )
  }
  db.script(`DROP TABLE ${former}`)
  return now === then
}

interface Giving {
  rows: Values[]
  fresh: Values[]
  knownRows: Known | undefined
  isKept: boolean
}

/**
 * Adds what the source gives anew and takes back what it gives no longer, where nobody has touched it. In a table that
 * members write to, a row that others may name by its key stays.
 */
function giveRows(db: Database, table: string, { rows, fresh, knownRows, isKept }: Giving): void {
  const isFirst = !knownRows?.given.length
  // Older data does not say which rows came from the source: then only an empty table is filled.
  if (knownRows && isFirst && !knownRows.isOnlyGiven) return
  const key = columnsOf(db, table).flatMap(({ name, pk }) => (pk ? [name] : []))
  const hashes = isKept || !isFirst ? rows.map(hashOf) : []
  const wantedHashes = new Set(hashes)
  const gone = (knownRows?.given ?? []).filter((row) => !wantedHashes.has(row.given))
  const there = new Set((knownRows?.given ?? []).map((row) => row.given))

  const back: Row[] = []
  for (const row of gone.filter(({ row_id }) => knownRows!.untouched.has(row_id))) {
    const stood = standing(db, table, row.row_id)
    if (stood && row.keyed && !knownRows!.isOnlyGiven) back.push(stood)
    db.run(`DELETE FROM ${table} WHERE rowid = :id`, { id: row.row_id })
    db.run('DELETE FROM given_row WHERE table_name = :table AND row_id = :id', { table, id: row.row_id })
  }
  const note = (id: number, row: Values, hash: string) =>
    db.insert('given_row', {
      table_name: table,
      row_id: id,
      given: hash,
      stood: hashOf(standing(db, table, id)),
      keyed: key.length > 0 && key.every((name) => name in row),
    })
  fresh.forEach((row, index) => {
    const hash = hashes[index]!
    if (isFirst) {
      const { id } = db.run(insertion('INSERT', table, row), row)
      if (isKept) note(id, row, hash)
    } else if (!there.has(hash)) join(row, hash)
  })

  /** Among rows that members have changed or removed. One that fits nowhere must not keep the server from starting. */
  function join(row: Values, hash: string): void {
    const noted = 'SELECT row_id FROM given_row WHERE table_name = :table'
    const number = key.length === 1 ? Number(row[key[0]!]) : Number.NaN
    // Whoever removed a row doesn't want what the source gives in its place.
    if (db.has(`${noted} AND row_id = :number`, { table, number })) return
    const used = [
      noted,
      `SELECT rowid FROM ${table}`,
      ...(isThere(db, 'sqlite_sequence') ? ['SELECT seq FROM sqlite_sequence WHERE name = :table'] : []),
    ]
    const free = db.value<number>(`SELECT MAX(row_id) + 1 FROM (${used.join(' UNION ALL ')})`, { table })
    const placed = Number.isInteger(number) ? row : { rowid: free, ...row }
    try {
      const { changes, id } = db.run(insertion('INSERT OR IGNORE', table, placed), placed)
      if (changes) note(id, row, hash)
    } catch (error) {
      console.warn(`A new sample for ${table} does not fit, and is left out:`, (error as Error).message)
    }
  }
  for (const row of back) db.run(insertion('INSERT OR IGNORE', table, row as Values), row as Values)
}

const insertion = (how: string, table: string, row: Values) =>
  `${how} INTO ${table} (${Object.keys(row).join(', ')}) VALUES (${Object.keys(row)
    .map((name) => `:${name}`)
    .join(', ')})`
