import { expect, it, vi } from 'vitest'
import { useLoadTimeout } from './useLoadTimeout'

it('ends a load that takes too long once, until it is armed anew', () => {
  vi.useFakeTimers()
  const onTimeout = vi.fn(() => {
    throw new Error('the page is gone')
  })
  const { arm, clear, retry, timedOut } = useLoadTimeout({ onTimeout })
  arm()
  vi.advanceTimersByTime(3000)
  arm()
  vi.advanceTimersByTime(3000)
  expect([timedOut.value, onTimeout.mock.calls.length]).toEqual([true, 1])

  clear()
  expect(timedOut.value).toBe(false)
  retry()
  expect(onTimeout).toHaveBeenCalledTimes(2)
  clear()
  vi.advanceTimersByTime(9000)
  expect(onTimeout).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
