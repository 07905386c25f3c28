/**
 * The queue at a store's door. Where somebody looks after the shop, its people call, seat and skip, and nothing moves without
 * them. Nobody stands at the other doors, so a table frees itself there every two minutes. Whoever waits hears of each step.
 */
import { REFUSED } from '@/api/codes'
import { TICKET } from '@/api/codes/store-queue'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { sampleTickets } from '../samples/floor'
import { dayText, HOUR, startOfDay, timeText } from '../time'
import { isOpen, fullStoreName, storeById } from '../brands/brands'
import { OWN_STORES, isStaffed } from '../brands/left-alone'
import { isBooked } from '../eggs/ledger'
import { bookUnseen } from '../eggs/unseen-work'
import { hasCome as isSomebody } from '../members/sample-members'
import { notify } from '../messages/notifications'
import { tableById, takeTable } from '../dining/tables'

const TEXTS: Record<number, string> = { 0: '排队中', 1: '请入座', 2: '已入座', 3: '已离店', 4: '已取消', 5: '已过号' }
/** What a reminder says when nobody typed anything. */
const SOON = '即将到号，请提前到店'
/** What is said where people decide, and none of them looks at the queue. */
const QUIET = '店里有一阵没叫号了，可以打电话问问，或者换一家'
const QUIET_TIME = 30 * 60_000

const PACE = 2 * 60_000
/** Numbers of the last hours before midnight still count after it. */
const EVENING = 4 * HOUR
/** How long a called guest's table is kept. */
const PATIENCE = 10 * 60_000
/** Between two calls of people, until two of this day have shown it. */
const USUAL_PACE = 5 * 60_000

export interface Ticket extends RowOf<typeof TABLES, 'queue_ticket'> {
  /** From when the guest may be called. */
  due_at: number
  /** Eggs for whoever comes; they are booked at the check-in. Earlier they could be given away, and the table left empty. */
  reward: number
  /** Where the party sits; 0 where nobody noted it. */
  table_id: number
  /** The last words that the staff sent to whoever waits. */
  reminder: string
}

type Told = Pick<Ticket, 'member_id' | 'store_id'>
const routeAt = (storeId: number) => `/pages/tab-booking/index?store_id=${storeId}`

function tell(db: Database, { member_id, store_id }: Told, title: string, content: string, now: number): void {
  notify(db, member_id, { category: 'order', title, content, route: routeAt(store_id), bizType: 'queue' }, now)
}

const tellCalled = (db: Database, ticket: Ticket, now: number) =>
  tell(db, ticket, '到你了', `${ticket.queue_no} 号，请到${fullStoreName(db, ticket.store_id)}入座`, now)

const neverCalled = (db: Database, { store_id, queue_no: no }: Ticket) =>
  `${fullStoreName(db, store_id)}没有叫 ${no} 号，还想用餐就重新取一个`

function tellPassed(db: Database, ticket: Ticket, now: number): void {
  if (ticket.called_at) tell(db, ticket, '已过号', `${ticket.queue_no} 号已过号，还想用餐就重新取一个`, now)
  else tell(db, ticket, '没有叫到你的号', neverCalled(db, ticket), now)
}

function remind(db: Database, ticket: Ticket, message: string, now: number): void {
  db.update('queue_ticket', ticket.id, { reminder: message })
  tell(db, ticket, '门店提醒', `${ticket.queue_no} 号：${message}`, now)
}

/** Nobody has called for a while, nor said a word: whoever waits hears once what they can do. */
function tellQuiet(db: Database, storeId: number, now: number): void {
  const quiet = db.all<Ticket>(
    `SELECT * FROM queue_ticket q WHERE store_id = :storeId AND status = ${TICKET.waiting} AND due_at <= :since AND reminder <> :QUIET AND ${isSomebody()}
      AND NOT EXISTS (SELECT 1 FROM queue_ticket c WHERE c.store_id = :storeId AND c.called_at > :since AND ${isSomebody('c.member_id')})
      AND NOT EXISTS (SELECT 1 FROM notification WHERE member_id = q.member_id AND route = :route AND created_at > :since)`,
    { storeId, since: now - QUIET_TIME, QUIET, route: routeAt(storeId) },
  )
  for (const ticket of quiet) {
    db.update('queue_ticket', ticket.id, { reminder: QUIET })
    tell(db, ticket, '还没有叫到你', `${ticket.queue_no} 号：${QUIET}`, now)
  }
}

