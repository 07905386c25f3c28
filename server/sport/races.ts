/** Races of the quarters. They come back every week; places are held for 15 minutes while somebody pays. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import type { EventSignupResult } from '@/api/modules/territory'
import { RACE } from '@/api/codes/race'
import { PAY_WITHIN } from '@/utils/money'
import { createPayment, definePayable, payBack } from '../eggs/payments'
import { defineFamily, refuse, type Database, type Mode, type RowOf } from '../family'
import { obstacle } from '../refusal'
import { DAY, dayAfter, dayText, HOUR, momentOf, startOfWeek } from '../time'
import { checkPause } from '../members/pauses'
import { hasCome } from '../members/sample-members'

interface Series {
  /** Empty where all quarters take part. */
  zone_key: string
  title: string
  subtitle: string
  /** Days after Monday. */
  day: number
  time: string
  /** In fen. */
  fee: number
  /** 0 for as many as come. */
  places: number
}
/**
 * Without the last two values a race is free and takes as many as come.
 */
const series = (zone_key: string, title: string, subtitle: string, day: number, time: string, fee = 0, places = 0): Series => ({
  zone_key,
  title,
  subtitle,
  day,
  time,
  fee,
  places,
})
/**
 * The position in this list is the last digit of a race's id, which sign-ups store. Moving or
 * removing an entry would hand old sign-ups to another race, and more than ten entries don't fit
 * in one digit.
 */
const SERIES: Series[] = [
  series('hz-canal', '运河晨跑 5 公里', '拱宸桥东集合，沿河跑一圈', 5, '07:30:00', 0, 30),
  series('hz-canal', '桥西环骑 20 公里', '头盔自备，终点有早茶', 6, '08:00:00', 3900, 8),
  series('tianhelu', '天河路夜跑 6 公里', '下班就来，跑完看夜景', 2, '19:30:00', 0, 50),
  series('', '全城圈地日', '从家门口出发，圈到哪算哪', 6, '09:00:00'),
]

export interface Race extends Series {
  id: number
  starts_at: number
  /** Until then members sign up, and leave again. */
  closes_at: number
}
const CLOSES_BEFORE = 12 * HOUR
/**
 * A Monday, from which the weeks are counted. raceAt counts from the same date, and the two must
 * stay equal.
 */
const FIRST_WEEK = momentOf('2025-01-06')
const WEEK = 7 * DAY

/**
 * Races are not stored but computed from week and position: week 60 and index 1 give id 601. One
 * that starts on Sunday at 08:00 closes on Saturday at 20:00.
 */
function raceAt(week: number, index: number): Race {
  const { day, time, ...rest } = SERIES[index]!
  const starts_at = momentOf(`${dayAfter('2025-01-06', week * 7 + day)} ${time}`)
  return { ...rest, day, time, id: week * 10 + index, starts_at, closes_at: starts_at - CLOSES_BEFORE }
}
/**
 * Takes the id apart again: 601 is week 60, index 1. A last digit without a series is refused.
 * Whether the race can be joined is not decided here but in checkRace.
 */
export const raceById = (id: number): Race =>
  SERIES[id % 10] && id < 1e6 ? raceAt(Math.floor(id / 10), id % 10) : refuse(REFUSED.notThere, '没有找到这场赛事')

/** Those of this week that have not begun, and of the next week where one can't sign up any more. */
export function comingRaces(now: number, zoneKey = ''): Race[] {
  // Rounded, so that a difference slightly off whole weeks still gives the right number.
  const week = Math.round((startOfWeek(now) - FIRST_WEEK) / WEEK)
  return SERIES.flatMap(({ zone_key }, index) => {
    const [race, next] = [raceAt(week, index), raceAt(week + 1, index)]
    if (zoneKey && zone_key && zone_key !== zoneKey) return []
    // Between closing and start both are listed. For a race on Sunday at 08:00 that is from
    // Saturday 20:00 on; before, only this week's is there, and after the start only the next.
    return [...(race.starts_at > now ? [race] : []), ...(race.closes_at > now ? [] : [next])]
  }).sort((one, other) => one.starts_at - other.starts_at)
}

export type Signup = RowOf<typeof TABLES, 'race_signup'>

