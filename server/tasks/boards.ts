/** The board of tasks that most people do. */
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { hasCome } from '../members/sample-members'
import { defineBoard, EVERYWHERE } from '../places/rank-boards'
import type { Task } from './task'

defineBoard('must_task', {
  name: '必做榜',
  group: 'task',
  of: ['task'],
  weights: { task: 100 },
  present: (db) => db.all(`SELECT id, title AS name, cover FROM task WHERE id ${FOR_EVERYBODY}`),
  candidates: (db, until) =>
    db
      .all<Pick<Task, 'id' | 'title' | 'cover' | 'reward' | 'coin'> & { joined: number }>(
        // With the sign, SQLite looks at the last days alone. What sample members did moves along with them.
        `SELECT id, title, cover, reward, coin, taken - COALESCE(late.count, 0) AS joined
        FROM task LEFT JOIN (SELECT task_id, COUNT(*) AS count FROM participation WHERE joined_at >= :until AND ${hasCome('+member_id')} GROUP BY +task_id) late
          ON late.task_id = task.id
        WHERE taken > 0 AND id ${FOR_EVERYBODY} AND (ends_at = 0 OR ends_at > :until) GROUP BY id HAVING joined > 0`,
        { until },
      )
      .map(({ id, title, cover, reward, coin, joined }) => ({
        scope: EVERYWHERE,
        subject: { type: 'task', id, name: title, cover, taken: joined, ...(coin === 'eggs' && { integral: reward }) },
        figures: { task: joined },
      })),
})
