/**
 * Sport challenges of brands. A ride counts as the server measured it, for whoever was let in, so many times a day; a trip counts
 * when all its stops were reached.
 */
import { REFUSED } from '@/api/codes'
import type { ChallengeParticipation, ChallengeRecord, ChallengeRide } from '@/api/modules/challenge'
import { SIGNUP } from '@/api/codes/challenge'
import { brandById } from '../brands/brands'
import { checkClaim, claimCoupon, couponById } from '../coupons/coupons'
import { bookUnseen } from '../eggs/unseen-work'
import { notify } from '../messages/notifications'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { obstacle } from '../refusal'
import { SAMPLE_CHALLENGES, SAMPLE_RIDES, SAMPLE_SIGNUPS } from '../samples/challenges'
import { sampleRuns } from '../samples/sport-runs'
import { defineReview } from '../shared/reviews'
import { DAY, HOUR, MINUTE, startOfDay, timeText } from '../time'
import { walkedMetres } from '../trips/reached'
import { ownTrip, stopsOf } from '../trips/trips'
import { checkRun, metresOf, ownRun, partsNamed, settleRun, wayOf } from './runs'
import { OWN_SHOPS } from '../brands/left-alone'
import { hasCome } from '../members/sample-members'

export type Challenge = RowOf<typeof TABLES, 'challenge'>
type Signup = RowOf<typeof TABLES, 'challenge_signup'>
type Ride = RowOf<typeof TABLES, 'challenge_ride'>

const DECIDED_AFTER = 2 * MINUTE
const POINTS_A_KM = 10
/** Where a challenge asks for no distance: whoever didn't move took no part. */
const SHORTEST_M = 100

export const challengeById = (db: Database, id: number): Challenge =>
  db.one<Challenge>('SELECT * FROM challenge WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有找到这个挑战')

const signupFor = (db: Database, challengeId: number, memberId: number) =>
  db.one<Signup>('SELECT * FROM challenge_signup WHERE challenge_id = :challengeId AND member_id = :memberId', { challengeId, memberId })

function checkTime({ starts_at, ends_at }: Challenge, at: number): void {
  if (at >= ends_at) refuse(REFUSED.notNow, '挑战已经结束')
  if (at < starts_at) refuse(REFUSED.notNow, '挑战还没开始')
}

/** Signing up is open before the start too. Asked again, it is as wanted; whoever was refused tries once more. */
export function joinChallenge(db: Database, memberId: number, id: number, now: number): number {
  return db.transaction(() => {
    const challenge = challengeById(db, id)
    const formerSignup = signupFor(db, id, memberId)
    if (formerSignup && formerSignup.status !== SIGNUP.refused) return formerSignup.status
    if (now >= challenge.ends_at) refuse(REFUSED.notNow, '挑战已经结束')
    const status = challenge.is_checked ? SIGNUP.waiting : SIGNUP.approved
    const row = { status, joined_at: now, due_at: now + DECIDED_AFTER }
    if (formerSignup) db.update('challenge_signup', formerSignup.id, row)
    else db.insert('challenge_signup', { challenge_id: id, member_id: memberId, ...row })
    return status
  })
}

/** Nothing counts before, so whoever waits has to hear of it. */
function decide(db: Database, { id, challenge_id, member_id }: Signup, approve: boolean, now: number): void {
  db.transaction(() => {
    db.update('challenge_signup', id, { status: approve ? SIGNUP.approved : SIGNUP.refused })
    const { name, ends_at } = challengeById(db, challenge_id)
    // While the server slept it may have come and gone.
    if (ends_at <= now) return
    const notice = approve
      ? { title: '挑战报名通过了', content: `「${name}」可以去记录了。` }
      : { title: '挑战报名没有通过', content: `「${name}」可以重新提交报名。` }
    notify(db, member_id, { category: 'activity', ...notice, route: `/pages/challenge/detail?id=${challenge_id}` }, now)
  })
}

