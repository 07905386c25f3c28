/** What members do with tasks, newest first, and the tasks that other scenes offer. */
import type { taskApi } from '@/api/modules/task'
import { PROVED, TASK_STATUS, type TaskStatus } from '@/api/codes/task'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { answers, defineFamily, listPage } from '../../family'
import { dayText } from '../../time'
import { findTasks } from '../find-tasks'
import { notBlocked } from '../../friends/blocks'

interface Row {
  id: number
  status: TaskStatus
  joined_at: number
  changed_at: number
  member_id: number
  nickname: string
  avatar: string
  task_id: number
  kind: string
  title: string
  description: string
  reward: number
  coin: string
}

/** These are news: nobody reads further back. */
const MOST_SHOWN = 1000

const PAID: TaskStatus[] = [TASK_STATUS.done, TASK_STATUS.claimed]
const isPaid = (status: TaskStatus) => PAID.includes(status)
const FILTERS: Record<string, string> = {
  all: '1',
  completed: `p.status IN (${PROVED.join()})`,
  rewarded: `p.status IN (${PAID.join()})`,
  // Tasks of shops are done on the spot.
  nearby: "t.type IN ('store_visit', 'store_checkin')",
}
/** What somebody handed in, and whether it was turned down, is nobody else's business: it counts as begun. */
const typeOf = ({ status, kind }: Row) =>
  isPaid(status) ? (kind === 'share' ? 'shared' : 'rewarded') : status === TASK_STATUS.claimable ? 'completed' : 'started'

export default defineFamily({
  spoken: { '/task-exchange': 'title name description steps.title steps.description' },
  routes: {
    'GET /tasks/activities': answers<typeof taskApi.getTaskActivities>(({ db, input, visitorId }) => {
      const shown = `FROM (SELECT * FROM participation ORDER BY changed_at DESC LIMIT ${MOST_SHOWN}) p JOIN task t ON t.id = p.task_id JOIN member m ON m.id = p.member_id
        WHERE t.id ${FOR_EVERYBODY} AND m.disabled_at IS NULL AND ${notBlocked('m.id')} AND p.status <> ${TASK_STATUS.expired} AND ${input.pick('filter', FILTERS) ?? '1'}`
      return listPage(
        db,
        `SELECT p.id, p.status, p.joined_at, p.changed_at, m.id AS member_id, m.nickname, m.avatar, t.id AS task_id, t.type AS kind, t.title, t.description, t.reward, t.coin ${shown}
        ORDER BY CASE WHEN p.status IN (${PROVED.join()}) THEN p.changed_at ELSE p.joined_at END DESC, p.id DESC`,
        { me: visitorId ?? 0 },
        input.page(20),
        (row: Row) => {
          const { id, status, joined_at, changed_at, member_id, nickname, avatar, task_id, title, description, reward, coin } = row
          const type = typeOf(row)
          return {
            id,
            type,
            user: { id: member_id, nickname, avatar },
            task: { id: task_id, title, description },
            task_id,
            // The day alone: nobody asked them whether all may know when they were at a shop.
            time: dayText(type === 'started' ? joined_at : changed_at),
            likes: 0,
            comments: db.value<number>('SELECT COUNT(*) FROM task_comment WHERE task_id = :task_id', { task_id })!,
            reward: isPaid(status) && coin === 'eggs' ? reward : 0,
          }
        },
        `SELECT COUNT(*) ${shown}`,
      )
    }),
    'GET /task-exchange/scene-tasks': answers<typeof taskApi.getExchangeTasks>((call) => {
      const merchant = call.input.integer('flow_merchant_id', 0, 0)
      const page = findTasks(
        call,
        't.reward DESC, t.id',
        `t.brand_id ${merchant ? `= ${merchant}` : '> 0'} AND t.coin = 'eggs' AND (t.ends_at = 0 OR t.ends_at > :now) AND (t.quota = 0 OR t.taken < t.quota)`,
      )
      // A merchant pays for each task what its eggs are worth.
      return {
        ...page,
        list: page.list.map((task) => ({ ...task, source: 'merchant', cpa_price: (task.reward_integral / 100).toFixed(2) })),
      }
    }),
  },
})
