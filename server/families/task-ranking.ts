/** Who does the most tasks, and which tasks are done the most. */
import type { taskApi } from '@/api/modules/task'
import { TASK_STATUS } from '../../src/api/codes'
import { answers, defineFamily, pageOf, refuse, type Call, type Database } from '../family'
import { taskRecords, viewerOf } from '../domain/task-record'
import { type Task } from '../domain/tasks'
import { dayAfter, dayText, momentOf } from '../time'

/**
 * One member's raw figures as the query gives them, before memberEntry turns them into rates and
 * texts. joined counts participations, so a daily task can count many times; minutes is an average
 * and need not be whole.
 */
interface Row {
  user_id: number
  nickname: string
  avatar: string
  joined: number
  completed: number
  earned: number
  minutes: number
}

/**
 * A claimable task is finished but has paid nothing yet, so it stands in FINISHED and not in PAID.
 * Both are joined to comma lists for use inside IN.
 */
const FINISHED = [TASK_STATUS.done, TASK_STATUS.claimable, TASK_STATUS.claimed].join()
const PAID = [TASK_STATUS.done, TASK_STATUS.claimed].join()

/** When a period began, by the calendar; 0 for all time. */
export function startOf(period: string, now: number): number {
  // The boundaries are worked out on the day's text and turned into moments only at the end, so
  // they agree with what dayText calls today.
  const today = dayText(now)
  const [year, month] = [today.slice(0, 4), Number(today.slice(5, 7))]
  switch (period) {
    case 'week':
      // A date without a time is read as UTC midnight, so getUTCDay gives its weekday in any
      // server time zone. The sum counts the days since Monday: Wednesday is 3, (3 + 6) % 7 = 2
      // days back, and Sunday is 0, so 6 days back.
      return momentOf(dayAfter(today, -((new Date(today).getUTCDay() + 6) % 7)))
    case 'month':
      return momentOf(`${today.slice(0, 7)}-01`)
    case 'quarter':
      // Steps back to the first month of the quarter: for August (8 - 1) % 3 = 1, so month 7,
      // padded to 07.
      return momentOf(`${year}-${String(month - ((month - 1) % 3)).padStart(2, '0')}-01`)
    case 'year':
      return momentOf(`${year}-01-01`)
    default:
      return 0
  }
}

/** Ad coins are no gold eggs: they count as tasks, not as earnings. */
export function membersSince(db: Database, since: number, type = ''): Row[] {
  // The empty default has no entry and becomes 1, so tasks of every kind count.
  const kind =
    {
      daily: "t.period = 'daily'",
      trial: "t.type = 'trial'",
      review: "t.type = 'dianping'",
      survey: "t.type = 'survey'",
      game: "t.type = 'game'",
    }[type] ?? '1'
  // Period and kind stand in the join condition, not in WHERE, so a member without a fitting
  // participation keeps a row of zeros. With a done task of 30 eggs, a claimable one of 50 and a
  // done one of 20 ad coins, completed is 3 and earned 30.
  return db.all<Row>(
    `
    SELECT m.id AS user_id, m.nickname, m.avatar, COUNT(p.id) AS joined, COALESCE(SUM(p.status IN (${FINISHED})), 0) AS completed,
      COALESCE(SUM(CASE WHEN p.status IN (${PAID}) AND t.coin = 'eggs' THEN t.reward END), 0) AS earned,
      COALESCE(AVG(CASE WHEN p.status IN (${FINISHED}) THEN (p.changed_at - p.joined_at) / 60000 END), 0) AS minutes
    FROM member m LEFT JOIN (participation p JOIN task t ON t.id = p.task_id) ON p.member_id = m.id AND p.changed_at >= :since AND ${kind}
    WHERE m.disabled_at IS NULL GROUP BY m.id`,
    { since },
  )
}

/** Short in both languages. */
export const durationText = (minutes: number) =>
  minutes < 60 ? `${Math.max(1, Math.round(minutes))} min` : `${Math.round(minutes / 6) / 10} h`

