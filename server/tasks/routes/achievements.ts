/** Badges: what members reach little by little, with a reward for each level. */
import type { AchievementRecord, userApi } from '@/api/modules/user'
import { PROVED, TASK_STATUS } from '@/api/codes/task'
import { EARNED, hadReward } from '../../eggs/ledger'
import { bookReward } from '../../eggs/reward-news'
import { OF_SHOPS } from '../shop-tasks'
import { answers, defineFamily, type Database } from '../../family'
import { dayAfter, dayText, timeText } from '../../time'

/** How a value has grown: a level counts from the first moment at which it was reached, also when the value falls later. */
type Course = [at: number, value: number][]

interface Outcome {
  at: number
  approved: number
}
interface Day {
  day: string
  at: number
}
interface Past {
  today: string
  signins: Day[]
  outcomes: Outcome[]
  income: { at: number; amount: number }[]
}

/** A rate says something only after this many tasks, and more for each level: ten that prove themselves would bring all four at once. */
const ENOUGH = [10, 30, 100, 300]

function pastOf(db: Database, memberId: number, now: number): Past {
  return {
    today: dayText(now),
    signins: db.all<Day>('SELECT day, created_at AS at FROM signin WHERE member_id = :memberId ORDER BY day', { memberId }),
    outcomes: db.all<Outcome>(
      `SELECT changed_at AS at, status IN (${PROVED.join()}) AS approved FROM participation
      WHERE member_id = :memberId AND status IN (${PROVED.join()}, ${TASK_STATUS.rejected}) AND task_id NOT IN ${OF_SHOPS} ORDER BY changed_at, id`,
      { memberId },
    ),
    income: db.all<{ at: number; amount: number }>(
      `SELECT created_at AS at, amount FROM ledger WHERE member_id = :memberId AND account = 'eggs' AND ${EARNED} ORDER BY id`,
      { memberId },
    ),
  }
}

/** The row of days up to each day. A day may have been made up for later than the ones after it. */
function daysInRow(days: Day[], today: string): Course {
  let [row, last] = [0, 0]
  const course = days.map(({ day, at }, index): Course[number] => {
    const goesOn = days[index - 1]?.day === dayAfter(day, -1)
    row = goesOn ? row + 1 : 1
    last = goesOn ? Math.max(last, at) : at
    return [last, row]
  })
  // Whoever has missed a day begins anew.
  return days.some(({ day }) => day >= dayAfter(today, -1)) ? course : [...course, [last, 0]]
}

function approvedInRow(outcomes: Outcome[]): Course {
  let row = 0
  return outcomes.map(({ at, approved }) => [at, (row = approved ? row + 1 : 0)])
}

function runningSum(amounts: { at: number; amount: number }[]): Course {
  let sum = 0
  return amounts.map(({ at, amount }) => [at, (sum += amount)])
}

const approvedOnes = ({ outcomes }: Past) => outcomes.filter(({ approved }) => approved)

interface Badge {
  type: string
  name: string
  description: string
  targets: number[]
  courseOf: (past: Past) => Course
  /** How many tasks each level asks for before its rate counts. */
  enough?: number[]
}

const BADGES: Badge[] = [
  {
    type: 'streak_days',
    name: '天天见面',
    description: '连续签到的天数',
    targets: [3, 7, 30, 100],
    courseOf: ({ signins, today }) => daysInRow(signins, today),
  },
  {
    type: 'consecutive_verify',
    name: '次次通过',
    description: '连续通过的平台任务',
    targets: [3, 10, 30, 100],
    courseOf: ({ outcomes }) => approvedInRow(outcomes),
  },
  {
    type: 'continuous_complete',
    name: '每天一件',
    description: '连续几天都完成了平台任务',
    targets: [5, 10, 20, 30],
    courseOf: (past) =>
      daysInRow(
        approvedOnes(past)
          .map(({ at }) => ({ day: dayText(at), at }))
          .filter(({ day }, index, all) => day !== all[index - 1]?.day),
        past.today,
      ),
  },
  {
    type: 'total_tasks',
    name: '任务能手',
    description: '一共完成的平台任务',
    targets: [5, 20, 100, 500],
    courseOf: (past) => approvedOnes(past).map(({ at }, index) => [at, index + 1]),
  },
  {
    type: 'integral_milestone',
    name: '金蛋满筐',
    description: 'Pembrik 发给你的金蛋',
    targets: [1000, 5000, 20_000, 100_000],
    courseOf: ({ income }) => runningSum(income),
  },
  {
    type: 'high_success_rate',
    name: '认真可靠',
    description: '通过率，四级分别满 10、30、100、300 个平台任务起算',
    targets: [80, 90, 95, 99],
    courseOf: ({ outcomes }) =>
      runningSum(outcomes.map(({ at, approved }) => ({ at, amount: approved })))
        .map(([at, approved], index): Course[number] => [at, Math.floor((approved / (index + 1)) * 100)])
        .slice(ENOUGH[0]! - 1),
    enough: ENOUGH,
  },
]
const BADGE_LEVELS = [
  { name: '青铜', reward: 10 },
  { name: '白银', reward: 30 },
  { name: '黄金', reward: 100 },
  { name: '钻石', reward: 300 },
]

