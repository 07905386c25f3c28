/** Activities that members register for: by the platform, or by a brand; in a place, or online. Each has so many places, and most come round again. */
import { REFUSED } from '@/api/codes'
import { REGISTRATION } from '@/api/codes/registration'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { beginning, ending, SAMPLE_ACTIVITIES } from '../samples/activities'
import { HOUR, spanText } from '../time'
import { defineBrandActivities } from '../brands/brand-activities'
import { isTended, TENDED } from '../brands/left-alone'
import { notify } from '../messages/notifications'
import { worksFor } from '../staff/staff'
import type { Registration } from './registrations'

export interface Activity extends RowOf<typeof TABLES, 'activity'> {
  /** 0 for the platform's own. */
  brand_id: number
  /** Empty for what happens online. */
  place: string
  /** 0 for no limit. */
  quota: number
  /** For checking in, once a day; 0 where nobody checks in. */
  daily: number
  /** What the form asks for, and what of it must be filled in, as JSON. */
  fields: string
  /** It comes round again so long after each beginning; 0 for never. */
  every: number
}

/** Under this name its invitations are kept. */
export const INVITED_TO = 'marketing'

export const activityById = (db: Database, id: number): Activity =>
  db.one<Activity>('SELECT * FROM activity WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有这个活动')

export const activityStatus = ({ starts_at, ends_at }: Pick<Activity, 'starts_at' | 'ends_at'>, now: number) =>
  starts_at > now ? 'upcoming' : ends_at <= now ? 'ended' : 'ongoing'
/** The same in SQL. */
export const STATUS_SQL = "CASE WHEN starts_at > :now THEN 'upcoming' WHEN ends_at <= :now THEN 'ended' ELSE 'ongoing' END"
const STATUS_TEXT = { upcoming: '即将开始', ongoing: '报名中', ended: '已结束' }

export const isFull = ({ quota, taken }: Activity) => quota > 0 && taken >= quota
export function statusText(activity: Activity, now: number): string {
  const status = activityStatus(activity, now)
  return status === 'ongoing' && isFull(activity) ? '名额已满' : STATUS_TEXT[status]
}

/** Others can still come. */
export const hasPlaces = (activity: Activity, now: number) => activityStatus(activity, now) !== 'ended' && !isFull(activity)
/** What a friend who comes along brings: nothing once nobody can come any more. */
export const friendEggs = (activity: Activity, now: number): Pick<Activity, 'inviter_reward' | 'invitee_reward'> =>
  hasPlaces(activity, now) ? activity : { inviter_reward: 0, invitee_reward: 0 }

/** The one that counts in the round of now. */
export const registrationFor = (db: Database, { id, round }: Activity, memberId: number | undefined) =>
  db.one<Registration>(
    `SELECT * FROM activity_registration WHERE activity_id = :id AND round = :round AND member_id = :memberId AND status <> ${REGISTRATION.cancelled}`,
    { id, round, memberId: memberId ?? 0 },
  )

/** What taking part brings a member. A shop's own people may come, but earn nothing by it. */
export const rewardFor = (db: Database, { reward, brand_id }: Activity, memberId: number | undefined): number =>
  memberId !== undefined && worksFor(db, memberId, brand_id) ? 0 : reward

/** The same for whoever thinks of coming: nothing where no place is left for them. */
export const promisedTo = (db: Database, activity: Activity, memberId: number | undefined, now: number): number =>
  hasPlaces(activity, now) || registrationFor(db, activity, memberId) ? rewardFor(db, activity, memberId) : 0

/** In SQL, for an activity: somebody stands at its door and reads the codes. */
export const IS_WATCHED = `(place <> '' AND brand_id IN ${TENDED})`

/** What holds for all of them. */
export const rulesOf = (db: Database, activity: Activity, memberId: number | undefined, now: number) => [
  '每人每期报名一次，不来了请取消，把名额让给别人',
  ...(worksFor(db, memberId ?? 0, activity.brand_id)
    ? ['自己店里的活动，金蛋留给客人']
    : [
        activity.place && isTended(db, activity.brand_id)
          ? '到场把凭证码给工作人员看，金蛋马上到账'
          : `${activity.place ? '到场参加' : '不用到场'}，活动结束时金蛋自动到账`,
        ...(activity.daily ? [`报名以后每天扫码签到，再得 ${activity.daily} 枚金蛋`] : []),
      ]),
  ...(friendEggs(activity, now).invitee_reward ? ['朋友从你分享的链接来报名并到场，你们各得金蛋，每个活动一次'] : []),
]

