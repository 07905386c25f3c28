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

function movesIn(db: Database, table: string, condition: string, given: Values[], fresh: Values[], now: number): Move[] {
  if (given.length !== fresh.length) return []
  const known = new Map(db.all<GivenRow>('SELECT * FROM given_row WHERE table_name = :table', { table }).map((row) => [row.given, row]))
  const stays = new Set(db.all<{ id: number }>(`SELECT rowid AS id FROM ${table} WHERE ${condition}`, { now }).map(({ id }) => id))
  return given.flatMap((row, index) => {
    const { row_id: rowId, stood } = known.get(hashOf(row)) ?? {}
    if (!rowId || stays.has(rowId)) return []
    const next = fresh[index]!
    const there = standing(db, table, rowId)
    // What goes round, such as who leads a board, may be back where it began.
    const isUntouched = !!there && hashOf(there) === stood
    const isTime = (name: string) => stored(row[name]) !== stored(next[name]) || (isUntouched && there[name] !== stored(next[name]))
    const names = Object.keys(next)
    const times = Object.fromEntries(names.filter(isTime).map((name) => [name, next[name]]))
    const rest = Object.fromEntries(names.filter((name) => !isTime(name)).map((name) => [name, stored(next[name])]))
    // Somebody, or the clock, has gone on from there.
    if (!there || !Object.keys(times).length || hashOf({ ...there, ...rest }) !== stood) return []
    return [{ table, rowId, times, rest }]
  })
}

function renew(db: Database, families: Map<string, Family>, now: number): void {
  // What moves is known before anything does: a poll and its post, two tables, begin anew together.
  const moves = db.all<{ name: string; mode: Mode; made_at: number }>('SELECT * FROM made_tables').flatMap(({ name, mode, made_at }) => {
    const { renews, firstData } = families.get(name) ?? {}
    if (!renews || !firstData || now - made_at < HOUR) return []
    const rowsAt = (moment: number) => firstData(moment, mode, made_at) as Record<string, Values[]>
    const [given, fresh] = [rowsAt(made_at), rowsAt(now)]
    return Object.entries(renews).map(([table, condition]) => movesIn(db, table, condition, given[table] ?? [], fresh[table] ?? [], now))
  })
  for (let left of moves) {
    // Some wait for the place of the next, such as the sign-ins of a member, one for each day.
    for (let before = Infinity; left.length < before;) {
      before = left.length
      left = left.filter((each) => !move(db, each)).reverse()
    }
  }
}

/** Once an hour and as a day begins, before the clock judges what is late. Without a folder nobody comes back, and nothing was noted. */
export function hourlyRenewal(db: Database, families: Map<string, Family>) {
  let renewedAt = -Infinity
  return (now: number): void => {
    if (now - renewedAt < HOUR && startOfDay(now) <= renewedAt) return
    renewedAt = now
    db.transaction(() => renew(db, families, now))
  }
}
