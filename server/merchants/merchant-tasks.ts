/** Tasks that merchants publish, and how they do. */
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import type { MerchantTask, MerchantTaskStatistics } from '@/api/modules/merchant'
import { listPage, refuse, type Database, type Input, type PageWish } from '../family'
import { MERCHANT_STEPS } from '../samples/merchant-tasks'
import { holds } from '../shared/find-words'
import { DAY, dayAfter, isDay, lastMoment, momentOf, timeText } from '../time'
import { DAILY_LIMIT, isBelowLeastLevel, LEAST_LEVEL_NAME, NEW_TIPS } from '../eggs/given-eggs'
import { APPLICATIONS, IS_APPROVED, IS_DECIDED } from '../tasks/task-applications'
import { holdTaskBudget } from '../tasks/task-budgets'
import type { Brand } from '../brands/brands'
import type { Task } from '../tasks/task'

const KINDS = {
  checkin: { type: 'store_checkin', cover: 'checkin', name: '到店打卡', color: '#4B3FE3' },
  content: { type: 'content', cover: 'street', name: '内容创作', color: '#2D9CDB' },
  review: { type: 'dianping', cover: 'review', name: '写评价', color: '#15A877' },
}
type Kind = keyof typeof KINDS
/** What merchants can't publish, but the platform has set up for them. */
const OTHERS = { type: '', name: '其他任务', color: '#9B59B6' }
// Tasks of visiting the store were there before merchants could publish; they count as checking in.
const kindOf = (type: string) =>
  Object.values(KINDS).find((kind) => kind.type === type) ?? (type === 'store_visit' ? KINDS.checkin : OTHERS)
const USUAL_DAYS = 30
const MOST_PLACES = 100_000

/** A whole number from 1 on. Both forms send what was typed. */
function countIn(input: Input, names: string[], most: number, problem: string, usual?: number): number {
  const count = Number(names.map((name) => input.raw(name)).find((value) => value !== undefined) ?? usual)
  return Number.isInteger(count) && count >= 1 && count <= most ? count : refuse(REFUSED.badRequest, problem)
}

function dayIn(input: Input, names: string[]): string {
  const day = String(names.map((name) => input.raw(name)).find((value) => value !== undefined) ?? '')
  return !day || isDay(day) ? day : refuse(REFUSED.badRequest, '日期不对，重新选一下')
}

const textIn = (input: Input, names: string[], most: number) => input.text(names.find((name) => input.has(name)) ?? names[0]!, '', most)

/** Nobody could ever be paid more. */
export function checkReward(db: Database, { owner_id }: Pick<Brand, 'owner_id'>, reward: number): void {
  if (reward > NEW_TIPS && isBelowLeastLevel(db, owner_id))
    refuse(REFUSED.overLimit, `店主的会员等级升到${LEAST_LEVEL_NAME}前，每份奖励最多 ${NEW_TIPS} 枚金蛋`)
}

export function publishTask(db: Database, brand: Brand, input: Input, now: number): Task {
  const kind = KINDS[input.oneOf(input.has('taskType') ? 'taskType' : 'task_type', Object.keys(KINDS) as Kind[])]
  const title = textIn(input, ['title'], 60) || refuse(REFUSED.badRequest, '先写任务标题')
  const reward = countIn(input, ['points', 'reward_amount'], DAILY_LIMIT, '奖励要填整数，1 到 10000 枚金蛋')
  checkReward(db, brand, reward)
  const places = countIn(input, ['quantity', 'target_count'], MOST_PLACES, '名额要填整数，至少 1 个', 1)
  const [from, until] = [dayIn(input, ['startDate', 'start_date']), dayIn(input, ['endDate', 'end_date'])]
  const starts = Math.max(now, from ? momentOf(from) : 0)
  // The last day belongs to it.
  const ends = until ? momentOf(dayAfter(until, 1)) - 1000 : lastMoment(starts, USUAL_DAYS)
  if (from && until && until < from) refuse(REFUSED.badRequest, '结束日期要在开始日期之后')
  if (ends < now) refuse(REFUSED.badRequest, '结束日期已经过了')
  return db.transaction(() => {
    const id = db.insert('task', {
      brand_id: brand.id,
      type: kind.type,
      title,
      reward,
      coin: 'eggs',
      period: 'once',
      target: 1,
      verify: 'screenshot_ocr',
      description: textIn(input, ['desc', 'description'], 500),
      cover: `/static/images/covers/task-${kind.cover}.png`,
      action: '',
      stay: 0,
      url: '',
      quota: places,
      taken: 0,
      level: 0,
      tags: '["new"]',
      steps: JSON.stringify(MERCHANT_STEPS),
      starts_at: starts,
      ends_at: ends,
      created_at: now,
      hidden: input.flag('paused') ? 1 : starts > now ? 2 : 0,
    })
    const task = db.one<Task>('SELECT * FROM task WHERE id = :id', { id })!
    holdTaskBudget(db, task, places, now)
    return task
  })
}

