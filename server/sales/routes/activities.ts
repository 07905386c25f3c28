/** The activities that one can register for, and who wants to be told when they begin. */
import { REFUSED } from '@/api/codes'
import type { activityApi, ActivityRecord } from '@/api/modules/activity'
import {
  activityById,
  activityStatus,
  friendEggs,
  hasPlaces,
  INVITED_TO,
  isFull,
  promisedTo,
  registrationFor,
  rulesOf,
  STATUS_SQL,
  statusText,
  type Activity,
} from '../activities'
import { brandById } from '../../brands/brands'
import { offeredBy } from '../../products/products'
import { answers, defineFamily, listPage, membersOnly, refuse, type Call, type Database } from '../../family'
import { daysBetween } from '@/utils/server-time'
import { spanText, timeText } from '../../time'

const STATUS_NUMBER = { upcoming: 0, ongoing: 1, ended: 2 }

const isReminded = (db: Database, activityId: number, memberId = 0) =>
  Number(db.has('SELECT 1 FROM activity_reminder WHERE activity_id = :activityId AND member_id = :memberId', { activityId, memberId }))

const promise = (place: string, reward: number) => (!reward ? '' : place ? `到场得 ${reward} 枚金蛋` : `参加得 ${reward} 枚金蛋`)

function record({ db, visitorId, now }: Pick<Call, 'db' | 'visitorId' | 'now'>, activity: Activity) {
  const { id, brand_id, title, cover, taken, quota, starts_at, ends_at, place } = activity
  const reward = promisedTo(db, activity, visitorId, now)
  const time_status = activityStatus(activity, now)
  const registration = registrationFor(db, activity, visitorId)
  return {
    id,
    source: brand_id ? 'brand' : 'platform',
    source_label: brand_id ? '品牌活动' : '平台活动',
    type: INVITED_TO,
    title,
    cover_image: cover,
    reward_text: promise(place, reward),
    reward: { items: reward ? [{ name: place ? '到场签到' : '参加到结束', value: reward }] : [] },
    participants: taken,
    participation_limit: quota,
    start_time: timeText(starts_at),
    end_time: timeText(ends_at),
    time_text: spanText(starts_at, ends_at),
    time_status,
    status: STATUS_NUMBER[time_status],
    time_status_text: statusText(activity, now),
    is_full: isFull(activity),
    has_joined: !!registration,
    my_registration_id: registration?.id ?? 0,
    my_reminded: isReminded(db, id, visitorId),
  } satisfies ActivityRecord
}

function hostOf(db: Database, brandId: number) {
  if (!brandId) return {}
  const { name, logo, fans } = brandById(db, brandId)
  const products = { merchant_product_count: offeredBy(db, brandId) }
  return { brand_name: name, merchant_id: brandId, merchant_logo: logo, ...products, merchant_follower_count: fans }
}

export default defineFamily({
  spoken: {
    '/activities': 'title reward_text time_status_text items.name',
    '/activity/detail':
      'title reward_text friend_reward_text time_status_text participation_limit_text location description rules category_name items.name',
  },
  routes: {
    'GET /activities': answers<typeof activityApi.getActivities>((call) => {
      const { db, input, now } = call
      return listPage(
        db,
        `SELECT * FROM activity WHERE :brandId IN (0, brand_id) AND :status IN ('', ${STATUS_SQL})
        ORDER BY ${STATUS_SQL} = 'ended', taken DESC, id DESC`,
        { brandId: input.integer('brand_id', 0, 0), status: input.text('status', ''), now },
        input.page(20),
        (activity: Activity) => record(call, activity),
      )
    }),
    'GET /activity/detail': answers<typeof activityApi.getActivityDetail>((call) => {
      const { db, input, now } = call
      const activity = activityById(db, input.id('activity_id'))
      const { brand_id, place, category, description, quota, taken, ends_at, reward } = activity
      const { inviter_reward, invitee_reward } = friendEggs(activity, now)
      return {
        ...record(call, activity),
        ...hostOf(db, brand_id),
        friend_reward_text: promise(place, hasPlaces(activity, now) ? reward : 0),
        activity_type: INVITED_TO,
        category_name: category,
        location: place,
        description,
        rules: rulesOf(db, activity, call.visitorId, now),
        remain_days: activityStatus(activity, now) === 'ongoing' ? daysBetween(now, ends_at) : 0,
        progress: quota ? Math.min(100, Math.round((taken / quota) * 100)) : 0,
        participation_limit_text: quota ? `共 ${quota} 个名额` : '',
        invite_config: { enabled: !!(inviter_reward || invitee_reward), inviter_amount: inviter_reward, invitee_amount: invitee_reward },
      }
    }),
    'POST /activity-reminders': answers<typeof activityApi.setActivityReminder>(
      membersOnly(({ db, memberId, input, now }) => {
        const activity = activityById(db, input.id('activity_id'))
        if (activityStatus(activity, now) !== 'upcoming') refuse(REFUSED.notNow, '活动已经开始了，现在就能报名')
        db.run('INSERT OR IGNORE INTO activity_reminder VALUES (:memberId, :id, :now)', { memberId, id: activity.id, now })
      }),
    ),
    'DELETE /activity-reminders/:id': answers<typeof activityApi.cancelActivityReminder>(
      membersOnly(
        ({ db, memberId, input }) =>
          void db.run('DELETE FROM activity_reminder WHERE member_id = :memberId AND activity_id = :id', { memberId, id: input.id() }),
      ),
    ),
  },
})