const nextAt = (db: Database, storeId: number, now: number) =>
  db.one<Ticket>(
    'SELECT * FROM queue_ticket WHERE store_id = :storeId AND status = :waiting AND due_at <= :now ORDER BY due_at, id LIMIT 1',
    { storeId, now, waiting: TICKET.waiting },
  )

/** Somebody was called, or waits no longer: whoever comes next gets ready, and hears it once. */
function remindNext(db: Database, storeId: number, now: number): void {
  db.run("UPDATE queue_ticket SET reminder = '' WHERE store_id = :storeId AND reminder = :QUIET", { storeId, QUIET })
  const next = nextAt(db, storeId, now)
  if (next && !next.reminder) remind(db, next, SOON, now)
}

/** Nobody notes here who takes a seat. Whoever was in the store that day says so by checking in. */
const hasCome = (db: Database, { member_id, store_id, created_at }: Ticket) =>
  db.has('SELECT 1 FROM check_in WHERE member_id = :member_id AND store_id = :store_id AND day = :day', {
    member_id,
    store_id,
    day: dayText(created_at),
  })

const sourceOf = ({ id, created_at }: Ticket) => `queue:${id}:${created_at}`

/** A number brings its eggs once a day, wherever it was taken. */
export const hasBroughtEggs = (db: Database, memberId: number, now: number) =>
  db.has("SELECT 1 FROM ledger WHERE member_id = :memberId AND account = 'eggs' AND source LIKE 'queue:%' AND created_at >= :since", {
    memberId,
    since: startOfDay(now),
  })

/** How much of a check-in came for a number. */
export const eggsOfNumber = (db: Database, { member_id, created_at }: { member_id: number; created_at: number }): number =>
  db.value<number>(
    "SELECT SUM(amount) FROM ledger WHERE member_id = :member_id AND bound <> 0 AND created_at = :created_at AND source LIKE 'queue:%'",
    {
      member_id,
      created_at,
    },
  ) ?? 0

export const QUEUED = '门店取号'

/** The number that brings eggs to a guest who is in the store. */
export function promisingTicket(db: Database, memberId: number, storeId: number, now: number): Ticket | undefined {
  if (hasBroughtEggs(db, memberId, now)) return undefined
  // Whoever came late in the evening may be led to a table after midnight.
  return db
    .all<Ticket>(
      `SELECT * FROM queue_ticket WHERE member_id = :memberId AND store_id = :storeId AND reward > 0 AND (created_at >= :since
        OR (created_at >= :evening AND (seated_at >= :since OR status IN (${TICKET.waiting}, ${TICKET.called})))) ORDER BY id DESC`,
      { memberId, storeId, since: startOfDay(now), evening: startOfDay(now) - EVENING },
    )
    .find((each) => !isBooked(db, sourceOf(each)))
}

/** Books what that number has promised, and returns how much that was, for the caller to tell. */
export function payGuest(db: Database, memberId: number, storeId: number, now: number): number {
  const ticket = promisingTicket(db, memberId, storeId, now)
  if (!ticket) return 0
  const source = sourceOf(ticket)
  return bookUnseen(db, { memberId, amount: ticket.reward, kind: 'activity', title: QUEUED, source }, now)
}

/** Nobody is waited for any longer. A number that nobody came for brings nothing. */
function endPatience(db: Database, ticket: Ticket, now: number): void {
  if (hasCome(db, ticket)) return db.update('queue_ticket', ticket.id, { status: TICKET.seated })
  db.update('queue_ticket', ticket.id, { status: TICKET.passed, reward: 0 })
  tellPassed(db, ticket, now)
}

/** Nobody waits that long: these numbers were left standing when the store closed. */
function endForgotten(db: Database, storeId: number, now: number): void {
  const wait = isOpen(storeById(db, storeId), now) ? 8 * HOUR : 2 * HOUR
  for (const ticket of db.all<Ticket>(
    `SELECT * FROM queue_ticket WHERE store_id = :storeId AND status IN (${TICKET.waiting}, ${TICKET.called}) AND MAX(created_at, due_at, called_at) <= :since`,
    { storeId, since: now - wait },
  ))
    db.transaction(() => endPatience(db, ticket, now))
}

