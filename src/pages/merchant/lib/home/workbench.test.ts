/*
 * Runs useWorkbench against stubbed answers and checks what a merchant gets to see after load.
 * Every test starts with a session, a dashboard of 3 orders and two empty lists, then adds or
 * replaces answers by their route. The cases cover who counts as having a shop, what survives
 * empty answers, and a shop record that never comes.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useWorkbench } from './useWorkbench'

const INFO = 'GET /merchant/info'
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Without a token load would not ask for the dashboard or the lists.
  saveSession('token', { id: 1 })
  platform.api({
    'GET /merchant/dashboard': { stats: { today_orders: 3 } },
    'GET /merchant/pending-tasks': [],
    'GET /merchant/low-stock-products': [],
  })
})

// The orders column decides three expectations: 3 means figures shown, page usable and nobody sent
// away; undefined means the guide opens and the dashboard is never asked.
it.each([
  ['桥边小面', 3, { name: '桥边小面' }, {}],
  ['桥边小面有限公司', 3, { company_name: '桥边小面有限公司' }, { application_status: 1 }],
  [undefined, 3, { brand_id: 7 }, {}],
  // What came of the rest is shown.
  [undefined, 3, fail(500, '', 500), {}],
  ['桥边小面有限公司', undefined, { company_name: '桥边小面有限公司' }, { application_status: 0 }],
  ['桥边小面', undefined, { name: '桥边小面' }, { application_status: 0 }],
  ['桥边小面', 3, { name: '桥边小面' }, fail(500, '', 500)],
  ['桥边小面', 3, { name: '桥边小面' }, { application_status: 9 }],
])('shows %s with %s orders to whoever has a shop, whatever the server names of it', async (name, orders, info, standing) => {
  platform.api({ [INFO]: info, 'GET /merchant/apply/status': standing })
  const { model } = await openModel(useWorkbench)
  await model.load()
  expect([model.info.value?.name, model.figures.value?.today_orders, model.isUsable.value, model.isLeaving.value]).toEqual([
    name,
    orders,
    !!orders,
    !orders,
  ])
})

it('keeps a shop and its day when later answers are empty', async () => {
  platform.api({
    [INFO]: { name: '桥边小面' },
    'GET /merchant/apply/status': {},
    'GET /merchant/pending-tasks': [{ id: 1, title: '补货' }],
  })
  const { model } = await openModel(useWorkbench)
  await model.load()
  const names = [INFO, 'GET /merchant/apply/status', 'GET /merchant/dashboard', 'GET /merchant/pending-tasks']
  // Null for the company leaves the known open shop in place, and listIn makes undefined of a null
  // list, not an empty one.
  platform.api(Object.fromEntries(names.map((name) => [name, null])))
  await model.load()
  expect([model.isLeaving.value, model.figures.value?.today_orders, model.tasks.value.length]).toEqual([false, 3, 1])
})

it('shows the day of a shop whose own record hangs', async () => {
  vi.useFakeTimers()
  platform.api({ [INFO]: () => new Promise(() => {}) })
  const { model } = await openModel(useWorkbench)
  // Not awaited: load waits for the hanging record too and would never end.
  void model.load()
  await vi.advanceTimersByTimeAsync(7000)
  vi.useRealTimers()
  expect([model.isUsable.value, model.figures.value?.today_orders]).toEqual([true, 3])
})
