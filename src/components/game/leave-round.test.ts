import { expect, it, vi } from 'vitest'
import { serveRounds } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useClockRound } from '@/composables/useClockRound'
import { leaveRound } from './leave-round'

serveRounds()

it('gives a round up without a word in its first minute, then only for whoever is sure, and before the game does its own part', async () => {
  const { model: round } = await openModel(() => useClockRound('sudoku', { onTimeUp() {} }))
  const [leave, way] = [vi.fn(), vi.fn()]
  const press = () => leaveRound({ ...round, leave }, way)
  await round.start({}, 300)
  await vi.advanceTimersByTimeAsync(59_000)
  await press()
  expect([platform.calls('showModal').length, leave.mock.calls.length, way.mock.calls.length]).toEqual([0, 1, 1])

  await vi.advanceTimersByTimeAsync(2000)
  platform.answers('showModal', { confirm: false, cancel: true })
  await press()
  expect([platform.calls('showModal').length, leave.mock.calls.length, round.phase.value]).toEqual([1, 1, 'playing'])
  platform.answers('showModal', { confirm: true, cancel: false })
  await press()
  expect([leave.mock.calls.length, way.mock.calls.length]).toEqual([2, 2])
})
