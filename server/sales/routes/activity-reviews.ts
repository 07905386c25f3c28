/** What members say about the games of the activity centre: each game once, and only by whoever has played it. */
import { REFUSED } from '@/api/codes'
import type { activityApi } from '@/api/modules/activity'
import { ACTIVITY_REVIEW_TYPES, LONGEST_REVIEW } from '@/subjects/sales/reviewed-games'
import { countActions } from '../../members/actions'
import { bookReward } from '../../eggs/reward-news'
import { notify } from '../../messages/notifications'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, membersOnly, refuse, type Call, type Database, type RowOf } from '../../family'
import { obstacle } from '../../refusal'
import { HOUR, timeText } from '../../time'

const REWARD = 10

/** "waiting" until it was looked through; "read" brings nothing. */
interface ActivityReview extends RowOf<typeof TABLES, 'activity_review'> {
  reward_status: 'waiting' | 'issued' | 'read'
}

/** Each character counts once for this: what is typed to fill the line says nothing. */
const [GOOD_LENGTH, GOOD_VARIETY] = [20, 10]
const saysSomething = (content: string) => [...content].length >= GOOD_LENGTH && new Set(content).size >= GOOD_VARIETY

/** Refuses where the member has nothing to say about a game, or has said it. */
function checkReview(db: Database, memberId: number, activity_type: string): void {
  if (!countActions(db, memberId, `game:${activity_type}`, 0)) refuse(REFUSED.notNow, '玩过以后再来评价吧')
  if (db.has('SELECT 1 FROM activity_review WHERE member_id = :memberId AND activity_type = :activity_type', { memberId, activity_type }))
    refuse(REFUSED.notNow, '这个活动你已经评价过了')
}

/** Belongs into a transaction. */
function writeReview({ db, memberId, input, now }: Call): { id: number } {
  const activity_type = input.oneOf('activity_type', ACTIVITY_REVIEW_TYPES)
  checkReview(db, memberId, activity_type)
  return {
    id: db.insert('activity_review', {
      member_id: memberId,
      activity_type,
      rating: input.integer('rating', undefined, 1, 5),
      content: input.text('content', undefined, LONGEST_REVIEW),
      images: input.pictures('images', 3),
      created_at: now,
    }),
  }
}

/** The house reads a review within the hour. */
function lookThrough(db: Database, now: number): void {
  for (const { id, member_id, content } of db.all<ActivityReview>(
    "SELECT * FROM activity_review WHERE reward_status = 'waiting' AND created_at <= :since",
    { since: now - HOUR },
  ))
    db.transaction(() => {
      const isGood = saysSomething(content)
      db.update('activity_review', id, { reward_status: isGood ? 'issued' : 'read' })
      if (!isGood) return
      bookReward(db, { memberId: member_id, amount: REWARD, kind: 'activity', title: '活动评价', source: `activity_review:${id}` }, now)
      const route = '/pages/activity/review-list'
      notify(db, member_id, { category: 'activity', title: '评价通过了', content: `谢谢你的认真，${REWARD} 枚金蛋已到账。`, route }, now)
    })
}

const TABLES = `CREATE TABLE activity_review (
  id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, activity_type TEXT NOT NULL, rating INTEGER NOT NULL, content TEXT NOT NULL,
  images TEXT NOT NULL DEFAULT '[]', reward_status TEXT NOT NULL DEFAULT 'waiting', created_at INTEGER NOT NULL, UNIQUE (member_id, activity_type))`

export default defineFamily({
  tables: TABLES,
  personal: { activity_review: 'delete' },
  passTime: lookThrough,
  spoken: { '/activity-reviews': 'games.block_reason' },
  routes: {
    'POST /activity-review': answers<typeof activityApi.submitActivityReview>(
      membersOnly((call) => answerOnce(call, () => writeReview(call))),
    ),
    'GET /activity-reviews/my': answers<typeof activityApi.getMyActivityReviews>(
      membersOnly(({ db, memberId, input }) => ({
        ...listPage(
          db,
          'SELECT * FROM activity_review WHERE member_id = :memberId ORDER BY id DESC',
          { memberId },
          input.page(20),
          ({ id, activity_type, rating, content, reward_status, created_at }: ActivityReview) => ({
            id,
            activity_type,
            rating,
            content,
            reward_status,
            created_at: timeText(created_at),
          }),
        ),
        games: ACTIVITY_REVIEW_TYPES.map((type) => ({ type, block_reason: obstacle(() => checkReview(db, memberId, type)) })),
      })),
    ),
  },
})
