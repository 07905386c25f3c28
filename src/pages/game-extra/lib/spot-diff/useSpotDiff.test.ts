import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { HALF } from './rules'
import { useSpotDiff } from './useSpotDiff'

serveRounds()

it('begins with a tap on the pictures, and ends with the third wrong one, below zero too', async () => {
  const { model: game } = await openModel(useSpotDiff)
  game.tap({ x: 0, y: 0 })
  await vi.waitUntil(() => game.phase.value === 'playing')
  game.tap({ x: 0, y: 0 })
  expect([game.notice.value?.key, game.round.value.lives]).toEqual(['spotDiffPage.otherSide', 3])
  for (let taps = 0; taps < 4; taps++) game.tap({ x: HALF, y: 0 })
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', score: -30, event_count: 0 }])
})

it('shows 00:00 for a second before the time is up, and keeps what was found', async () => {
  const { model: game } = await openModel(useSpotDiff)
  await game.play()
  const { x, y } = game.round.value.right[2]!
  game.tap({ x: x + HALF, y })
  await vi.advanceTimersByTimeAsync(90_500)
  expect([game.secondsLeft.value, game.phase.value]).toEqual([0, 'playing'])
  await vi.advanceTimersByTimeAsync(500)
  expect([game.phase.value, game.hasWon.value]).toEqual(['over', false])
  expect(settled()).toMatchObject([{ result: 'lose', score: 100, duration_seconds: 90, event_count: 1 }])
})
