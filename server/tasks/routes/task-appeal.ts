/** A member contests that a submission was rejected. It then waits for the merchant once more. */
import { REFUSED } from '@/api/codes'
import type { taskApi } from '@/api/modules/task'
import { TASK_REFUSED, TASK_STATUS } from '@/api/codes/task'
import { answers, defineFamily, refuse } from '../../family'
import { tellWork } from '../../messages/shop-notices'
import { move, ownRecord, taskById } from '../tasks'
import { isClosed } from '../../brands/brands'

const MOST_IMAGES = 5

export default defineFamily({
  tables: `CREATE TABLE task_appeal (
    id INTEGER PRIMARY KEY, record_id INTEGER NOT NULL, member_id INTEGER NOT NULL, reason TEXT NOT NULL, images TEXT NOT NULL, created_at INTEGER NOT NULL)`,
  personal: { task_appeal: 'delete' },
  routes: {
    'POST /task/appeal': answers<typeof taskApi.appealTask>(({ db, input, memberId, now }) =>
      db.transaction(() => {
        // Runs in a transaction, so a refusal at any later step leaves neither an appeal nor a
        // changed status.
        const record = ownRecord(db, input.id('record_id'), memberId)
        const reason = input.text('reason', '', 500)
        const images = input.pictures('images', MOST_IMAGES)
        // The request names both record and task, and they must belong together.
        if (record.task_id !== input.id('task_id')) refuse(TASK_REFUSED.missing, '任务记录不存在')
        // Trimmed only for this check. The reason is stored as it was written.
        if (!reason.trim()) refuse(REFUSED.badRequest, '请填写申诉理由')
        // Must come before the next check, which would refuse an appealing record too, but with a
        // message that doesn't fit.
        if (record.status === TASK_STATUS.appealing) refuse(TASK_REFUSED.joined, '申诉正在处理，不用重复提交')
        if (record.status !== TASK_STATUS.rejected) refuse(TASK_REFUSED.notMet, '只有未通过的任务可以申诉')
        const task = taskById(db, record.task_id)
        // Nobody at a closed shop could decide the appeal, and the record would wait for good.
        if (isClosed(db, task.brand_id)) refuse(TASK_REFUSED.notMet, '这家店已经关了，没有人能再看了')
        const id = db.insert('task_appeal', {
          record_id: record.id,
          member_id: memberId,
          reason,
          images: JSON.stringify(images),
          created_at: now,
        })
        // It holds the place as handing in again does.
        move(db, record, TASK_STATUS.appealing, now, { has_place: record.has_place && record.has_place + 1 })
        // Told after the move, when the record already waits for the shop again.
        tellWork(db, task, now)
        return { id, message: '申诉已提交' }
      }),
    ),
  },
})