/** Calls whoever is next for each table that has become free since somebody last looked. */
function moveQueue(db: Database, storeId: number, now: number): void {
  endForgotten(db, storeId, now)
  if (isStaffed(db, storeId)) return db.transaction(() => tellQuiet(db, storeId, now))
  const store = storeById(db, storeId)
  db.transaction(() => {
    let last = db.value<number>('SELECT COALESCE(MAX(called_at), 0) FROM queue_ticket WHERE store_id = :storeId', {
      storeId,
    })!
    const waiting = db.all<Ticket>(
      'SELECT * FROM queue_ticket WHERE store_id = :storeId AND status = :status AND due_at <= :now ORDER BY due_at, id',
      { storeId, now, status: TICKET.waiting },
    )
    const called = waiting.filter((ticket) => {
      last = Math.max(last, ticket.due_at) + PACE
      // Nobody is called to a closed door.
      if (last > now || !isOpen(store, now)) return false
      // Time may have stood still while nobody called the server: a guest who hears of the table only now can still come.
      db.update('queue_ticket', ticket.id, { status: TICKET.called, reminder: '', called_at: last > now - PATIENCE ? last : now })
      tellCalled(db, ticket, now)
      return true
    })
    if (called.length) remindNext(db, storeId, now)
    for (const ticket of db.all<Ticket>(
      'SELECT * FROM queue_ticket WHERE store_id = :storeId AND status = :called AND called_at <= :before',
      { storeId, called: TICKET.called, before: now - PATIENCE },
    ))
      endPatience(db, ticket, now)
  })
}

/** In SQL, for `queue_ticket q`: everybody of today, and whoever still waits. */
export const IN_QUEUE = `(q.created_at >= :since OR q.status IN (${TICKET.waiting}, ${TICKET.called}))`

/** How the day goes at a store's door. */
export const queueFigures = (db: Database, storeId: number, now: number) =>
  db.one<Record<'waiting_count' | 'today_completed' | 'avg_wait_minutes', number>>(
    `SELECT COALESCE(SUM(q.status = ${TICKET.waiting}), 0) AS waiting_count, COALESCE(SUM(q.seated_at >= :since), 0) AS today_completed,
      CAST(ROUND(COALESCE(AVG(CASE WHEN q.seated_at >= :since THEN MAX(0, q.seated_at - q.due_at) END), 0) / 60000) AS INTEGER) AS avg_wait_minutes
    FROM queue_ticket q WHERE q.store_id = :storeId AND ${IN_QUEUE}`,
    { storeId, since: startOfDay(now) },
  )!

/** How many parties stand before whoever comes now, without those who will come in the evening. */
export function waitingAt(db: Database, storeId: number, now: number): number {
  moveQueue(db, storeId, now)
  return db.value<number>(`SELECT COUNT(*) FROM queue_ticket WHERE store_id = :storeId AND status = ${TICKET.waiting} AND due_at <= :now`, {
    storeId,
    now,
  })!
}

export const latestTicket = (db: Database, storeId: number, memberId: number) =>
  db.one<Ticket>('SELECT * FROM queue_ticket WHERE store_id = :storeId AND member_id = :memberId ORDER BY id DESC LIMIT 1', {
    storeId,
    memberId,
  })

export const isLive = (ticket: Ticket) => ticket.status === TICKET.waiting || ticket.status === TICKET.called
/** In all stores. */
export const liveTickets = (db: Database, memberId: number) =>
  db.all<Ticket>(
    `SELECT * FROM queue_ticket WHERE member_id = :memberId AND status IN (${TICKET.waiting}, ${TICKET.called}) ORDER BY due_at`,
    { memberId },
  )

export const liveTicketsAt = (db: Database, storeId: number) =>
  db.all<Ticket>(`SELECT * FROM queue_ticket WHERE store_id = :storeId AND status IN (${TICKET.waiting}, ${TICKET.called})`, { storeId })

/** If they came next and had heard of it, in whichever words, whoever stands behind them does now. Nobody is asked to a closed door. */
function endWait(db: Database, { id, store_id, reminder }: Ticket, end: Partial<Ticket>, now: number): void {
  const wasNext = !!reminder && reminder !== QUIET && nextAt(db, store_id, now)?.id === id
  db.update('queue_ticket', id, end)
  if (wasNext && isOpen(storeById(db, store_id), now)) remindNext(db, store_id, now)
}

