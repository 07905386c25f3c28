/** Finding tasks, and looking back on one's own. */
import type { brandApi } from '@/api/modules/brand'
import type { taskApi } from '@/api/modules/task'
import { TASK_STATUS } from '../../src/api/codes'
import { answers, defineFamily, listPage, type Call } from '../family'
import type { Brand } from '../domain/brands'
import { balanceOf, earnedSince } from '../domain/ledger'
import { participationRecord, roundsNow, statusesOf, TABS, taskRecords, TASKS_FOR_MEMBER, viewerOf } from '../domain/task-record'
import { finishedSince, taskById, type Participation, type Task } from '../domain/tasks'
import { dayText, momentOf, timeText } from '../time'
import { commentPermission } from './task-comments'

/** Kinds that go across the others, each with its condition. */
const GROUPS: Record<string, string> = { daily: "period = 'daily'", newbie: "tags LIKE '%newbie%'", brand: 'brand_id > 0' }

/** Kinds of tasks; an id is the place in this list. */
export const CATEGORIES = [
  ['daily', '每日任务', '每天都能做一次'],
  ['newbie', '新人任务', '几步就熟悉 Pembrik'],
  ['brand', '品牌任务', '认识附近的店'],
  ['browse', '看一看', '打开页面停留一会儿'],
  ['store_visit', '到店', '去附近的店里坐坐'],
  ['store_checkin', '签到打卡', '到店签到就有奖励'],
  ['content', '写一写', '发一张照片，写一句话'],
  ['dianping', '评价', '写下真实的体验'],
  ['follow', '收藏品牌', '收藏喜欢的店'],
  ['game', '小游戏', '玩一局就有金蛋'],
  ['share', '分享', '把好任务告诉朋友'],
  ['survey', '问卷', '回答几个小问题'],
  ['signin', '每日签到', '每天来一次'],
  ['profile', '个人资料', '让大家认识你'],
  ['realname', '实名认证', '提现和转赠需要它'],
  ['login', '新人', '第一次来的礼物'],
  ['ad', '看视频', '看完得广告币'],
  ['exchange', '兑换', '用金蛋换好物'],
].map(([code, name, description], i) => ({ id: i + 1, code: code!, name: name!, description: description! }))

/** The tasks of one kind, as a condition on t; a kind that nobody knows holds none. */
export function conditionOf(code: string): string {
  // hasOwn keeps inherited names such as toString from passing as a group. The conditions in
  // GROUPS have no table name, since the categories route uses them on task alone; putting t. in
  // front works because each names one column and begins with it, so daily becomes t.period =
  // 'daily'.
  if (code === 'all' || Object.hasOwn(GROUPS, code)) return code === 'all' ? '1' : `t.${GROUPS[code]}`
  // The code enters the SQL only after it has matched a category, so survey gives t.type =
  // 'survey' and an unknown word gives 0, which no row meets.
  return code === 'platform' ? 't.brand_id = 0' : CATEGORIES.some((category) => category.code === code) ? `t.type = '${code}'` : '0'
}

/**
 * The request only picks a key, and its text never reaches ORDER BY. For deadline the comparison
 * gives 0 for tasks with an end and 1 for those without, so the soonest end comes first and
 * endless tasks last.
 */
const ORDERS: Record<string, string> = {
  latest: 't.created_at DESC',
  new: 't.created_at DESC',
  reward: 't.reward DESC',
  popularity: 't.taken DESC',
  hot: 't.taken DESC',
  deadline: 't.ends_at = 0, t.ends_at',
}
/** What can still be done stands first, then what many do. */
const USUAL_ORDER =
  "(t.ends_at > 0 AND t.ends_at < :now), (t.quota > 0 AND t.taken >= t.quota), t.tags LIKE '%hot%' DESC, t.period <> 'daily', t.id"

/**
 * Every task list goes through here. where is joined to the request's own filters by AND, so a
 * request can narrow a caller's list but not widen it, while defaultOrder gives way to a known
 * sort or sort_by. Both go into the SQL as they are, so callers must build them from fixed text or
 * checked values. The usual order puts ended and full tasks behind the rest.
 */
