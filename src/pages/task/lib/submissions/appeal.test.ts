import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTaskAppeal } from './useTaskAppeal'

const posted = () => platform.requests.filter(({ method }) => method === 'POST')

it('sends one appeal with the reason as typed, and keeps the words when that fails', async () => {
  const answers = {
    'GET /task-records/8/audit-status': { status: 5 },
    'GET /tasks/detail/16': { id: 16, title: '汤圆' },
    'POST /task/appeal': fail(500, '出错了') as object,
  }
  platform.api(answers)
  const appeal = useTaskAppeal()
  await appeal.open({ taskId: '16', taskName: '旧名字', recordId: '8' })
  expect([appeal.name.value, appeal.canAppeal.value]).toEqual(['汤圆', true])

  appeal.form.reason = '   '
  await appeal.submit()
  expect([posted().length, appeal.error.value]).toEqual([0, '写一写申诉理由'])
  appeal.form.reason = ' 拍清楚了 '
  await appeal.submit()
  expect([appeal.submitting.value, appeal.form.reason]).toEqual([false, ' 拍清楚了 '])
  platform.api({ ...answers, 'POST /task/appeal': {} })
  // Both end with the page.
  void appeal.submit()
  void appeal.submit()
  await flushPromises()
  expect(posted()).toHaveLength(2)
  expect(posted()[1]).toMatchObject({ data: { task_id: '16', record_id: 8, reason: ' 拍清楚了 ', images: [] } })
  expect(appeal.submitting.value).toBe(true)
})

it('takes an appeal also while nobody can say how the task stands', async () => {
  platform.api({ 'GET /task-records/8/audit-status': fail(500, '出错了'), 'GET /tasks/detail/16': {}, 'POST /task/appeal': {} })
  saveSession('token', { id: 1 })
  const appeal = useTaskAppeal()
  await appeal.open({ taskId: '16', recordId: '8' })
  await nextTick()
  expect(appeal.canAppeal.value).toBe(true)
})

it('sends nothing without a task', async () => {
  const appeal = useTaskAppeal()
  await appeal.open({ recordId: '8' })
  appeal.form.reason = '拍清楚了'
  await appeal.submit()
  expect(platform.requests).toEqual([])
})