/** Whoever takes part already goes on; nobody else finds it. */
export function pauseTask(db: Database, brand: Brand, id: number, pause: boolean, now: number): void {
  const task = db.one<Task>('SELECT * FROM task WHERE id = :id AND brand_id = :brandId', { id, brandId: brand.id })
  if (!task) return refuse(REFUSED.notThere, '没有找到这个任务')
  if (task.ends_at && task.ends_at < now) refuse(TASK_REFUSED.notMet, '任务已经结束')
  db.update('task', id, { hidden: pause ? 1 : task.starts_at > now ? 2 : 0 })
}

const STATES = {
  active: 't.hidden = 0 AND (t.ends_at = 0 OR t.ends_at >= :now)',
  paused: 't.hidden = 1 AND (t.ends_at = 0 OR t.ends_at >= :now)',
  ended: 't.ends_at > 0 AND t.ends_at < :now',
}

type Row = Task & { pending: number; approved: number }

export const merchantTasks = (db: Database, brand: Brand, input: Input, wish: PageWish, now: number) => {
  const state = input.pick('status', STATES)
  const keyword = input.text('keyword', '', 60)
  return listPage<Row, MerchantTask>(
    db,
    `SELECT t.*,
      (SELECT COUNT(*) FROM ${APPLICATIONS} AND NOT ${IS_DECIDED} WHERE p.task_id = task.id) AS pending,
      (SELECT COUNT(*) FROM ${APPLICATIONS} AND ${IS_APPROVED} WHERE p.task_id = task.id) AS approved
    FROM task t JOIN task ON task.id = t.id
    WHERE t.brand_id = :brandId ${state ? `AND ${state}` : 'AND :now > 0'} AND ${holds('t.title')}
    ORDER BY t.created_at DESC, t.id DESC`,
    { brandId: brand.id, now, keyword },
    wish,
    (task) => ({
      id: task.id,
      title: task.title,
      task_type: task.type,
      reward_amount: task.reward,
      target_count: task.quota,
      taken_count: task.taken,
      pending_count: task.pending,
      approved_count: task.approved,
      status: task.ends_at && task.ends_at < now ? 'ended' : (['active', 'paused', 'scheduled'] as const)[task.hidden]!,
      start_time: timeText(task.starts_at),
      end_time: task.ends_at ? timeText(task.ends_at) : '',
    }),
  )
}

interface Sums {
  applications: number
  decided: number
  approvals: number
  rewards: number
}

