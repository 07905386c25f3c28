/** The check-in page of the shops. */
import type { checkInApi } from '@/api/modules/check-in'
import { brandById, fullStoreName, storeById, storeRecord, type Store } from '../../brands/brands'
import { checkIn, checkInOf, checkInReward, hasCheckInEggs, type CheckIn } from '../check-in'
import { answers, defineFamily, type Call } from '../../family'
import { timeText } from '../../time'
import { eggsOfNumber, promisingTicket } from '../store-queue'
import { distance } from '../../places/distance'

/** The one that is asked for, else the nearest of those whose place is known, or of a brand's. What has closed for a while comes last. */
function storeHere(call: Call): Store | undefined {
  const { db, input } = call
  const place = input.place()
  if (input.has('store_id')) return storeById(db, input.id('store_id'))
  const stores = 'SELECT * FROM store WHERE NOT is_guess AND :brandId IN (0, brand_id)'
  const near = place && db.all<Store>(stores, { brandId: input.integer('brand_id', 0, 0) })
  return near?.sort((a, b) => a.is_paused - b.is_paused || distance(place!, a) - distance(place!, b))[0]
}

function recordOf({ created_at, points }: CheckIn) {
  const [date = '', time = ''] = timeText(created_at).split(' ')
  return { date, time: time.slice(0, 5), points }
}

function promiseAt({ db, visitorId = 0, now }: Call, store?: Store) {
  if (store?.is_paused) return { points: 0 }
  const queue_points = store && promisingTicket(db, visitorId, store.id, now)?.reward
  return { points: (hasCheckInEggs(db, visitorId, now) ? 0 : checkInReward(store)) + (queue_points ?? 0), queue_points }
}

export default defineFamily({
  routes: {
    'GET /store/check-in': answers<typeof checkInApi.getCheckIn>((call) => {
      const { db, visitorId = 0, now } = call
      const store = storeHere(call)
      const done = checkInOf(db, visitorId, now)
      return {
        store: store && storeRecord(store, brandById(db, store.brand_id), call.input.place()),
        ...(done ? { points: done.points, queue_points: eggsOfNumber(db, done) } : promiseAt(call, store)),
        is_done: !!done,
        ...(done && done.store_id !== store?.id && { done_at: fullStoreName(db, done.store_id) }),
        // All of them, one a day at most: the page counts them and adds them up.
        records: db.all<CheckIn>('SELECT * FROM check_in WHERE member_id = :visitorId ORDER BY id DESC', { visitorId }).map(recordOf),
      }
    }),
    'POST /store/check-in': answers<typeof checkInApi.checkIn>(({ db, memberId, input, now }) => {
      const place = { latitude: input.number('latitude'), longitude: input.number('longitude') }
      return recordOf(checkIn(db, memberId, storeById(db, input.id('store_id')), place, now))
    }),
  },
})
