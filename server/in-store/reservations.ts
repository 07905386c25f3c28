/** Tables asked for in advance. One open wish for each member and store; the store's staff answer it and receive the guests. */
import { REFUSED } from '@/api/codes'
import { RESERVATION } from '@/api/codes/reservation'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { sampleReservations } from '../samples/floor'
import { dayText, HOUR, timeText } from '../time'
import { fullStoreName, storeById } from '../brands/brands'
import { OWN_STORES, isStaffed } from '../brands/left-alone'
import { hasCome } from '../members/sample-members'
import { notify } from '../messages/notifications'
import { tellOwner } from '../messages/shop-notices'
import { seatGuest } from './store-queue'
import { leaveTable, tableById, takeTable } from '../dining/tables'

const TEXTS: Record<number, string> = { 0: '待门店确认', 1: '已确认', 2: '已到店', 3: '已取消', 4: '已完成' }

export interface Reservation extends RowOf<typeof TABLES, 'reservation'> {
  /** By the store, for a reason that may be empty. */
  declined: number
}

/** In SQL too, where staff look for one. */
export const RESERVATION_NO = "('R' || SUBSTR(REPLACE(day, '-', ''), 3) || PRINTF('%04d', id))"

/** As its guest sees it. */
export const reservationRecord = ({ id, store_id, day, hour, guests, hall, status, declined }: Reservation) => ({
  id,
  reservation_no: `R${day.replaceAll('-', '').slice(2)}${String(id).padStart(4, '0')}`,
  store_id,
  reservation_date: day,
  reservation_time: hour,
  guest_count: guests,
  hall_type: hall,
  status,
  status_text: declined ? '已拒绝' : TEXTS[status]!,
})

/** For the staff, who call back and lead to a table. */
export const deskRecord = (db: Database, wish: Reservation) => ({
  ...reservationRecord(wish),
  ...(wish.status === RESERVATION.pending && { status_text: '待确认' }),
  contact_name: wish.contact,
  contact_phone: wish.phone,
  store_name: storeById(db, wish.store_id).name,
  table_name: tableById(db, wish.table_id)?.table_name ?? '',
  remark: wish.remark,
  refusal: wish.refusal,
  can_decline: wish.status === RESERVATION.pending || canCallOff(db, wish),
  created_at: timeText(wish.created_at),
})

export const reservationById = (db: Database, id: number) => db.one<Reservation>('SELECT * FROM reservation WHERE id = :id', { id })

const latest = (db: Database, storeId: number, memberId: number, now: number, which: string) =>
  db.one<Reservation>(
    `SELECT * FROM reservation WHERE store_id = :storeId AND member_id = :memberId AND day >= :today AND ${which} ORDER BY id DESC LIMIT 1`,
    { storeId, memberId, today: dayText(now) },
  )

/** A table that was kept hours ago holds up nobody. */
const LATE = 3 * HOUR
const isOpenAt = (now: number) =>
  `status IN (${RESERVATION.pending}, ${RESERVATION.confirmed}) AND day || ' ' || hour > '${timeText(now - LATE)}'`
export const openWish = (db: Database, storeId: number, memberId: number, now: number) => latest(db, storeId, memberId, now, isOpenAt(now))
/** In all stores, the soonest first. */
export const openWishes = (db: Database, memberId: number, now: number) =>
  db.all<Reservation>(`SELECT * FROM reservation WHERE member_id = :memberId AND ${isOpenAt(now)} ORDER BY day, hour`, { memberId })

export const openWishesAt = (db: Database, storeId: number, now: number) =>
  db.all<Reservation>(`SELECT * FROM reservation WHERE store_id = :storeId AND ${isOpenAt(now)}`, { storeId })

/** What the store did with the last one: the guest has to hear of it, and may then ask for another. */
export function latestAnswer(db: Database, storeId: number, memberId: number, now: number) {
  const wish = latest(db, storeId, memberId, now, '1')
  if (!wish || !(wish.declined || wish.status === RESERVATION.arrived)) return undefined
  return { ...reservationRecord(wish), refusal: wish.refusal, table_name: tableById(db, wish.table_id)?.table_name ?? '' }
}