const WAITING = `SELECT * FROM challenge_signup WHERE status = ${SIGNUP.waiting}`
defineReview('challenge', (db, id, approve, _, now) =>
  decide(db, db.one<Signup>(`${WAITING} AND id = :id`, { id }) ?? refuse(REFUSED.notThere, '没有这份等着审核的报名'), approve, now),
)

const ridesOn = (db: Database, challengeId: number, memberId: number, at: number) =>
  db.value<number>(
    'SELECT COUNT(*) FROM challenge_ride WHERE challenge_id = :challengeId AND member_id = :memberId AND ridden_at >= :from AND ridden_at < :until',
    { challengeId, memberId, from: startOfDay(at), until: startOfDay(at) + DAY },
  )!

function checkRider(db: Database, challenge: Challenge, memberId: number, at: number): void {
  const signup = signupFor(db, challenge.id, memberId) ?? refuse(REFUSED.notNow, '先报名，再记录')
  if (signup.status !== SIGNUP.approved) refuse(REFUSED.notNow, signup.status ? '报名没有通过，这次不计入' : '报名还在审核，这次不计入')
  checkTime(challenge, at)
  if (at < signup.joined_at) refuse(REFUSED.notNow, '报名之前的运动不计入')
  if (ridesOn(db, challenge.id, memberId, at) >= challenge.daily) refuse(REFUSED.notNow, '当天的次数已经用完')
}

const FROM_TRIP = /^citywalk-(\d+)-/

type Way = Pick<Ride, 'run_id' | 'trip_id' | 'distance_m' | 'ridden_at'>

/** What a phone calls by this name, as it was measured here. */
function waysNamed(db: Database, memberId: number, trackId: string): Way[] {
  const [, planId] = FROM_TRIP.exec(trackId) ?? []
  if (!planId)
    return partsNamed(db, memberId, trackId).map(({ id, distance_m, ended_at }) => ({
      run_id: id,
      trip_id: 0,
      distance_m,
      ridden_at: ended_at,
    }))
  const trip = ownTrip(db, memberId, Number(planId))
  if (trip.status !== 2) refuse(REFUSED.notNow, '行程还没走完，不计入挑战')
  const ridden_at = Math.max(...stopsOf(db, trip.id).map(({ arrived_at }) => arrived_at))
  return [{ run_id: 0, trip_id: trip.id, distance_m: Math.round(walkedMetres(db, trip)), ridden_at }]
}

/** Asked again, it answers the same. Whoever went on since has the rest counted as well, where it may be. */
export function countRide(db: Database, memberId: number, id: number, trackId: string, now: number): ChallengeRide {
  return db.transaction(() => {
    const challenge = challengeById(db, id)
    const ways = waysNamed(db, memberId, trackId)
    const rides = ways.map(({ run_id, trip_id }) =>
      db.one<Ride>(
        'SELECT * FROM challenge_ride WHERE challenge_id = :id AND member_id = :memberId AND run_id = :run_id AND trip_id = :trip_id',
        { id, memberId, run_id, trip_id },
      ),
    )
    const countedRide = rides.find(Boolean)
    const next = ways.find((_, index) => !rides[index])
    const isNew = next && !(countedRide && obstacle(() => checkWay(db, challenge, memberId, next)))
    return answerFor(db, challenge, isNew ? newRide(db, challenge, memberId, next, now) : countedRide!, now)
  })
}

function checkWay(db: Database, challenge: Challenge, memberId: number, { run_id, distance_m, ridden_at }: Way): void {
  const least_m = Math.max(challenge.least_m, SHORTEST_M)
  checkRider(db, challenge, memberId, ridden_at)
  if (distance_m < least_m) refuse(REFUSED.notNow, `单次至少 ${least_m / 1000} 公里，这次不计入`)
  if (!run_id) return
  checkRun(ownRun(db, memberId, run_id))
  if (db.has('SELECT 1 FROM challenge_ride WHERE run_id = :run_id', { run_id })) refuse(REFUSED.notNow, '这次运动已经计入别的挑战')
}

