/** A creator's work and audience in figures, counted from what people really did. */
import type { darenApi } from '@/api/modules/daren'
import { commissionOf, commissionSince, dailyCommission, EARNED, unseenWorksOf } from '../commission'
import { creatorOf, figuresOf, OWN_POSTS } from '../creators'
import { answers, defineFamily, membersOnly, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { DAY, dayText, HOUR, momentOf, startOfDay, startOfMonth, startOfWeek, timeText } from '../../time'

const WEEK = 7 * DAY
/** More than anybody scrolls through. */
const MOST_FANS = 1000
const MOST_CITIES = 4
/** Fewer would tell who they are. */
const FEWEST_FANS = 5
const WEEKDAYS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

const share = (part: number, all: number) => (all ? Math.round((part / all) * 100) : 0)

/** Those who follow the member. */
const FANS = "SELECT member_id FROM follow WHERE kind = 'member' AND target_id = :memberId"
/** What others did with the member's words: a row for each time, by whom. */
const RESPONSES = `
  SELECT member_id FROM post_like WHERE post_id IN (SELECT p.id FROM ${OWN_POSTS})
  UNION ALL SELECT member_id FROM post_share WHERE post_id IN (SELECT p.id FROM ${OWN_POSTS})
  UNION ALL SELECT member_id FROM comment WHERE post_id IN (SELECT p.id FROM ${OWN_POSTS}) AND review <> 'rejected'`

function audienceOf(db: Database, memberId: number, now: number) {
  const count = (sql: string, since = 0) => db.value<number>(`SELECT COUNT(*) FROM ${sql}`, { memberId, since })!
  const newSince = (since: number) => figuresOf(db, memberId, since).fans
  const total = newSince(0)
  return {
    total,
    newThisWeek: newSince(startOfWeek(now)),
    newThisMonth: newSince(startOfMonth(now)),
    // Whoever moves gold eggs is there: by signing in, doing tasks, playing.
    activeRate: share(
      count(`(SELECT DISTINCT member_id FROM ledger WHERE created_at >= :since AND member_id IN (${FANS}))`, now - 30 * DAY),
      total,
    ),
    responses: count(`(${RESPONSES}) r WHERE r.member_id <> :memberId`),
  }
}

/** New fans in `count` spans of time since then, the latest last. */
function growth(db: Database, memberId: number, since: number, span: number, count: number): number[] {
  const rows = db.all<{ part: number; fans: number }>(
    `SELECT CAST((created_at - :since) / :span AS INTEGER) AS part, COUNT(*) AS fans FROM follow
    WHERE kind = 'member' AND target_id = :memberId AND created_at >= :since GROUP BY part`,
    { memberId, since, span },
  )
  return Array.from({ length: count }, (_, i) => rows.find(({ part }) => part === i)?.fans ?? 0)
}

const AGES: [label: string, from: number][] = [
  ['18 岁以下', 0],
  ['18-25 岁', 18],
  ['26-35 岁', 26],
  ['36-45 岁', 36],
  ['46 岁以上', 46],
]

interface Fan {
  id: number
  nickname: string
  avatar: string
  signature: string
  gender: number
  birthday: string
  city: string
  responses: number
  tips: number
}

/** The newest first. */
const fansOf = (db: Database, memberId: number) =>
  db.all<Fan>(
    `SELECT m.id, m.nickname, m.avatar, m.signature, m.gender, m.birthday, m.city,
      (SELECT COUNT(*) FROM (${RESPONSES}) r WHERE r.member_id = m.id) AS responses,
      (SELECT COALESCE(SUM(amount), 0) FROM tip WHERE member_id = m.id AND to_id = :memberId AND anonymous = 0) AS tips
    FROM member m JOIN follow f ON f.kind = 'member' AND f.target_id = :memberId AND f.member_id = m.id
    WHERE m.disabled_at IS NULL ORDER BY f.created_at DESC, m.id`,
    { memberId },
  )

function ageOf(birthday: string, now: number): number {
  const today = dayText(now)
  return Number(today.slice(0, 4)) - Number(birthday.slice(0, 4)) - Number(today.slice(5) < birthday.slice(5))
}

/** The cities where most live, and all others as one; in per cent. */
function regionsOf(cities: string[]): { name: string; value: number }[] {
  const counts = new Map<string, number>()
  for (const city of cities) counts.set(city, (counts.get(city) ?? 0) + 1)
  const ordered = [...counts].sort(([, one], [, other]) => other - one)
  const others = ordered.slice(MOST_CITIES).reduce((sum, [, count]) => sum + count, 0)
  return [...ordered.slice(0, MOST_CITIES), ...(others ? [['其他城市', others] as const] : [])].map(([name, count]) => ({
    name,
    value: share(count, cities.length),
  }))
}

function portraitOf(fans: Fan[], now: number) {
  const fansWithGender = fans.filter(({ gender }) => gender)
  const ages = fans.filter(({ birthday }) => birthday).map(({ birthday }) => ageOf(birthday, now))
  const female = share(fansWithGender.filter(({ gender }) => gender === 2).length, fansWithGender.length)
  return {
    gender: { female, male: fansWithGender.length ? 100 - female : 0 },
    age: AGES.map(([label, from], i) => ({
      label,
      value: share(ages.filter((age) => age >= from && age < (AGES[i + 1]?.[1] ?? Infinity)).length, ages.length),
    })),
    region: regionsOf(fans.flatMap(({ city }) => city.replace(/市$/, '') || [])),
  }
}

/** What the fans follow. */
const interestsOf = (db: Database, memberId: number) =>
  db.all<{ name: string; value: number }>(
    `SELECT t.name, COUNT(*) AS value FROM follow f JOIN content_topic t ON t.id = f.target_id
    WHERE f.kind = 'topic' AND f.member_id IN (${FANS}) GROUP BY t.id ORDER BY value DESC, t.id LIMIT 10`,
    { memberId },
  )

/** At which hours of a day in China the fans were there during the last month. */
function hoursOf(db: Database, memberId: number, now: number) {
  const midnight = startOfDay(now) - 30 * DAY
  const rows = db.all<{ hour: number; value: number }>(
    `SELECT CAST((created_at - :midnight) / ${HOUR} AS INTEGER) % 24 AS hour, COUNT(*) AS value FROM ledger
    WHERE created_at >= :midnight AND member_id IN (${FANS}) GROUP BY hour`,
    { memberId, midnight },
  )
  return Array.from({ length: 24 }, (_, hour) => ({ hour, value: rows.find((row) => row.hour === hour)?.value ?? 0 }))
}

/** What came in during each of the last twelve months. */
function monthlyTrend(db: Database, memberId: number, now: number) {
  const [year, month] = dayText(now).split('-').map(Number) as [number, number]
  const starts = Array.from({ length: 13 }, (_, i) => {
    const months = year * 12 + month - 1 - 11 + i
    return momentOf(`${Math.floor(months / 12)}-${String((months % 12) + 1).padStart(2, '0')}-01`)
  })
  const rows = db.all<{ amount: number; created_at: number }>(
    `SELECT amount, created_at FROM commission WHERE member_id = :memberId AND ${EARNED} AND created_at >= :since`,
    { memberId, since: starts[0]! },
  )
  return starts.slice(0, -1).map((start, i) => ({
    label: String(Number(dayText(start).slice(5, 7))),
    value: yuan(
      rows.filter(({ created_at }) => created_at >= start && created_at < starts[i + 1]!).reduce((sum, { amount }) => sum + amount, 0),
    ),
  }))
}

export default defineFamily({
  spoken: { '/daren/statistics': 'age.label region.name weekTrend.label monthTrend.label' },
  routes: {
    'GET /daren/dashboard': answers<typeof darenApi.getDarenDashboard>(
      membersOnly(({ db, memberId, input, now }) => {
        const period = input.oneOf('period', ['week', 'month', 'all'], 'week')
        const { total, pending } = commissionOf(db, memberId, now)
        const month = yuan(commissionSince(db, memberId, startOfMonth(now)))
        const creator = creatorOf(db, memberId)
        const { contents, likes } = figuresOf(db, memberId)
        const fans = audienceOf(db, memberId, now)
        const works = db.one<{ count: number; earned: number; pending: number }>(
          `SELECT COUNT(*) AS count, COALESCE(SUM(amount), 0) AS earned FROM commission WHERE member_id = :memberId AND kind = 'task'`,
          { memberId },
        )!
        const views = db.one<{ count: number }>(
          `SELECT COUNT(*) AS count FROM post_view WHERE post_id IN (SELECT p.id FROM ${OWN_POSTS}) AND member_id <> :memberId`,
          { memberId },
        )!
        return {
          basic_info: { daren_level: creator?.level.level ?? 0, is_daren: !!creator },
          withdraw_enabled: !!creator,
          month_commission: month,
          totalEarnings: yuan(total),
          monthEarnings: month,
          fans_count: fans.total,
          totalFans: fans.total,
          newFans: fans.newThisMonth,
          fans: { totalFans: fans.total, newFans: fans.newThisWeek, monthNewFans: fans.newThisMonth, activeRate: fans.activeRate },
          content: {
            publish_count: contents,
            publishCount: contents,
            like_count: likes,
            views: views.count,
            interactions: fans.responses,
          },
          task: {
            completedTasks: works.count + unseenWorksOf(db, memberId),
            earnedCommission: yuan(works.earned),
            pendingSettlement: yuan(pending),
          },
          trend: period === 'all' ? monthlyTrend(db, memberId, now) : dailyCommission(db, memberId, period === 'week' ? 7 : 30, now),
        }
      }),
    ),
    'GET /daren/statistics': answers<typeof darenApi.getDarenStatistics>(
      membersOnly(({ db, memberId, now }) => {
        const fans = fansOf(db, memberId)
        const { total, newThisMonth, newThisWeek, activeRate, responses } = audienceOf(db, memberId, now)
        const { contents } = figuresOf(db, memberId)
        return {
          profile: {
            totalFans: total,
            monthGrowth: newThisMonth,
            weekNew: newThisWeek,
            activeRate,
            interactionAvg: contents ? Math.round(responses / contents) : 0,
          },
          ...(fans.length >= FEWEST_FANS && {
            ...portraitOf(fans, now),
            tags: interestsOf(db, memberId),
            activeHours: hoursOf(db, memberId, now),
          }),
          // Both add up to what is new in this week and this month.
          weekTrend: growth(db, memberId, startOfWeek(now), DAY, 7).map((value, i) => ({ label: WEEKDAYS[i]!, value })),
          monthTrend: growth(db, memberId, startOfMonth(now), WEEK, 5).map((value, i) => ({ label: `第${i + 1}周`, value })),
          updateTime: timeText(now).slice(0, 16),
          fans_list: fans.slice(0, MOST_FANS).map(({ id, nickname, avatar, signature }) => ({ id, nickname, avatar, remark: signature })),
          active_fans: fans
            .filter(({ responses, tips }) => responses || tips)
            .sort((one, other) => other.responses - one.responses || other.tips - one.tips)
            .slice(0, 5)
            .map(({ id, nickname, avatar, responses, tips }) => ({ id, nickname, avatar, interactions: responses, points: tips })),
        }
      }),
    ),
  },
})
