import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { useFallingBlocks } from './useFallingBlocks'

const open = () => openModel(useFallingBlocks)

serveRounds()

it('lets pieces sink only while the round goes on', async () => {
  const { page, model: game } = await open()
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
  expect([row(), game.phase.value, game.secondsLeft.value]).toEqual([2, 'paused', 179])
  game.resume()
  await vi.advanceTimersByTimeAsync(800)
  game.showHint()
  await vi.advanceTimersByTimeAsync(800)
  expect([row(), game.hintsLeft.value, !!game.hint.value]).toEqual([2, 4, true])
  await vi.advanceTimersByTimeAsync(100)
  expect([row(), game.hint.value]).toEqual([3, undefined])
})

it('ends when the grid is full, and settles each round once with how it ended', async () => {
  const { page, model: game } = await open()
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
