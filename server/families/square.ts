/** The discovery square: how much there is, tasks, and what is new. */
import type { squareApi } from '@/api/modules/square'
import { answers, defineFamily } from '../family'
import { PROPS_CATEGORY } from '../samples/products'
import { timeText } from '../time'
import { conditionOf, findTasks } from '../domain/find-tasks'

/**
 * An ends_at of 0 means a task without an end, and one that ends exactly at :now is already
 * closed. Each query that takes this in must call the task table t and bind :now.
 */
const OPEN = '(t.ends_at = 0 OR t.ends_at > :now)'

export default defineFamily({
  spoken: { '/geo/square/tasks': 'title description' },
  routes: {
    'GET /geo/square/overview': answers<typeof squareApi.getSquareOverview>(({ db, now }) => ({
      overview: db.one<Record<'brand_count' | 'store_count' | 'task_count' | 'benefit_count', number>>(
        `SELECT
        (SELECT COUNT(*) FROM brand) AS brand_count,
        (SELECT COUNT(*) FROM store) AS store_count,
        (SELECT COUNT(*) FROM task t WHERE ${OPEN}) AS task_count,
        (SELECT COUNT(*) FROM coupon) + (SELECT COUNT(*) FROM product WHERE stock > 0 AND way IN ('store_consume', 'digital') AND category_id <> :props) AS benefit_count`,
        { now, props: PROPS_CATEGORY },
      )!,
    })),
    'GET /geo/square/tasks': answers<typeof squareApi.getSquareTasks>((call) => {
      const { input } = call
      // Both request values go straight into the SQL text, so they have to be reduced first:
      // conditionOf gives back a condition only for codes it knows and 0 otherwise, which empties
      // the list, and reward_min is read as a whole number.
      const wanted = [OPEN, conditionOf(input.text('cat', 'all')), `t.reward >= ${input.integer('reward_min', 0, 0)}`]
      // These conditions are joined by AND to the filters findTasks reads from the request itself,
      // so a keyword or type still narrows the page. Newest first is only the default; a known
      // sort in the request takes its place.
      const page = findTasks(call, 't.created_at DESC', wanted.join(' AND '))
      return {
        ...page,
        list: page.list.map((task) => ({
          ...task,
          unified_id: task.id,
          source: task.brand_id ? 'merchant' : 'platform',
          participant_count: task.taken_count,
        })),
      }
    }),
    'GET /geo/square/dynamics': answers<typeof squareApi.getSquareDynamics>(({ db, input, now }) => {
      // The inner join leaves out tasks that match no brand, and the time condition hides tasks
      // dated ahead of now.
      const rows = db.all<{ id: number; title: string; created_at: number; brand_id: number; name: string; logo: string }>(
        `SELECT task.id, task.title, task.created_at, brand.id AS brand_id, brand.name, brand.logo FROM task JOIN brand ON brand.id = task.brand_id
          WHERE task.created_at <= :now ORDER BY task.created_at DESC LIMIT :size`,
        { now, size: input.page(20).size },
      )
      return {
        dynamics: rows.map(({ id, title, created_at, brand_id, name, logo }) => ({
          id,
          type: 'brand_event',
          brand: { id: brand_id, name, logo },
          action: '发布了任务',
          target: title,
          created_at: timeText(created_at),
        })),
      }
    }),
  },
})
