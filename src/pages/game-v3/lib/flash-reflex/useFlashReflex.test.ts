import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { useFlashReflex } from './useFlashReflex'

serveRounds()

it('stops the time of a task with the round', async () => {
  const { model: game } = await openModel(useFlashReflex)
  await game.play()
  vi.advanceTimersByTime(600)
  game.pause()
  vi.advanceTimersByTime(10_000)
  game.resume()
  vi.advanceTimersByTime(200)
  // 0.8 of 2.6 seconds are quick.
  game.answer(game.round.value.task!.correct)
  expect(game.round.value).toMatchObject({ score: 60, misses: 0 })
  vi.advanceTimersByTime(2401)
  expect(game.round.value).toMatchObject({ combo: 0, misses: 1 })
})

it('ends with the last mistake, or is won when the time is up', async () => {
  const { model: game } = await openModel(useFlashReflex)
  await game.play()
  for (let i = 0; i < 6; i++) {
    vi.advanceTimersByTime(300)
    game.answer('elsewhere')
    // Tapped once too often: that is no answer to the next task.
    game.answer('elsewhere')
    expect(game.round.value.misses).toBe(i + 1)
  }
  expect([game.phase.value, game.hasWon.value]).toEqual(['over', false])
  await vi.advanceTimersByTimeAsync(0)
  await game.play()
  while (game.phase.value === 'playing') {
    vi.advanceTimersByTime(500)
    game.answer(game.round.value.task?.correct ?? '')
  }
  expect([game.hasWon.value, game.result.value!.stars]).toEqual([true, 3])
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([
    { result: 'miss', miss_count: 6, event_count: 6, duration_seconds: 1 },
    { result: 'finished', miss_count: 0, duration_seconds: 45 },
  ])
})

it('rests when the page was covered before the round came', async () => {
  const { page, model: game } = await openModel(useFlashReflex)
  const coming = game.play()
  await callHook(page, 'hide')
  await coming
  vi.advanceTimersByTime(60_000)
  expect([game.phase.value, game.round.value.misses]).toEqual(['paused', 0])
})
