import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { confirmDialog } from '@/utils/dialog'
import { useCountdown } from './useCountdown'
import { usePageTimers } from './usePageTimers'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('polls while the page is seen, asks at once when it comes back, and ends with it', async () => {
  const task = vi.fn()
  const { page, model: made } = await openModel(usePageTimers)
  made.every(1000, task)
  await vi.advanceTimersByTimeAsync(2500)
  expect(task).toHaveBeenCalledTimes(2)

  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(5000)
  expect(task).toHaveBeenCalledTimes(2)
  await callHook(page, 'show')
  expect(task).toHaveBeenCalledTimes(3)

  page.unmount()
  await vi.advanceTimersByTimeAsync(5000)
  expect(task).toHaveBeenCalledTimes(3)
})

it('does not start a poll again before its last run has ended', async () => {
  const ends: (() => void)[] = []
  const { model: made } = await openModel(usePageTimers)
  made.every(1000, () => new Promise<void>((resolve) => ends.push(resolve)))
  await vi.advanceTimersByTimeAsync(5000)
  expect(ends).toHaveLength(1)
  ends[0]!()
  await vi.advanceTimersByTimeAsync(1000)
  expect(ends).toHaveLength(2)
})

it('drops a delayed step with the page', async () => {
  const step = vi.fn()
  const { page, model: made } = await openModel(usePageTimers)
  made.later(800, step)
  page.unmount()
  await vi.advanceTimersByTimeAsync(1000)
  expect(step).not.toHaveBeenCalled()
})

it('keeps whoever waits to leave waiting, unless the way led nowhere', async () => {
  const { model: made } = await openModel(usePageTimers)
  const [way, after] = [vi.fn(), vi.fn()]
  made.leave(way, 800).then(after)
  await vi.advanceTimersByTimeAsync(1700)
  expect([way.mock.calls.length, after.mock.calls.length]).toEqual([1, 0])
  await vi.advanceTimersByTimeAsync(100)
  expect(after).toHaveBeenCalled()
})

it('calls nobody back who has gone on to another page, unless there is something to pay', async () => {
  const { page, model: made } = await openModel(usePageTimers)
  const [back, toPayment] = [vi.fn(), vi.fn()]
  void made.leave(back, 1500)
  void made.leave(toPayment, 1500, { must: true })
  await uni.navigateTo({ url: '/pages/exchange/coupon/my-coupons' })
  await callHook(page, 'hide')
  // What was asked for before is answered only now.
  void made.leave(back, 1500)
  await vi.advanceTimersByTimeAsync(3000)
  expect([back.mock.calls.length, toPayment.mock.calls.length]).toEqual([0, 1])
})

it('keeps what the next page asks until this one has gone', async () => {
  const { page, model: made } = await openModel(usePageTimers)
  void made.leave(() => {}, 800)
  const answer = confirmDialog({ title: '确认申请', yes: '确认', no: '取消' })
  await vi.advanceTimersByTimeAsync(900)
  expect(platform.calls('showModal')).toEqual([])
  page.unmount()
  expect(await answer).toBe(true)
})

it('counts to a moment, not by ticks, and ends once', async () => {
  const onEnd = vi.fn()
  const end = Date.now() + 90_000
  const { model: made } = await openModel(() => useCountdown(() => end, onEnd))
  expect(made.parts.value).toEqual({ days: 0, hours: '00', minutes: '01', seconds: '30' })
  // The phone slept for a minute: no tick came.
  vi.setSystemTime(end - 29_500)
  await vi.advanceTimersByTimeAsync(1000)
  expect(made.parts.value.seconds).toBe('29')
  await vi.advanceTimersByTimeAsync(60_000)
  expect([made.msLeft.value, onEnd.mock.calls.length]).toEqual([0, 1])
})
