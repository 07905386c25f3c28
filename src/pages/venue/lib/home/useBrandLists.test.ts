import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { TASK_STATUS } from '@/api/codes/task'
import { useBrandLists } from './useBrandLists'

it('promises eggs for the first tasks that can still be done, however many are paid for, handed in, over or for guests alone', async () => {
  const list = [
    ...[11, 12, 13, 14].map((id) => ({ id, user_task_status: TASK_STATUS.claimed })),
    { id: 2, is_expired: true },
    { id: 10, user_task_status: TASK_STATUS.submitted },
    { id: 9, task_locked: true, lock_reason: 'own', user_task_status: 0 },
    { id: 3, user_task_status: TASK_STATUS.joined },
    { id: 4, is_expired: true, user_task_status: TASK_STATUS.claimable },
    { id: 5, task_period: 'daily', can_participate: true, user_task_status: TASK_STATUS.claimed },
    ...[6, 7, 8].map((id) => ({ id })),
  ]
  platform.api({ 'GET /brand-task/list': { list } })
  const { tasks } = useBrandLists(() => ({ brandId: 7, askedHomepageId: 0, homepageId: 0 }))
  await tasks.open()
  expect(tasks.record.value?.map(({ id }) => id)).toEqual([3, 4, 5, 6, 7])
})
