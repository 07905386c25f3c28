/** Tasks for creators: what is open, and their own. They are done and paid like every other task. */
import type { CooperationOpportunity, darenApi, ExclusiveTaskRecord } from '@/api/modules/daren'
import { PROVED, TASK_STATUS } from '@/api/codes/task'
import { commissionSince } from '../commission'
import { isCreator } from '../creators'
import { WORKPLACES } from '../../staff/staff'
import type { Task } from '../../tasks/task'
import { joinTask } from '../../tasks/tasks'
import { answers, defineFamily, listPage, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { daysBetween } from '@/utils/server-time'
import { momentOf, mondayOf, timeText } from '../../time'

interface Row extends Task {
  kind: string
  market: string
  platform: string
  priority: string
  labels: string
  brand_name: string
  brand_logo: string
  /** The member's own, empty for who has not joined. */
  record_status: number | null
  state: 'available' | 'in_progress' | 'completed' | 'expired' | 'full'
}

const FINISHED = `p.status IN (${PROVED.join()})`
/** Only whoever is a creator finds any, and none of the brand that they work for. A paused one stays with those who take part. */
const TASKS = `
  SELECT * FROM (
    SELECT t.*, c.kind, c.market, c.platform, c.priority, c.labels, b.name AS brand_name, b.logo AS brand_logo, p.status AS record_status,
      p.changed_at AS record_at,
      CASE WHEN ${FINISHED} THEN 'completed' WHEN p.status = ${TASK_STATUS.expired} THEN 'expired' WHEN p.id IS NOT NULL THEN 'in_progress'
        WHEN t.ends_at <= :now THEN 'expired' WHEN t.taken >= t.quota THEN 'full' ELSE 'available' END AS state
    FROM creator_task c JOIN task t ON t.id = c.task_id JOIN brand b ON b.id = t.brand_id
      LEFT JOIN participation p ON p.task_id = t.id AND p.member_id = :memberId
    WHERE EXISTS (SELECT 1 FROM creator WHERE member_id = :memberId) AND t.brand_id NOT IN (${WORKPLACES})
      AND (NOT t.hidden OR p.id IS NOT NULL))`
const STATES = "CASE state WHEN 'in_progress' THEN 0 WHEN 'available' THEN 1 WHEN 'full' THEN 2 WHEN 'completed' THEN 3 ELSE 4 END"
const PRIORITIES = "CASE priority WHEN 'high' THEN 0 WHEN 'medium' THEN 1 ELSE 2 END"

const exclusive = (task: Row, now: number): ExclusiveTaskRecord => ({
  id: task.id,
  title: task.title,
  description: task.description,
  tags: JSON.parse(task.labels) as string[],
  reward_amount: task.reward,
  // As many as its own page counts: none on the last day.
  ...(task.ends_at > now && { duration: daysBetween(now, task.ends_at) }),
  applicants_count: task.taken,
  remain_count: Math.max(0, task.quota - task.taken),
  priority: task.priority,
  task_type: task.kind,
  status: task.state,
  waits_for: waitsFor(task),
})

/** Joining, handing in and the brand's answer are a third each; whoever was refused begins anew. */
const progressOf = ({ state, record_status }: Row) =>
  state === 'completed'
    ? 100
    : record_status === null
      ? 0
      : record_status === TASK_STATUS.joined || record_status === TASK_STATUS.rejected
        ? 33
        : 67

const WAITS: Record<number, 'review' | 'claim' | 'again'> = {
  [TASK_STATUS.submitted]: 'review',
  [TASK_STATUS.reviewing]: 'review',
  [TASK_STATUS.appealing]: 'review',
  [TASK_STATUS.claimable]: 'claim',
  [TASK_STATUS.rejected]: 'again',
}
const waitsFor = ({ record_status }: Row) => WAITS[record_status ?? 0] ?? ''

const opportunity = (task: Row): CooperationOpportunity => ({
  id: task.id,
  task_id: task.id,
  title: task.title,
  description: task.description,
  merchant_name: task.brand_name,
  merchant_logo: task.brand_logo,
  reward_integral: task.reward,
  type: task.market,
  task_type: task.kind,
  platform: task.platform,
  end_time: timeText(task.ends_at),
  join_count: task.taken,
  status: task.state,
  progress: progressOf(task),
  waits_for: waitsFor(task),
})

const weekOf = (db: Database, memberId: number, now: number) => {
  const since = momentOf(mondayOf(now))
  const figures = db.one<{ in_progress: number; completed: number; total_reward: number }>(
    `SELECT COALESCE(SUM(state = 'in_progress'), 0) AS in_progress,
      COALESCE(SUM(state = 'completed' AND record_at >= :since), 0) AS completed,
      COALESCE(SUM(reward * (state = 'completed' AND record_at >= :since)), 0) AS total_reward FROM (${TASKS})`,
    { memberId, now, since },
  )!
  return { ...figures, week_income: yuan(commissionSince(db, memberId, since)) }
}

export default defineFamily({
  spoken: { '/daren/tasks': 'title description tags', '/daren/recommend-tasks': 'title description platform' },
  routes: {
    'GET /daren/tasks': answers<typeof darenApi.getDarenTasks>(({ db, memberId, input, now }) => {
      const wish = { status: input.text('status', ''), kind: input.text('task_type', ''), priority: input.text('priority', '') }
      const page = listPage(
        db,
        `${TASKS} WHERE :status IN ('', state) AND :kind IN ('', kind) AND :priority IN ('', priority) ORDER BY ${STATES}, ${PRIORITIES}, id`,
        { memberId, now, ...wish },
        input.page(10),
        (task: Row) => exclusive(task, now),
      )
      const counts = db.one<{ total: number; available: number; completed: number }>(
        `SELECT COUNT(*) AS total, COALESCE(SUM(state = 'available'), 0) AS available, COALESCE(SUM(state = 'completed'), 0) AS completed FROM (${TASKS})`,
        { memberId, now },
      )!
      return { ...page, ...counts, is_daren: isCreator(db, memberId) }
    }),
    'POST /daren/tasks/claim': answers<typeof darenApi.claimDarenTask>(({ db, memberId, input, now }) => {
      joinTask(db, input.id('task_id'), memberId, now)
    }),
    /** With a status, even an empty one, the member's own; without it what is open to all creators. */
    'GET /daren/recommend-tasks': answers<typeof darenApi.getDarenRecommendTasks>(({ db, memberId, input, query, now }) => {
      const wish = { memberId, now, type: input.text('type', '') }
      const ownTasks = "record_status IS NOT NULL AND :status IN ('', 'all', state) AND :type IN ('', kind) ORDER BY record_at DESC, id"
      const open = `state = 'available' AND :type IN ('', 'all', market) ORDER BY ${PRIORITIES}, ends_at, id`
      const isOwn = Object.hasOwn(query, 'status')
      const page = listPage(
        db,
        `${TASKS} WHERE ${isOwn ? ownTasks : open}`,
        isOwn ? { ...wish, status: input.text('status', '') } : wish,
        input.page(20),
        opportunity,
      )
      return { ...page, is_daren: isCreator(db, memberId), ...(isOwn && { stats: weekOf(db, memberId, now) }) }
    }),
  },
})