/** It brings nothing then, unless the guest was in the store and has the eggs. */
const giveUp = (db: Database, ticket: Ticket, status: number, now: number) =>
  endWait(db, ticket, { status, reward: hasCome(db, ticket) ? ticket.reward : 0 }, now)

export function cancelTicket(db: Database, id: number, memberId: number, now: number): void {
  const ticket =
    db.one<Ticket>('SELECT * FROM queue_ticket WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
    refuse(REFUSED.notThere, '没有找到这个号码')
  if (!isLive(ticket)) refuse(REFUSED.badRequest, `这个号码${TEXTS[ticket.status]}`)
  giveUp(db, ticket, TICKET.cancelled, now)
}

/** The shop closes for good. */
export function endQueue(db: Database, brandId: number, now: number): void {
  const waiting = `SELECT * FROM queue_ticket WHERE store_id IN (SELECT id FROM store WHERE brand_id = :brandId)
    AND status IN (${TICKET.waiting}, ${TICKET.called})`
  for (const ticket of db.all<Ticket>(waiting, { brandId })) {
    db.update('queue_ticket', ticket.id, { status: TICKET.cancelled, reward: 0 })
    const content = `${fullStoreName(db, ticket.store_id)}关了，${ticket.queue_no} 号不用等了。`
    notify(
      db,
      ticket.member_id,
      { category: 'order', title: '排队已取消', content, route: '/pages/tab-booking/index', bizType: 'queue' },
      now,
    )
  }
}

const KEPT_TABLES = 3
/** Whoever missed their call and comes back before three others were called stands where they stood; undefined otherwise. */
export function keptPlace(db: Database, { status, store_id, called_at, due_at }: Ticket, now: number): number | undefined {
  if (status !== TICKET.passed || called_at < startOfDay(now)) return undefined
  const others = db.value<number>('SELECT COUNT(*) FROM queue_ticket WHERE store_id = :store_id AND called_at > :called_at', {
    store_id,
    called_at,
  })!
  return others < KEPT_TABLES ? due_at : undefined
}

/** A guest who is led to a table waits no longer, whatever brought them there. */
export function seatGuest(db: Database, storeId: number, memberId: number, tableId: number, now: number): void {
  const ticket = latestTicket(db, storeId, memberId)
  if (ticket && isLive(ticket)) endWait(db, ticket, { status: TICKET.seated, table_id: tableId, seated_at: now }, now)
}

type Step = 'call' | 'recall' | 'remind' | 'seat' | 'skip' | 'cancel'
const WAITS = [TICKET.waiting, TICKET.called] as number[]
const FROM: Record<Step, number[]> = {
  call: [TICKET.waiting],
  recall: [TICKET.called],
  remind: WAITS,
  seat: WAITS,
  skip: WAITS,
  cancel: WAITS,
}
export const QUEUE_STEPS = Object.keys(FROM) as Step[]

/** What the staff do with a number. Two of them may do it at the same time: then it is done once. */
export function moveTicket(
  db: Database,
  id: number,
  step: Step,
  { tableId = 0, message = '' }: { tableId?: number; message?: string },
  now: number,
): void {
  db.transaction(() => {
    const ticket = db.one<Ticket>('SELECT * FROM queue_ticket WHERE id = :id', { id })!
    if (!FROM[step].includes(ticket.status)) refuse(REFUSED.badEntry, `这个号码${TEXTS[ticket.status]}`)
    const { store_id, member_id, queue_no: no } = ticket
    const store = fullStoreName(db, store_id)

    if (step === 'call' || step === 'recall') {
      db.update('queue_ticket', id, { status: TICKET.called, reminder: '', called_at: now })
      tellCalled(db, ticket, now)
      remindNext(db, store_id, now)
    } else if (step === 'remind') {
      remind(db, ticket, message || SOON, now)
    } else if (step === 'seat') {
      takeTable(db, store_id, tableId, now)
      seatGuest(db, store_id, member_id, tableId, now)
      tell(db, ticket, '已入座', tableId ? `${store} · ${tableById(db, tableId)!.table_name}` : store, now)
    } else if (step === 'skip') {
      giveUp(db, ticket, TICKET.passed, now)
      // Whoever skips a number has called it, if only aloud.
      const called_at = ticket.called_at || now
      db.update('queue_ticket', id, { called_at })
      tellPassed(db, { ...ticket, called_at }, now)
    } else {
      giveUp(db, ticket, TICKET.cancelled, now)
      tell(db, ticket, '排队已取消', `${store}取消了 ${no} 号，有疑问请问店员`, now)
    }
  })
}

/** How long it takes until the next one is called. */
function paceOf(db: Database, storeId: number, now: number): number {
  if (!isStaffed(db, storeId)) return PACE
  const { calls, first, last } = db.one<Record<'calls' | 'first' | 'last', number>>(
    'SELECT COUNT(*) AS calls, MIN(called_at) AS first, MAX(called_at) AS last FROM queue_ticket WHERE store_id = :storeId AND called_at >= :since',
    { storeId, since: startOfDay(now) },
  )!
  return calls > 1 ? Math.min(10 * 60_000, Math.max(PACE, (last - first) / (calls - 1))) : USUAL_PACE
}

/** Minutes until so many parties have been called. */
export const minutesFor = (db: Database, storeId: number, parties: number, now: number): number =>
  Math.round((parties * paceOf(db, storeId, now)) / 60_000)

/** The hour that a guest has named, until it has come. */
export const arrivalOf = ({ due_at }: Ticket, now: number) => (due_at > now ? timeText(due_at).slice(11, 16) : '')

export function ticketRecord(db: Database, ticket: Ticket, now: number) {
  const ahead =
    ticket.status === TICKET.waiting
      ? db.value<number>(
          `SELECT COUNT(*) FROM queue_ticket WHERE store_id = :store_id AND status = ${TICKET.waiting} AND (due_at < :due_at OR due_at = :due_at AND id < :id)`,
          { store_id: ticket.store_id, due_at: ticket.due_at, id: ticket.id },
        )!
      : 0
  // Nobody can say how long it takes where nobody calls, nor what the evening brings.
  const isMoving =
    ticket.status === TICKET.waiting && ticket.due_at <= now && ticket.reminder !== QUIET && isOpen(storeById(db, ticket.store_id), now)
  return {
    queue_id: ticket.id,
    queue_no: ticket.queue_no,
    store_id: ticket.store_id,
    party_size: ticket.party_size,
    status: ticket.status,
    status_text: TEXTS[ticket.status],
    ahead,
    arrive_at: arrivalOf(ticket, now),
    estimate: isMoving ? minutesFor(db, ticket.store_id, ahead + 1, now) : 0,
    ...(ticket.status === TICKET.passed && !ticket.called_at && { reason: neverCalled(db, ticket) }),
    reward: ticket.reward,
    reminder: ticket.reminder,
    table_name: tableById(db, ticket.table_id)?.table_name ?? '',
  }
}

const TABLES = `
  CREATE TABLE queue_ticket (
    id INTEGER PRIMARY KEY, store_id INTEGER NOT NULL, member_id INTEGER NOT NULL, queue_no TEXT NOT NULL, party_size INTEGER NOT NULL,
    due_at INTEGER NOT NULL, status INTEGER NOT NULL, reward INTEGER NOT NULL, called_at INTEGER NOT NULL, seated_at INTEGER NOT NULL DEFAULT 0,
    table_id INTEGER NOT NULL DEFAULT 0, reminder TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
  CREATE INDEX queue_ticket_member ON queue_ticket (member_id, status);
  CREATE INDEX queue_ticket_store ON queue_ticket (store_id, status);
`

export default defineFamily({
  noticeKinds: [{ category: 'order', type: 'visit', name: '排队、预约和用餐', note: '叫号、预约结果、出餐', place: 30 }],
  notices: { queue: { kind: 'visit' } },
  tables: TABLES,
  personal: {
    // How long guests wait is worked out from all of them.
    queue_ticket: 'keep',
  },
  onLeave: (db, memberId, now) => liveTickets(db, memberId).forEach(({ id }) => cancelTicket(db, id, memberId, now)),
  onShopClosed: endQueue,
  renews: { queue_ticket: `${isSomebody()} OR store_id IN ${OWN_STORES}` },
  firstData: (now) => ({ queue_ticket: sampleTickets(now) }),
  passTime: (db, now) => {
    for (const { store_id } of db.all<{ store_id: number }>(
      `SELECT DISTINCT store_id FROM queue_ticket WHERE status IN (${TICKET.waiting}, ${TICKET.called})`,
    ))
      moveQueue(db, store_id, now)
  },
})
