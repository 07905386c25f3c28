/*
 * Plays whole rounds through the model of the page, from the start to what is sent when they are
 * settled. Each test opens the model, starts a round and moves with the level's own reference
 * solution, then compares the model and the settled rounds. Starting, settling and watchers work
 * asynchronously, so promises are awaited or flushed before the results are read.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useSokoban } from './useSokoban'

const open = () => openModel(useSokoban)

serveRounds()

it('is won by following its hints, as long as there are some, and takes no step afterwards', async () => {
  const { model: game } = await open()
  await game.play()
  // The last two steps are left to the hints. Each move clears the hint shown, without which the
  // second call of `showHint` would do nothing.
  for (const way of game.level.value.referenceSequence.slice(0, -2)) game.move(way)
  for (let step = 0; step < 2; step++) {
    game.showHint()
    game.move(game.hint.value!.directionId)
  }
  game.move('up')
  game.undo()
  await flushPromises()
  expect([game.phase.value, game.level.value.moves]).toEqual(['over', game.level.value.referenceMoves])
  expect(settled()).toMatchObject([{ result: 'win', reason: 'boxes_on_targets', boxes_delivered: 1, hints_used: 2, duration_seconds: 1 }])
})

it('begins where the member has come to', async () => {
  const { page, model: game } = await open()
  await game.play()
  for (const way of game.level.value.referenceSequence) game.move(way)
  game.changeLevel()
  // The win is kept outside the model, so a newly opened one begins at level 1 as well. It counts
  // for its own difficulty only: 'hard' still begins at 0.
  expect([game.isBefore.value, game.level.value.levelIndex]).toEqual([true, 1])
  page.unmount()
  const { model: later } = await open()
  expect(later.level.value.levelIndex).toBe(1)
  later.choose('hard')
  await flushPromises()
  expect(later.level.value.levelIndex).toBe(0)
})

it('says why a round was given up, and shows the difficulties again when the next one is refused', async () => {
  const { page, model: game } = await open()
  game.choose('hard')
  game.choose('odd')
  await game.play()
  const first = game.level.value
  game.move(first.referenceSequence[0]!)
  await game.play()
  platform.api({ 'POST /game/play/start': fail(40001, '今日次数已达上限') })
  game.move(first.referenceSequence[0]!)
  await game.play()
  // After the refusal a new level of the same index is shown, equal to `first`. The moves made
  // meanwhile never touched `first`, as each step replaces the level.
  expect([game.isBefore.value, game.level.value]).toEqual([true, first])
  platform.api({ 'POST /game/play/start': { session_id: 3 } })
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'restart', reason: 'restart', difficulty: 'hard', moves: 1 },
    { session_id: 2, result: 'restart', reason: 'restart' },
    { session_id: 3, result: 'cancelled', reason: 'unload', moves: 0 },
  ])
})
