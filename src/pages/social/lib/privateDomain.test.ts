/*
 * Runs the merchant's store against faked answers and checks what its state holds afterwards. An
 * answer is set by method and path, an action of the store is awaited, and then the state and the
 * requests sent are compared. The answers are wrapped in different ways, some bare and some within
 * data or list, so that the unwrapping is checked along the way. Each test needs the saved session
 * it starts with; the last one ends it while a request is still out.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { usePrivateDomainStore } from './privateDomain'

const sentRequests = () => platform.requests.map(({ method, path, data }) => [`${method} ${path}`, data])
const CUSTOMERS = [
  { id: 1, name: '许老师', tags: [{ id: 7, name: '熟客' }, '旧标签'] },
  { id: 2, name: '沈先生' },
  { id: 3, name: '吴阿姨', tags: [] },
]
/**
 * 23 customers at 10 a page make 3 pages, and this is the last, with the 3 that remain.
 */
const paged = { list: CUSTOMERS, pagination: { current_page: 3, per_page: 10, total: 23, last_page: 3 } }

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('a.b.c', { id: 7 })
})

it('keeps the page that was asked for, and forgets it when an answer names none', async () => {
  const store = usePrivateDomainStore()
  // Wrapped once more in data, while the next answer is not.
  platform.api({ 'GET /private-domain/customers': { data: paged } })
  await store.fetchCustomers({ page: 3, per_page: 10 })
  expect([store.customerCount, store.pagination]).toEqual([3, { currentPage: 3, pageSize: 10, total: 23, totalPages: 3 }])

  platform.api({ 'GET /private-domain/customers': { list: [] } })
  // No page is given, so the stored page 3 with 10 a page is sent. The answer has no pagination,
  // which puts the store back to page 1 with 20.
  await store.searchCustomers('许', { tag_id: 7 })
  expect(sentRequests().at(-1)).toEqual(['GET /private-domain/customers', { page: 3, per_page: 10, keyword: '许', tag_id: 7 }])
  expect([store.loading, store.pagination]).toEqual([false, { currentPage: 1, pageSize: 20, total: 0, totalPages: 0 }])
})

it('changes tags and rules only once the server has', async () => {
  const store = usePrivateDomainStore()
  platform.api({
    'GET /private-domain/customers': paged,
    'GET /private-domain/tags': [{ id: 7, name: '熟客' }],
    'GET /private-domain/rules': { list: ['enabled', 'disabled', 'paused'].map((status, id) => ({ id, status })) },
    'POST /private-domain/customers/batch-tag': {},
    'DELETE /private-domain/tags/7': {},
    'PUT /private-domain/rules/1/status': fail(500, '稍后再试'),
    'POST /private-domain/tags': { data: { id: 8, name: '送礼' } },
    'PUT /private-domain/tags/8': { id: 8, name: '礼盒' },
  })
  await Promise.all([store.fetchCustomers(), store.fetchTags(), store.fetchRules()])
  await store.batchTagCustomers([1, 2], [7])
  // The given number is added behind the tags that are there. Customer 2 had no tags field and
  // gets one; customer 3 was not named and stays as he was.
  expect(store.customers.map(({ tags }) => tags)).toEqual([[{ id: 7, name: '熟客' }, '旧标签', 7], [7], []])
  expect(await store.deleteTag(7)).toEqual({ success: true })
  expect([store.tagCount, store.customers[0]!.tags]).toEqual([0, ['旧标签', 7]])
  // The created tag is added from the answer, and the update then replaces it in its place, so one
  // tag is left.
  await store.createTag({ name: '送礼' })
  await store.updateTag(8, { name: '礼盒' })
  expect(store.tags).toEqual([{ id: 8, name: '礼盒' }])

  // The server refuses: the error reaches the caller, and rule 1 stays disabled.
  await expect(store.updateRuleStatus(1, 'enabled')).rejects.toThrow('稍后再试')
  expect([store.activeRulesCount, store.rules[1]!.status]).toEqual([1, 'disabled'])
  // An empty answer is enough, because the status comes from the call and not from the answer.
  platform.api({ 'PUT /private-domain/rules/1/status': {} })
  await store.updateRuleStatus(1, 'enabled')
  expect(store.activeRulesCount).toBe(2)
})

it('takes a connection that is set up for one, and a failure for none', async () => {
  const store = usePrivateDomainStore()
  platform.api({ 'GET /private-domain/wechat-work/status': { configured: true, connected: false } })
  await store.checkWechatWorkStatus()
  // A reset empties the lists but leaves the connection as it was found.
  store.reset()
  expect(store.wechatWorkConnected).toBe(true)
  // A failed check is not thrown; it only turns the connection off.
  platform.api({ 'GET /private-domain/wechat-work/status': fail(500, '稍后再试') })
  await store.checkWechatWorkStatus()
  expect(store.wechatWorkConnected).toBe(false)
  // Without an argument seven days are asked for, and the list comes out of its wrapping.
  platform.api({ 'GET /private-domain/statistics/daily': { data: [{ day: 1 }] } })
  expect([await store.getDailyStats(), sentRequests().at(-1)![1]]).toEqual([[{ day: 1 }], { days: 7 }])
})

it('leaves nothing to the next merchant, not even what was on its way', async () => {
  const store = usePrivateDomainStore()
  platform.api({ 'GET /private-domain/tags': [{ id: 7 }], 'GET /private-domain/statistics': { customers: { total: 12 } } })
  await store.fetchTags()
  // Not awaited yet: the session ends while this request is on its way.
  const late = store.fetchStatistics()
  clearSession()
  // Whether the request still succeeds or fails does not matter here, only that nothing of it is
  // stored.
  await late.catch(() => {})
  expect([store.tags, store.statistics]).toEqual([[], {}])
})
