/** Taking a number at a store. Who holds a live one gets it again, never a second. */
import type { storeQueueApi } from '@/api/modules/store-queue'
import { TICKET } from '../../src/api/codes'
import { storeById } from '../domain/brands'
import { book, isBooked } from '../domain/ledger'
import { cancelTicket, isLive, latestTicket, moveQueue, ticketRecord } from '../domain/store-queue'
import { answers, defineFamily, refuse, type Database } from '../family'
import { dayText, momentOf } from '../time'

/**
 * Booked in the ledger and also written on the ticket, where 0 means that this number brought
 * nothing.
 */
const REWARD = 200
/** Tables for two, four, six and eight call from rows of their own. */
const rowOf = (guests: number) => 'ABCD'[Math.min(3, Math.ceil(guests / 2) - 1)]!

function nextNumber(db: Database, storeId: number, guests: number, now: number): string {
  // One or two guests go to A, three or four to B, five or six to C, and larger parties to D: 5
  // guests give ceil(2.5) - 1 = 2, so C, and 20 give 9, which is held at 3.
  const row = rowOf(guests)
  // Counts from the start of today, so numbering begins again each day. There is no condition on
  // status: a closed ticket still holds its number. The new ticket must be inserted in the same
  // transaction, or two parties could get the same count.
  const { count } = db.one<{ count: number }>(
    'SELECT COUNT(*) AS count FROM queue_ticket WHERE store_id = :storeId AND queue_no LIKE :row AND created_at >= :since',
    { storeId, row: `${row}%`, since: momentOf(dayText(now)) },
  )!
  // With 6 tickets in row B the next is B007. Padding never cuts, so after B999 comes B1000.
  return row + String(count + 1).padStart(3, '0')
}

/** The first number of a day at each store brings eggs. */
function reward(db: Database, memberId: number, storeId: number, now: number): number {
  // The key names member, store and day, so cancelling and taking again on the same day pays
  // nothing, while another store or the next day pays anew.
  const source = `queue:${memberId}:${storeId}:${dayText(now)}`
  if (isBooked(db, source)) return 0
  book(db, { memberId, amount: REWARD, kind: 'activity', title: '门店取号', source }, now)
  return REWARD
}

export default defineFamily({
  routes: {
    'POST /store/queue/take': answers<typeof storeQueueApi.takeQueueNumber>(({ db, memberId, input, now }) => {
      const { id: storeId } = storeById(db, input.id('store_id'))
      const guests = input.integer('party_size', 2, 1, 20)
      // An empty hour means that the guests come now; arrive_at is not looked at in that case.
      const hour = input.oneOf('arrive_type', ['now', 'slot'], 'now') === 'slot' ? input.text('arrive_at') : ''
      if (hour && !/^([01]\d|2[0-3]):00$/.test(hour)) refuse(400, '到店时间不正确')
      const due = hour ? momentOf(`${dayText(now)} ${hour}:00`) : now
      // A slot can be taken until an hour after it began: 14:00 still passes at 14:59 and is
      // refused at 15:00. For guests who come now due equals now, so they always pass.
      if (due + 3600_000 <= now) refuse(400, '这个时段已经过了')

      // Comes before the tickets are read, so that isLive judges them as they stand now.
      moveQueue(db, storeId, now)
      return db.transaction(() => {
        // Look-up and insert share one transaction, which keeps a member from holding two live
        // tickets. The held one comes back as it is, even if this request names another party size
        // or hour.
        const held = latestTicket(db, storeId, memberId)
        if (held && isLive(held)) return ticketRecord(db, held)
        // A slot that has already begun is due at once: 14:00 taken at 14:20 is stored as 14:20.
        db.insert('queue_ticket', {
          store_id: storeId,
          member_id: memberId,
          queue_no: nextNumber(db, storeId, guests, now),
          party_size: guests,
          due_at: Math.max(due, now),
          status: TICKET.waiting,
          reward: reward(db, memberId, storeId, now),
          called_at: 0,
          created_at: now,
        })
        return ticketRecord(db, latestTicket(db, storeId, memberId)!)
      })
    }),
    'GET /store/queue/status': answers<typeof storeQueueApi.getQueueStatus>(({ db, memberId, input, now }) => {
      const storeId = input.id('store_id')
      moveQueue(db, storeId, now)
      const ticket = latestTicket(db, storeId, memberId)
      // A closed ticket shows only with include_closed; without a ticket to show the answer is an
      // empty object.
      return ticket && (isLive(ticket) || input.flag('include_closed')) ? ticketRecord(db, ticket) : {}
    }),
    'POST /store/queue/cancel': answers<typeof storeQueueApi.cancelQueueNumber>(({ db, memberId, input }) => {
      cancelTicket(db, input.id('queue_id'), memberId)
      return { message: '已取消排队' }
    }),
  },
})
