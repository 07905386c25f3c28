/** Finding tasks, and looking back on one's own. */
import type { brandApi } from '@/api/modules/brand'
import type { taskApi } from '@/api/modules/task'
import { HANDED_IN, PROVED, TASK_STATUS } from '@/api/codes/task'
import { answers, defineFamily, listPage, type Call } from '../../family'
import type { Brand } from '../../brands/brands'
import { findTasks, LATE_DAYS, LATELY, openIn, TASK_CATEGORIES, TASK_GROUPS, TASK_ORDERS, USUAL_ORDER } from '../find-tasks'
import { lockedSteps } from '../first-steps'
import { balanceOf, cameSince } from '../../eggs/ledger'
import { Input } from '../../input'
import { merchantOf, worksFor } from '../../staff/staff'
import { waitingWork } from '../task-applications'
import { commentPermission } from '../task-comments'
import { participationRecord, statusesOf, TABS, taskRecords, unitOf, viewerOf } from '../task-record'
import type { Participation, Task } from '../task'
import { finishedSince, taskById, taskFor } from '../tasks'
import { startOfDay, timeText } from '../../time'

const statsOf = ({ db, memberId }: Call) => {
  const rows = db.all<{ status: number; count: number }>(
    'SELECT status, COUNT(*) AS count FROM participation WHERE member_id = :memberId GROUP BY status',
    { memberId },
  )
  return Object.fromEntries(
    TABS.map((tab) => [tab, rows.filter(({ status }) => statusesOf(tab).includes(status)).reduce((sum, { count }) => sum + count, 0)]),
  )
}

const HOT_ORDERS = { hot: TASK_ORDERS.hot, reward: TASK_ORDERS.reward, new: TASK_ORDERS.new }
const heatStatus = ({ participate_status, task_locked, user_has_task }: ReturnType<typeof taskRecords>[number]) =>
  task_locked && !user_has_task
    ? 'locked'
    : ({ can_participate: 'available', claimed: 'completed' }[participate_status] ?? participate_status)

/** How many have begun it lately, by which the hottest stand first, and how many of them came to the end; that is empty while nobody has begun. */
function heatOf(db: Call['db'], { id }: { id: number }, now: number) {
  const { participants, done } = db.one<Record<'participants' | 'done', number>>(
    `SELECT COUNT(DISTINCT member_id) AS participants, COUNT(DISTINCT IIF(status IN (${PROVED.join()}), member_id, NULL)) AS done
    FROM participation WHERE task_id = :id AND ${LATELY}`,
    { id, now },
  )!
  const completion_rate = participants ? `${Math.round((done / participants) * 100)}%` : ''
  return { participants, participants_days: LATE_DAYS, completion_rate }
}

interface FinishedTask extends Pick<Task, 'title' | 'reward' | 'coin'> {
  task_id: number
  changed_at: number
}
const DONE = `status IN (${TASK_STATUS.done}, ${TASK_STATUS.claimed})`

