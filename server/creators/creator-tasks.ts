/** Tasks for creators only: the other members neither find nor join them. How far somebody is with one stands in tasks/tasks. */
import { TASK_REFUSED } from '@/api/codes/task'
import { defineFamily, refuse, type Database } from '../family'
import { SAMPLE_CREATOR_TASKS } from '../samples/creator-tasks'
import { isCreator } from './creators'
import { worksFor } from '../staff/staff'

/** In SQL, for a task: it is done in a shop. */
export const IS_VISIT = "type IN ('store_visit', 'store_checkin')"

/** The shop takes nobody for now. */
export const IS_BEHIND_DOORS = `${IS_VISIT} AND brand_id > 0
  AND brand_id NOT IN (SELECT brand_id FROM store WHERE NOT is_paused)`

/**
 * Condition on the id of a task, for all lists but those of creators. A merchant may have paused it, or the shop; and steps are counted
 * in the mini program alone, see tasks/find-tasks.
 */
export const FOR_EVERYBODY = `NOT IN (SELECT task_id FROM creator_task
  UNION ALL SELECT id FROM task WHERE hidden OR verify = 'step_auto' OR ${IS_BEHIND_DOORS})`

export const isForCreators = (db: Database, taskId: number): boolean =>
  db.has('SELECT 1 FROM creator_task WHERE task_id = :taskId', { taskId })

/** Those who work for the brand may look at its tasks too. */
export function checkAudience(db: Database, taskId: number, visitorId: number | undefined): void {
  const task = db.one<{ brand_id: number }>(
    'SELECT t.brand_id FROM creator_task c JOIN task t ON t.id = c.task_id WHERE c.task_id = :taskId',
    { taskId },
  )
  if (!task || isCreator(db, visitorId) || (visitorId && worksFor(db, visitorId, task.brand_id))) return
  refuse(TASK_REFUSED.missing, '任务不存在')
}

export default defineFamily({
  tables: `
    CREATE TABLE creator_task (
      task_id INTEGER PRIMARY KEY, kind TEXT NOT NULL, market TEXT NOT NULL, platform TEXT NOT NULL, priority TEXT NOT NULL, labels TEXT NOT NULL)`,
  firstData: () => ({
    creator_task: SAMPLE_CREATOR_TASKS.map(({ id, kind, market, platform, priority, tags }) => ({
      kind,
      market,
      platform,
      priority,
      task_id: id,
      labels: tags,
    })),
  }),
})