export function findTasks(
  { db, input, visitorId, now }: Pick<Call, 'db' | 'input' | 'visitorId' | 'now'>,
  defaultOrder = USUAL_ORDER,
  where = '1',
) {
  const viewer = viewerOf(db, visitorId)
  // Ids are compared as text, so anything that is no known id, the empty default included, finds
  // no category. category=7 finds content.
  const category = CATEGORIES.find(({ id }) => String(id) === input.text('category', ''))
  // A known category wins over task_type, and task_type over type.
  const type = category?.code ?? input.text('task_type', input.text('type', ''))
  // Pairs of whether a filter is wanted and its SQL; any truthy value counts as wanted. type=daily
  // with brand_id=3 leaves the conditions t.brand_id = :brand and t.period = :type. all, reward
  // and new are in the list of excluded words so that they are not taken for a task type, and a
  // status for which statusesOf gives nothing adds no filter on p.status.
  const conditions: [unknown, string][] = [
    [input.has('keyword'), '(t.title LIKE :keyword OR t.description LIKE :keyword OR b.name LIKE :keyword)'],
    [input.has('brand_id'), 't.brand_id = :brand'],
    [input.has('task_period'), 't.period = :period'],
    [input.text('task_category', '') === '1' || type === 'platform', 't.brand_id = 0'],
    [input.text('task_category', '') === '2' || type === 'brand', 't.brand_id > 0'],
    [type === 'high_reward', 't.reward >= 50'],
    [type === 'hot', "t.tags LIKE '%hot%'"],
    [type === 'newbie', "t.tags LIKE '%newbie%'"],
    [type === 'daily' || type === 'weekly', 't.period = :type'],
    [
      type && !['all', 'platform', 'brand', 'high_reward', 'hot', 'reward', 'new', 'newbie', 'daily', 'weekly'].includes(type),
      't.type = :type',
    ],
    [
      input.text('status', 'all') === 'available',
      'p.id IS NULL AND (t.ends_at = 0 OR t.ends_at > :now) AND (t.quota = 0 OR t.taken < t.quota)',
    ],
    [input.has('status') && statusesOf(input.text('status')).length, `p.status IN (${statusesOf(input.text('status', '')).join()})`],
  ]
  // The values are bound whichever filters were chosen, so the unused ones hold an empty or zero
  // stand-by. check_in is looked up as signin, the name in the type column. viewer is worked out
  // once above and used for each row.
  return listPage(
    db,
    `SELECT t.* ${TASKS_FOR_MEMBER} WHERE ${[where, ...conditions.filter(([wanted]) => wanted).map(([, sql]) => sql)].join(' AND ')}
      ORDER BY ${input.pick('sort', ORDERS) ?? input.pick('sort_by', ORDERS) ?? defaultOrder}`,
    {
      ...roundsNow(viewer, now),
      now,
      type: type === 'check_in' ? 'signin' : type,
      keyword: `%${input.text('keyword', '')}%`,
      brand: input.has('brand_id') ? input.integer('brand_id') : 0,
      period: input.text('task_period', ''),
    },
    input.page(),
    (task: Task) => taskRecords(db, [task], viewer, now)[0]!,
  )
}

/**
 * Counts the member's participations by status in one query and adds the counts up for each tab. A
 * tab without any gets 0, so its key is always there.
 */
const statsOf = ({ db, memberId }: Call) => {
  const rows = db.all<{ status: number; count: number }>(
    'SELECT status, COUNT(*) AS count FROM participation WHERE member_id = :memberId GROUP BY status',
    { memberId },
  )
  return Object.fromEntries(
    TABS.map((tab) => [tab, rows.filter(({ status }) => statusesOf(tab).includes(status)).reduce((sum, { count }) => sum + count, 0)]),
  )
}

/**
 * Renames two of the words for this list; any other participate_status passes through unchanged.
 */
