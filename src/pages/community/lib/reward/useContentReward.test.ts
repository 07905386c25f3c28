/*
 * Checks how useContentReward reads a reward out of differently shaped answers, and how long it
 * shows one. The texts are imported for their side effect, as the expected messages are built from
 * them. Time is faked, so the moments at which the feedback hides and the event goes out can be
 * stepped to exactly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import '../texts-comments'
import { useContentReward } from './useContentReward'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [{ reward: { points: 5, issued: true } }, { points: 5, issued: true, balance: undefined, message: '评论奖励已到账' }],
  [{ reward: { points: '3', status: 'issued', action_label: '首评', balance: 'x' } }, { points: 3, balance: 0, message: '首评奖励已到账' }],
  [
    { points: 2, issued: false, delay_hours: 24, balance: 9 },
    { issued: false, balance: 9, message: '评论奖励将在 24 小时后到账' },
  ],
  [{ reward: { points: 1, message: '谢谢你' } }, { message: '谢谢你' }],
  [{ id: 7, reward: null }, undefined],
  [{ reward: { points: 0 } }, undefined],
  [{ reward: { points: -2 } }, undefined],
  ['ok', undefined],
  [undefined, undefined],
])('reads the reward in %j', (answer, shown) => {
  const { feedback, showContentReward } = useContentReward()
  // A row without an expected object must answer false and leave the feedback hidden, as with
  // points of 0 or -2.
  expect(showContentReward(answer as object | undefined, '评论')).toBe(!!shown)
  expect(feedback).toMatchObject({ visible: !!shown, ...shown })
})

it('stays its full time after the latest, and tells of each reward that was booked', () => {
  const heard = vi.fn()
  uni.$on('notifications:changed', heard)
  const { feedback, showContentReward } = useContentReward()
  showContentReward({ points: 1, issued: true, log_id: 8 })
  vi.advanceTimersByTime(1000)
  showContentReward({ points: 2, issued: true, log_id: 9 })
  expect(platform.storage.get('last_content_reward_log_id')).toBe('9')
  // The second reward came at 1000 ms and hides at 1000 + 3200 = 4200. This step ends at 4100,
  // past the first one's end at 3200 and past both events, due at 1500 and 2500.
  vi.advanceTimersByTime(3100)
  expect([feedback.visible, feedback.points, heard.mock.calls.length]).toEqual([true, 2, 2])
  vi.advanceTimersByTime(100)
  expect(feedback.visible).toBe(false)
})