/** Unpaid or signed up. */
const COUNTS = 'status IN (0, 1)'
/**
 * Those who have yet to pay count too; that is what holds their place.
 */
export const signupsOf = (db: Database, raceId: number) =>
  db.value<number>(`SELECT COUNT(*) FROM race_signup WHERE race_id = :raceId AND ${COUNTS}`, { raceId })!
/** The one that counts. */
export const signupFor = (db: Database, memberId: number, raceId: number) =>
  db.one<Signup>(`SELECT * FROM race_signup WHERE member_id = :memberId AND race_id = :raceId AND ${COUNTS}`, { memberId, raceId })

/**
 * The closing time comes first, so that a race gone by is called closed and not unknown. The
 * search among the coming ones then stops ids of far weeks, and 0 places skips the count.
 */
function checkRace(db: Database, race: Race, now: number): void {
  if (race.closes_at <= now) refuse(REFUSED.notNow, '报名已截止')
  if (!comingRaces(now).some(({ id }) => id === race.id)) refuse(REFUSED.notThere, '没有找到这场赛事')
  if (race.places && signupsOf(db, race.id) >= race.places) refuse(REFUSED.notNow, '名额已满')
}
/** Whoever still has to pay can go on. */
export const isOpen = (db: Database, race: Race, memberId: number, now: number): boolean =>
  signupFor(db, memberId, race.id)?.status === RACE.unpaid || !obstacle(() => checkRace(db, race, now))

/**
 * Can be called again: whoever has a sign-up that counts gets it back without another check, even
 * when the race is full, and a new payment if it is unpaid. The transaction keeps the count of
 * places and the new row together.
 */
export function signUp(db: Database, memberId: number, raceId: number, mode: Mode, now: number): EventSignupResult {
  return db.transaction(() => {
    const race = raceById(raceId)
    const { id, status } = signupFor(db, memberId, raceId) ?? newSignup(db, memberId, race, now)
    if (status === RACE.signed) return { status: 'signed', pay_ready: false, message: '报名成功' }
    const canPay = mode !== 'production'
    return {
      status: 'pending_pay',
      pay_ready: canPay,
      message: '请在 15 分钟内付款',
      ...(canPay && { pay_params: createPayment(db, memberId, 'race', id, mode, now) }),
    }
  })
}

/**
 * The fee is written into the row, and later payment and refund go by that amount. The row starts
 * as unpaid even when the race is free.
 */
function newSignup(db: Database, memberId: number, race: Race, now: number): Signup {
  checkRace(db, race, now)
  // Earlier sign-ups for the same series in any week are handed over: 601 and 611 both leave 1. A
  // row that has not ended has 0 in ended_at, so MAX falls back to the time it was made.
  if (race.places)
    checkPause(
      db,
      race.title,
      `SELECT created_at AS since, MAX(created_at, ended_at) AS until, status = ${RACE.signed} AS used FROM race_signup
      WHERE member_id = :memberId AND race_id % 10 = :series`,
      { memberId, series: race.id % 10 },
      now,
    )
  const order_no = race.fee ? `R${dayText(now).replaceAll('-', '')}${randomInt(1e7).toString().padStart(7, '0')}` : ''
  const id = db.insert('race_signup', {
    race_id: race.id,
    member_id: memberId,
    status: RACE.unpaid,
    amount: race.fee,
    order_no,
    created_at: now,
  })
  // Nothing is due, so it is confirmed at once. The row is read again afterwards, because status
  // and number have changed.
  if (!race.fee) confirm(db, id)
  return signupById(db, id)
}

const signupById = (db: Database, id: number) => db.one<Signup>('SELECT * FROM race_signup WHERE id = :id', { id })!

/** With the next number on the chest: nobody gets one that somebody else had. */
const confirm = (db: Database, id: number) =>
  db.run(
    `UPDATE race_signup SET status = ${RACE.signed},
      bib_no = 1 + (SELECT MAX(bib_no) FROM race_signup same WHERE same.race_id = race_signup.race_id) WHERE id = :id`,
    { id },
  )