const heatStatus = ({ participate_status }: { participate_status: string }) =>
  ({ can_participate: 'available', claimed: 'completed' })[participate_status] ?? participate_status

/** How many take part, and how many of those who began came to the end; that is empty while nobody has begun. */
function heatOf(db: Call['db'], task: { id: number; taken_count: number }) {
  // SUM over no rows is NULL, which COALESCE turns into 0 for a task nobody has begun.
  const { joined, done } = db.one<{ joined: number; done: number }>(
    `SELECT COUNT(*) AS joined, COALESCE(SUM(status IN (${TASK_STATUS.done}, ${TASK_STATUS.claimable}, ${TASK_STATUS.claimed})), 0) AS done FROM participation WHERE task_id = :taskId`,
    { taskId: task.id },
  )!
  // taken_count can exceed the participations on record, so the larger one is shown, while the
  // rate uses the records alone: with 120 taken, 8 joined and 6 done it is 120 participants and
  // 75%.
  return { participants: Math.max(task.taken_count, joined), completion_rate: joined ? `${Math.round((done / joined) * 100)}%` : '' }
}

/**
 * Leaves out claimable tasks, which heatOf does count. The recent-completed route writes p. in
 * front of it, so it must go on beginning with its column.
 */
const DONE = `status IN (${TASK_STATUS.done}, ${TASK_STATUS.claimed})`

/**
 * The list routes differ in the order and the fixed condition they hand to findTasks, so a change
 * there reaches them all, and the task list of the square too.
 */
