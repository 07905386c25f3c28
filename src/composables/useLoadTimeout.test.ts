import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { tellAnswer, waiting } from '@/utils/request/answers'
import { endLoading, useLoadTimeout } from './useLoadTimeout'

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

it('is patient as long as answers come, and no longer', () => {
  vi.useFakeTimers()
  const state = ref('loading')
  endLoading(state, 'error')
  for (let answers = 0; answers < 3; answers++) {
    vi.advanceTimersByTime(5000)
    tellAnswer()
  }
  vi.advanceTimersByTime(5999)
  expect(state.value).toBe('loading')
  vi.advanceTimersByTime(1)
  expect([state.value, waiting.size]).toEqual(['error', 0])
  vi.useRealTimers()
})