/** When each level was reached, as far as they were. */
const reachedLevels = ({ targets, enough }: Badge, course: Course): number[] =>
  targets
    .map((target, i) => course.slice(enough && enough[i]! - enough[0]!).find(([, value]) => value >= target)?.[0])
    .filter((at) => at !== undefined)

/** Pays each level once. Returns how much. */
function payBadges(db: Database, memberId: number, now: number): number {
  const past = pastOf(db, memberId, now)
  const openedAt = db.value<number>('SELECT at FROM badge_opening')!
  const due = BADGES.flatMap((badge) =>
    reachedLevels(badge, badge.courseOf(past)).flatMap((at, i) => {
      const [{ name, reward }, source] = [BADGE_LEVELS[i]!, `badge:${memberId}:${badge.type}:${i + 1}`]
      return at > openedAt && !hadReward(db, memberId, source) ? { amount: reward, title: `${name}徽章：${badge.name}`, source } : []
    }),
  )
  for (const booking of due) bookReward(db, { memberId, kind: 'activity', ...booking }, now)
  return due.reduce((sum, { amount }) => sum + amount, 0)
}

/** All badges grow by these. */
const COUNTED = ['signin', 'task']

export default defineFamily({
  onAction: (db, memberId, name, now) => void (COUNTED.includes(name) && payBadges(db, memberId, now)),
  // What was reached before the first day of this server lies in the balances with which the members came.
  tables: 'CREATE TABLE badge_opening (at INTEGER NOT NULL)',
  firstData: (now) => ({ badge_opening: [{ at: now }] }),
  spoken: {
    '/tasks/getAchievements': 'achievement_name description current_level_info.name next_level_info.name',
  },
  routes: {
    'GET /tasks/getAchievements': answers<typeof userApi.getAchievements>(({ db, memberId, now }) =>
      db.transaction(() => {
        const rewarded = payBadges(db, memberId, now)
        const past = pastOf(db, memberId, now)
        const achievements = BADGES.map((badge, index): AchievementRecord => {
          const { type, name, description, targets, enough } = badge
          const course = badge.courseOf(past)
          const reached = reachedLevels(badge, course)
          const level = reached.length
          const next = targets[level]
          // A row may have ended since; the last level stays complete.
          const value = Math.max(course.at(-1)?.[1] ?? 0, next ? 0 : targets.at(-1)!)
          const [tasks, needed] = [past.outcomes.length, (next && enough?.[level]) || 0]
          // The rate alone would look complete while tasks are missing.
          const [current, goal] = tasks < needed ? [tasks, needed] : [value, next]
          return {
            id: index + 1,
            achievement_type: type,
            achievement_name: name,
            description,
            achievement_level: level,
            is_completed: next ? 0 : 1,
            ...(level && { current_level_info: { name: BADGE_LEVELS[level - 1]!.name }, completed_at: timeText(reached.at(-1)!) }),
            ...(next && { next_level_info: { name: BADGE_LEVELS[level]!.name, target: goal! } }),
            current_value: current,
            target_value: goal ?? targets.at(-1)!,
            reward_integral: BADGE_LEVELS[Math.max(0, level - 1)]!.reward,
            reward_granted: level ? 1 : 0,
          }
        })
        return { achievements, rewarded }
      }),
    ),
  },
})
