/** One sign-in for each member and day. */
import { REFUSED } from '@/api/codes'
import { signinBookings, signinRows } from '../samples/signins'
import { SIGNIN_REFUSED } from '@/api/codes/signin'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { dayAfter, dayText, HOUR, momentOf } from '../time'
import { recordAction } from '../members/actions'
import { grow } from '../eggs/growth'
import { balanceOf, book } from '../eggs/ledger'
import { tellReward } from '../eggs/reward-news'
import { levelOf } from '../eggs/levels'
import { memberById } from '../members/members'
import { VIP_PERKS } from '../eggs/vip'
import { hasCome } from '../members/sample-members'

export const BASE_REWARD = 10
export const TIERS = [
  { days: 3, points: 10, name: '连续 3 天', icon: '✨' },
  { days: 7, points: 30, name: '连续 7 天', icon: '🎁' },
  { days: 14, points: 80, name: '连续 14 天', icon: '🏆' },
  { days: 30, points: 200, name: '连续 30 天', icon: '👑' },
]
export const MILESTONES = [
  { id: 1, days: 50, points: 100, name: '累计 50 天' },
  { id: 2, days: 100, points: 200, name: '累计 100 天' },
  { id: 3, days: 365, points: 1000, name: '累计 365 天' },
]
/** For so many days no streak brings a reward again: else breaking it, and making it up later, would bring more. No month is longer. */
export const ROUND = 31
export const MAKEUP = { cost: 20, days: 7, perMonth: 5 }

export interface Signin extends RowOf<typeof TABLES, 'signin'> {
  type: 'normal' | 'makeup'
  /** With the rewards that came on the same day. */
  earned: number
}

export const signinsOf = (db: Database, memberId: number) =>
  db.all<Signin>(
    `SELECT s.*, s.points + COALESCE((SELECT SUM(c.points) FROM signin_claim c WHERE c.member_id = s.member_id AND c.day = s.day), 0) AS earned
     FROM signin s WHERE s.member_id = :memberId ORDER BY s.day DESC`,
    { memberId },
  )

/** Counts back from today, or from yesterday while today is still open. */
export function streakOf(days: ReadonlySet<string>, today: string) {
  const last = days.has(today) ? today : dayAfter(today, -1)
  let first = last
  while (days.has(first)) first = dayAfter(first, -1)
  return { first: dayAfter(first, 1), last, length: Math.round((Date.parse(last) - Date.parse(first)) / 86_400_000) }
}

/** The rewards of a streak, and which of them it has reached. Claimed is also what will not come again when the streak gets there. */
function tiersOf(db: Database, memberId: number, { first, last, length }: ReturnType<typeof streakOf>) {
  const claims = db.all<{ reward: string; day: string }>('SELECT reward, day FROM signin_claim WHERE member_id = :memberId', { memberId })
  return TIERS.map((tier) => {
    const achieved = length >= tier.days
    const since = dayAfter(achieved ? last : dayAfter(first, tier.days - 1), -ROUND)
    const claimed = claims.some(({ reward, day }) => reward === `streak:${tier.days}` && day > since)
    return { ...tier, claimed, achieved, can_claim: achieved && !claimed }
  })
}

export function signinState(db: Database, memberId: number, now: number) {
  const rows = signinsOf(db, memberId)
  const days = new Set(rows.map(({ day }) => day))
  const today = dayText(now)
  const streak = streakOf(days, today)
  const claims = db.all<{ reward: string }>('SELECT reward FROM signin_claim WHERE member_id = :memberId', { memberId })
  return {
    rows,
    days,
    today,
    signed: days.has(today),
    streak: streak.length,
    tiers: tiersOf(db, memberId, streak),
    milestones: MILESTONES.map((milestone) => {
      const claimed = claims.some(({ reward }) => reward === `milestone:${milestone.id}`)
      const achieved = days.size >= milestone.days
      return { ...milestone, milestone_id: milestone.id, claimed, achieved, can_claim: achieved && !claimed }
    }),
  }
}

/** What each sign-in of this member brings, without its streak. */
export function dailyReward(db: Database, memberId: number): number {
  const { growth, vip_level } = memberById(db, memberId)
  return BASE_REWARD + levelOf(growth).privileges.sign_bonus + (vip_level ? VIP_PERKS.signBonus : 0)
}

