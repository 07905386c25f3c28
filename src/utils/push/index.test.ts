import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { setMemoryToken } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import { applyPushBadge, getPushClientId, initAppPush, PUSH_STATE_KEY, reportPushToken, resolvePushRoute } from '.'

const request = vi.spyOn(requestClient, 'request')
const setBadgeNumber = vi.fn()
const minutesLater = (minutes: number) => vi.advanceTimersByTimeAsync(minutes * 60_000)

beforeEach(() => {
  vi.useFakeTimers()
  setMemoryToken('a.b.c')
  vi.stubGlobal('plus', { push: { getClientInfo: () => ({ clientid: 'native' }), clear: vi.fn() }, runtime: { setBadgeNumber } })
  request.mockResolvedValue({})
  return () => void vi.useRealTimers()
})

it('takes the id of the phone itself when the runtime never answers', async () => {
  platform.answers('getPushClientId', new Promise(() => {}))
  Object.assign(uni, { getPushClientId: () => {} })
  const idRequest = getPushClientId()
  await vi.advanceTimersByTimeAsync(4000)
  expect(await idRequest).toBe('native')
})

it('reports this device every ten minutes at most, and thanks the member once', async () => {
  expect(await reportPushToken()).toBe(true)
  await minutesLater(5)
  expect([await reportPushToken(), await reportPushToken(true)]).toEqual([false, true])
  await minutesLater(10)
  request.mockRejectedValueOnce(new Error('offline'))
  expect(await reportPushToken()).toBe(true)
  await minutesLater(0)
  expect(platform.storage.get(PUSH_STATE_KEY)).toMatchObject({ clientId: 'native', reported: true, lastError: 'report_failed' })
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['消息提醒已开启'])
  expect(request).toHaveBeenCalledTimes(3)

  setMemoryToken('')
  expect(await reportPushToken(true)).toBe(false)
})

it.each([
  [{ url: '/pages/task/detail?id=7', type: 'order' }, '/pages/task/detail?id=7', false, true],
  [{ route: 'pages/task/detail', type: 'order' }, '/pages/trade/order/list', false, true],
  ['{"category":"comment_reply"}', '/pages/tab-community/index', true, true],
  [{ type: 'constructor' }, '/pages/tab-user/index', true, false],
  ['not json', '/pages/tab-user/index', true, false],
])('%j leads to %s', (payload, route, isTab, matched) => expect(resolvePushRoute(payload)).toEqual({ route, isTab, matched }))

it.each([
  [{ badge: 3.7 }, true, 3],
  ['{"extras":{"badge":"0"}}', true, 0],
  [{ badge: -1 }, false, undefined],
  [{ badge: 'many' }, false, undefined],
  [{}, false, undefined],
])('a message with %j sets the icon: %s', (payload, isSet, number) => {
  expect(applyPushBadge({ payload })).toBe(isSet)
  expect(setBadgeNumber.mock.calls).toEqual(isSet ? [[number]] : [])
})

it('follows a tapped message', async () => {
  const listeners: ((event: object) => void)[] = []
  Object.assign(uni, { onPushMessage: (listener: () => void) => listeners.push(listener) })
  initAppPush()
  initAppPush()
  listeners.forEach((tell) => tell({ type: 'click', data: { payload: '{"type":"task"}' } }))
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual(['/pages/task/my-tasks'])
})
