/** The discovery square: how much there is, and its tasks. */
import { PROVED } from '@/api/codes/task'
import type { squareApi } from '@/api/modules/square'
import { isRun } from '../../brands/brands'
import { OPEN_BENEFITS } from '../../coupons/brand-benefits'
import { answers, defineFamily } from '../../family'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { conditionOf, findTasks } from '../../tasks/find-tasks'
import { taskRecords, unitOf, viewerOf } from '../../tasks/task-record'
import type { Task } from '../../tasks/task'
import { taskFor } from '../../tasks/tasks'
import { unclaimedRestaurants, walkEntries } from '../../walks/square-rows'

const OPEN = `(t.ends_at = 0 OR t.ends_at > :now) AND t.id ${FOR_EVERYBODY}`

/** 1 open to whoever asks, 4 closed to new members for now; whoever takes part finds it running (3). */
const STATUS: Record<string, number> = { can_participate: 1, full: 4, expired: 4 }

export default defineFamily({
  spoken: { '/geo/square/task': 'title name description' },
  routes: {
    // As much as the lists hold that it leads to.
    'GET /geo/square/overview': answers<typeof squareApi.getSquareOverview>((call) => {
      const { db } = call
      const count = (sql: string) => db.value<number>(`SELECT COUNT(*) FROM ${sql}`)!
      return {
        overview: {
          brand_count: count(`brand WHERE ${isRun()}`) + walkEntries(db).length,
          store_count: count(`store s JOIN brand b ON b.id = s.brand_id WHERE ${isRun('b')}`) + unclaimedRestaurants(db).length,
          task_count: findTasks(call, undefined, OPEN).total,
          benefit_count: count(OPEN_BENEFITS),
        },
      }
    }),
    'GET /geo/square/tasks': answers<typeof squareApi.getSquareTasks>((call) => {
      const { input } = call
      const conditions = [OPEN, conditionOf(input.text('cat', 'all')), `t.reward >= ${input.integer('reward_min', 0, 0)}`]
      const page = findTasks(call, 't.created_at DESC', conditions.join(' AND '))
      return {
        ...page,
        list: page.list.map((task) => ({
          ...task,
          unified_id: task.id,
          source: task.brand_id ? 'merchant' : 'platform',
        })),
      }
    }),
    'GET /geo/square/task/:id': answers<typeof squareApi.getSquareTask>(({ db, input, visitorId, now }) => {
      const task = taskFor(db, input.id(), visitorId, now)
      const viewer = viewerOf(db, visitorId)
      const record = taskRecords(db, [task], viewer, now)[0]!
      const others = db.all<Task>(
        `SELECT t.* FROM task t WHERE t.brand_id = :brand AND t.id <> :id AND ${OPEN} ORDER BY t.reward DESC LIMIT 5`,
        {
          // Their own people leave them to guests.
          brand: viewer.workplaces.includes(task.brand_id) ? -1 : task.brand_id || -1,
          id: task.id,
          now,
        },
      )
      return {
        id: task.id,
        unified_id: task.id,
        title: task.title,
        description: task.description,
        cover_image: task.cover,
        brand_name: record.brand_name,
        brand_logo: record.brand_logo,
        source: task.brand_id ? 'merchant' : 'platform',
        points_reward: task.reward,
        reward_unit: unitOf(task),
        participant_count: record.participant_count,
        // Of those who came before anybody kept a record, each has done it.
        completed_count: db.value<number>(
          `SELECT :people - COUNT(DISTINCT member_id) + COALESCE(SUM(status IN (${PROVED.join()})), 0) FROM participation WHERE task_id = :id`,
          { id: task.id, people: record.participant_count },
        ),
        status: STATUS[record.participate_status] ?? 3,
        start_time: record.start_time,
        end_time: record.end_time,
        related_tasks: others.map((other) => ({
          id: other.id,
          unified_id: other.id,
          title: other.title,
          image: other.cover,
          points_reward: other.reward,
          reward_unit: unitOf(other),
        })),
      }
    }),
  },
})
