/** The board of tasks that most people do. */
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { hasCome } from '../members/sample-members'
import { defineBoard, EVERYWHERE } from '../rankings/rank-boards'
import { PROVED } from '@/api/codes/task'
import { SAMPLE_TASKS } from '../samples/tasks'
import type { Task } from './task'

const BEGAN_WITH = new Map(SAMPLE_TASKS.map(({ id, taken }) => [id, taken]))

defineBoard('must_task', {
  name: '必做榜',
  group: 'task',
  of: ['task'],
  weights: { task: 100 },
  present: (db) => db.all(`SELECT id, title AS name, cover FROM task WHERE id ${FOR_EVERYBODY}`),
  candidates: (db, until) =>
    db
      .all<Pick<Task, 'id' | 'title' | 'cover' | 'reward' | 'coin'> & { people: number }>(
        // Who does a task each day counts once. What sample members did moves along with the days, and stands in the first figures.
        `SELECT id, title, cover, reward, coin, (SELECT COUNT(DISTINCT member_id) FROM participation
          WHERE task_id = task.id AND status IN (${PROVED.join()}) AND joined_at < :until AND ${hasCome()}) AS people
        FROM task WHERE id ${FOR_EVERYBODY} AND (ends_at = 0 OR ends_at > :until)`,
        { until },
      )
      .map(({ people, ...task }) => ({ ...task, taken: people + (BEGAN_WITH.get(task.id) ?? 0) }))
      .filter(({ taken }) => taken)
      .map(({ id, title, cover, reward, coin, taken }) => ({
        scope: EVERYWHERE,
        subject: { type: 'task', id, name: title, cover, taken, ...(coin === 'eggs' && { integral: reward }) },
        figures: { task: taken },
      })),
})
