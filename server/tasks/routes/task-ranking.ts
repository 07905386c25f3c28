/** Who does the most tasks, and which tasks are done the most. */
import { REFUSED } from '@/api/codes'
import type { taskApi } from '@/api/modules/task'
import { answers, defineFamily, pageFrom, pageOf, refuse, type Call } from '../../family'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { idleBefore, idleMembers, membersSince, RANKED_KINDS, sortedMembers, startOf, type MemberEntry } from '../task-figures'
import { BEGUN_LATELY, LATE_DAYS } from '../find-tasks'
import { taskRecords, viewerOf } from '../task-record'
import type { Task } from '../task'

const ORDERS: Record<string, keyof MemberEntry> = { reward: 'total_reward', completion: 'completed_tasks', efficiency: 'score' }
function popularTasks({ db, input, visitorId, now }: Call) {
  const wish = input.page(20)
  const tasks = db.all<Task & { people: number }>(
    `SELECT t.*, ${BEGUN_LATELY} AS people FROM task t WHERE people > 0 AND t.id ${FOR_EVERYBODY} AND (ends_at = 0 OR ends_at > :now) ORDER BY people DESC, t.taken DESC, t.id`,
    { now },
  )
  const list = taskRecords(db, tasks.slice(wish.offset, wish.offset + wish.size), viewerOf(db, visitorId), now).map(
    ({ id, title, image, task_type, reward_integral, reward_unit }) => ({
      id,
      title,
      image,
      type: task_type,
      reward_integral,
      reward_unit,
      participants: tasks.find((task) => task.id === id)!.people,
      participants_days: LATE_DAYS,
    }),
  )
  return pageOf(list, tasks.length, wish)
}

const MOST_SHOWN = 50
/** One board with the first three apart and the caller's own place; who has done nothing yet stands last. */
function board({ db, visitorId, now }: Call, period: string) {
  const place = (row: MemberEntry, i: number) => ({ ...row, rank: i + 1, count: row.completed_tasks, me: row.id === visitorId })
  const found = sortedMembers(membersSince(db, period === 'total' ? 0 : startOf(period, now)), 'completed_tasks')
  const busy = found.map(({ id }) => id)
  const rows = [...found.slice(0, MOST_SHOWN), ...idleMembers(db, { busy, from: 0, most: Math.max(0, MOST_SHOWN - busy.length) })].map(
    place,
  )
  const at = busy.indexOf(visitorId ?? 0)
  const [ownRow] = at < 0 && visitorId ? idleMembers(db, { busy, from: visitorId, most: 1 }) : found.slice(at, at + 1)
  const mine = ownRow && visitorId ? place(ownRow, at < 0 ? busy.length + idleBefore(db, { busy, id: visitorId }) : at) : null
  return { top3: rows.slice(0, 3), list: rows.slice(3), myRank: mine?.rank ?? 0, my_entry: mine }
}

export default defineFamily({
  spoken: { '/task/ranking': 'title avg_completion_time' },
  routes: {
    'GET /task/ranking': answers<typeof taskApi.getTaskRankings>((call) => {
      const { db, input, now } = call
      const type = input.text('type', 'popular')
      if (type === 'popular') return popularTasks(call)
      if (['week', 'month', 'total'].includes(type)) return board(call, type)
      const order = input.pick('type', ORDERS) ?? refuse(REFUSED.badRequest, '没有这个榜单')
      const rows = sortedMembers(
        membersSince(db, startOf(input.text('period', ''), now), input.pick('task_type', RANKED_KINDS)),
        order,
      ).filter((row) => Number(row[order]) > 0)
      return pageFrom(rows, input.page(20))
    }),
  },
})
