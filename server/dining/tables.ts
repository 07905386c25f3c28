/** The tables of the stores. A free one takes one party, which stays until the table is cleared. */
import { REFUSED } from '@/api/codes'
import { MEAL } from '@/api/codes/dining'
import { RESERVATION, TABLE } from '@/api/codes/reservation'
import { TICKET } from '@/api/codes/store-queue'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { sampleTables } from '../samples/floor'
import { HOUR } from '../time'
import { OWN_STORES } from '../brands/left-alone'

export interface Table extends RowOf<typeof TABLES, 'dining_table'> {
  /** What the code on the table says. */
  table_no: string
  /** Seats; 0 where nobody has counted them. */
  capacity: number
}

/** Nobody sits that long: the staff closed without clearing the table. */
const LONGEST = 12 * HOUR

const TEXTS: Record<number, string> = { [TABLE.off]: '停用', [TABLE.free]: '空闲', [TABLE.taken]: '使用中' }

export const tableRecord = (table: Table) => ({ ...table, status_text: TEXTS[table.status]! })

export const tableById = (db: Database, id: number) => db.one<Table>('SELECT * FROM dining_table WHERE id = :id', { id })

export const freeTables = (db: Database, storeId: number): Table[] =>
  db.all<Table>('SELECT * FROM dining_table WHERE store_id = :storeId AND status = :free ORDER BY id', { storeId, free: TABLE.free })

/** For one party: whoever comes second is told so. Table 0 is none. */
export function takeTable(db: Database, storeId: number, id: number, now: number): void {
  if (!id) return
  const { changes } = db.run(
    'UPDATE dining_table SET status = :taken, taken_at = :now WHERE id = :id AND store_id = :storeId AND status = :free',
    {
      id,
      storeId,
      now,
      taken: TABLE.taken,
      free: TABLE.free,
    },
  )
  if (!changes) refuse(REFUSED.badEntry, '这张桌刚刚有人了，换一张吧')
}

/** For guests who came without a number or a reservation: they sit where they have ordered and paid. */
export const sitDown = (db: Database, storeId: number, name: string, now: number) =>
  db.run('UPDATE dining_table SET status = :taken, taken_at = :now WHERE store_id = :storeId AND table_name = :name AND status = :free', {
    storeId,
    name,
    now,
    taken: TABLE.taken,
    free: TABLE.free,
  })

/** Whoever sat there has gone: that ends their number and their reservation too. */
export function leaveTable(db: Database, id: number, next: number = TABLE.free): void {
  if (!id) return
  db.update('dining_table', id, { status: next })
  db.run('UPDATE queue_ticket SET status = :done WHERE table_id = :id AND status = :seated', {
    id,
    done: TICKET.done,
    seated: TICKET.seated,
  })
  db.run('UPDATE reservation SET status = :done WHERE table_id = :id AND status = :arrived', {
    id,
    done: RESERVATION.done,
    arrived: RESERVATION.arrived,
  })
}

/** An order there has ended: whoever has eaten goes, unless somebody there still eats. Those who sat down since are other guests. */
export function standUp(db: Database, { store_id, table_no }: { store_id: number; table_no: string }): void {
  const ordered = 'SELECT 1 FROM meal m WHERE m.store_id = t.store_id AND m.table_no = t.table_name'
  const id = db.value<number>(
    `SELECT id FROM dining_table t WHERE store_id = :store_id AND table_name = :table_no AND status = ${TABLE.taken}
      AND EXISTS (${ordered} AND m.status = ${MEAL.done} AND m.paid_at >= taken_at)
      AND NOT EXISTS (${ordered} AND m.status < ${MEAL.done} AND m.changed_at >= taken_at)`,
    { store_id, table_no },
  )
  if (id) leaveTable(db, id)
}

type Step = 'open' | 'clear' | 'disable' | 'enable'
/** From where each step leads, and to what. */
const STEPS: Record<Step, { from: number[]; to: number }> = {
  open: { from: [TABLE.free], to: TABLE.taken },
  clear: { from: [TABLE.taken], to: TABLE.free },
  disable: { from: [TABLE.free, TABLE.taken], to: TABLE.off },
  enable: { from: [TABLE.off], to: TABLE.free },
}
export const TABLE_STEPS = Object.keys(STEPS) as Step[]
/** Whether the table is still as this step leaves it. */
export const isMoved = ({ status }: Table, step: Step) => status === STEPS[step].to

export function moveTable(db: Database, table: Table, step: Step, now: number): void {
  const { from, to } = STEPS[step]
  if (!from.includes(table.status)) refuse(REFUSED.badEntry, `这张桌现在是${TEXTS[table.status]}`)
  if (step === 'open') takeTable(db, table.store_id, table.id, now)
  else leaveTable(db, table.id, to)
}

const TABLES = `
  CREATE TABLE dining_table (
    id INTEGER PRIMARY KEY, store_id INTEGER NOT NULL, table_no TEXT NOT NULL, table_name TEXT NOT NULL, capacity INTEGER NOT NULL, location TEXT NOT NULL,
    status INTEGER NOT NULL, taken_at INTEGER NOT NULL DEFAULT 0, UNIQUE (store_id, table_no));`

export default defineFamily({
  tables: TABLES,
  renews: { dining_table: `store_id IN ${OWN_STORES}` },
  firstData: (now) => ({ dining_table: sampleTables(now) }),
  passTime(db, now) {
    const forgotten = 'SELECT id FROM dining_table WHERE status = :taken AND taken_at <= :since'
    for (const { id } of db.all<Table>(forgotten, { taken: TABLE.taken, since: now - LONGEST })) db.transaction(() => leaveTable(db, id))
  },
})
