/*
 * Follows useTaskResult through a visit without a session, one with a rejected task and one with
 * nothing to show, noting which statuses are asked for.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTaskResult } from './useTaskResult'

it('tells of the latest task of its kind, of none without a session, and invents nothing', async () => {
  const askedStatuses: unknown[] = []
  platform.api({
    'GET /user/tasks': ({ data }: { data: { status: string } }) => {
      // Shows that the visit without a session asks for nothing, and that a result other than
      // 'fail' asks for completed tasks.
      askedStatuses.push(data.status)
      return { list: data.status === 'rejected' ? [{ id: 8, title: '写评价', reject_reason: '看不清' }] : [] }
    },
    'GET /user/tasks/stats': { available_points: 126 },
  })
  const { isFailed, task, balance, state, show } = useTaskResult()
  await show()
  expect([state.value, askedStatuses]).toEqual(['missing', []])
  saveSession('a.b.c', { id: 1 })
  await show('fail')
  // The balance is loaded beside the task and not awaited by show, so it needs this extra turn.
  await flushPromises()
  expect([isFailed.value, task.value?.title, balance.value]).toEqual([true, '写评价', 126])
  await show('other')
  expect([isFailed.value, task.value, state.value, askedStatuses]).toEqual([false, undefined, 'missing', ['rejected', 'completed']])
})
