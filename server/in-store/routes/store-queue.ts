/** Taking a number at a store. Who holds a live one gets it again, never a second. */
import { REFUSED } from '@/api/codes'
import type { QueueTicket, storeQueueApi } from '@/api/modules/store-queue'
import { TICKET } from '@/api/codes/store-queue'
import { brandById, isOpen, mustTake, storeById, type Store } from '../../brands/brands'
import { SEATED } from '../../dining/dining'
import { tellReward } from '../../eggs/reward-news'
import { askedToday } from '../../members/actions'
import { checkInOf } from '../check-in'
import {
  cancelTicket,
  hasBroughtEggs,
  isLive,
  keptPlace,
  latestTicket,
  liveTickets,
  payGuest,
  QUEUED,
  ticketRecord,
  type Ticket,
} from '../store-queue'
import { tellOwner } from '../../messages/shop-notices'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { dayText, HOUR, momentOf, startOfDay } from '../../time'

const REWARD = 200
/** Numbers that one member holds at once, in all stores: who waits everywhere comes nowhere. */
const MOST_HELD = 3
/** At one shop: who takes a number and gives it up again and again keeps its phone ringing. */
const MOST_A_DAY = 5
/** Tables for two, four, six and eight call from rows of their own. */
const rowOf = (guests: number) => 'ABCD'[Math.min(3, Math.ceil(guests / 2) - 1)]!

function nextNumber(db: Database, storeId: number, guests: number, now: number): string {
  const row = rowOf(guests)
  // Whoever still waits since yesterday keeps their number to themselves.
  const last = db.value<number>(
    `SELECT COALESCE(MAX(CAST(SUBSTR(queue_no, 2) AS INTEGER)), 0) FROM queue_ticket
    WHERE store_id = :storeId AND queue_no LIKE :row AND (created_at >= :since OR status IN (${TICKET.waiting}, ${TICKET.called}))`,
    { storeId, row: `${row}%`, since: startOfDay(now) },
  )!
  return row + String(last + 1).padStart(3, '0')
}

/** Nothing where nobody can tell who came. */
const rewardAt = ({ is_guess }: Store) => (is_guess ? 0 : REWARD)

/**
 * What a number taken now brings at the check-in. That happens once a day and in one store, so numbers held elsewhere take
 * nothing from it, and who has checked in elsewhere can't do so here any more.
 */
function nextReward(db: Database, memberId: number, store: Store, now: number): number {
  const storeId = store.id
  const today = checkInOf(db, memberId, now)
  if ((today && today.store_id !== storeId) || hasBroughtEggs(db, memberId, now)) return 0
  const since = startOfDay(now)
  const sql = 'SELECT 1 FROM queue_ticket WHERE member_id = :memberId AND store_id = :storeId AND reward > 0 AND created_at >= :since'
  return db.has(sql, { memberId, storeId, since }) ? 0 : rewardAt(store)
}

/** Where the member has checked in today: there is no second time, so a number held elsewhere brings nothing any more. */
function checkedIn(db: Database, memberId: number, storeId: number, now: number): Required<Pick<QueueTicket, 'checked_in'>> {
  const today = checkInOf(db, memberId, now)
  return { checked_in: !today ? 'not_yet' : today.store_id === storeId ? 'here' : 'elsewhere' }
}

/** The owner hears of whoever stands at the door, as of whoever wants a table. */
function tellQueued(db: Database, { id, brand_id, name }: Store, { queue_no: no, party_size }: Ticket, now: number): void {
  const route = `/pages/staff/queue?brand_id=${brand_id}&store_id=${id}`
  tellOwner(db, brand_id, { category: 'order', title: '有客人取号排队', content: `${name} ${no} 号，${party_size} 人。`, route }, now)
}

