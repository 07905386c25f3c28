import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { TASK_STATUS } from '@/api/codes/task'
import { useBrandLists } from './useBrandLists'

it('promises no eggs for tasks that the member has done, or that are over', async () => {
  const list = [
    { id: 1, user_task_status: TASK_STATUS.claimed },
    { id: 2, is_expired: true },
    { id: 3, user_task_status: TASK_STATUS.joined },
    { id: 4 },
  ]
  platform.api({ 'GET /brand-task/list': { list } })
  const { tasks } = useBrandLists(() => ({ brandId: 7, askedHomepageId: 0, homepageId: 0 }))
  await tasks.open()
  expect(tasks.record.value?.map(({ id }) => id)).toEqual([3, 4])
})
