import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { merchantApi } from '@/api/modules/merchant'
import { requestClient } from '@/utils/request'
import { useApplications } from './useApplications'
import { useQuickAudit } from './useQuickAudit'
import { useTaskWizard } from './useTaskWizard'

const toasts = () => platform.calls('showToast').map(({ title }) => title)
beforeEach(() => vi.restoreAllMocks())

it('publishes what was typed as whole numbers, and after a failure the same once more', async () => {
  const create = vi.spyOn(requestClient, 'post').mockRejectedValueOnce(new Error('offline'))
  create.mockResolvedValue({ id: 1 } as never)
  const { form, step, hasAgreed, budget, goTo, submit } = useTaskWizard()
  goTo(1)
  expect([step.value, toasts().length]).toEqual([0, 1])
  Object.assign(form, { title: '喝一盏白茶', reward_amount: '12.5', target_count: '4' })
  goTo(3)
  expect([step.value, budget.value]).toEqual([3, 48])

  await submit(false)
  expect(create).not.toHaveBeenCalled()
  hasAgreed.value = true
  await submit(false)
  expect([toasts().length, form.title]).toEqual([2, '喝一盏白茶'])
  void submit(false)
  void submit(false)
  await flushPromises()
  expect(create).toHaveBeenCalledTimes(2)
  expect(create.mock.calls[1]).toEqual(create.mock.calls[0])
  expect(create.mock.calls[1]![1]).toMatchObject({ reward_amount: 12, target_count: 4, total_budget: 48, start_date: '' })
})

it.each([
  [{ id: 7, status: 'paused' }, false, 0, '存好了，随时可以开始'],
  [{ id: 7 }, false, 1, '存好了，随时可以开始'],
  [{ id: 7 }, true, 1, '任务已发布'],
])('says that a task is kept for later only once it is paused: %o', async (made, failsToPause, pauses, words) => {
  platform.api({ 'POST /merchant/tasks': made, 'POST /merchant/tasks/7/pause': failsToPause ? fail(500, '出错了') : {} })
  const { form, hasAgreed, submit } = useTaskWizard()
  form.title = '喝一盏白茶'
  hasAgreed.value = true
  void submit(true)
  await vi.waitFor(() => expect(toasts().at(-1)).toBe(words))
  expect(platform.requests.filter(({ path }) => path.endsWith('/7/pause'))).toHaveLength(pauses)
})

it('keeps ticked what is still listed, and all of it when a batch failed', async () => {
  const item = (id: number) => ({ id, type: 'task', title: '', typeName: '', content: '', user_name: '', submit_time: '' })
  vi.spyOn(merchantApi, 'getAuditStats')
    .mockResolvedValueOnce({ pending: 3, approved: 0, rejected: 0 })
    .mockRejectedValue(new Error('offline'))
  const list = vi.spyOn(merchantApi, 'getAuditList').mockResolvedValue({ list: [1, 2, 3].map(item) } as never)
  const { counts, selected, isAllSelected, load, toggle, toggleAll, choose, decide, decideSelected } = useQuickAudit()
  await load()
  toggleAll()
  expect(isAllSelected.value).toBe(true)
  vi.spyOn(merchantApi, 'batchApproveAudit').mockRejectedValue(new Error('offline'))
  await decideSelected(true)
  expect([selected.value, toasts()]).toEqual([[1, 2, 3], []])

  const approve = vi.spyOn(merchantApi, 'approveAudit').mockResolvedValueOnce({ success: false, message: '已经审过了' })
  expect([await decide(2, true), toasts()]).toEqual([false, ['已经审过了']])
  approve.mockResolvedValue({})
  list.mockResolvedValue({ list: [1, 3].map(item) } as never)
  await decide(2, true)
  toggle(3)
  expect(selected.value).toEqual([1])
  // The batch is decided, also where the list can't be read anew.
  vi.spyOn(merchantApi, 'batchApproveAudit').mockResolvedValue({})
  list.mockRejectedValueOnce(new Error('offline'))
  await decideSelected(true)
  expect([selected.value, counts.value]).toEqual([[], { pending: 1, approved: 2, rejected: 0 }])
  toggle(1)
  choose('coupon')
  await flushPromises()
  expect([selected.value, isAllSelected.value]).toEqual([[], false])
})

it('keeps the place of whoever decides on what was handed in further down', async () => {
  let waiting = Array.from({ length: 12 }, (_, i) => ({ id: i + 1, status: 0 }))
  platform.api({
    'GET /merchant/task-applications': ({ data: { page } }: { data: { page: number } }) => ({
      list: waiting.slice((page - 1) * 10, page * 10),
    }),
    'POST /merchant/task-applications/11/approve': () => void (waiting = waiting.filter(({ id }) => id !== 11)),
  })
  const { model } = await openModel(useApplications, { status: 'pending' })
  await model.loadMore()
  await model.decide(11, true)
  await flushPromises()
  expect(model.items.value.map(({ id }) => id)).toEqual(waiting.map(({ id }) => id))
})
