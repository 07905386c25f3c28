/**
 * Whoever comes back after a month finds the app as alive as on the first day: what sample members did moves along with the
 * clock, and what has ended begins anew. It touches neither what members have changed, nor what somebody who came here has a part
 * in; what stays as it is, each family says with `renews`. The ledger stands still.
 */
import { stored, type Database, type Values } from './database'
import type { Family, Mode } from './family'
import { hashOf, noteStanding, standing, type GivenRow } from './first-data'
import { HOUR, startOfDay } from './time'

type Row = Record<string, unknown>

interface Move {
  table: string
  rowId: number
  /** Its times, as the source would give them today. */
  times: Values
  /** All else that the source gives. */
  rest: Row
}

/** False where another row still stands in its place. */
function move(db: Database, { table, rowId, times, rest }: Move): boolean {
  const changes = Object.keys(times).map((name) => `${name} = :${name}`)
  if (!db.run(`UPDATE OR IGNORE ${table} SET ${changes.join(', ')} WHERE rowid = :rowId`, { ...times, rowId }).changes) return false
  // What somebody has changed besides stays known as changed.
  noteStanding(db, table, rowId, { ...standing(db, table, rowId), ...rest })
  return true
}

/** A row as it was given at first, by which it is known again. */
interface First {
  row: Values
  hash: string
}

function movesIn(db: Database, table: string, condition: string, firstRows: First[], fresh: Values[], now: number): Move[] {
  if (firstRows.length !== fresh.length) return []
  const givenRows = new Map(db.all<GivenRow>('SELECT * FROM given_row WHERE table_name = :table', { table }).map((row) => [row.given, row]))
  // Members have written far more rows than the source gave: nobody asks about those.
  const inQuestion = db.all<Row & { given_id: number }>(
    `SELECT rowid AS given_id, * FROM ${table}
    WHERE rowid IN (SELECT row_id FROM given_row WHERE table_name = :table) AND (${condition}) IS NOT TRUE`,
    { table, now },
  )
  const rows = new Map<number | undefined, Row>(inQuestion.map(({ given_id, ...row }) => [given_id, row]))
  return firstRows.flatMap(({ row, hash }, index) => {
    const { row_id: rowId, stood } = givenRows.get(hash) ?? {}
    const there = rows.get(rowId)
    if (!rowId || !there) return []
    const next = fresh[index]!
    const names = Object.keys(next)
    if (names.every((name) => there[name] === stored(next[name]))) return []
    // What goes round, such as who leads a board, may be back where it began.
    const isUntouched = hashOf(there) === stood
    const isTime = (name: string) => stored(row[name]) !== stored(next[name]) || (isUntouched && there[name] !== stored(next[name]))
    const times = Object.fromEntries(names.filter(isTime).map((name) => [name, next[name]]))
    const rest = Object.fromEntries(names.filter((name) => !isTime(name)).map((name) => [name, stored(next[name])]))
    // Somebody, or the clock, has gone on from there.
    if (!Object.keys(times).length || hashOf({ ...there, ...rest }) !== stood) return []
    return [{ table, rowId, times, rest }]
  })
}

const firstsOf = (rowsByTable: Record<string, Values[]>, tables: string[]): Record<string, First[]> =>
  Object.fromEntries(tables.map((table) => [table, (rowsByTable[table] ?? []).map((row) => ({ row, hash: hashOf(row) }))]))

/** `firsts` keeps, by family and table, what is the same each time. */
function renew(db: Database, families: Map<string, Family>, firsts: Map<string, Record<string, First[]>>, now: number): void {
  // What moves is known before anything does: a poll and its post, two tables, begin anew together.
  const moves = db.all<{ name: string; mode: Mode; made_at: number }>('SELECT * FROM made_tables').flatMap(({ name, mode, made_at }) => {
    const { renews, firstData } = families.get(name) ?? {}
    if (!renews || !firstData || now - made_at < HOUR) return []
    const rowsAt = (moment: number) => firstData(moment, mode, made_at) as Record<string, Values[]>
    const firstRows = firsts.get(name) ?? firstsOf(rowsAt(made_at), Object.keys(renews))
    firsts.set(name, firstRows)
    const fresh = rowsAt(now)
    return Object.entries(renews).map(([table, condition]) => movesIn(db, table, condition, firstRows[table]!, fresh[table] ?? [], now))
  })
  for (let waitingMoves of moves) {
    // Some wait for the place of the next, such as the sign-ins of a member, one for each day.
    for (let before = Infinity; waitingMoves.length < before;) {
      before = waitingMoves.length
      waitingMoves = waitingMoves.filter((each) => !move(db, each)).reverse()
    }
  }
}

/** Once an hour and as a day begins, before the clock judges what is late. Without a folder nobody comes back, and nothing was noted. */
export function hourlyRenewal(db: Database, families: Map<string, Family>) {
  let renewedAt = -Infinity
  const firsts = new Map<string, Record<string, First[]>>()
  return (now: number): void => {
    if (now - renewedAt < HOUR && startOfDay(now) <= renewedAt) return
    renewedAt = now
    db.transaction(() => renew(db, families, firsts, now))
  }
}
