/** What members say about a store that they have been to, and about a brand as a whole: its own page lists both. */
import { REFUSED } from '@/api/codes'
import type { brandApi } from '@/api/modules/brand'
import { recordAction } from '../../members/actions'
import { storeById } from '../brands'
import { hasMet, lastVisits } from '../store-visits'
import { isBooked } from '../../eggs/ledger'
import { bookUnseenReward } from '../../eggs/unseen-work'
import { answerOnce } from '../../eggs/requests'
import { obstacle } from '../../refusal'
import { leaveToGuests, worksFor } from '../../staff/staff'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { SAMPLE_BRAND_REVIEWS } from '../../samples/brand-reviews'
import { DAY, dayText } from '../../time'
import { tellReview } from '../../messages/shop-notices'

/** For a review with photos, once a day. */
const REWARD = 100
const rewardSource = (memberId: number, now: number) => `store-review:${memberId}:${dayText(now)}`

const WRITTEN = 'SELECT 1 FROM store_review WHERE store_id = :store_id AND member_id = :memberId AND created_at >= :at'
/** To stores about which the member hasn't written since. */
const openVisits = (db: Database, memberId: number, now: number) =>
  lastVisits(db, memberId, now).filter(
    ({ store_id, at }) =>
      !db.has(WRITTEN, { store_id, memberId, at }) &&
      // A shop's own people are there every day.
      !worksFor(db, memberId, storeById(db, store_id).brand_id),
  )

export default defineFamily({
  tables: `
    CREATE TABLE store_review (
      id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, member_id INTEGER NOT NULL, rating INTEGER NOT NULL, content TEXT NOT NULL, images TEXT NOT NULL,
      created_at INTEGER NOT NULL, reply TEXT NOT NULL DEFAULT '', replied_at INTEGER NOT NULL DEFAULT 0, is_unseen INTEGER NOT NULL DEFAULT 0,
      is_counted INTEGER NOT NULL DEFAULT 1);
    CREATE INDEX store_review_store ON store_review (store_id, member_id, rating, created_at, is_unseen, is_counted);
    CREATE INDEX store_review_guest ON store_review (brand_id, member_id, rating, created_at, store_id, is_counted);
    CREATE UNIQUE INDEX store_review_brand ON store_review (brand_id, member_id) WHERE store_id = 0;
  `,
  personal: { store_review: { images: [] } },
  firstData: (now) => ({
    store_review: SAMPLE_BRAND_REVIEWS.map(([brand_id, member_id, rating, days, content, { images = [], reply = '' } = {}]) => ({
      brand_id,
      store_id: 0,
      member_id,
      rating,
      content,
      images,
      created_at: now - days * DAY,
      reply,
      replied_at: reply && now - (days - 1) * DAY,
    })),
  }),
  spoken: { '/review/store/visits': 'block_reason' },
  routes: {
    'GET /review/store/visits': answers<typeof brandApi.getStoresToReview>(({ db, memberId, input, now }) => ({
      store_ids: openVisits(db, memberId, now).map(({ store_id }) => store_id),
      reward: isBooked(db, rewardSource(memberId, now)) ? 0 : REWARD,
      can_check_in: !db.has('SELECT 1 FROM check_in WHERE member_id = :memberId AND day = :day', { memberId, day: dayText(now) }),
      block_reason: obstacle(() => leaveToGuests(db, memberId, input.integer('brand_id', 0, 0))),
    })),
    'POST /review/store': (call) => {
      const { db, memberId, input, now } = call
      const { id: store_id, brand_id } = storeById(db, input.id('store_id'))
      const content = input.text('content', undefined, 500).trim()
      if (content.length < 5) refuse(REFUSED.badRequest, '至少写 5 个字')
      const images = input.pictures('images', 3)
      const rating = input.integer('rating', undefined, 1, 5)
      leaveToGuests(db, memberId, brand_id)
      return answerOnce(call, () => {
        const { is_unseen } =
          openVisits(db, memberId, now).find((visit) => visit.store_id === store_id) ??
          refuse(REFUSED.barred, '到过这家店才能评价，每去一次写一条')
        const is_counted = Number(hasMet(db, brand_id, memberId, now))
        const review = { brand_id, store_id, member_id: memberId, rating, content, images, created_at: now, is_unseen, is_counted }
        const id = db.insert('store_review', review)
        tellReview(db, brand_id, rating, content, now)
        recordAction(db, memberId, 'review', `brand:${brand_id}`, now)
        const source = rewardSource(memberId, now)
        if (images.length && !isBooked(db, source))
          bookUnseenReward(db, { memberId, amount: REWARD, kind: 'activity', title: '晒图评价门店', source, brandId: brand_id }, now)
        return { id, message: '评价已发布' }
      })
    },
  },
})
