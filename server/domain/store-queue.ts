/** The queue at a store's door. Nobody stands there in the sample world, so a table frees itself every two minutes. */
import { TICKET } from '../../src/api/codes'
import { defineFamily, refuse, type Database } from '../family'
import { dayText, momentOf } from '../time'
import { book } from './ledger'

const TEXTS: Record<number, string> = { 0: '排队中', 1: '请入座', 2: '已入座', 3: '已取消', 5: '已过号' }

const PACE = 2 * 60_000
/** How long a called guest's table is kept. */
const PATIENCE = 10 * 60_000

export interface Ticket {
  id: number
  store_id: number
  member_id: number
  queue_no: string
  party_size: number
  /** From when the guest may be called. */
  due_at: number
  status: number
  /** Eggs for whoever comes; they are booked at the check-in. Earlier they could be given away, and the table left empty. */
  reward: number
  called_at: number
  created_at: number
}

/** Nobody notes here who takes a seat. Whoever was in the store that day says so by checking in. */
const hasCome = (db: Database, { member_id, store_id, created_at }: Ticket) =>
  !!db.one('SELECT 1 FROM check_in WHERE member_id = :member_id AND store_id = :store_id AND day = :day', {
    member_id,
    store_id,
    day: dayText(created_at),
  })

/** Books what the number of a guest who is in the store has promised, and returns how much that was. */
export function payGuest(db: Database, memberId: number, storeId: number, now: number): number {
  const ticket = db.one<Ticket>(
    'SELECT * FROM queue_ticket WHERE member_id = :memberId AND store_id = :storeId AND reward > 0 AND created_at >= :since',
    { memberId, storeId, since: momentOf(dayText(now)) },
  )
  if (!ticket) return 0
  const source = `queue:${ticket.id}:${ticket.created_at}`
  book(db, { memberId, amount: ticket.reward, kind: 'activity', title: '门店取号', source }, now)
  return ticket.reward
}

/** The table goes to others. A number that nobody came for brings nothing. */
function endPatience(db: Database, ticket: Ticket): void {
  if (hasCome(db, ticket)) return db.update('queue_ticket', ticket.id, { status: TICKET.seated })
  db.update('queue_ticket', ticket.id, { status: TICKET.passed, reward: 0 })
}

/** Calls whoever is next for each table that has become free since somebody last looked. */
function moveQueue(db: Database, storeId: number, now: number): void {
  db.transaction(() => {
    let last = db.one<{ at: number }>('SELECT COALESCE(MAX(called_at), 0) AS at FROM queue_ticket WHERE store_id = :storeId', {
      storeId,
    })!.at
    const waiting = db.all<Ticket>(
      'SELECT * FROM queue_ticket WHERE store_id = :storeId AND status = :status AND due_at <= :now ORDER BY due_at, id',
      { storeId, now, status: TICKET.waiting },
    )
    for (const { id, due_at } of waiting) {
      last = Math.max(last, due_at) + PACE
      if (last > now) break
      db.update('queue_ticket', id, { status: TICKET.called, called_at: last })
    }
    for (const ticket of db.all<Ticket>(
      'SELECT * FROM queue_ticket WHERE store_id = :storeId AND status = :called AND called_at <= :before',
      { storeId, called: TICKET.called, before: now - PATIENCE },
    ))
      endPatience(db, ticket)
  })
}

/** How many parties stand before whoever comes now. */
export function waitingAt(db: Database, storeId: number, now: number): number {
  moveQueue(db, storeId, now)
  return db.one<{ count: number }>('SELECT COUNT(*) AS count FROM queue_ticket WHERE store_id = :storeId AND status = :waiting', {
    storeId,
    waiting: TICKET.waiting,
  })!.count
}

export const latestTicket = (db: Database, storeId: number, memberId: number) =>
  db.one<Ticket>('SELECT * FROM queue_ticket WHERE store_id = :storeId AND member_id = :memberId ORDER BY id DESC LIMIT 1', {
    storeId,
    memberId,
  })

export const isLive = (ticket: Ticket) => ticket.status === TICKET.waiting || ticket.status === TICKET.called

/** It brings nothing then, unless the guest was in the store and has the eggs. */
export function cancelTicket(db: Database, id: number, memberId: number): void {
  const ticket =
    db.one<Ticket>('SELECT * FROM queue_ticket WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
    refuse(404, '没有找到这个号码')
  if (!isLive(ticket)) refuse(400, `这个号码${TEXTS[ticket.status]}`)
  db.update('queue_ticket', id, { status: TICKET.cancelled, reward: hasCome(db, ticket) ? ticket.reward : 0 })
}

export function ticketRecord(db: Database, ticket: Ticket) {
  const ahead =
    ticket.status === TICKET.waiting
      ? db.one<{ count: number }>(
          'SELECT COUNT(*) AS count FROM queue_ticket WHERE store_id = :store_id AND status = 0 AND (due_at < :due_at OR due_at = :due_at AND id < :id)',
          { store_id: ticket.store_id, due_at: ticket.due_at, id: ticket.id },
        )!.count
      : 0
  return {
    queue_id: ticket.id,
    queue_no: ticket.queue_no,
    store_id: ticket.store_id,
    party_size: ticket.party_size,
    status: ticket.status,
    status_text: TEXTS[ticket.status],
    ahead,
    estimate: ticket.status === TICKET.waiting ? ((ahead + 1) * PACE) / 60_000 : 0,
    reward: ticket.reward,
  }
}

export default defineFamily({
  tables: `
    CREATE TABLE queue_ticket (
      id INTEGER PRIMARY KEY, store_id INTEGER NOT NULL, member_id INTEGER NOT NULL, queue_no TEXT NOT NULL, party_size INTEGER NOT NULL,
      due_at INTEGER NOT NULL, status INTEGER NOT NULL, reward INTEGER NOT NULL, called_at INTEGER NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX queue_ticket_store ON queue_ticket (store_id, status);
  `,
  passTime: (db, now) => {
    for (const { store_id } of db.all<{ store_id: number }>(
      `SELECT DISTINCT store_id FROM queue_ticket WHERE status IN (${TICKET.waiting}, ${TICKET.called})`,
    ))
      moveQueue(db, store_id, now)
  },
})
