/** Tables asked for in advance. One open wish for each member and store; the store's staff answer it. */
import type { reservationApi } from '@/api/modules/reservation'
import { isCallbackPhone } from '../../src/utils/phone'
import { storeById } from '../domain/brands'
import { answers, defineFamily, refuse, type Database } from '../family'
import { dayText, momentOf } from '../time'

/**
 * Lets a member ask a store for a table, look up the request and cancel it. openWish settles what
 * counts as open, both for the status route and for the check before a new request is stored. Day
 * and hour are kept as the texts that were sent, and momentOf turns them into a moment just to
 * check how far ahead they lie.
 */
const STATUS = { pending: 0, confirmed: 1, cancelled: 2 } as const
/**
 * The keys repeat the numbers in STATUS. A status added there needs its text here, or status_text
 * is undefined.
 */
const TEXTS: Record<number, string> = { 0: '待门店确认', 1: '已确认', 2: '已取消' }
/**
 * In milliseconds, because FARTHEST is added to now.
 */
const DAY = 24 * 60 * 60_000
const FARTHEST = 30 * DAY

interface Row {
  id: number
  store_id: number
  member_id: number
  /**
   * Year, month and day with leading zeros, so comparing the texts in openWish follows the
   * calendar.
   */
  day: string
  /**
   * Hours and minutes on a 24-hour clock, such as 18:30.
   */
  hour: string
  guests: number
  hall: string
  contact: string
  phone: string
  remark: string
  status: number
  created_at: number
}

/**
 * The reservation number is derived and not stored: the day without its dashes and century, then
 * the id padded to four digits. Id 42 ends it with 0042, and 12345 stays whole. Contact, phone and
 * remark aren't sent back.
 */
const record = ({ id, store_id, day, hour, guests, hall, status }: Row) => ({
  id,
  reservation_no: `R${day.replaceAll('-', '').slice(2)}${String(id).padStart(4, '0')}`,
  store_id,
  reservation_date: day,
  reservation_time: hour,
  guest_count: guests,
  hall_type: hall,
  status,
  status_text: TEXTS[status],
})

/**
 * Below 2 are pending and confirmed. Only the day is compared, so a table for noon still counts as
 * open in the evening and is gone the next day.
 */
const openWish = (db: Database, storeId: number, memberId: number, now: number) =>
  db.one<Row>(
    'SELECT * FROM reservation WHERE store_id = :storeId AND member_id = :memberId AND status < 2 AND day >= :today ORDER BY id DESC LIMIT 1',
    { storeId, memberId, today: dayText(now) },
  )

export default defineFamily({
  tables: `CREATE TABLE reservation (
    id INTEGER PRIMARY KEY, store_id INTEGER NOT NULL, member_id INTEGER NOT NULL, day TEXT NOT NULL, hour TEXT NOT NULL, guests INTEGER NOT NULL,
    hall TEXT NOT NULL, contact TEXT NOT NULL, phone TEXT NOT NULL, remark TEXT NOT NULL, status INTEGER NOT NULL, created_at INTEGER NOT NULL)`,
  routes: {
    'GET /store/reservation/status': answers<typeof reservationApi.getReservationStatus>(({ db, memberId, input, now }) => {
      const wish = openWish(db, input.id('store_id'), memberId, now)
      // Without an open request the answer is an empty object, not an error.
      return wish ? record(wish) : {}
    }),
    'POST /store/reservation/create': answers<typeof reservationApi.createReservation>(({ db, memberId, input, now }) => {
      const { id: storeId } = storeById(db, input.id('store_id'))
      const day = input.text('reservation_date')
      const hour = input.text('reservation_time')
      const phone = input.text('contact_phone')
      if (!/^\d{4}-\d{2}-\d{2}$/.test(day) || !/^([01]\d|2[0-3]):[0-5]\d$/.test(hour)) refuse(80004, '请选择到店时间')
      const moment = momentOf(`${day} ${hour}:00`)
      // Written as a negation so that NaN is refused too: moment <= now would be false for it and
      // let it pass.
      if (!(moment > now)) refuse(80004, '这个时间已经过了，换一个吧')
      // Counted from this very minute and not in whole days: at 18:00 the last time accepted is
      // 18:00 thirty days on.
      if (moment > now + FARTHEST) refuse(80004, '最多可以预约 30 天内的座位')
      if (!isCallbackPhone(phone)) refuse(80004, '请填写正确手机号')
      // The search for an open request and the insert share one transaction, so that what was
      // found still holds when the row is written.
      return db.transaction(() => {
        // Holds just what the member chooses, because each entry is compared with the open request
        // below. Defaults are already filled in, so leaving out guest_count equals an earlier
        // request for 2.
        const wish = {
          day,
          hour,
          guests: input.integer('guest_count', 2, 1, 30),
          hall: input.oneOf('hall_type', ['大厅', '包间'], '大厅'),
          contact: input.text('contact_name', undefined, 20),
          phone,
          remark: input.text('remark', '', 200),
        }
        const held = openWish(db, storeId, memberId, now)
        // The same wish sent twice is one; another one must not seem to be heard.
        if (held && Object.entries(wish).some(([name, value]) => held[name as keyof typeof wish] !== value))
          refuse(80004, '你在这家店已经有一个预约，先取消它再改')
        // A repeat takes the id of the open request and inserts nothing.
        const id =
          held?.id ?? db.insert('reservation', { ...wish, store_id: storeId, member_id: memberId, status: STATUS.pending, created_at: now })
        // Reading the row back gives a repeat its present status, which may be confirmed by then.
        return record(db.one<Row>('SELECT * FROM reservation WHERE id = :id', { id })!)
      })
    }),
    'POST /store/reservation/cancel': answers<typeof reservationApi.cancelReservation>(({ db, memberId, input }) => {
      // With the member in the question, somebody else's reservation gets the same 404 as one that
      // doesn't exist.
      const wish =
        db.one<Row>('SELECT * FROM reservation WHERE id = :id AND member_id = :memberId', { id: input.id('reservation_id'), memberId }) ??
        refuse(404, '没有找到这个预约')
      // Just a cancelled one is turned away, so a confirmed table can be given up as well.
      if (wish.status === STATUS.cancelled) refuse(400, '这个预约已经取消了')
      db.update('reservation', wish.id, { status: STATUS.cancelled })
      return { message: '预约已取消' }
    }),
  },
})
