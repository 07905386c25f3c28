import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useFallingBlocks } from './useFallingBlocks'

async function open() {
  let game!: ReturnType<typeof useFallingBlocks>
  const page = await openPage(
    defineComponent(() => {
      game = useFallingBlocks()
      return () => h('div')
    }),
  )
  return { page, game }
}
const settled = () => platform.requests.filter(({ path }) => path === '/game/play/finish').map(({ data }) => data)

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  let id = 0
  platform.api({
    'POST /game/play/start': () => ({ session_id: ++id, reward_rule: {} }),
    'POST /game/play/finish': { reward_points: 1 },
  })
})
afterEach(() => void vi.useRealTimers())

it('lets pieces sink only while the round goes on', async () => {
  const { page, game } = await open()
  const row = () => game.state.value.active!.y
  await vi.advanceTimersByTimeAsync(2000)
  game.hardDrop()
  expect(row()).toBe(0)
  await game.play()
  await vi.advanceTimersByTimeAsync(1800)
  expect(row()).toBe(2)
  await callHook(page, 'hide')
  await callHook(page, 'show')
  game.toLeft()
  await vi.advanceTimersByTimeAsync(60_000)
  expect([row(), game.phase.value, game.left.value]).toEqual([2, 'paused', 179])
  game.resume()
  await vi.advanceTimersByTimeAsync(800)
  game.showHint()
  await vi.advanceTimersByTimeAsync(800)
  expect([row(), game.hintsLeft.value, !!game.hint.value]).toEqual([2, 4, true])
  await vi.advanceTimersByTimeAsync(100)
  expect([row(), game.hint.value]).toEqual([3, undefined])
})

it('ends when the grid is full, and settles each round once with how it ended', async () => {
  const { page, game } = await open()
  await game.play()
  while (game.phase.value === 'playing') game.hardDrop()
  game.hardDrop()
  const { score, lockedPieces } = game.state.value
  await game.play()
  await vi.advanceTimersByTimeAsync(1000)
  await game.play()
  game.leave()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'over', score, pieces: lockedPieces, event_count: lockedPieces, difficulty: 'easy' },
    { session_id: 2, result: 'restart', duration_seconds: 1 },
    { session_id: 3, result: 'cancelled' },
  ])
})
