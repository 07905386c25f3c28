import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { clearSession, setMemoryToken } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { applyUnreadCounts, refreshUnreadCounts, resetUnreadCounts, scheduleUnreadRefresh, showMissedBadges, unreadCounts } from '.'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))
const request = vi.spyOn(requestClient, 'request')
const iconNumber = vi.fn()
const launcherText = vi.fn()

beforeEach(() => {
  setMemoryToken('a.b.c')
  resetUnreadCounts()
  vi.clearAllMocks()
  request.mockResolvedValue({ unread_count: 3, counts: { task: 2 } })
  const activity = { getPackageName: () => 'app.pembrik' }
  class Intent {
    putExtra = launcherText
  }
  vi.stubGlobal('plus', {
    os: { name: 'Android' },
    runtime: { setBadgeNumber: iconNumber },
    android: { runtimeMainActivity: () => activity, importClass: () => Intent, invoke: () => ({}) },
  })
})

it.each([
  [100, '99+', 99],
  [7, '7', 7],
  [0, undefined, 0],
])('shows %s unread messages', (all, text, icon) => {
  platform.storage.set('tabBarBadges', { 2: '5', 4: '1', 1: '8' })
  applyUnreadCounts({ all, task: 1 })
  expect(platform.calls('setTabBarBadge').map(({ index, text }) => [index, text])).toEqual(text ? [[4, text]] : [])
  expect(platform.calls('removeTabBarBadge').map(({ index }) => index)).toEqual(text ? [2] : [2, 4])
  expect(platform.storage.get('tabBarBadges')).toEqual({ 1: '8', ...(text && { 4: text }) })
  expect(iconNumber).toHaveBeenLastCalledWith(icon)
  expect(launcherText).toHaveBeenLastCalledWith(expect.stringContaining('message_text'), icon ? String(icon) : '')
})

it('shows a badge on the tab bar as soon as the host lets it', async () => {
  platform.fails('setTabBarBadge', 'not TabBar page')
  applyUnreadCounts({ all: 2 })
  await new Promise((done) => setTimeout(done))
  platform.answers('setTabBarBadge', {})
  showMissedBadges()
  await new Promise((done) => setTimeout(done))
  showMissedBadges()
  expect(platform.calls('setTabBarBadge').map(({ text }) => text)).toEqual(['2', '2'])
})

it('asks at most every half minute, unless it must', async () => {
  await Promise.all([refreshUnreadCounts(), refreshUnreadCounts({ force: true })])
  await refreshUnreadCounts()
  expect(request).toHaveBeenCalledTimes(1)
  expect(unreadCounts).toMatchObject({ total: 3, counts: { all: 3, task: 2 }, loaded: true })
  request.mockResolvedValueOnce({ count: 7 })
  expect((await refreshUnreadCounts({ opens: true })).total).toBe(3)
  expect((await refreshUnreadCounts({ force: true })).counts).toEqual({ all: 7 })
  request.mockRejectedValueOnce(new Error('offline'))
  expect((await refreshUnreadCounts({ force: true })).total).toBe(7)
  request.mockResolvedValueOnce({ data: { count: 4 } })
  expect((await refreshUnreadCounts({ force: true })).total).toBe(4)
})

it('asks once after a burst of changes', async () => {
  vi.useFakeTimers()
  for (const all of [5, 4, 3]) scheduleUnreadRefresh({ all })
  expect([unreadCounts.total, request.mock.calls.length]).toEqual([3, 0])
  await vi.advanceTimersByTimeAsync(1500)
  expect(request).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
})

it('shows nothing of a member who has logged out, also when the answer comes late', async () => {
  const late = refreshUnreadCounts({ force: true })
  clearSession()
  await late
  expect(unreadCounts.total).toBe(0)
  await refreshUnreadCounts({ force: true })
  expect(request).toHaveBeenCalledTimes(1)
})