/**
 * Several keys carry the same figure under different names. Finishing 8 of 10 gives a rate of 80
 * and a score of 64, while 8 of 16 gives 50 and 40. An average of 90 minutes reads 1.5 h; with
 * nothing finished it is 0 and reads 1 min.
 */
const memberEntry = ({ user_id, nickname, avatar, joined, completed, earned, minutes }: Row) => {
  const rate = joined ? Math.round((completed / joined) * 100) : 0
  return {
    id: user_id,
    user_id,
    nickname,
    avatar,
    completed_tasks: completed,
    earned_points: earned,
    points: earned,
    total_reward: earned,
    completion_rate: rate,
    efficiency_rate: rate,
    avg_completion_time: durationText(minutes),
    /** Much done, and little left lying. */
    score: Math.round((completed * rate) / 10),
  }
}

type Entry = ReturnType<typeof memberEntry>
/**
 * Words a request may use for a board, each with the field it is ranked by; pick lets nothing else
 * through.
 */
const ORDERS: Record<string, keyof Entry> = { reward: 'total_reward', completion: 'completed_tasks', efficiency: 'score' }
/**
 * Equal values are settled by earnings and then by id, so ranks and pages stay the same from one
 * request to the next.
 */
export const sorted = (rows: Row[], by: keyof Entry) =>
  rows.map(memberEntry).sort((a, b) => Number(b[by]) - Number(a[by]) || b.earned_points - a.earned_points || a.id - b.id)

function popularTasks({ db, input, visitorId, now }: Call) {
  const wish = input.page(20)
  // All fitting tasks are read because the page needs their total; only the slice that is shown
  // goes through taskRecords. The id settles equal counts, so no task moves between pages.
  const tasks = db.all<Task>('SELECT * FROM task WHERE taken > 0 AND (ends_at = 0 OR ends_at > :now) ORDER BY taken DESC, id', { now })
  const list = taskRecords(db, tasks.slice(wish.offset, wish.offset + wish.size), viewerOf(db, visitorId), now).map(
    ({ id, title, type, reward_integral, taken_count }) => ({ id, title, type, reward_integral, participants: taken_count }),
  )
  return pageOf(list, tasks.length, wish)
}

/** One board with the first three apart and the caller's own place; who has done nothing yet stands last. */
function board({ db, visitorId, now }: Call, period: string) {
  // The word total is turned into 0 here. Ranks are given over all members before anything is cut
  // off.
  const rows = sorted(membersSince(db, period === 'total' ? 0 : startOf(period, now)), 'completed_tasks').map((row, i) => ({
    ...row,
    rank: i + 1,
    count: row.completed_tasks,
    me: row.id === visitorId,
  }))
  // Sought in the full ranking, so a member in place 200 gets that rank although the list ends at
  // place 50. A visitor who is not logged in matches no row and gets rank 0 and no entry.
  const mine = rows.find(({ me }) => me)
  return { top3: rows.slice(0, 3), list: rows.slice(3, 50), myRank: mine?.rank ?? 0, my_entry: mine ?? null }
}

export default defineFamily({
  routes: {
    'GET /task/ranking': answers<typeof taskApi.getTaskRankings>((call) => {
      const { db, input, now } = call
      const type = input.text('type', 'popular')
      if (type === 'popular') return popularTasks(call)
      if (['week', 'month', 'total'].includes(type)) return board(call, type)
      // popular, week, month and total were answered above; what is left must be a word of ORDERS.
      const order = input.pick('type', ORDERS) ?? refuse(400, '没有这个榜单')
      // Unlike board, this drops members whose figure is 0, and the total of the page counts only
      // those who remain.
      const rows = sorted(membersSince(db, startOf(input.text('period', ''), now), input.text('task_type', '')), order).filter(
        (row) => Number(row[order]) > 0,
      )
      const wish = input.page(20)
      return pageOf(rows.slice(wish.offset, wish.offset + wish.size), rows.length, wish)
    }),
  },
})
