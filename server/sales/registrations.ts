/**
 * A member's place in an activity, one for each round. It brings its eggs when it is completed: by the staff's scan of the
 * code, or by itself at the end where nobody stands at a door.
 */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import { REGISTRATION } from '@/api/codes/registration'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { obstacle } from '../refusal'
import { beginning, ending, SAMPLE_ACTIVITIES, SAMPLE_REGISTRATIONS } from '../samples/activities'
import { samplePhone } from '../samples/members'
import { dayText, HOUR } from '../time'
import {
  activityById,
  activityStatus,
  giveSeatBack,
  INVITED_TO,
  isFull,
  IS_WATCHED,
  registrationFor,
  takeSeat,
  type Activity,
} from './activities'
import { defineCounterCode } from '../coupons/counter-codes'
import { isReturning } from '../members/former-logins'
import { book, isBooked } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { bookUnseenReward, owedFor } from '../eggs/unseen-work'
import { hasCome } from '../members/sample-members'
import { notify } from '../messages/notifications'
import { worksFor } from '../staff/staff'

export interface Registration extends RowOf<typeof TABLES, 'activity_registration'> {
  status: (typeof REGISTRATION)[keyof typeof REGISTRATION]
  /** Those of its round. */
  starts_at: number
}

export const ownRegistration = (db: Database, id: number, memberId: number): Registration =>
  db.one<Registration>('SELECT * FROM activity_registration WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.notThere, '没有找到这次报名')

/** Why nobody can register now; empty when one can. */
export function closedReason(activity: Activity, now: number): string {
  const status = activityStatus(activity, now)
  if (status === 'upcoming') return '报名还没有开始'
  if (status === 'ended') return '活动已经结束'
  return isFull(activity) ? '名额已满，下次早点来' : ''
}

function newCode(db: Database): string {
  const code = `8${Array.from({ length: 7 }, () => randomInt(10)).join('')}`
  return db.has('SELECT 1 FROM activity_registration WHERE code = :code', { code }) ? newCode(db) : code
}

type Words = Pick<Registration, 'real_name' | 'phone' | 'remark'>
const MISSING: Record<keyof Words, string> = { real_name: '请填写姓名', phone: '请填写手机号', remark: '请填写备注' }

/** What the form asks for, and nothing else: a name that nobody typed is not kept. */
function askedWords({ fields }: Activity, words: Words): Words {
  const askedFields = JSON.parse(fields) as Partial<Record<keyof Words, boolean>>
  const isAsked = (name: keyof Words) => name in askedFields || !Object.keys(askedFields).length
  const keptWords = { real_name: '', phone: '', remark: '' }
  for (const name of Object.keys(MISSING) as (keyof Words)[]) {
    if (askedFields[name] && !words[name]) refuse(REFUSED.badRequest, MISSING[name])
    if (isAsked(name)) keptWords[name] = words[name]
  }
  if (keptWords.phone && !/^1\d{10}$/.test(keptWords.phone)) refuse(REFUSED.badRequest, '手机号不对，请核对一下')
  return keptWords
}

/** Whoever asks again, since the answer got lost, has the place that they have. */
export function register(db: Database, memberId: number, activityId: number, words: Words, now: number): Registration {
  return db.transaction(() => {
    const activity = activityById(db, activityId)
    const formerRegistration = registrationFor(db, activity, memberId)
    if (formerRegistration) return formerRegistration
    const reason = closedReason(activity, now)
    if (reason) refuse(REFUSED.notNow, reason)
    const keptWords = askedWords(activity, words)
    takeSeat(db, activityId)
    const { round, starts_at, ends_at } = activity
    const id = db.insert('activity_registration', {
      ...keptWords,
      activity_id: activityId,
      round,
      member_id: memberId,
      status: REGISTRATION.joined,
      code: newCode(db),
      starts_at,
      ends_at,
      created_at: now,
    })
    return ownRegistration(db, id, memberId)
  })
}

/** Once it is over, nobody else can have the place. */
export const canCancel = ({ status, ends_at }: Registration, now: number) => status === REGISTRATION.joined && ends_at > now

export function cancelRegistration(db: Database, id: number, memberId: number, now: number): void {
  db.transaction(() => {
    const registration = ownRegistration(db, id, memberId)
    const { status, activity_id, round } = registration
    // Asked for twice, it is as wanted.
    if (status === REGISTRATION.cancelled) return
    if (!canCancel(registration, now))
      refuse(REFUSED.notNow, status === REGISTRATION.completed ? '已经参加过的活动不能取消' : '活动已经结束')
    db.update('activity_registration', id, { status: REGISTRATION.cancelled })
    giveSeatBack(db, activity_id, round)
  })
}

type Pay = (...booking: Parameters<typeof bookUnseenReward>) => unknown

/** Both get their eggs once for each activity, however often it comes round, and not for whoever closed an account and came back. */
function payInvitation(db: Database, activity: Activity, memberId: number, pay: Pay, now: number): void {
  const { id, title: name, inviter_reward, invitee_reward } = activity
  const invitation = db.one<{ inviter_id: number }>(
    'SELECT inviter_id FROM activity_invite WHERE member_id = :memberId AND activity_type = :type AND activity_id = :id',
    { memberId, type: INVITED_TO, id: String(id) },
  )
  const source = `activity:${id}:invited:${memberId}`
  if (!invitation || isBooked(db, source) || isBooked(db, `${source}:inviter`) || isReturning(db, memberId)) return
  const title = `邀请好友参加：${name}`
  if (invitee_reward) pay(db, { memberId, amount: invitee_reward, kind: 'activity', title, source }, now)
  const isThere = db.has('SELECT 1 FROM member WHERE id = :id AND disabled_at IS NULL', { id: invitation.inviter_id })
  // The friend's eggs tell that it was paid. Else each of a thousand made-up friends would bring one egg more than a day may.
  if (inviter_reward && isThere)
    pay(db, { memberId: invitation.inviter_id, amount: inviter_reward, kind: 'activity', title, source: `${source}:inviter` }, now, 0)
}

function complete(db: Database, { id, member_id: memberId, activity_id }: Registration, pay: Pay, now: number): void {
  const activity = activityById(db, activity_id)
  const { title, reward, brand_id: brandId } = activity
  db.update('activity_registration', id, { status: REGISTRATION.completed, used_at: now })
  // A shop's own people may take part, but earn nothing by it, nor do made-up guests: their eggs would wait for whoever logs in as them.
  if (worksFor(db, memberId, brandId) || !db.has(`SELECT 1 WHERE ${hasCome(':memberId')}`, { memberId })) return
  const source = `registration:${id}`
  pay(db, { memberId, amount: reward, kind: 'activity', title: `参加活动：${title}`, source, brandId }, now)
  payInvitation(db, activity, memberId, pay, now)
  const came = reward - (owedFor(db, source)?.rest ?? 0)
  const words = { title: '活动金蛋到账了', content: `参加「${title}」，得 ${came} 枚金蛋。` }
  const route = `/pages/activity/voucher?id=${id}`
  notify(db, memberId, { ...words, category: 'activity', route, bizType: 'registration', bizId: id }, now)
}

/** The staff's scan at the door. */
defineCounterCode((db, code, now) => {
  const registration = db.one<Registration>('SELECT * FROM activity_registration WHERE code = :code', { code })
  if (!registration) return undefined
  const { status, member_id, ends_at } = registration
  const { title, brand_id } = activityById(db, registration.activity_id)
  const isJoined = status === REGISTRATION.joined
  return {
    type: 'activity',
    status: status === REGISTRATION.completed ? 'used' : isJoined && ends_at > now ? 'available' : 'blocked',
    action: 'activity_verify',
    brand_id,
    member_id,
    title,
    store_id: 0,
    worth: 0,
    reason: status === REGISTRATION.completed ? '这个码已经用过了' : isJoined ? '活动已经结束' : '这次报名已经取消',
    use: () => complete(db, registration, bookReward, now),
  }
})

const dailySource = (activityId: number, memberId: number, now: number) => `activity:${activityId}:day:${memberId}:${dayText(now)}`
export const hasCheckedInAt = (db: Database, activityId: number, memberId: number | undefined, now: number) =>
  memberId !== undefined && isBooked(db, dailySource(activityId, memberId, now))

/** By the code that hangs where it takes place: what the activity gives each day to those who take part. Answers how much. */
export function checkInAt(db: Database, activityId: number, memberId: number, now: number): number {
  return db.transaction(() => {
    const activity = activityById(db, activityId)
    const { id, title: name, daily, brand_id: brandId } = activity
    if (!daily) refuse(REFUSED.notNow, '这个活动不用签到')
    if (activityStatus(activity, now) !== 'ongoing') refuse(REFUSED.notNow, closedReason(activity, now))
    if (!registrationFor(db, activity, memberId)) refuse(REFUSED.notNow, '先参与活动，再来签到')
    if (worksFor(db, memberId, brandId)) refuse(REFUSED.notNow, '自己店里的活动，金蛋留给客人')
    const source = dailySource(id, memberId, now)
    if (isBooked(db, source)) refuse(PLACE_REFUSED.checkedIn, '今天已经签到过了')
    book(db, { memberId, amount: daily, kind: 'activity', title: `活动签到：${name}`, source, brandId }, now)
    return daily
  })
}

/** For an account that closes: others may have the places. */
export function endRegistrations(db: Database, memberId: number, now: number): void {
  for (const { id } of db.all<{ id: number }>(
    `SELECT id FROM activity_registration WHERE member_id = :memberId AND status = ${REGISTRATION.joined} AND ends_at > :now`,
    { memberId, now },
  ))
    cancelRegistration(db, id, memberId, now)
}

/** For a shop that closes: nobody will be at the door. */
function callOff(db: Database, brandId: number, now: number): void {
  for (const { id, member_id, activity_id } of db.all<Registration>(
    `SELECT * FROM activity_registration WHERE status = ${REGISTRATION.joined} AND ends_at > :now
      AND activity_id IN (SELECT id FROM activity WHERE brand_id = :brandId)`,
    { brandId, now },
  )) {
    cancelRegistration(db, id, member_id, now)
    const words = { title: '活动取消了', content: `「${activityById(db, activity_id).title}」的店铺关了。` }
    const route = `/pages/activity/voucher?id=${id}`
    notify(db, member_id, { ...words, category: 'activity', route, bizType: 'registration', bizId: id }, now)
  }
}

/**
 * What comes round again doesn't begin before an empty room: about half of those who came at first are back, and some of the sample
 * members register, more for some than for others.
 */
function beginRound(db: Database, { id, round, quota }: Activity, now: number): void {
  const first = SAMPLE_ACTIVITIES.find((activity) => activity.id === id)?.taken ?? 0
  db.update('activity', id, { taken: Math.round((first * (5 + (round % 3))) / 12) })
  const guests = db.all<{ id: number; nickname: string }>(
    `SELECT id, nickname FROM member WHERE NOT (${hasCome('id')}) AND (id * 3 + :round + :activity) % 5 > :activity % 3 ORDER BY (id * 7 + :activity) % 11 LIMIT :most`,
    { round, activity: id, most: quota ? Math.ceil(quota / 3) : 12 },
  )
  // Whoever may not come stays away, and time goes on.
  for (const guest of guests)
    obstacle(() => register(db, guest.id, id, { real_name: guest.nickname, phone: samplePhone(guest.id), remark: '到时候见' }, now))
}

/** Thousands may end at once, and others must not wait for all of them. */
const AT_ONCE = 40

/** Each end is looked at once: whoever didn't come while somebody stood at the door gets nothing later either. */
function settleEnds(db: Database, now: number): void {
  // Older data doesn't say since when: all that had ended was looked at each time.
  const since = db.value<number>('SELECT until FROM settled_ends') ?? 0
  const ended = db.all<Registration>(
    `SELECT r.* FROM activity_registration r JOIN activity a ON a.id = r.activity_id
    WHERE r.status = ${REGISTRATION.joined} AND r.ends_at > :since AND r.ends_at <= :now AND NOT ${IS_WATCHED} LIMIT ${AT_ONCE}`,
    { since, now },
  )
  for (const registration of ended) complete(db, registration, bookUnseenReward, now)
  if (ended.length < AT_ONCE) db.run('INSERT OR REPLACE INTO settled_ends VALUES (1, :now)', { now })
}

const TABLES = `
  CREATE TABLE settled_ends (id INTEGER PRIMARY KEY, until INTEGER NOT NULL);
  CREATE TABLE activity_registration (
    id INTEGER PRIMARY KEY AUTOINCREMENT, activity_id INTEGER NOT NULL, round INTEGER NOT NULL, member_id INTEGER NOT NULL, status INTEGER NOT NULL,
    real_name TEXT NOT NULL, phone TEXT NOT NULL, remark TEXT NOT NULL, code TEXT NOT NULL UNIQUE, starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL,
    created_at INTEGER NOT NULL, used_at INTEGER);
  CREATE UNIQUE INDEX activity_registration_live ON activity_registration (activity_id, round, member_id) WHERE status <> ${REGISTRATION.cancelled};
  CREATE INDEX activity_registration_member ON activity_registration (member_id, status);
` as const

export default defineFamily({
  tables: TABLES,
  personal: { activity_registration: 'delete' },
  onLeave: endRegistrations,
  onShopClosed: callOff,
  firstData: (now) => ({
    activity_registration: SAMPLE_REGISTRATIONS.map((registration) => {
      const [start, end] = SAMPLE_ACTIVITIES.find(({ id }) => id === registration.activity_id)!.hours
      const [starts_at, ends_at] = [beginning(now, start), ending(now, end)]
      const words = { real_name: '林小满', phone: samplePhone(1), remark: '' }
      return { ...registration, ...words, round: 1, starts_at, ends_at, created_at: starts_at + HOUR }
    }),
  }),
  passTime(db, now) {
    const begun = `SELECT * FROM activity a WHERE round > 1 AND taken = 0 AND starts_at <= :now AND ends_at > :now
      AND NOT EXISTS (SELECT 1 FROM activity_registration WHERE activity_id = a.id AND round = a.round)`
    for (const activity of db.all<Activity>(begun, { now })) beginRound(db, activity, now)
    db.transaction(() => settleEnds(db, now))
  },
})
