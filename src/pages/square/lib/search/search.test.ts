/*
 * Drives the search composable and the grouping of its results against a spied `squareApi`.
 * `answers` queues what the server says, call by call, and `open` hands the composable a `later`
 * that only collects steps in `pauses`, so the typing pause ends when a test calls the step. Pages
 * opened and toasts shown are read back from `platform`.
 */
import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { squareApi } from '@/api/modules/square'
import { saveSession } from '@/utils/auth'
import '../texts-finds'
import { searchGroups, suggestionRow } from './results'
import { useSquareSearch } from './useSquareSearch'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

/**
 * Shared by the whole file, and a test may leave a step waiting in it, so a test that counts steps
 * empties it first.
 */
const pauses: (() => unknown)[] = []
const open = () =>
  useSquareSearch((_, step) => {
    pauses.push(step)
    return () => void pauses.splice(pauses.indexOf(step), 1)
  })
/**
 * Each value serves one call, in order. The reset keeps answers that an earlier test left unused
 * from coming first.
 */
const answers = (name: 'search' | 'suggest', ...values: unknown[]) => {
  const spy = vi.spyOn(squareApi, name as 'search')
  spy.mockReset()
  for (const value of values) spy.mockImplementationOnce(() => value as never)
  return spy
}
const opened = () => platform.calls('navigateTo').map(({ url }) => String(url))

it('reads what was found, each kind by its own names', () => {
  // The groups come in an order of their own, not that of the answer. Topics that are no list and
  // brands without rows must give no group, which `others` proves.
  const [tasks, products, stores, ...others] = searchGroups({
    products: [{ id: 3, price: 12 }],
    stores: [{ id: 2, store_name: '湖滨店', address: 'a\n\nb' }],
    tasks: [{ id: 1, unified_id: 0, points: 0, points_reward: 5 }, { id: 1, unified_id: 9 }, { id: 0 }],
    topics: 'none' as never,
    brands: [],
  })
  expect(others).toEqual([])
  expect([stores!.open, stores!.rows[0]]).toMatchObject([undefined, { title: '湖滨店', subtitle: 'a b' }])
  // Zero points are a value: they win over the 5 in `points_reward`.
  expect(tasks!.rows[0]).toMatchObject({ title: '搜索结果', points: 0 })
  expect(products!.rows[0]).toMatchObject({ cash: 12, points: 0 })
  // Three tasks go in and two pages open: a `unified_id` of 0 falls back to the task's own id, and
  // the id 0 leads nowhere.
  for (const { item } of tasks!.rows) tasks!.open!(item)
  expect(opened()).toEqual(['/pages/square/task-detail?id=1', '/pages/task/detail?id=9'])
})

it('asks for two characters and leaves the page as it was', async () => {
  const searchSpy = answers('search', Promise.resolve({}))
  const page = open()
  page.type(' 茶 ')
  await page.runSearch()
  expect([searchSpy.mock.calls.length, page.searched.value, platform.calls('showToast').length]).toEqual([0, false, 1])
  page.type('')
  page.searchFor('茶')
  expect(page.keyword.value).toBe('')
  // Without its blanks the word has two letters and passes. The request leaves before the first
  // await, so it can be checked at once.
  page.hear('桂 花 ')
  expect(searchSpy).toHaveBeenCalledWith({ q: '桂花', type: 'all', page: 1, per_page: 20 })
})

it('shows the newest search only, and a failed one as failed', async () => {
  let finish: (answer: unknown) => void = () => {}
  // The first answer hangs until `finish` is called, the second comes at once, the third fails.
  answers('search', new Promise((resolve) => (finish = resolve)), { results: { stores: [{ id: 2 }] } }, Promise.reject(fail(500, '', 500)))
  const page = open()
  page.searchFor('咖啡')
  await page.searchFor('茶馆')
  // This type is chosen already, so no search starts; one would use up the failing answer.
  page.chooseType('all')
  await vi.waitFor(() => expect(page.searching.value).toBe(false))
  // The first search ends last, but its number is no longer the newest, so its tasks are dropped.
  finish({ results: { tasks: [{ id: 1 }] } })
  await Promise.resolve()
  expect(page.groups.value.map(({ key }) => key)).toEqual(['stores'])
  page.chooseType('task')
  await vi.waitFor(() => expect(page.failed.value).toBe(true))
  page.type('茶馆儿')
  expect([page.searched.value, page.failed.value, page.groups.value]).toEqual([false, false, []])
})

it('suggests for the last word typed, until a search begins', async () => {
  answers('suggest', Promise.resolve({ suggestions: [{ count: 1 }, { term: '茶壶 大', type: 'TASK', count: 2 }] }), Promise.resolve({}))
  answers('search', Promise.resolve({}))
  pauses.length = 0
  const page = open()
  page.type('茶')
  page.type('茶壶')
  // The second `type` cancelled the step of the first.
  expect(pauses).toHaveLength(1)
  await pauses[0]!()
  expect(page.suggestions.value.map(suggestionRow)).toEqual([{ text: '茶壶 大', kind: '任务', count: 2 }])
  // The suggestion is still held, so it only shows again, with no new request.
  page.enter()
  page.chooseSuggestion(page.suggestions.value[0]!)
  expect([page.keyword.value, page.selectedType.value, page.suggestionsVisible.value]).toEqual(['茶壶', 'all', false])
})

it('shows a visitor who has logged in meanwhile what they pay, and keeps the rows until then', async () => {
  const foundAt = (price: number) => Promise.resolve({ results: { products: [{ id: 9, price }] } })
  answers('search', foundAt(20), foundAt(18))
  const { page, model } = await openModel(() => useSquareSearch(() => () => {}))
  const price = () => model.groups.value[0]?.rows[0]?.cash
  model.searchFor('龙井')
  await vi.waitFor(() => expect(price()).toBe(20))
  saveSession('token', {})
  // Checked before the hook is awaited: this search runs without `searching`, and the old price
  // stays until the new one comes.
  const isBack = callHook(page, 'show')
  expect([model.searching.value, price()]).toEqual([false, 20])
  await isBack
  expect(price()).toBe(18)
})
