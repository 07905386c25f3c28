/** A task that people show each other in a conversation. */
import { defineFamily } from '../family'
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { MOST_CARDS } from '../messages/card-kind'
import type { Task } from './task'

export default defineFamily({
  cards: {
    task: {
      name: '任务',
      number: 'task_id',
      betweenMembers: true,
      read(db, { id }) {
        const task = db.one<Task>(`SELECT * FROM task WHERE id = :id AND id ${FOR_EVERYBODY}`, { id })
        return task && { task_id: id, name: task.title, cover: task.cover, reward_points: task.reward, url: `/pages/task/detail?id=${id}` }
      },
      own: (db, { brandId, now }) =>
        db.all(
          `SELECT id FROM task WHERE id ${FOR_EVERYBODY} AND :brandId IN (0, brand_id) AND (ends_at = 0 OR ends_at > :now)
            ORDER BY tags LIKE '%hot%' DESC, id LIMIT ${MOST_CARDS}`,
          { brandId, now },
        ),
    },
  },
})