export default defineFamily({
  spoken: { '/tasks/categories': 'name description' },
  routes: {
    'GET /tasks': answers<typeof taskApi.getTaskList>((call) => findTasks(call)),
    'GET /unified/tasks': answers<typeof taskApi.getUnifiedTasks>((call) => findTasks(call)),
    'GET /tasks/hot': answers<typeof taskApi.getHotTasks>((call) => {
      // Only reward and new are open here; any other type, or none, falls back to the most taken.
      const order = call.input.pick('type', { reward: ORDERS.reward!, new: ORDERS.new! }) ?? ORDERS.hot!
      const page = findTasks(call, `${order}, t.id`, '(t.ends_at = 0 OR t.ends_at > :now)')
      // The spread order matters: status replaces whatever the task record had under that name.
      // heatOf asks the database once for each task on the page.
      return { ...page, list: page.list.map((task) => ({ ...task, status: heatStatus(task), ...heatOf(call.db, task) })) }
    }),
    'GET /tasks/recommended': answers<typeof taskApi.getRecommendedTasks>((call) =>
      findTasks(call, "t.tags LIKE '%recommend%' DESC, t.reward DESC", 'p.id IS NULL AND (t.ends_at = 0 OR t.ends_at > :now)'),
    ),
    'GET /brand-task/list': answers<typeof brandApi.getBrandTasks>((call) => findTasks(call, USUAL_ORDER, 't.brand_id > 0')),
    'GET /tasks/banners': answers<typeof taskApi.getBanners>((call) =>
      findTasks(call, 't.reward DESC', "t.tags LIKE '%recommend%'").list.slice(0, 5),
    ),
    'GET /tasks/categories': answers<typeof taskApi.getTaskCategories>(({ db }) => {
      // Tasks that pay in another coin give NULL, which AVG skips, so they count as tasks without
      // touching the average. Eggs of 10 and 15 beside 40 of another coin give 12.5, rounded to
      // 13. With no egg task at all the average is NULL and becomes 0.
      const figures =
        "COUNT(*) AS task_count, CAST(COALESCE(ROUND(AVG(CASE coin WHEN 'eggs' THEN reward END)), 0) AS INTEGER) AS avg_reward FROM task"
      // Types come from the grouped query, and each entry of GROUPS adds a row of its own, so one
      // task can count under its type and again under daily or brand.
      const rows = db.all<{ code: string; task_count: number; avg_reward: number }>(
        [
          `SELECT type AS code, ${figures} GROUP BY type`,
          ...Object.entries(GROUPS).map(([code, condition]) => `SELECT '${code}' AS code, ${figures} WHERE ${condition}`),
        ].join(' UNION ALL '),
      )
      // Keeps the order of CATEGORIES. A type without tasks has no row and drops out, while a
      // group always has one, if only with a count of 0.
      return CATEGORIES.flatMap((category) => rows.filter(({ code }) => code === category.code).map((row) => ({ ...category, ...row })))
    }),

    'GET /tasks/detail/:id': answers<typeof taskApi.getTaskDetail>(({ db, input, visitorId, now }) => {
      const task = taskById(db, input.id())
      // Without a login the question is not asked, and both flags below become false.
      const review = visitorId === undefined ? undefined : commentPermission(db, task.id, visitorId)
      return {
        ...taskRecords(db, [task], viewerOf(db, visitorId), now)[0],
        can_review: !!review?.can_comment,
        has_reviewed: !!review?.has_reviewed,
      }
    }),

    'GET /user/tasks': answers<typeof taskApi.getMyTasks>((call) => {
      const { db, input, memberId, now } = call
      const viewer = viewerOf(db, memberId)
      const word = input.text('status', '')
      // A number is taken as the status itself and a word as the name of a group of statuses.
      // Either way only numbers reach the SQL. A word that stands for none leaves IN (), which
      // SQLite reads as an empty set, so the list is empty, whereas findTasks would drop the
      // filter.
      const statuses = /^\d+$/.test(word) ? [Number(word)] : statusesOf(word)
      const page = listPage(
        db,
        `SELECT * FROM participation WHERE member_id = :memberId AND ${word && word !== 'all' ? `status IN (${statuses.join()})` : '1'} ORDER BY changed_at DESC, id DESC`,
        { memberId },
        input.page(20),
        (record: Participation) => {
          // Read for each record on the page, since the task also leads to the brand.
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
      // Counted over all the member's participations, so the figures on the tabs stay the same
      // whichever status is being listed.
      return { ...page, stats: statsOf(call) }
    }),

    'GET /user/tasks/stats': answers<typeof taskApi.getUserTaskStats>((call) => {
      const { db, memberId, now } = call
      const today = momentOf(dayText(now))
      const stats = statsOf(call)
      // Only task entries in eggs count here, over all time; ad coins and eggs from other sources,
      // such as taking a number at a store, stay out.
      const earned = db.one<{ sum: number }>(
        "SELECT COALESCE(SUM(amount), 0) AS sum FROM ledger WHERE member_id = :memberId AND account = 'eggs' AND kind = 'task'",
        { memberId },
      )!.sum
      const available = balanceOf(db, memberId)
      // total_tasks adds up the tabs, so it equals the number of participations as long as each
      // status belongs to exactly one tab. estimated_value is text with two decimals: a balance of
      // 1250 gives 12.50.
      return {
        today_earnings: earnedSince(db, memberId, today),
        today_completed: finishedSince(db, memberId, today),
        completed_tasks: stats.completed,
        total_tasks: Object.values(stats).reduce((sum, count) => sum + count, 0),
        pending_tasks: stats.submitted! + stats.waiting_claim!,
        earned_points: earned,
        user_earned_points: earnedSince(db, memberId, 0),
        available_points: available,
        estimated_value: (available / 100).toFixed(2),
      }
    }),

    'GET /user/tasks/recent-completed': answers<typeof taskApi.getRecentCompletedTasks>(({ db, memberId, input }) =>
      listPage(
        db,
        `SELECT p.task_id, t.title, t.reward, p.changed_at FROM participation p JOIN task t ON t.id = p.task_id WHERE p.member_id = :memberId AND p.${DONE} ORDER BY p.changed_at DESC`,
        { memberId },
        input.page(),
        ({ task_id, title, reward, changed_at }: { task_id: number; title: string; reward: number; changed_at: number }) => ({
          id: task_id,
          title,
          reward,
          reward_integral: reward,
          completed_at: timeText(changed_at),
        }),
      ),
    ),
  },
})
