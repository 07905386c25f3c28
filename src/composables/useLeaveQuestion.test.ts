import { expect, it, vi } from 'vitest'
import { serveRounds } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useClockRound } from './useClockRound'

serveRounds()

it('lets the clock rest while it asks whether another board may come, and begins that also after an absence', async () => {
  const onTimeUp = vi.fn()
  const { page, model: round } = await openModel(() => useClockRound('pipe_connect', { onTimeUp }))
  const next = vi.fn()
  const ask = (confirm: boolean) => {
    platform.answers('showModal', new Promise((resolve) => setTimeout(resolve, 120_000, { confirm, cancel: !confirm })))
    return round.replace(3, next)
  }
  await round.start({}, 90)
  void ask(false)
  await vi.advanceTimersByTimeAsync(130_000)
  expect([round.phase.value, round.secondsLeft.value, next.mock.calls.length]).toEqual(['playing', 80, 0])

  void ask(true)
  await callHook(page, 'hide')
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(120_000)
  expect([next.mock.calls.length, onTimeUp.mock.calls.length]).toEqual([1, 0])

  // Nobody has moved yet.
  await round.replace(0, next)
  expect([next.mock.calls.length, platform.calls('showModal').length]).toEqual([2, 2])
})