export default defineFamily({
  spoken: {
    '/tasks': 'title name description',
    '/tasks/categories': 'name',
    '/unified/tasks': 'title name description',
    '/brand-task': 'title name description steps.title steps.description',
    '/user/tasks': 'title name description task_title',
  },
  routes: {
    'GET /tasks': answers<typeof taskApi.getTaskList>((call) => findTasks(call)),
    'GET /unified/tasks': answers<typeof taskApi.getUnifiedTasks>((call) => findTasks(call)),
    'GET /tasks/hot': answers<typeof taskApi.getHotTasks>(({ db, input, visitorId, now, headers, query }) => {
      const order = input.pick('type', HOT_ORDERS)
      // Any other type is a kind of task.
      const wish = order ? new Input([{ ...query, type: undefined }]) : input
      const search = { db, input: wish, visitorId, now, headers }
      const page = findTasks(search, `${order ?? HOT_ORDERS.hot}, t.id`, '(t.ends_at = 0 OR t.ends_at > :now)')
      return {
        ...page,
        list: page.list.map((task) => ({ ...task, status: heatStatus(task), ...heatOf(db, task, now) })),
      }
    }),
    'GET /tasks/recommended': answers<typeof taskApi.getRecommendedTasks>((call) =>
      findTasks(call, "t.tags LIKE '%recommend%' DESC, t.reward DESC", 'p.id IS NULL AND (t.ends_at = 0 OR t.ends_at > :now)'),
    ),
    'GET /brand-task/list': answers<typeof brandApi.getBrandTasks>((call) => findTasks(call, USUAL_ORDER, 't.brand_id > 0')),
    'GET /tasks/categories': answers<typeof taskApi.getTaskCategories>(({ db, visitorId, now, headers }) => {
      const figures = `COUNT(*) AS task_count, CAST(COALESCE(ROUND(AVG(CASE coin WHEN 'eggs' THEN reward END)), 0) AS INTEGER) AS avg_reward FROM task t WHERE ${openIn(headers)} AND (ends_at = 0 OR ends_at > :now) AND id NOT IN (SELECT value FROM json_each(:locked))`
      const rows = db.all<{ code: string; task_count: number; avg_reward: number }>(
        [
          `SELECT type AS code, ${figures} GROUP BY type`,
          ...Object.entries(TASK_GROUPS).map(([code, condition]) => `SELECT '${code}' AS code, ${figures} AND ${condition}`),
        ].join(' UNION ALL '),
        { now, locked: lockedSteps(db, viewerOf(db, visitorId), now) },
      )
      return TASK_CATEGORIES.flatMap((category) =>
        rows.filter(({ code, task_count }) => code === category.code && task_count).map((row) => ({ ...category, ...row })),
      )
    }),

    'GET /tasks/detail/:id': answers<typeof taskApi.getTaskDetail>(({ db, input, visitorId, now }) => {
      const task = taskFor(db, input.id(), visitorId, now)
      const review = visitorId === undefined ? undefined : commentPermission(db, task, visitorId)
      const record = taskRecords(db, [task], viewerOf(db, visitorId), now)[0]!
      return {
        ...record,
        // The first one is to join. Which others lie behind whoever is still at it, nobody can see.
        current_step: HANDED_IN.includes(record.user_task_status) ? record.steps.length : Number(record.user_has_task),
        can_review: !!review?.can_comment,
        has_reviewed: !!review?.has_reviewed,
        ...(visitorId !== undefined && worksFor(db, visitorId, task.brand_id) && { is_own: true }),
        // Whoever runs the shop decides on what comes in.
        ...(visitorId !== undefined && merchantOf(db, visitorId)?.id === task.brand_id && { waiting_work: waitingWork(db, task) }),
      }
    }),

    'GET /user/tasks': answers<typeof taskApi.getMyTasks>((call) => {
      const { db, input, memberId, now } = call
      const viewer = viewerOf(db, memberId)
      const word = input.text('status', '')
      const statuses = /^\d{1,3}$/.test(word) ? [Number(word)] : statusesOf(word)
      const page = listPage(
        db,
        `SELECT * FROM participation WHERE member_id = :memberId AND ${word && word !== 'all' ? `status IN (${statuses.join()})` : '1'} ORDER BY changed_at DESC, id DESC`,
        { memberId },
        input.page(20),
        (record: Participation) => {
          const task = taskById(db, record.task_id)
          return participationRecord(
            db,
            record,
            task,
            db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: task.brand_id }),
            viewer,
            now,
          )
        },
      )
      return { ...page, stats: statsOf(call) }
    }),

    'GET /user/tasks/stats': answers<typeof taskApi.getUserTaskStats>((call) => {
      const { db, memberId, now } = call
      const today = startOfDay(now)
      const stats = statsOf(call)
      const earned = db.value<number>(
        "SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE member_id = :memberId AND account = 'eggs' AND kind = 'task'",
        { memberId },
      )!
      const available = balanceOf(db, memberId)
      return {
        today_earnings: cameSince(db, memberId, today),
        today_completed: finishedSince(db, memberId, today),
        // What waits for its eggs is done too, as today's count has it.
        completed_tasks: finishedSince(db, memberId, 0),
        total_tasks: Object.values(stats).reduce((sum, count) => sum + count, 0),
        // Under way: also what is still to be done.
        pending_tasks: stats.claimed! + stats.submitted!,
        earned_points: earned,
        user_earned_points: cameSince(db, memberId, 0),
        available_points: available,
        estimated_value: (available / 100).toFixed(2),
      }
    }),

    'GET /user/tasks/recent-completed': answers<typeof taskApi.getRecentCompletedTasks>(({ db, memberId, input }) =>
      listPage(
        db,
        `SELECT p.task_id, t.title, t.reward, t.coin, p.changed_at FROM participation p JOIN task t ON t.id = p.task_id WHERE p.member_id = :memberId AND p.${DONE} ORDER BY p.changed_at DESC`,
        { memberId },
        input.page(),
        ({ task_id, title, reward, coin, changed_at }: FinishedTask) => ({
          id: task_id,
          title,
          reward,
          reward_integral: reward,
          reward_unit: unitOf({ coin }),
          completed_at: timeText(changed_at),
        }),
      ),
    ),
  },
})