function ownTicket(db: Database, ticket: Ticket, now: number) {
  const place = checkedIn(db, ticket.member_id, ticket.store_id, now)
  return { ...ticketRecord(db, ticket, now), ...place, ...(place.checked_in === 'elsewhere' && { reward: 0 }) }
}

export default defineFamily({
  spoken: { '/store/queue': 'reminder reason' },
  routes: {
    'POST /store/queue/take': answers<typeof storeQueueApi.takeQueueNumber>(({ db, memberId, input, now }) => {
      const store = storeById(db, input.id('store_id'))
      const storeId = store.id
      const guests = input.integer('party_size', 2, 1, 20)
      const hour = input.oneOf('arrive_type', ['now', 'slot'], 'now') === 'slot' ? input.text('arrive_at') : ''
      if (hour && !/^([01]\d|2[0-3]):00$/.test(hour)) refuse(REFUSED.badRequest, '到店时间不正确')
      const due = hour ? momentOf(`${dayText(now)} ${hour}:00`) : now
      if (due + HOUR <= now) refuse(REFUSED.badRequest, '这个时段已经过了')
      mustTake(store, 'queue')
      if (!SEATED.includes(brandById(db, store.brand_id).category)) refuse(REFUSED.storeClosed, '门店现在不用取号，直接进店就好')
      if (!isOpen(store, now)) refuse(REFUSED.badRequest, `门店 ${store.opens} 开门，到时候再取号`)
      if (!isOpen(store, Math.max(due, now))) refuse(REFUSED.badRequest, '那时门店已经打烊了')

      return db.transaction(() => {
        const formerTicket = latestTicket(db, storeId, memberId)
        if (formerTicket && isLive(formerTicket)) return ownTicket(db, formerTicket, now)
        if (liveTickets(db, memberId).length >= MOST_HELD) refuse(REFUSED.notNow, `最多同时在 ${MOST_HELD} 家店排队，先取消一个再来`)
        if (askedToday(db, 'queue_ticket', memberId, store, now) >= MOST_A_DAY) refuse(REFUSED.notNow, '今天在这家店取的号够多了，明天再来')
        db.insert('queue_ticket', {
          store_id: storeId,
          member_id: memberId,
          queue_no: nextNumber(db, storeId, guests, now),
          party_size: guests,
          due_at: (!hour && formerTicket && keptPlace(db, formerTicket, now)) || Math.max(due, now),
          status: TICKET.waiting,
          reward: nextReward(db, memberId, store, now),
          called_at: 0,
          created_at: now,
        })
        const ticket = latestTicket(db, storeId, memberId)!
        tellQueued(db, store, ticket, now)
        // A guest who checked in first is here already.
        const paid = ticket.reward && checkInOf(db, memberId, now) ? payGuest(db, memberId, storeId, now) : 0
        if (paid) tellReward(db, memberId, QUEUED, paid)
        return ownTicket(db, ticket, now)
      })
    }),
    'GET /store/queue/status': answers<typeof storeQueueApi.getQueueStatus>(({ db, visitorId, input, now }) => {
      const store = storeById(db, input.id('store_id'))
      const storeId = store.id
      if (visitorId === undefined) return { next_reward: rewardAt(store), checked_in: 'not_yet' }
      const ticket = latestTicket(db, storeId, visitorId)
      const isHeld = !!ticket && isLive(ticket)
      return {
        ...checkedIn(db, visitorId, storeId, now),
        // What ended on an earlier day is no news.
        ...(ticket &&
          (isHeld || (input.flag('include_closed') && dayText(ticket.created_at) === dayText(now))) &&
          ownTicket(db, ticket, now)),
        next_reward: isHeld ? 0 : nextReward(db, visitorId, store, now),
      }
    }),
    'POST /store/queue/cancel': answers<typeof storeQueueApi.cancelQueueNumber>(({ db, memberId, input, now }) => {
      cancelTicket(db, input.id('queue_id'), memberId, now)
      return { message: '已取消排队' }
    }),
  },
})