function newRide(db: Database, challenge: Challenge, memberId: number, way: Way, now: number): Ride {
  const { id, eggs } = challenge
  checkWay(db, challenge, memberId, way)
  if (way.run_id) settleRun(db, way.run_id)
  const isFirst = !db.has('SELECT 1 FROM challenge_ride WHERE challenge_id = :id AND member_id = :memberId', { id, memberId })
  const ride = db.insert('challenge_ride', {
    challenge_id: id,
    member_id: memberId,
    ...way,
    eggs,
    gifts: isFirst ? firstGifts(db, challenge, memberId, now) : '',
  })
  if (eggs) bookUnseen(db, { memberId, amount: eggs, kind: 'activity', title: titleOf(challenge), source: `challenge-ride:${ride}` }, now)
  return db.one<Ride>('SELECT * FROM challenge_ride WHERE id = :ride', { ride })!
}
const titleOf = ({ name }: { name: string }) => `运动挑战「${name}」`

/** In words. Whoever had the coupon before gets no second one, and reads so. */
function firstGifts(db: Database, { coupon_id, badge }: Challenge, memberId: number, now: number): string {
  const noCoupon = coupon_id && obstacle(() => checkClaim(db, couponById(db, coupon_id), memberId))
  if (coupon_id && !noCoupon) claimCoupon(db, coupon_id, memberId, now)
  return [badge && `得到徽章「${badge}」`, coupon_id && (noCoupon || '门店券放进了你的券包')].filter(Boolean).join('，')
}

const kilometres = (metres: number) => Math.round(metres / 10) / 100
const pointsFor = (metres: number) => Math.floor((metres / 1000) * POINTS_A_KM)

const answerFor = (db: Database, challenge: Challenge, { member_id, distance_m, eggs, gifts }: Ride, now: number): ChallengeRide => ({
  distance_km: kilometres(distance_m),
  score: pointsFor(distance_m),
  integral: eggs,
  challenge_progress: participationOf(db, challenge, member_id, now)!,
  message: ['已计入挑战', gifts].filter(Boolean).join('，'),
})

export function participationOf(db: Database, challenge: Challenge, memberId: number, now: number): ChallengeParticipation | undefined {
  const signup = signupFor(db, challenge.id, memberId)
  if (!signup) return undefined
  const rides = db.all<Ride>('SELECT * FROM challenge_ride WHERE challenge_id = :id AND member_id = :memberId ORDER BY ridden_at DESC', {
    id: challenge.id,
    memberId,
  })
  const sum = (of: (metres: number) => number) => rides.reduce((total, { distance_m }) => total + of(distance_m), 0)
  return {
    audit_status: signup.status,
    distance_km: kilometres(sum(Number)),
    checkin_days: rides.length,
    score: sum(pointsFor),
    can_record_today: !obstacle(() => checkRider(db, challenge, memberId, now)),
    today_records: ridesOn(db, challenge.id, memberId, now),
    track_id: rides.find(({ run_id }) => run_id)?.run_id ?? 0,
    has_badge: rides.length > 0 && !!challenge.badge,
  }
}

export function challengeRecord(db: Database, challenge: Challenge, now: number): ChallengeRecord {
  const { id, brand_id, name, description, cover, least_m, daily, is_checked, eggs, coupon_id, badge, starts_at, ends_at } = challenge
  const participant_count = db.value<number>(
    `SELECT COUNT(*) FROM challenge_signup WHERE challenge_id = :id AND status <> ${SIGNUP.refused}`,
    {
      id,
    },
  )!
  // Nobody rides for a coupon that has run out.
  const givesCoupon = coupon_id && !obstacle(() => checkClaim(db, couponById(db, coupon_id), undefined))
  return {
    id,
    challenge_name: name,
    description,
    merchant_name: brandById(db, brand_id).name,
    cover_image: cover,
    participant_count,
    min_distance_km: least_m / 1000,
    daily_punch_limit: daily,
    need_audit: is_checked ? 1 : 0,
    start_time: timeText(starts_at),
    end_time: timeText(ends_at),
    closed_reason: obstacle(() => checkTime(challenge, now)),
    reward_config: { ...(eggs && { integral: eggs }), ...(givesCoupon && { coupon_id }), ...(badge && { badge }) },
  }
}

