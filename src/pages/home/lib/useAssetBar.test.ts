import { beforeEach, expect, test, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { useAssetBar } from './useAssetBar'

const waiting = [
  { record_id: 7, reward_integral: 5 },
  { record_id: '7' },
  { id: 8 },
  { record_id: 9 },
  { title: '没有编号' },
  { record_id: 0 },
]

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 1 })
  platform.api({
    'GET /user/tasks/stats': { available_points: 1286, today_earnings: 13 },
    'GET /user/tasks': { list: waiting },
    'POST /unified/records/7/claim-reward': {},
    'POST /unified/records/8/claim-reward': { reward_integral: 20 },
    'POST /unified/records/9/claim-reward': fail(40002, '稍后再试'),
  })
})

test('claims every waiting reward once, and tells what came and what did not', async () => {
  const showPopup = vi.fn()
  const { assets, loadAssetBar, claimAllAssetRewards } = useAssetBar(showPopup)
  await loadAssetBar()
  expect([assets.availablePoints, assets.todayEarnings, assets.claimable.length]).toEqual([1286, 13, 3])
  await Promise.all([claimAllAssetRewards(), claimAllAssetRewards()])
  expect(showPopup.mock.calls).toEqual([['领取了 2 份奖励', 25, '1 份没有领到，稍后再试']])
  expect(platform.requests.filter(({ method }) => method === 'POST')).toHaveLength(3)
})

test('the balance that the tasks do not name comes from the account', async () => {
  platform.api({ 'GET /user/tasks/stats': { completed_tasks: 3 }, 'GET /integral/account': { available_integral: 88 } })
  const { assets, loadAssetBar } = useAssetBar(vi.fn())
  await loadAssetBar()
  expect([assets.availablePoints, assets.todayEarnings]).toEqual([88, undefined])
})

test('asks nothing without a session, and drops what comes for a member who left', async () => {
  const { assets, loadAssetBar } = useAssetBar(vi.fn())
  const late = loadAssetBar()
  clearSession()
  await late
  await loadAssetBar()
  expect([assets.statsLoaded, platform.requests.length]).toEqual([false, 2])
})
