/** What newcomers do first, one after the other. */
import type { Database } from '../family'
import type { Task } from './task'
import { roundsNow, taskRecords, TASKS_FOR_MEMBER, type Viewer } from './task-record'

/** In their order: what is done by being here stands before all others. */
export const firstSteps = (db: Database, viewer: Viewer, now: number) =>
  taskRecords(
    db,
    db.all<Task>(
      `SELECT t.* ${TASKS_FOR_MEMBER} WHERE t.tags LIKE '%newbie%' ORDER BY t.verify = 'login_auto' DESC, t.reward, t.id`,
      roundsNow(viewer, now),
    ),
    viewer,
    now,
  )

/** Each opens when the one before it is done; until then no list offers it, except to those who have begun it already. */
export const lockedSteps = (db: Database, viewer: Viewer, now: number): number[] =>
  firstSteps(db, viewer, now)
    .filter((step, at, steps) => at > 0 && !steps[at - 1]!.is_completed && !step.is_completed && !step.user_has_task)
    .map(({ id }) => id)
