/*
 * Plays whole rounds through the model, with the clock moved by hand, and compares what is settled
 * at the end. The cases are an undo followed by a timeout, a win, and rounds given up for new
 * ones.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { findArrowExit, findArrowHint } from './rules'
import { useArrowMaze } from './useArrowMaze'

const open = () => openModel(useArrowMaze)
/**
 * Reads the board anew at each call, and fails if no arrow is free.
 */
const freeIn = (game: ReturnType<typeof useArrowMaze>) => findArrowHint(game.board.value)!.arrow.id

serveRounds()

it('takes a tap back, and the time that has passed since', async () => {
  const { model: game } = await open()
  game.levelId.value = 'expert'
  await game.play()
  // Ignored, since the round has begun: it settles as 'expert' below.
  game.levelId.value = 'easy'
  await vi.advanceTimersByTimeAsync(10_000)
  const before = game.board.value
  const stuck = before.arrows.find(({ id }) => !findArrowExit(before, id)!.clear)!
  game.tap(stuck.id)
  game.tap('no such arrow')
  await vi.advanceTimersByTimeAsync(30_000)
  expect([game.secondsLeft.value, game.board.value.blockedTaps, game.board.value.moves]).toEqual([110, 1, 1])
  game.undo()
  // The history is empty by now, so this second undo spends nothing: 3 of 4 are left.
  game.undo()
  // The tap came at 140 seconds and the undo at 110, so 30 are given back.
  expect([game.secondsLeft.value, game.board.value, game.aids.undos]).toEqual([140, before, 3])
  await vi.advanceTimersByTimeAsync(140_000)
  expect(settled()).toMatchObject([{ result: 'lose', reason: 'timeout', difficulty: 'expert', undos_used: 1, duration_seconds: 150 }])
})

it('is won by the last arrow, and takes no taps afterwards', async () => {
  const { model: game } = await open()
  await game.play()
  game.showHint()
  while (game.board.value.arrows.length) game.tap(freeIn(game))
  // The round is over, so the last arrow stays away.
  game.undo()
  await flushPromises()
  expect([game.phase.value, game.board.value.arrows]).toEqual(['over', []])
  expect(settled()).toMatchObject([
    { result: 'win', reason: 'cleared', score: 80 + 8 * 26 + 60 * 4 - 30, arrows_cleared: 8, hints_used: 1, duration_seconds: 1 },
  ])
})

it('settles a round once, with the reason why it was given up', async () => {
  const { page, model: game } = await open()
  await game.play()
  game.tap(freeIn(game))
  await game.play()
  game.tap(freeIn(game))
  // The next start is refused after the second round was settled, so the preview comes back.
  platform.api({ 'POST /game/play/start': () => Promise.reject(new Error('no')) })
  await game.play()
  expect([game.isBefore.value, game.board.value.seed]).toEqual([true, 'preview:easy'])
  page.unmount()
  await flushPromises()
  // Leaving the page adds no third entry.
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'restart', reason: 'restart', moves: 1 },
    { session_id: 2, result: 'restart' },
  ])
})
