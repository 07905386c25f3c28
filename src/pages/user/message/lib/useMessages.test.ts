import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { applyUnreadCounts, unreadCounts } from '@/utils/badges'
import { useMessages } from './useMessages'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (url: string) => !url.includes('citywalk') }))

const COUNTS = { all: 5, points: 1, order: 1, other: 3 }
const READ = 'POST /notifications/7/read'

async function openCentre(message: object, routes: Record<string, unknown> = { [READ]: {} }) {
  saveSession('token', { id: 1 })
  platform.api({
    'GET /notifications/list': { list: [{ id: 7, ...message }] },
    'GET /notifications/unread-count': { unread_count: 5, counts: COUNTS },
    ...routes,
  })
  const { page, model } = await openModel(useMessages)
  await model.show()
  return { page, ...model }
}
const opened = () => platform.calls('navigateTo').map(({ url }) => url)

it.each([
  ['the page it names, whatever its type', { type: 'task', related_id: 3, redirect_url: '/pages/a/b?id=1' }, '/pages/a/b?id=1'],
  ['what it is about', { type: 'task', related_id: 3 }, '/pages/task/detail?id=3'],
  ['itself, where that page is not in this build', { redirect_url: '/pages/citywalk/index' }, '/pages/user/notification/detail?id=7'],
  ['itself, when it is about an order without a number', { type: 'order', related_id: 0 }, '/pages/user/notification/detail?id=7'],
])('opens %s', async (_, message, url) => {
  const { rows, open } = await openCentre(message)
  await open(rows.value[0]!.message)
  expect(opened()).toEqual([url])
})

it('takes a message off its own tab and the whole, once the server knows', async () => {
  const { rows, open, tabs } = await openCentre({ type: 'order', category: 'points' })
  await open(rows.value[0]!.message)
  expect(rows.value[0]!.message.is_read).toBe(1)
  expect(unreadCounts.counts).toMatchObject({ all: 4, points: 0, order: 1, other: 3 })
  expect(tabs.value.filter(({ count }) => count).map(({ id }) => id)).toEqual(['all', 'order', 'other'])
})

it('opens a message that could not be marked, and leaves it unread', async () => {
  const { rows, open } = await openCentre({ category: 'chat', redirect_url: '/pages/social/chat/index' }, { [READ]: fail(500, '出错了') })
  await open(rows.value[0]!.message)
  expect([rows.value[0]!.message.is_read, unreadCounts.total, opened()]).toEqual([false, 5, ['/pages/social/chat/index']])
})

it('opens no message over the page that the member went on to while it was being marked', async () => {
  let answer!: (marked: object) => void
  const marking = new Promise((resolve) => (answer = resolve))
  const { page, rows, open } = await openCentre({ redirect_url: '/pages/a/b' }, { [READ]: marking })
  const opening = open(rows.value[0]!.message)
  platform.pages.push({ route: 'pages/home/index', options: {} })
  await callHook(page, 'hide')
  answer({})
  await opening
  expect(opened()).toEqual([])
})

it('counts what it lists where the number of unread messages did not come', async () => {
  applyUnreadCounts({})
  const { unread, summary } = await openCentre({}, { 'GET /notifications/unread-count': fail(500, '出错了') })
  expect([unread.value, summary.value]).toEqual([1, '1 条未读'])
})

it('counts a tab as read at once, however late the server counts again', async () => {
  const centre = await openCentre({ category: 'points' }, { 'POST /notifications/read-all': {} })
  centre.choose('points')
  platform.api({ 'GET /notifications/unread-count': new Promise(() => {}) })
  await centre.readAll()
  expect([centre.isMarking.value, unreadCounts.counts]).toMatchObject([false, { all: 4, points: 0, order: 1 }])
  centre.choose('all')
  await centre.readAll()
  expect(unreadCounts.counts).toEqual({ all: 0 })
})

it('marks one tab as read, and never says so when it failed', async () => {
  const centre = await openCentre({ category: 'order' }, { 'POST /notifications/read-all': fail(500, '出错了') })
  centre.choose('order')
  await centre.readAll()
  expect(platform.requests.at(-1)).toMatchObject({ data: { category: 'order' } })
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['没有标上，再试一次'])
  expect(centre.rows.value.some(({ message }) => message.is_read)).toBe(false)
  applyUnreadCounts({})
})