/** What signing in brings today, or has brought; `bonus` is what comes from the streak. */
export function rewardToday(db: Database, memberId: number, now: number): { points: number; bonus: number } {
  const today = dayText(now)
  const signins = signinsOf(db, memberId)
  const bonusOf = (rewards: { points: number }[]) => rewards.reduce((sum, { points }) => sum + points, 0)
  if (signins[0]?.day === today) {
    const { points, created_at } = signins[0]
    const sql = "SELECT points FROM signin_claim WHERE member_id = :memberId AND created_at = :created_at AND reward LIKE 'streak:%'"
    return { points, bonus: bonusOf(db.all<{ points: number }>(sql, { memberId, created_at })) }
  }
  const streak = streakOf(new Set([today, ...signins.map(({ day }) => day)]), today)
  return { points: dailyReward(db, memberId), bonus: bonusOf(tiersOf(db, memberId, streak).filter(({ can_claim }) => can_claim)) }
}

/** `bonus` is what the streak brings on this day. */
export function signIn(db: Database, memberId: number, now: number): { points: number; bonus: number } {
  const day = dayText(now)
  return db.transaction(() => {
    if (db.has('SELECT 1 FROM signin WHERE member_id = :memberId AND day = :day', { memberId, day }))
      refuse(SIGNIN_REFUSED.already, '今日已经签到')
    const points = dailyReward(db, memberId)
    db.insert('signin', { member_id: memberId, day, type: 'normal', points, created_at: now })
    book(db, { memberId, amount: points, kind: 'signin', title: '每日签到', source: `signin:${memberId}:${day}` }, now)
    recordAction(db, memberId, 'signin', day, now)
    grow(db, memberId, 'signin', '', now)
    return { points, bonus: payReached(db, memberId, now) }
  })
}

/** `reward` is 'streak:7' or 'milestone:1'. */
export function claimSigninReward(db: Database, memberId: number, reward: string, now: number): number {
  return db.transaction(() => {
    const { tiers, milestones, today } = signinState(db, memberId, now)
    const rewardRow =
      tiers.find(({ days }) => reward === `streak:${days}`) ??
      milestones.find(({ id }) => reward === `milestone:${id}`) ??
      refuse(REFUSED.badRequest, '奖励不存在')
    if (rewardRow.claimed) refuse(SIGNIN_REFUSED.rewardClaimed, '奖励已经领取')
    if (!rewardRow.can_claim) refuse(SIGNIN_REFUSED.tooFewDays, '签到天数还不够')
    db.insert('signin_claim', { member_id: memberId, reward, day: today, points: rewardRow.points, created_at: now })
    book(
      db,
      {
        memberId,
        amount: rewardRow.points,
        kind: 'signin',
        title: `签到奖励：${rewardRow.name}`,
        source: `signin-${reward}:${memberId}:${today}`,
        // What comes once in a year would lift its month above all others.
        bound: 'milestone_id' in rewardRow,
      },
      now,
    )
    return rewardRow.points
  })
}

/** A streak that is long enough pays itself. What all days together bring has words of its own. */
function payReached(db: Database, memberId: number, now: number): number {
  const { tiers, milestones } = signinState(db, memberId, now)
  for (const { id, name } of milestones.filter(({ can_claim }) => can_claim))
    tellReward(db, memberId, `签到奖励：${name}`, claimSigninReward(db, memberId, `milestone:${id}`, now))
  return tiers
    .filter(({ can_claim }) => can_claim)
    .reduce((sum, { days }) => sum + claimSigninReward(db, memberId, `streak:${days}`, now), 0)
}

export function makeupState(db: Database, memberId: number, now: number) {
  const { days, today, streak } = signinState(db, memberId, now)
  const joined = dayText(memberById(db, memberId).created_at)
  const used = db.value<number>("SELECT COUNT(*) FROM signin WHERE member_id = :memberId AND type = 'makeup' AND created_at >= :since", {
    memberId,
    since: momentOf(`${today.slice(0, 7)}-01`),
  })!
  const dates = Array.from({ length: MAKEUP.days }, (_, i) => dayAfter(today, -i - 1))
    .filter((date) => !days.has(date) && date >= joined)
    .map((date) => ({ date, cost: MAKEUP.cost }))
  return {
    dates: used < MAKEUP.perMonth ? dates : [],
    used_count: used,
    max_count: MAKEUP.perMonth,
    user_points: balanceOf(db, memberId),
    continuous_days: streak,
  }
}

