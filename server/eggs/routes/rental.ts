/** Things to rent by the month, paid for in gold eggs, and offers to lend or borrow the eggs themselves. */
import { REFUSED } from '@/api/codes'
import type { rentalApi, RentalRecord } from '@/api/modules/rental'
import { formatCount } from '@/utils/gold-eggs'
import { dailyRateOf, LEAST_OFFER, RENTAL_DURATIONS } from '@/subjects/eggs/rental'
import { balanceOf, book } from '../ledger'
import { notify } from '../../messages/notifications'
import { answerOnce } from '../requests'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { SAMPLE_RENTALS, SAMPLE_RENTED, rentalBookings } from '../../samples/rentals'
import { DAY, dayText } from '../../time'

const MONTH = 30 * DAY

interface Rental {
  id: number
  member_id: number
  kind: 'item' | 'lend' | 'borrow'
  product_id: number
  name: string
  /** The rent of a month, or the eggs that are offered. */
  points: number
  deposit: number
  created_at: number
  ends_at: number
  /** 1 once the thing is back, or the offer has run out. */
  ended: number
}

const productById = (id: number) => SAMPLE_RENTALS.find((product) => product.id === id)
const OFFERS = { lend: '出借', borrow: '借入' }

function stateOf({ kind, ended }: Rental): Pick<RentalRecord, 'status' | 'statusText'> {
  if (kind === 'item') return ended ? { status: 'returned', statusText: '已归还' } : { status: 'renting', statusText: '租赁中' }
  return ended ? { status: 'expired', statusText: '已过期' } : { status: 'waiting', statusText: '等待匹配' }
}

const recordOf = (rental: Rental): RentalRecord => ({
  id: rental.id,
  product_id: rental.product_id,
  name: rental.name,
  points: rental.kind === 'item' ? rental.points : 0,
  coverImage: productById(rental.product_id)?.coverImage,
  startDate: dayText(rental.created_at),
  endDate: dayText(rental.ends_at),
  ...stateOf(rental),
})

const MOST_OFFER = 1_000_000
/** Of one member, at a time. */
const MOST_OFFERS = 20

/** What waits to be taken, and the eggs that are offered with it: nobody can offer the same ones twice. */
const offersOf = (db: Database, memberId: number) =>
  db.one<{ count: number; eggs: number }>(
    "SELECT COUNT(*) AS count, COALESCE(SUM(IIF(kind = 'lend', points, 0)), 0) AS eggs FROM rental WHERE member_id = :memberId AND kind <> 'item' AND ended = 0",
    { memberId },
  )!

/** With its time: when an account goes its rentals go too, and the next one may get the same id. */
const sourceOf = ({ id, created_at }: Pick<Rental, 'id' | 'created_at'>) => `rental:${id}:${created_at}`

function end(db: Database, rental: Rental, now: number): void {
  const { id, member_id: memberId, name: title, deposit } = rental
  db.update('rental', id, { ended: 1 })
  if (!deposit) return
  const source = sourceOf(rental)
  book(db, { memberId, amount: -deposit, account: 'frozen', kind: 'rental', title, source: `${source}:released` }, now)
  book(
    db,
    { memberId, amount: deposit, kind: 'refund', title: `${title}押金`, source: `${source}:returned`, returns: `${source}:deposit` },
    now,
  )
  const words = { title: '押金已退回', content: `「${title}」租期到了，${deposit} 枚金蛋已退回。` }
  notify(db, memberId, { category: 'order', ...words, route: '/pages/integral/integral-rental/my', bizType: 'rental' }, now)
}

