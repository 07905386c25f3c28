import { afterEach, expect, test, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import { useHomePage } from './useHomePage'

afterEach(() => void vi.useRealTimers())

test('what a friend gives shows at once, while the page stands open', async () => {
  saveSession('a.b.c', { id: 1 })
  const { model } = await openModel(useHomePage)
  platform.api({
    'GET /user/tasks/stats': { available_points: 600 },
    'GET /notifications/list': { list: [{ id: 7, title: '送你 500 枚金蛋', is_read: 0, created_at: new Date().toISOString() }] },
  })
  uni.$emit('ws:notification', { biz_type: 'eggs' })
  await vi.waitFor(() => expect([model.asset.assets.availablePoints, model.ownNews.news.value?.id]).toEqual([600, 7]))
})

test('a page that waits says so after twelve seconds, and shows what it has after fifteen', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The tasks came; the activities never do.
  platform.api({ 'GET /home/newbie-tasks': {}, 'GET /home/hot-tasks': [], 'GET /home/hot-activities': () => new Promise(() => {}) })
  const { model } = await openModel(useHomePage)
  void model.open()
  await vi.advanceTimersByTimeAsync(11_999)
  expect([model.feed.isSlow.value, model.feed.loading.activities]).toEqual([false, true])
  await vi.advanceTimersByTimeAsync(1)
  expect(model.feed.isSlow.value).toBe(true)
  await vi.advanceTimersByTimeAsync(3000)
  expect([model.feed.isSlow.value, model.feed.loading.activities]).toEqual([true, false])
})

test('a visitor who logs in finds all the goods they had scrolled through, and the next member none of them', async () => {
  const rows = (page: number) => Array.from({ length: 10 }, (_, i) => ({ id: page * 10 + i }))
  platform.api({ 'GET /exchanges/products': ({ data }: { data: { page: number } }) => rows(data.page) })
  const { model } = await openModel(useHomePage)
  await model.open()
  await vi.waitFor(() => expect(model.exchange.products.items).toHaveLength(10))
  await model.exchange.loadMoreExchange()
  const changeTo = async (id: number) => {
    saveSession('a.b.c', { id })
    useUserStore().init()
    const changed = model.changeMember()
    const atOnce = model.exchange.products.items.length
    await changed
    return atOnce
  }
  expect([await changeTo(1), await changeTo(2)]).toEqual([20, 0])
})

test('a visitor who logs in while the goods are still on their way finds what a member pays', async () => {
  const answers: ((rows: object[]) => void)[] = []
  platform.api({ 'GET /exchanges/products': () => new Promise((resolve) => answers.push(resolve)) })
  const { model } = await openModel(useHomePage)
  await model.open()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  saveSession('a.b.c', { id: 1 })
  useUserStore().init()
  const changed = model.changeMember()
  // Grey shapes go on standing for them, or the end of the page would come and go.
  expect(model.exchange.products.isLoading).toBe(true)
  await changed
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!([{ id: 1, title: '会员价' }])
  answers[0]!([{ id: 1, title: '访客价' }])
  await vi.waitFor(() => expect(model.exchange.products.items).toHaveLength(1))
  expect(JSON.stringify(model.exchange.products.items)).toContain('会员价')
  expect(model.exchange.products.isLoading).toBe(false)
})

test('after a walk, all pages of the goods are for where the member pulls home down', async () => {
  vi.useFakeTimers()
  Object.assign(uni, { getAppAuthorizeSetting: () => ({ locationAuthorized: 'authorized' }) })
  const rows = (page: number) => Array.from({ length: 10 }, (_, i) => ({ id: page * 10 + i }))
  const latitudes: number[] = []
  platform.api({
    'GET /exchanges/products': ({ data }: { data: { page: number; latitude: number } }) => {
      latitudes.push(data.latitude)
      return rows(data.page)
    },
  })
  // Out at sea, where maps and satellites agree.
  platform.answers('getLocation', () => new Promise((resolve) => setTimeout(resolve, 500, { latitude: 30, longitude: 140 })))
  const { model } = await openModel(useHomePage)
  void model.open()
  await vi.advanceTimersByTimeAsync(6 * 60_000)
  void model.refresh()
  await vi.advanceTimersByTimeAsync(3000)
  await model.exchange.loadMoreExchange()
  expect(latitudes.slice(1)).toEqual([30, 30])
})