/** All of the days or none. */
export function makeUp(db: Database, memberId: number, dates: string[], now: number): number {
  return db.transaction(() => {
    const { dates: offered, used_count, max_count } = makeupState(db, memberId, now)
    if (!dates.length || new Set(dates).size !== dates.length || dates.some((date) => !offered.some((offer) => offer.date === date)))
      refuse(SIGNIN_REFUSED.notMendable, '所选日期不能补签')
    if (used_count + dates.length > max_count) refuse(SIGNIN_REFUSED.notMendable, `每月最多补签${max_count}次`)
    for (const day of dates) {
      db.insert('signin', { member_id: memberId, day, type: 'makeup', points: 0, created_at: now })
      book(db, { memberId, amount: -MAKEUP.cost, kind: 'signin', title: `补签 ${day}`, source: `makeup:${memberId}:${day}` }, now)
    }
    const { streak } = signinState(db, memberId, now)
    const bonus = payReached(db, memberId, now)
    if (bonus) tellReward(db, memberId, `连续签到 ${streak} 天`, bonus)
    return streak
  })
}

const TABLES = `
  CREATE TABLE signin (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, day TEXT NOT NULL, type TEXT NOT NULL, points INTEGER NOT NULL, created_at INTEGER NOT NULL, UNIQUE (member_id, day));
  CREATE TABLE signin_claim (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, reward TEXT NOT NULL, day TEXT NOT NULL, points INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE INDEX signin_time ON signin (created_at, member_id);
  CREATE INDEX signin_day ON signin (day, member_id);
  CREATE INDEX signin_claim_member ON signin_claim (member_id);
`

/** What the streaks of the sample members have brought: the latest time that each of their rewards came. */
function sampleClaims(now: number, begun = now) {
  const [rows, firstRows] = [signinRows(now, begun), signinRows(begun)]
  return [...new Set(rows.map(({ member_id }) => member_id))].flatMap((member_id) => {
    const daysIn = (all: typeof rows) => new Set(all.filter((row) => row.member_id === member_id).map(({ day }) => day))
    const days = daysIn(rows)
    const streak = streakOf(days, dayText(now))
    const before = streakOf(days, dayAfter(streak.first, -2))
    const { length } = streakOf(daysIn(firstRows), dayText(begun))
    return [
      ...TIERS.filter((tier) => tier.days <= length).map((tier) => {
        const heldStreak = tier.days <= streak.length ? streak : before
        const rounds = Math.max(0, Math.floor((heldStreak.length - tier.days) / ROUND))
        return { ...tier, reward: `streak:${tier.days}`, day: dayAfter(heldStreak.first, tier.days - 1 + rounds * ROUND) }
      }),
      ...MILESTONES.filter((tier) => tier.days <= days.size).map((tier) => ({
        ...tier,
        reward: `milestone:${tier.id}`,
        day: dayAfter(dayText(now), -1),
      })),
    ].map(({ reward, day, points, name }) => ({
      member_id,
      reward,
      day,
      points,
      name,
      created_at: Math.min(now, momentOf(day) + 9 * HOUR),
    }))
  })
}

const claimBookings = (now: number) =>
  sampleClaims(now).map(({ member_id, reward, day, points, name, created_at }) => ({
    member_id,
    amount: points,
    kind: 'signin',
    title: `签到奖励：${name}`,
    source: `signin-${reward}:${member_id}:${day}`,
    created_at,
  }))

export default defineFamily({
  spoken: { '/': 'rewards.name continuous_rewards.name milestones.name' },
  deeds: { signins: 'member_id, created_at AS at FROM signin' },
  tables: TABLES,
  personal: {
    // How many signed in is counted here.
    signin: 'keep',
    signin_claim: 'delete',
  },
  openingEggs: (now) => [...signinBookings(now), ...claimBookings(now)],
  renews: { signin: hasCome(), signin_claim: hasCome() },
  firstData: (now, _, begun) => ({
    signin: signinRows(now, begun),
    signin_claim: sampleClaims(now, begun).map(({ member_id, reward, day, points, created_at }) => ({
      member_id,
      reward,
      day,
      points,
      created_at,
    })),
  }),
})