/** Refuses when somebody else was quicker. */
export function takeSeat(db: Database, id: number): void {
  if (!db.run('UPDATE activity SET taken = taken + 1 WHERE id = :id AND (quota = 0 OR taken < quota)', { id }).changes)
    refuse(REFUSED.soldOut, '名额已满，下次早点来')
}
/** The seats of an earlier round are nobody's any more. */
export const giveSeatBack = (db: Database, id: number, round: number) =>
  db.run('UPDATE activity SET taken = taken - 1 WHERE id = :id AND round = :round AND taken > 0', { id, round })

defineBrandActivities('activity', '活动', '/pages/activity/detail?id=', (db, brandId, now, visitorId) =>
  db.all<Activity>('SELECT * FROM activity WHERE brand_id = :brandId ORDER BY ends_at', { brandId }).map((activity) => {
    const status = activityStatus(activity, now)
    const reward = promisedTo(db, activity, visitorId, now)
    return {
      id: activity.id,
      title: activity.title,
      image: activity.cover,
      price_text: '免费',
      extra_text: reward ? `得 ${reward} 枚金蛋` : '',
      time_text: spanText(activity.starts_at, activity.ends_at),
      status: Number(status === 'ongoing'),
      status_key: status === 'ongoing' && isFull(activity) ? 'full' : status,
      status_text: statusText(activity, now),
      participant_count: activity.taken,
      participant_text: `${activity.taken} 人报名`,
    }
  }),
)

/** Whoever wanted to hear of the beginning hears of it once, while one can register: if the server slept over it, of the next. */
function remind(db: Database, now: number): void {
  const due = 'FROM activity_reminder WHERE activity_id IN (SELECT id FROM activity WHERE starts_at <= :now AND ends_at > :now)'
  for (const { member_id, activity_id } of db.all<{ member_id: number; activity_id: number }>(`SELECT * ${due}`, { now })) {
    const { title } = activityById(db, activity_id)
    notify(
      db,
      member_id,
      {
        category: 'activity',
        title: '你等的活动开始报名了',
        content: `「${title}」现在可以报名。`,
        route: `/pages/activity/detail?id=${activity_id}`,
        bizType: 'activity',
        bizId: activity_id,
      },
      now,
    )
  }
  db.run(`DELETE ${due}`, { now })
}

const TABLES = `
  CREATE TABLE activity (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL, cover TEXT NOT NULL, category TEXT NOT NULL,
    place TEXT NOT NULL, quota INTEGER NOT NULL, taken INTEGER NOT NULL CHECK (taken >= 0), reward INTEGER NOT NULL,
    inviter_reward INTEGER NOT NULL, invitee_reward INTEGER NOT NULL, daily INTEGER NOT NULL, fields TEXT NOT NULL,
    starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL, every INTEGER NOT NULL, round INTEGER NOT NULL DEFAULT 1);
  CREATE TABLE activity_reminder (
    member_id INTEGER NOT NULL, activity_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, activity_id));
`

export default defineFamily({
  noticeKinds: [{ category: 'activity', type: 'activity', name: '活动报名', note: '报名结果和开始提醒', place: 10, push: 'activity' }],
  notices: { activity: { cover: 'SELECT cover FROM activity WHERE id = biz_id' } },
  tables: TABLES,
  personal: { activity_reminder: 'delete' },
  onShopClosed(db, brandId, now) {
    db.run('DELETE FROM activity_reminder WHERE activity_id IN (SELECT id FROM activity WHERE brand_id = :brandId)', { brandId })
    db.run(
      'UPDATE activity SET quota = taken, starts_at = MIN(starts_at, :now), ends_at = MIN(ends_at, :now), every = 0 WHERE brand_id = :brandId',
      { brandId, now },
    )
  },
  firstData: (now) => ({
    activity: SAMPLE_ACTIVITIES.map(
      ({ eggs: [reward, inviter_reward, invitee_reward], daily = 0, hours: [start, end, every], cover, ...activity }) => ({
        ...activity,
        daily,
        cover: `/static/images/covers/${cover}.png`,
        reward,
        inviter_reward,
        invitee_reward,
        starts_at: beginning(now, start),
        ends_at: ending(now, end),
        every: every * HOUR,
      }),
    ),
  }),
  passTime(db, now) {
    db.run(
      `UPDATE activity SET taken = 0, round = round + 1,
        starts_at = starts_at + every * CAST((:now - ends_at) / every + 1 AS INTEGER),
        ends_at = ends_at + every * CAST((:now - ends_at) / every + 1 AS INTEGER)
      WHERE every > 0 AND ends_at <= :now`,
      { now },
    )
    remind(db, now)
  },
})