export function cancelReservation(db: Database, id: number, memberId: number, now: number): void {
  const wish =
    db.one<Reservation>('SELECT * FROM reservation WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
    refuse(REFUSED.notThere, '没有找到这个预约')
  if (wish.status === RESERVATION.cancelled) refuse(REFUSED.badRequest, '这个预约已经取消了')
  if (wish.status >= RESERVATION.arrived) refuse(REFUSED.badRequest, '已经到店了，要改请找店员')
  db.update('reservation', wish.id, { status: RESERVATION.cancelled })
  // A table was kept for them.
  if (wish.status !== RESERVATION.confirmed || `${wish.day} ${wish.hour}` < timeText(now)) return
  tellShop(db, wish, '客人取消了预约', '不来了', now)
}

/** It leads to the staff's list of that day. */
function tellShop(db: Database, { store_id, day, hour, guests }: Reservation, title: string, news: string, now: number): void {
  const { name, brand_id } = storeById(db, store_id)
  const content = `${name} ${day} ${hour}，${guests} 人，${news}。`
  const route = `/pages/staff/reservations?brand_id=${brand_id}&store_id=${store_id}&date=${day}`
  tellOwner(db, brand_id, { category: 'order', title, content, route }, now)
}

const ANSWER_TIME = 2 * 60_000

/** The shop has closed for good. */
export function endReservations(db: Database, brandId: number, now: number): void {
  const open = `SELECT * FROM reservation WHERE ${isOpenAt(now)} AND store_id IN (SELECT id FROM store WHERE brand_id = :brandId)`
  for (const { id, store_id, member_id, day, hour } of db.all<Reservation>(open, { brandId })) {
    db.update('reservation', id, { status: RESERVATION.cancelled, declined: 1, refusal: '店铺关了' })
    const content = `${fullStoreName(db, store_id)} ${day} ${hour}：店铺关了`
    notify(db, member_id, { category: 'order', title: '预约没能安排', content, bizType: 'reservation' }, now)
  }
}

/** The owner hears of whoever wants a table. */
export const tellReserved = (db: Database, wish: Reservation, now: number) => tellShop(db, wish, '有新的预约', '等你确认', now)

type Step = 'decline' | 'confirm' | 'arrived' | 'complete'
const FROM: Record<Step, number> = {
  decline: RESERVATION.pending,
  confirm: RESERVATION.pending,
  arrived: RESERVATION.confirmed,
  complete: RESERVATION.arrived,
}
export const RESERVATION_STEPS = Object.keys(FROM) as Step[]

/** A shop that has paused can't keep what it confirmed. */
const canCallOff = (db: Database, { status, store_id }: Reservation) =>
  status === RESERVATION.confirmed && !!storeById(db, store_id).is_paused

/** Each step once: two of the staff may answer at the same time. */
export function moveReservation(
  db: Database,
  id: number,
  step: Step,
  { tableId = 0, reason = '' }: { tableId?: number; reason?: string },
  now: number,
): Reservation {
  return db.transaction(() => {
    const wish = reservationById(db, id)!
    if (wish.status !== FROM[step] && !(step === 'decline' && canCallOff(db, wish)))
      refuse(REFUSED.badEntry, `这个预约${TEXTS[wish.status]}`)
    const { store_id, member_id, day, hour, guests } = wish
    const tell = (title: string, content: string) =>
      notify(
        db,
        member_id,
        {
          category: 'order',
          title,
          content,
          route: `/pages/tab-booking/index?store_id=${store_id}&mode=reservation`,
          bizType: 'reservation',
        },
        now,
      )
    const place = `${fullStoreName(db, store_id)} ${day} ${hour}`
    const today = dayText(now)
    if (step === 'confirm' && `${day} ${hour}` < timeText(now)) refuse(REFUSED.badEntry, '这个预约的时间已经过了')
    if (step === 'arrived' && day !== today) refuse(REFUSED.badEntry, '客人约的不是今天')

    if (step === 'decline') {
      db.update('reservation', id, { status: RESERVATION.cancelled, declined: 1, refusal: reason })
      tell('预约没能安排', reason ? `${place}：${reason}` : `${place}，换个时间再试试`)
    } else if (step === 'confirm') {
      db.update('reservation', id, { status: RESERVATION.confirmed })
      tell('预约已确认', `${place}，${guests} 人，到时候见`)
    } else if (step === 'arrived') {
      takeTable(db, store_id, tableId, now)
      db.update('reservation', id, { status: RESERVATION.arrived, table_id: tableId })
      seatGuest(db, store_id, member_id, tableId, now)
    } else {
      leaveTable(db, wish.table_id)
      db.update('reservation', id, { status: RESERVATION.done })
    }
    return reservationById(db, id)!
  })
}

const TABLES = `
  CREATE TABLE reservation (
    id INTEGER PRIMARY KEY, store_id INTEGER NOT NULL, member_id INTEGER NOT NULL, day TEXT NOT NULL, hour TEXT NOT NULL, guests INTEGER NOT NULL,
    hall TEXT NOT NULL, contact TEXT NOT NULL, phone TEXT NOT NULL, remark TEXT NOT NULL, status INTEGER NOT NULL,
    declined INTEGER NOT NULL DEFAULT 0, refusal TEXT NOT NULL DEFAULT '', table_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
  CREATE INDEX reservation_member ON reservation (member_id, day);
  CREATE INDEX reservation_store ON reservation (store_id, day);
`

export default defineFamily({
  notices: { reservation: { kind: 'visit' } },
  tables: TABLES,
  personal: { reservation: 'delete' },
  // The shop hears that nobody comes.
  onLeave: (db, memberId, now) => openWishes(db, memberId, now).forEach(({ id }) => cancelReservation(db, id, memberId, now)),
  onShopClosed: endReservations,
  renews: { reservation: `${hasCome()} OR store_id IN ${OWN_STORES}` },
  firstData: (now) => ({ reservation: sampleReservations(now) }),
  /** Whoever waited for an answer in vain hears at least that. */
  passTime(db, now) {
    // Where nobody looks after the brand, a seat is kept after a moment.
    const pendingSql = 'SELECT * FROM reservation WHERE status = :pending AND created_at <= :since'
    for (const { id, store_id, day, hour } of db.all<Reservation>(pendingSql, { pending: RESERVATION.pending, since: now - ANSWER_TIME }))
      if (!isStaffed(db, store_id) && `${day} ${hour}` >= timeText(now)) moveReservation(db, id, 'confirm', {}, now)
    const unanswered = "SELECT * FROM reservation WHERE status = :pending AND day || ' ' || hour < :moment"
    for (const { id, store_id, member_id, day, hour } of db.all<Reservation>(unanswered, {
      pending: RESERVATION.pending,
      moment: timeText(now),
    }))
      db.transaction(() => {
        db.update('reservation', id, { status: RESERVATION.cancelled, declined: 1, refusal: '店家没有回复' })
        const content = `${fullStoreName(db, store_id)} ${day} ${hour}，店家没有回复，很抱歉`
        const route = `/pages/tab-booking/index?store_id=${store_id}&mode=reservation`
        notify(db, member_id, { category: 'order', title: '预约没能安排', content, route, bizType: 'reservation' }, now)
      })
  },
})
