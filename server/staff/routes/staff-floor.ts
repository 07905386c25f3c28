/** The floor of a store as its staff run it: who waits at the door, who has booked, and which table is free. */
import { REFUSED } from '@/api/codes'
import type { staffFloorApi } from '@/api/modules/staff-floor'
import { RESERVATION, TABLE } from '@/api/codes/reservation'
import { TICKET } from '@/api/codes/store-queue'
import {
  deskRecord,
  moveReservation,
  RESERVATION_NO,
  RESERVATION_STEPS,
  reservationById,
  type Reservation,
} from '../../in-store/reservations'
import { answerOnce } from '../../eggs/requests'
import { deskFields, mustChange, onDuty, worksIn, type Duty } from '../staff-duty'
import { arrivalOf, IN_QUEUE, moveTicket, QUEUE_STEPS, queueFigures, type Ticket } from '../../in-store/store-queue'
import { freeTables, isMoved, moveTable, TABLE_STEPS, tableById, tableRecord, type Table } from '../../dining/tables'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../../family'
import { holds } from '../../shared/find-words'
import { dayText, isDay, startOfDay } from '../../time'

/** A floor is that of one store: the first, unless another was asked for. */
const atStore = (duty: Duty): Duty => ({ ...duty, storeId: duty.storeId || (duty.stores[0]?.id ?? 0) })
const queueDesk = (call: Call) => atStore(onDuty(call, 'staff.queue'))
const tableDesk = (call: Call) => atStore(onDuty(call, 'staff.tables.view'))
const bookingDesk = (call: Call) => atStore(onDuty(call, 'staff.reservations.view'))

/** What stands in a store of somebody else answers like what doesn't exist. */
function ownRow<Row extends { store_id: number }>(db: Database, duty: Duty, row: Row | undefined, missing: string): Row {
  const store = row && db.one<{ brand_id: number }>('SELECT brand_id FROM store WHERE id = :id', { id: row.store_id })
  return row && store && worksIn(duty, { ...store, store_id: row.store_id }) ? row : refuse(REFUSED.notThere, missing)
}

const statusIn = ({ input }: Call) => input.integer('status', -1, -1, 9)
const freeAt = (db: Database, { storeId }: Duty) => ({ list: freeTables(db, storeId).map(tableRecord) })

const KINDS: Record<string, string> = { A: '小桌', B: '中桌', C: '大桌', D: '包间' }
const QUEUE = `FROM queue_ticket q JOIN member m ON m.id = q.member_id WHERE q.store_id = :storeId AND ${IN_QUEUE}`

type Guest = Ticket & { nickname: string }
const guestRecord = (db: Database, store_name: string, ticket: Guest, now: number) => ({
  id: ticket.id,
  queue_no: ticket.queue_no,
  status: ticket.status,
  store_id: ticket.store_id,
  store_name,
  contact_name: ticket.nickname,
  // Whoever takes a number leaves no phone.
  contact_phone: '',
  guest_count: ticket.party_size,
  assigned_table_id: ticket.table_id,
  assigned_table_name: tableById(db, ticket.table_id)?.table_name ?? '',
  table_type: KINDS[ticket.queue_no[0]!] ?? '',
  arrive_at: arrivalOf(ticket, now),
})

