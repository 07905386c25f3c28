import { beforeEach, expect, it, vi, type MockInstance } from 'vitest'
import { platform } from '@tests/platform'
import { captureChannelCode } from '@/utils/channel'
import type { RequestOptions } from '@/utils/request/options'
import { requestClient } from '@/utils/request'
import { AnalyticsTracker, type BehaviorRecord } from '.'

let tracker: AnalyticsTracker
let request: MockInstance<(options: RequestOptions) => Promise<unknown>>
const sentTargets = () =>
  request.mock.calls.map(([{ data }]) => (data as { behaviors: BehaviorRecord[] }).behaviors.map(({ target_id }) => target_id))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  request = vi.spyOn(requestClient, 'request').mockResolvedValue({})
  tracker = new AnalyticsTracker()
})

it('sends views and taps when ten events wait, or after thirty seconds', async () => {
  tracker.init()
  tracker.trackPageView('home')
  tracker.trackPageView('task')
  expect(tracker.eventQueue.map(({ event_name, properties }) => [event_name, properties.page_name])).toEqual([
    ['app_start', null],
    ['page_view', 'home'],
    ['page_stay_time', 'home'],
    ['page_view', 'task'],
  ])
  for (let tap = 4; tap < 10; tap++) tracker.trackButtonClick(`tap${tap}`)
  expect(sentTargets()).toEqual([['home', 'task', 'tap4', 'tap5', 'tap6', 'tap7', 'tap8', 'tap9']])
  expect(request.mock.calls[0]![0]).toMatchObject({
    url: '/recommendations/behavior/batch',
    silent401: true,
    silentFail: true,
    showLoading: false,
  })

  tracker.trackTabSwitch('home', 'task')
  await vi.advanceTimersByTimeAsync(30000)
  expect(tracker.eventQueue).toEqual([])
  expect(request).toHaveBeenCalledTimes(1)
})

it('keeps what could not be sent, in order, until the network is back', async () => {
  tracker.setupNetworkListener()
  request.mockRejectedValueOnce(new Error('offline'))
  tracker.trackButtonClick('one')
  await tracker.flushEvents()
  platform.emit('onNetworkStatusChange', { isConnected: false })
  for (let tap = 0; tap < 12; tap++) tracker.trackButtonClick('later')
  expect(request).toHaveBeenCalledTimes(1)
  platform.emit('onNetworkStatusChange', { isConnected: true })
  expect(sentTargets()[1]).toEqual(['one', ...Array(12).fill('later')])
})

it('keeps one analytics session on a device', () => {
  expect(tracker.getSessionId()).toMatch(/^sess_\d+_\w{1,9}$/)
  expect(new AnalyticsTracker().getSessionId()).toBe(tracker.getSessionId())
})

it('remembers the channel of each launch and reports a visit once a minute', () => {
  expect(captureChannelCode({ query: { ch: 'ab' } })).toBe('')
  expect(captureChannelCode({ query: { channel_code: 'a.bc' } })).toBe('')
  expect(platform.storage.has('channel_code')).toBe(false)

  expect(captureChannelCode({ query: { ch: ' spring_01 ' }, scene: 1047 })).toBe('spring_01')
  vi.advanceTimersByTime(30000)
  expect(captureChannelCode({ channel_code: 'autumn-02' })).toBe('autumn-02')
  expect(platform.storage.get('channel_code')).toBe('autumn-02')
  expect(request.mock.calls.map(([{ data }]) => data)).toEqual([
    { code: 'spring_01', visitor_id: expect.stringMatching(/^device_/), page: '', scene: '1047' },
  ])
})
