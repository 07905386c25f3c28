/** What members say about a task, and who may. */
import { PROVED } from '@/api/codes/task'
import { defineFamily, type Database } from '../family'
import { worksFor } from '../staff/staff'
import { HOUR } from '../time'
import type { Task } from './task'

type Reason = '' | 'login_required' | 'task_not_completed' | 'already_commented'

/** Once for each task, and only after doing it. Its shop's own people leave it to the guests, also where they did it as one before. */
export function commentPermission(
  db: Database,
  { id: taskId, brand_id }: Pick<Task, 'id' | 'brand_id'>,
  memberId: number | undefined,
): { can_comment: boolean; has_reviewed: boolean; reason: Reason } {
  if (memberId === undefined) return { can_comment: false, has_reviewed: false, reason: 'login_required' }
  if (db.has('SELECT 1 FROM task_comment WHERE task_id = :taskId AND member_id = :memberId', { taskId, memberId }))
    return { can_comment: false, has_reviewed: true, reason: 'already_commented' }
  if (worksFor(db, memberId, brand_id)) return { can_comment: false, has_reviewed: false, reason: '' }
  const can_comment = db.has(
    `SELECT 1 FROM participation WHERE task_id = :taskId AND member_id = :memberId AND status IN (${PROVED.join()})`,
    { taskId, memberId },
  )
  return { can_comment, has_reviewed: false, reason: can_comment ? '' : 'task_not_completed' }
}

export default defineFamily({
  tables: `
    CREATE TABLE task_comment (
      id INTEGER PRIMARY KEY, task_id INTEGER NOT NULL, member_id INTEGER NOT NULL, content TEXT NOT NULL, images TEXT NOT NULL,
      difficulty INTEGER NOT NULL, liking INTEGER NOT NULL, reward INTEGER NOT NULL, created_at INTEGER NOT NULL, UNIQUE (task_id, member_id));
  `,
  personal: { task_comment: { images: [] } },
  firstData: (now) => {
    const comment = (id: number, task_id: number, member_id: number, hours: number, content: string) => ({
      id,
      task_id,
      member_id,
      content,
      images: [],
      difficulty: 2,
      liking: 5,
      reward: 4,
      created_at: now - hours * HOUR,
    })
    return {
      task_comment: [
        comment(1, 1, 2, 66, '桂花是真的香，窗边的位置很好。店员扫一下就确认了。'),
        comment(2, 1, 3, 28, '少糖刚刚好。审核只等了五分钟。'),
        comment(3, 1, 11, 20, '带朋友一起去的，两个人都领到了。'),
        comment(4, 22, 3, 190, '后院能看见桥，坐着坐着就过了半小时。'),
        comment(5, 23, 5, 140, '沿江的风很舒服，十公里比想的轻松。'),
        comment(6, 5, 4, 40, '写的是一本旧地图册，老板看见了还和我聊了很久。'),
      ],
    }
  },
})
