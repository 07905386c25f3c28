/** An evening at the tea house: its tables, who waits at the door and who has booked. None of them works there. */
import { RESERVATION, TABLE } from '@/api/codes/reservation'
import { TICKET } from '@/api/codes/store-queue'
import type { Values } from '../database'
import { dayAfter, dayText, MINUTE } from '../time'
import { samplePhone } from './members'

/**
 * Every ticket and reservation here belongs to this shop, and so does each table that names no
 * other.
 */
const STORE = 11

/**
 * The position gives the id, counted from 1 across both shops, and tickets and reservations refer
 * to it: table 10 is 包间 10. Add rows at the end, or those references move to another table. A name
 * needs a space before its number, because the table number is cut from there.
 */
const TABLES: [name: string, seats: number, place: string, status: number, store?: number][] = [
  ['窗边 1', 4, '一楼靠窗', TABLE.free],
  ['窗边 2', 2, '一楼靠窗', TABLE.taken],
  ['圆桌 3', 6, '一楼', TABLE.taken],
  ['小桌 4', 2, '一楼', TABLE.free],
  ['小桌 5', 2, '一楼', TABLE.taken],
  ['长桌 6', 8, '二楼', TABLE.free],
  ['院子 7', 4, '后院', TABLE.off],
  ['院子 8', 4, '后院', TABLE.taken],
  ['院子 9', 4, '后院', TABLE.free],
  ['包间 10', 6, '二楼', TABLE.taken],
  ['湖景 1', 4, '露台', TABLE.free, 20],
  ['湖景 2', 4, '露台', TABLE.free, 20],
  ['小桌 3', 2, '', TABLE.free, 20],
]

/**
 * For 窗边 1 the table number is the text "1". Ids run on into the second shop, so 湖景 1 has number 1
 * but id 11. A taken table counts as taken from this very moment, the others have 0.
 */
export const sampleTables = (now: number): Values[] =>
  TABLES.map(([table_name, capacity, location, status, store_id = STORE], index) => ({
    id: index + 1,
    store_id,
    table_no: table_name.split(' ')[1]!,
    table_name,
    capacity,
    location,
    status,
    taken_at: status === TABLE.taken ? now : 0,
  }))

/** Minutes since the number was taken; of those that were called also how long that took. */
const TICKETS: [no: string, member: number, guests: number, ago: number, status: number, waited?: number, table?: number][] = [
  ['A001', 2, 2, 150, TICKET.done, 9],
  ['B001', 10, 4, 141, TICKET.done, 16],
  ['A002', 11, 2, 112, TICKET.seated, 12, 2],
  ['C001', 12, 6, 104, TICKET.seated, 24, 3],
  ['A003', 4, 2, 93, TICKET.cancelled],
  ['B002', 2, 3, 80, TICKET.passed, 14],
  ['A004', 3, 2, 34, TICKET.called, 32],
  ['B003', 10, 4, 26, TICKET.waiting],
  ['A005', 4, 2, 19, TICKET.waiting],
  ['B004', 11, 3, 12, TICKET.waiting],
  ['C002', 12, 6, 5, TICKET.waiting],
]

/**
 * In these rows the letter follows the party: A for two guests, B for three or four, C for six. A
 * ticket without a table gets table 0.
 */
export const sampleTickets = (now: number): Values[] =>
  TICKETS.map(([queue_no, member_id, party_size, ago, status, waited, table_id = 0], index) => {
    const created_at = now - ago * MINUTE
    // A001 was taken 150 minutes ago and waited 9, so it was called 141 minutes ago. Without a
    // wait this is 0, meaning not called.
    const called_at = waited ? created_at + waited * MINUTE : 0
    // Being called is not enough: B002 was called and then passed, so its seated_at stays 0. Those
    // who sat down did so one minute after the call.
    const hasSat = status === TICKET.seated || status === TICKET.done
    return {
      id: index + 1,
      store_id: STORE,
      member_id,
      queue_no,
      party_size,
      status,
      table_id,
      created_at,
      called_at,
      due_at: created_at,
      seated_at: hasSat ? called_at + MINUTE : 0,
      reward: 0,
    }
  })

/** `day` counts from today. */
const WISHES: [
  member: number,
  name: string,
  day: number,
  hour: string,
  guests: number,
  hall: '大厅' | '包间',
  status: number,
  more?: Partial<Record<'remark' | 'refusal', string>> & { table_id?: number },
][] = [
  [2, '苏女士', 0, '11:30', 4, '大厅', RESERVATION.done],
  [12, '方先生', 0, '14:00', 6, '包间', RESERVATION.arrived, { table_id: 10 }],
  [11, '叶女士', 0, '18:00', 2, '大厅', RESERVATION.confirmed, { remark: '想坐靠窗' }],
  [3, '周先生', 0, '18:30', 8, '包间', RESERVATION.pending, { remark: '有一位老人，希望不用上楼' }],
  [4, '沈女士', 0, '19:00', 4, '大厅', RESERVATION.pending],
  [10, '江先生', 0, '19:30', 12, '包间', RESERVATION.cancelled, { refusal: '这晚的包间坐不下 12 位' }],
  [2, '苏女士', 1, '18:00', 3, '大厅', RESERVATION.pending],
  [10, '江先生', 1, '19:00', 6, '包间', RESERVATION.confirmed],
]

/**
 * The empty object as default is needed because most rows have no extras, and destructuring
 * undefined would throw. A reservation counts as declined exactly when it has a refusal text.
 * Creation times are 95 minutes apart: the first row was made 190 minutes ago, the last 855.
 */
export const sampleReservations = (now: number): Values[] =>
  WISHES.map(([member_id, contact, days, hour, guests, hall, status, { remark = '', refusal = '', table_id = 0 } = {}], index) => ({
    id: index + 1,
    store_id: STORE,
    member_id,
    hour,
    guests,
    hall,
    contact,
    remark,
    status,
    table_id,
    refusal,
    day: dayAfter(dayText(now), days),
    phone: samplePhone(member_id),
    declined: !!refusal,
    created_at: now - (index + 2) * 95 * MINUTE,
  }))