export default defineFamily({
  notices: { rental: { kind: 'after_sale' } },
  tables: `CREATE TABLE rental (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, kind TEXT NOT NULL, product_id INTEGER NOT NULL DEFAULT 0, name TEXT NOT NULL, points INTEGER NOT NULL,
    deposit INTEGER NOT NULL DEFAULT 0, daily_rate REAL NOT NULL DEFAULT 0, description TEXT NOT NULL DEFAULT '',
    created_at INTEGER NOT NULL, ends_at INTEGER NOT NULL, ended INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX rental_member ON rental (member_id, ended);
    CREATE INDEX rental_end ON rental (ended, ends_at)`,
  personal: { rental: 'delete' },
  onLeave: (db, memberId, now) =>
    db
      .all<Rental>('SELECT * FROM rental WHERE member_id = :memberId AND ended = 0', { memberId })
      .forEach((rental) => end(db, rental, now)),
  openingEggs: rentalBookings,
  firstData: (now) => ({
    rental: SAMPLE_RENTED.map(([id, member_id, product_id, months, days]) => ({
      id,
      member_id,
      kind: 'item',
      product_id,
      name: productById(product_id)!.name,
      points: productById(product_id)!.points,
      created_at: now - days * DAY,
      ends_at: now - days * DAY + months * MONTH,
      ended: days * DAY > months * MONTH ? 1 : 0,
    })),
  }),
  spoken: { '/integral-rentals': 'name description spec statusText' },
  passTime(db, now) {
    for (const { id } of db.all<Rental>('SELECT id FROM rental WHERE ended = 0 AND ends_at <= :now', { now }))
      db.transaction(() => {
        const due = db.one<Rental>('SELECT * FROM rental WHERE id = :id AND ended = 0', { id })
        if (due) end(db, due, now)
      })
  },
  routes: {
    'GET /integral-rentals': answers<typeof rentalApi.getRentalProducts>(() => ({ products: SAMPLE_RENTALS })),
    'GET /integral-rentals/my': answers<typeof rentalApi.getMyRentals>(({ db, memberId }) => ({
      records: db
        .all<Rental>('SELECT * FROM rental WHERE member_id = :memberId ORDER BY created_at DESC, id DESC', { memberId })
        .map(recordOf),
    })),
    'GET /integral-rentals/:id': answers<typeof rentalApi.getRentalProduct>(
      ({ input }) => productById(input.id()) ?? refuse(REFUSED.notThere, '物品不存在或已下架'),
    ),

    /** Takes the rent of the shortest period at once; the deposit is set aside until its end. */
    'POST /integral-rentals/:id/rent': answers<typeof rentalApi.rentProduct>((call) => {
      const { db, memberId, input, now } = call
      const {
        id: product_id,
        name: title,
        points,
        deposit,
        minMonths,
      } = productById(input.id()) ?? refuse(REFUSED.notThere, '物品不存在或已下架')
      return answerOnce(call, () => {
        const rent = points * minMonths
        if (balanceOf(db, memberId) < rent + deposit) refuse(REFUSED.eggsShort, '金蛋余额不足')
        const id = db.insert('rental', {
          member_id: memberId,
          kind: 'item',
          product_id,
          name: title,
          points,
          deposit,
          created_at: now,
          ends_at: now + minMonths * MONTH,
        })
        const source = sourceOf({ id, created_at: now })
        book(db, { memberId, amount: -rent, kind: 'rental', title, source }, now)
        if (deposit) {
          book(db, { memberId, amount: -deposit, kind: 'rental', title: `${title}押金`, source: `${source}:deposit` }, now)
          book(db, { memberId, amount: deposit, account: 'frozen', kind: 'rental', title, source: `${source}:held` }, now)
        }
        return { id, message: '租赁成功' }
      })
    }),

    /** An offer moves no eggs: it waits for somebody to take it, for as long as the eggs would have been lent. */
    'POST /integral-rentals': answers<typeof rentalApi.createRentalOffer>((call) => {
      const { db, memberId, input, now } = call
      const kind = input.oneOf('type', ['lend', 'borrow'])
      const points = input.integer('amount', undefined, LEAST_OFFER)
      if (points > MOST_OFFER) refuse(REFUSED.overLimit, `一次最多 ${formatCount(MOST_OFFER)} 枚`)
      const duration = input.integer('duration')
      if (!RENTAL_DURATIONS.some(({ days }) => days === duration)) refuse(REFUSED.badRequest, '请选择租赁时长')
      const description = input.text('description', '', 200)
      return answerOnce(call, () => {
        const { count, eggs } = offersOf(db, memberId)
        if (count >= MOST_OFFERS) refuse(REFUSED.overLimit, `已有 ${count} 个发布在等待匹配，过几天再来`)
        if (kind === 'lend' && balanceOf(db, memberId) < eggs + points) refuse(REFUSED.eggsShort, '可以出借的金蛋不够')
        const id = db.insert('rental', {
          member_id: memberId,
          kind,
          name: `${OFFERS[kind]} ${formatCount(points)} 枚金蛋`,
          points,
          daily_rate: dailyRateOf(duration),
          description,
          created_at: now,
          ends_at: now + duration * DAY,
        })
        return { id, message: '发布成功' }
      })
    }),
  },
})