export default defineFamily({
  spoken: { '/staff/brand/queue': 'list.table_type', '/staff/brand/reservations': 'hall_type' },
  routes: {
    'GET /staff/brand/queue': answers<typeof staffFloorApi.getQueue>((call) => {
      const { db, now } = call
      const duty = queueDesk(call)
      const here = { storeId: duty.storeId, since: startOfDay(now) }
      const name = duty.stores.find(({ id }) => id === duty.storeId)?.name ?? ''
      return {
        // Those who were called stand at the door; then who waits longest, and last what is over, newest first.
        list: db
          .all<Guest>(
            `SELECT q.*, m.nickname ${QUEUE} AND :status IN (-1, q.status)
            ORDER BY CASE q.status WHEN ${TICKET.called} THEN 0 WHEN ${TICKET.waiting} THEN 1 ELSE 2 END,
              CASE WHEN q.status IN (${TICKET.waiting}, ${TICKET.called}) THEN q.due_at ELSE -q.created_at END, q.id LIMIT 300`,
            { ...here, status: statusIn(call) },
          )
          .map((ticket) => guestRecord(db, name, ticket, now)),
        stats: queueFigures(db, duty.storeId, now),
        ...deskFields(duty),
      }
    }),
    'GET /staff/brand/queue/tables': answers<typeof staffFloorApi.getQueueTables>((call) => freeAt(call.db, queueDesk(call))),
    'POST /staff/brand/queue/action': answers<typeof staffFloorApi.actOnQueue>((call) => {
      const { db, input, now } = call
      const duty = queueDesk(call)
      const { id } = ownRow(
        db,
        duty,
        db.one<Ticket>('SELECT * FROM queue_ticket WHERE id = :id', { id: input.id('queue_id') }),
        '没有找到这个号码',
      )
      const wish = { tableId: input.integer('table_id', 0, 0), message: input.text('message', '', 200) }
      return answerOnce(call, () => {
        moveTicket(db, id, input.oneOf('action', QUEUE_STEPS), wish, now)
        return {}
      })
    }),

    'GET /staff/brand/tables': answers<typeof staffFloorApi.getTables>((call) => {
      const duty = tableDesk(call)
      const { storeId } = duty
      const status = statusIn(call)
      const all = call.db.all<Table>('SELECT * FROM dining_table WHERE store_id = :storeId ORDER BY id', { storeId })
      const count = (which: number) => all.filter((table) => table.status === which).length
      return {
        list: all.filter((table) => status < 0 || table.status === status).map(tableRecord),
        stats: { available: count(TABLE.free), occupied: count(TABLE.taken), disabled: count(TABLE.off) },
        ...deskFields(duty, 'tables'),
        permissions: deskFields(duty, 'tables').permissions!,
      }
    }),
    'POST /staff/brand/tables/:id/action': answers<typeof staffFloorApi.actOnTable>((call) => {
      const { db, input, now } = call
      const duty = tableDesk(call)
      mustChange(duty, 'tables')
      const table = ownRow(db, duty, tableById(db, input.id()), '没有找到这张桌')
      const step = input.oneOf('action', TABLE_STEPS)
      // The page says since when they sat there whom it showed: later guests stay.
      const haveGone = (step === 'clear' || step === 'disable') && input.integer('taken_at', table.taken_at) !== table.taken_at
      const move = () => {
        if (haveGone) refuse(REFUSED.notNow, '这张桌换了客人，下拉刷新再看')
        moveTable(db, table, step, now)
        return {}
      }
      // Whoever heard nothing of opening a table that was cleared since opens it for the next guests.
      return answerOnce(call, move, () => haveGone || isMoved(table, step))
    }),
    'GET /staff/brand/tables/:id/qrcode': answers<typeof staffFloorApi.getTableCode>((call) => {
      const duty = tableDesk(call)
      mustChange(duty, 'tables')
      const { store_id, table_no, table_name } = ownRow(call.db, duty, tableById(call.db, call.input.id()), '没有找到这张桌')
      // Any phone's camera opens the page, and the app's own scanner reads the scene.
      const typed_code = `t${store_id}_${table_no}`
      const code = `${call.origin}/pages/dining/table/index?scene=${encodeURIComponent(typed_code)}`
      return { table_name, table_no, typed_code, qr_image: `/api/v1/qrcode/generate?size=600&code=${encodeURIComponent(code)}` }
    }),

    'GET /staff/brand/reservations': answers<typeof staffFloorApi.getReservations>((call) => {
      const { db, input, now } = call
      const duty = bookingDesk(call)
      const day = input.text('date', dayText(now))
      if (!isDay(day)) refuse(REFUSED.badRequest, '日期不正确')
      const here = { storeId: duty.storeId, day }
      const keyword = input.text('keyword', '', 50)
      const stats = db.one<Record<'pending' | 'confirmed' | 'arrived' | 'completed', number>>(
        `SELECT COALESCE(SUM(status = ${RESERVATION.pending}), 0) AS pending, COALESCE(SUM(status = ${RESERVATION.confirmed}), 0) AS confirmed,
          COALESCE(SUM(status = ${RESERVATION.arrived}), 0) AS arrived, COALESCE(SUM(status = ${RESERVATION.done}), 0) AS completed
        FROM reservation WHERE store_id = :storeId AND day = :day`,
        here,
      )!
      return {
        ...listPage(
          db,
          `SELECT * FROM reservation WHERE store_id = :storeId AND day = :day AND :status IN (-1, status)
            AND ${holds(`${RESERVATION_NO} || ' ' || contact || ' ' || phone`)}
          ORDER BY status = ${RESERVATION.cancelled}, hour, id`,
          { ...here, status: statusIn(call), keyword },
          input.page(50),
          (wish: Reservation) => deskRecord(db, wish),
        ),
        stats,
        ...deskFields(duty, 'reservations'),
        permissions: deskFields(duty, 'reservations').permissions!,
      }
    }),
    'GET /staff/brand/reservations/tables': answers<typeof staffFloorApi.getReservationTables>((call) =>
      freeAt(call.db, bookingDesk(call)),
    ),
    'GET /staff/brand/reservations/:id': answers<typeof staffFloorApi.getReservation>((call) => ({
      reservation: deskRecord(call.db, ownRow(call.db, bookingDesk(call), reservationById(call.db, call.input.id()), '没有找到这个预约')),
    })),
    'POST /staff/brand/reservations/:id/action': answers<typeof staffFloorApi.actOnReservation>((call) => {
      const { db, input, now } = call
      const duty = bookingDesk(call)
      mustChange(duty, 'reservations')
      const { id } = ownRow(db, duty, reservationById(db, input.id()), '没有找到这个预约')
      const wish = { tableId: input.integer('table_id', 0, 0), reason: input.text('reason', '', 200) }
      return answerOnce(call, () => ({
        reservation: deskRecord(db, moveReservation(db, id, input.oneOf('action', RESERVATION_STEPS), wish, now)),
      }))
    }),
  },
})
