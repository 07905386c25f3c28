/*
 * Drives the whole game model with faked time and compares what it sends at the end of each round.
 * Progress is saved before the model opens, because the model reads it once at its start. Each
 * test then plays, picks or changes the band and reads the refs. The lists of settled rounds also
 * prove the order, and that no round is sent twice.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { puzzle100BuildLevel } from './create'
import { keepProgress, puzzle100NormalizeProgress, readProgress } from './progress'
import { usePuzzle100 } from './usePuzzle100'
import './texts'

serveRounds()

const openAt = (maxUnlocked: number) => {
  keepProgress(puzzle100NormalizeProgress({ maxUnlocked }))
  return openModel(usePuzzle100)
}
/**
 * Levels are built from their number alone, so this finds the same option ids as the running game.
 */
const answersOf = (level: number) => {
  const { options, answerId } = puzzle100BuildLevel(level)
  const wrong = options.map(({ id }) => id).filter((id) => id !== answerId)
  return { right: answerId, wrong }
}

it('opens the next level by a win, keeps it, and goes there', async () => {
  const { model: game } = await openModel(usePuzzle100)
  await game.play()
  const { right, wrong } = answersOf(1)
  game.choose(wrong[0]!)
  // The second tap on the same answer is dropped, so two of three mistakes are still left.
  game.choose(wrong[0]!)
  expect(game.notice.value).toEqual({ key: 'puzzle100Page.wrong', values: { n: 2 } })
  game.showHint()
  expect(game.hint.value).toMatchObject({ optionId: right })
  game.choose(right)
  // The round is over, so this answer does not count: failure_count stays 1 below.
  game.choose(wrong[1]!)
  expect([game.phase.value, game.selected.value, readProgress().maxUnlocked]).toEqual(['over', 2, 2])
  await game.next()
  expect(game.level.value.levelNumber).toBe(2)
  expect(settled()).toMatchObject([
    {
      result: 'win',
      reason: 'solved',
      score: 302 + 180 - 160,
      hints_used: 1,
      failure_count: 1,
      event_count: 2,
      level_id: 'puzzle-100-001',
    },
  ])
})

it('is lost by the last press, by wrong answers and by the clock, and then offers no closed level', async () => {
  const { page, model: game } = await openAt(3)
  await game.play()
  // Level 3 allows nine presses. The ninth ends the round and the other eleven do nothing.
  for (let i = 0; i < 20; i++) game.press(4)
  expect(game.result.value?.reason).toBe('moves')
  // A loss opens nothing, so level 4 is still closed and level 3 starts again.
  await game.next()
  expect(game.level.value.levelNumber).toBe(3)
  // One second more than the 60 that the level gives.
  await vi.advanceTimersByTimeAsync(61_000)
  expect([game.result.value?.reason, game.progress.value.maxUnlocked]).toEqual(['timeout', 3])
  game.changeLevel()
  game.pick(4)
  expect([game.notice.value?.key, game.selected.value]).toEqual(['puzzle100Page.closed', 3])
  game.pick(2)
  await game.play()
  // Three different answers, since a repeated one would be dropped.
  answersOf(2).wrong.forEach(game.choose)
  // The lost round is already settled, so this only starts a new one. The next call breaks that
  // one off and sends the restart.
  await game.play()
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'lose', reason: 'moves', mechanism_moves: 9, event_count: 9 },
    { result: 'lose', reason: 'timeout', duration_seconds: 60 },
    { result: 'lose', reason: 'mistakes', failure_count: 3, event_count: 4 },
    { result: 'restart', reason: 'restart', level_number: 2 },
    { result: 'cancelled', reason: 'unload', level_number: 2 },
  ])
})

it('shows a closed band without leaving the chosen level, and goes into an open one', async () => {
  const { model: game } = await openAt(30)
  expect([game.selected.value, game.levelId.value]).toEqual([30, 'medium'])
  // Only the band that is looked at changes, because its first level is closed.
  game.levelId.value = 'expert'
  expect([game.selected.value, game.levelId.value]).toEqual([30, 'expert'])
  // The easy band ends at 25, which is below the 30 that are open.
  game.levelId.value = 'easy'
  expect(game.selected.value).toBe(25)
})