const TABLES = `
  CREATE TABLE challenge (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, cover TEXT NOT NULL, least_m INTEGER NOT NULL,
    daily INTEGER NOT NULL, is_checked INTEGER NOT NULL, eggs INTEGER NOT NULL, coupon_id INTEGER NOT NULL, badge TEXT NOT NULL,
    starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL);
  CREATE TABLE challenge_signup (
    id INTEGER PRIMARY KEY AUTOINCREMENT, challenge_id INTEGER NOT NULL, member_id INTEGER NOT NULL, status INTEGER NOT NULL, joined_at INTEGER NOT NULL,
    due_at INTEGER NOT NULL, UNIQUE (challenge_id, member_id));
  CREATE INDEX challenge_signup_member ON challenge_signup (member_id);
  CREATE TABLE challenge_ride (
    id INTEGER PRIMARY KEY AUTOINCREMENT, challenge_id INTEGER NOT NULL, member_id INTEGER NOT NULL, run_id INTEGER NOT NULL, trip_id INTEGER NOT NULL,
    distance_m INTEGER NOT NULL, eggs INTEGER NOT NULL, gifts TEXT NOT NULL DEFAULT '', ridden_at INTEGER NOT NULL);
  CREATE INDEX challenge_ride_member ON challenge_ride (challenge_id, member_id, ridden_at, distance_m);
  CREATE UNIQUE INDEX challenge_ride_run ON challenge_ride (run_id) WHERE run_id > 0;
`

function sampleRides(now: number) {
  const runs = sampleRuns(now)
  return Object.entries(SAMPLE_RIDES).flatMap(([challenge, ids]) =>
    ids.map((run_id, index) => {
      const { member_id, points, ended_at } = runs.find(({ id }) => id === run_id)!
      const { id: challenge_id, eggs } = SAMPLE_CHALLENGES.find(({ id }) => id === Number(challenge))!
      const id = challenge_id * 100 + index
      return { id, challenge_id, member_id, run_id, trip_id: 0, distance_m: metresOf(wayOf(points)), eggs, ridden_at: ended_at }
    }),
  )
}

export default defineFamily({
  tables: TABLES,
  personal: { challenge_signup: 'delete', challenge_ride: 'delete' },
  onShopClosed: (db, brandId, now) =>
    void db.run('UPDATE challenge SET ends_at = :now WHERE brand_id = :brandId AND ends_at > :now', { brandId, now }),
  passTime: (db, now) => {
    for (const signup of db.all<Signup>(`${WAITING} AND due_at <= :now`, { now })) decide(db, signup, true, now)
  },
  renews: {
    challenge: `ends_at > :now OR brand_id IN ${OWN_SHOPS}`,
    challenge_signup: hasCome(),
    challenge_ride: hasCome(),
  },
  firstData: (now) => ({
    challenge: SAMPLE_CHALLENGES.map(({ cover, starts, ends, ...challenge }) => ({
      ...challenge,
      cover: `/static/images/covers/${cover}.png`,
      starts_at: startOfDay(now) + starts * DAY + 8 * HOUR,
      ends_at: startOfDay(now) + ends * DAY + 22 * HOUR,
    })),
    challenge_signup: SAMPLE_SIGNUPS.flatMap(([challenge_id, state, members]) =>
      members.map((member_id) => ({
        id: challenge_id * 100 + member_id,
        challenge_id,
        member_id,
        status: SIGNUP[state],
        joined_at: now - 18 * DAY,
        due_at: now + 365 * DAY,
      })),
    ),
    challenge_ride: sampleRides(now),
  }),
  openingEggs: (now) =>
    sampleRides(now).map(({ id, challenge_id, member_id, eggs, ridden_at }) => ({
      member_id,
      amount: eggs,
      kind: 'activity',
      source: `challenge-ride:${id}`,
      created_at: ridden_at,
      title: titleOf(SAMPLE_CHALLENGES.find((challenge) => challenge.id === challenge_id)!),
    })),
})