// Connects sign-ups to the payments: due tells the amount still owed or refuses, and paid confirms
// the sign-up. The search includes the member, so somebody else's sign-up is refused just like one
// that has ended.
definePayable('race', {
  due: (db, id, memberId) => {
    const signup = db.one<Signup>('SELECT * FROM race_signup WHERE id = :id AND member_id = :memberId', { id, memberId })
    // Paid for twice, it still stands.
    if (signup?.status === RACE.signed) return refuse(REFUSED.notNow, '订单已经支付')
    return signup?.status === RACE.unpaid ? signup.amount : refuse(REFUSED.orderCancelled, '这次报名已经结束，请重新报名')
  },
  paid: confirm,
})

export function checkLeaving({ closes_at }: Race, now: number): void {
  if (closes_at <= now) refuse(REFUSED.notNow, '报名已截止，不能退赛了')
}

/** Returns what goes back, in fen. */
export function leaveRace(db: Database, memberId: number, raceId: number, now: number): number {
  // The refund and the new status belong together; if one fails, neither may stay.
  return db.transaction(() => {
    const signup = signupFor(db, memberId, raceId) ?? refuse(REFUSED.notNow, '你没有报名这场赛事')
    checkLeaving(raceById(raceId), now)
    return end(db, signup, now)
  })
}
/**
 * Only a signed member with an amount gets money back. An unpaid or free sign-up ends as
 * cancelled, with 0 returned. The row stays, and so its number is not given out again.
 */
function end(db: Database, { id, member_id, status, amount }: Signup, now: number): number {
  const back = status === RACE.signed ? amount : 0
  if (back) payBack(db, member_id, id, back, now, 'race')
  db.update('race_signup', id, { status: back ? RACE.refunded : RACE.cancelled, ended_at: now })
  return back
}

/**
 * The partial index allows one sign-up that counts for each member and race, but any number of
 * ended ones, so somebody who left can come back. Its condition has to match COUNTS. As bib_no
 * begins at 0, the first confirmed gets 1.
 */
const TABLES = `
  CREATE TABLE race_signup (
    id INTEGER PRIMARY KEY AUTOINCREMENT, race_id INTEGER NOT NULL, member_id INTEGER NOT NULL, status INTEGER NOT NULL, amount INTEGER NOT NULL,
    order_no TEXT NOT NULL, bib_no INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, ended_at INTEGER NOT NULL DEFAULT 0);
  CREATE UNIQUE INDEX race_signup_once ON race_signup (race_id, member_id) WHERE status IN (0, 1);
  CREATE INDEX race_signup_member ON race_signup (member_id);
`

/** Of the race that takes money only one place is left. */
const SAMPLE_SIGNUPS: [title: string, members: number[]][] = [
  ['运河晨跑 5 公里', [3, 1, 6, 7, 9]],
  ['桥西环骑 20 公里', [2, 3, 5, 6, 7, 8, 9]],
]

export default defineFamily({
  tables: TABLES,
  personal: { race_signup: 'delete' },
  // Only races that can still be left are ended and paid back; after closing, the same rule holds
  // as in checkLeaving.
  onLeave(db, memberId, now) {
    for (const signup of db.all<Signup>(`SELECT * FROM race_signup WHERE member_id = :memberId AND ${COUNTS}`, { memberId }))
      if (raceById(signup.race_id).closes_at > now) end(db, signup, now)
  },
  // Unpaid sign-ups as old as PAY_WITHIN or older lapse here, which frees their places.
  passTime: (db, now) =>
    void db.run(
      `UPDATE race_signup SET status = ${RACE.cancelled}, ended_at = :now WHERE status = ${RACE.unpaid} AND created_at <= :since`,
      {
        now,
        since: now - PAY_WITHIN,
      },
    ),
  renews: { race_signup: hasCome() },
  firstData: (now) => ({
    race_signup: SAMPLE_SIGNUPS.flatMap(([title, members]) => {
      // A closed race of this week may still be listed beside the next one, so the closing time is
      // checked too. One is found for each title, because the next week's joins the list as soon
      // as this one closes.
      const { id, fee } = comingRaces(now).find((race) => race.title === title && race.closes_at > now)!
      return members.map((member_id, index) => ({
        race_id: id,
        member_id,
        status: RACE.signed,
        amount: fee,
        bib_no: index + 1,
        created_at: now - (9 - index) * HOUR,
        order_no: fee ? `R${dayText(now).replaceAll('-', '')}${String(1000 + member_id).padStart(7, '0')}` : '',
      }))
    }),
  }),
})