/** How the tasks did in the last days, beside as many days before. */
export function taskStatistics(db: Database, brand: Brand, days: number, now: number): MerchantTaskStatistics {
  const brandId = brand.id
  const span = { brandId, since: now - days * DAY, until: now }
  const before = { brandId, since: now - 2 * days * DAY, until: now - days * DAY }
  const sums = `COUNT(*) AS applications, CAST(TOTAL(${IS_DECIDED}) AS INTEGER) AS decided, CAST(TOTAL(${IS_APPROVED}) AS INTEGER) AS approvals,
    CAST(TOTAL(t.reward * (${IS_APPROVED})) AS INTEGER) AS rewards`
  const during = `FROM ${APPLICATIONS} AND p.changed_at > :since AND p.changed_at <= :until`
  const sumOf = (values: typeof span) => db.one<Sums>(`SELECT ${sums} ${during}`, values)!
  const running = 'task WHERE brand_id = :brandId AND starts_at <= :until AND (ends_at = 0 OR ends_at > :since) AND created_at <= :until'
  const tasksOf = (values: typeof span) => db.value<number>(`SELECT COUNT(*) FROM ${running}`, values)!
  const rateOf = ({ approvals, decided }: Sums) => (decided ? Math.round((approvals / decided) * 100) : 0)
  const trend = (value: number, earlier: number) => ({
    trend: value > earlier ? 'up' : value < earlier ? 'down' : 'flat',
    change: Math.abs(value - earlier),
  })

  const [current, earlier] = [sumOf(span), sumOf(before)]
  const [tasks, earlierTasks] = [tasksOf(span), tasksOf(before)]
  const [byTasks, byApplications, byRate, byRewards] = [
    trend(tasks, earlierTasks),
    trend(current.applications, earlier.applications),
    trend(rateOf(current), rateOf(earlier)),
    trend(current.rewards, earlier.rewards),
  ]
  const byType = db.all<Sums & { type: string }>(`SELECT t.type, ${sums} ${during} GROUP BY t.type`, span)
  const counts = db.all<{ type: string; count: number }>(`SELECT type, COUNT(*) AS count FROM ${running} GROUP BY type`, span)
  const people = db.one<{ active: number; repeated: number; fresh: number }>(
    `SELECT COUNT(*) AS active, CAST(TOTAL(times > 1) AS INTEGER) AS repeated, CAST(TOTAL(first > :since) AS INTEGER) AS fresh FROM (
      SELECT COUNT(*) AS times, (SELECT MIN(q.joined_at) FROM participation q JOIN task u ON u.id = q.task_id WHERE u.brand_id = :brandId AND q.member_id = p.member_id) AS first
      ${during} GROUP BY p.member_id)`,
    span,
  )!
  return {
    core_metrics: {
      total_tasks: tasks,
      total_applications: current.applications,
      approval_rate: rateOf(current),
      total_rewards: current.rewards,
      tasks_trend: byTasks.trend,
      applications_trend: byApplications.trend,
      approval_trend: byRate.trend,
      rewards_trend: byRewards.trend,
      tasks_change: byTasks.change,
      applications_change: byApplications.change,
      approval_change: byRate.change,
      rewards_change: byRewards.change,
    },
    type_distribution: [
      ...Object.values(KINDS),
      ...([...counts, ...byType].some(({ type }) => kindOf(type) === OTHERS) ? [OTHERS] : []),
    ].map((kind) => {
      const isOf = ({ type }: { type: string }) => kindOf(type) === kind
      const rows = byType.filter(isOf)
      const sum = (field: keyof Sums) => rows.reduce((total, row) => total + row[field], 0)
      return {
        name: kind.name,
        color: kind.color,
        count: counts.filter(isOf).reduce((total, { count }) => total + count, 0),
        applications: sum('applications'),
        approvals: sum('approvals'),
        rewards: sum('rewards'),
        percent: current.applications ? Math.round((sum('applications') / current.applications) * 100) : 0,
      }
    }),
    top_tasks: db.all(
      `SELECT t.id, t.title, t.type AS task_type, ${sums} ${during} GROUP BY t.id ORDER BY applications DESC, approvals DESC, t.id LIMIT 5`,
      span,
    ),
    user_analysis: {
      active_users: people.active,
      new_users: people.fresh,
      repeat_rate: people.active ? Math.round((people.repeated / people.active) * 100) : 0,
      avg_participations: people.active ? Math.round((current.applications / people.active) * 10) / 10 : 0,
    },
  }
}
