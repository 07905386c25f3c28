/*
 * Plays rounds of the idiom chain through its composable, with time moved by hand, and checks the
 * live score, the rest after an answer and what is settled. Each test starts from begin(), which
 * opens a page and starts a round.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { readBestScore } from './best'
import { expectedOf } from './rules'
import { useIdiomChain } from './useIdiomChain'

serveRounds()

/**
 * The returned answer() reads the question when it is called, so a right pick fits whichever kind
 * is up: a cell index for 'spot', an idiom otherwise.
 */
async function begin() {
  const { page, model: game } = await openModel(useIdiomChain)
  await game.play()
  const answer = (isRight: boolean) => {
    const question = game.question.value
    game.answer(!isRight ? '' : question.kind === 'spot' ? question.oddIndex : expectedOf(question))
  }
  return { page, game, answer }
}

it('takes one answer a question, none while it rests, and goes on from a rest that began in between', async () => {
  const { game, answer } = await begin()
  answer(true)
  answer(true)
  expect(game.live.value).toEqual({ score: 120, streak: 1, no: 1 })
  game.pause()
  // The rest runs out despite the pause, so question 2 is up, but answers wait for resume().
  vi.advanceTimersByTime(620)
  expect([game.live.value.no, game.feedback.value]).toEqual([2, undefined])
  answer(true)
  expect(game.feedback.value).toBeUndefined()
  game.resume()
  answer(false)
  expect([game.secondsLeft.value, game.live.value]).toEqual([57, { score: 120, streak: 0, no: 2 }])
})

it('ends after the last answer was seen, once, and keeps the best score', async () => {
  const { game, answer } = await begin()
  answer(true)
  // Two seconds are left, and the wrong answer costs three. The clock stops at 0, yet the round
  // stays 'playing' until the feedback has had its time.
  vi.advanceTimersByTime(58_000)
  answer(false)
  expect([game.secondsLeft.value, game.phase.value]).toEqual([0, 'playing'])
  vi.advanceTimersByTime(620)
  await flushPromises()
  expect(game.phase.value).toBe('over')
  expect(settled()).toMatchObject([
    { result: 'timeout', score: 130, duration_seconds: 60, correct_count: 1, event_count: 2, accuracy: 50, best_streak: 1, mode: 'mixed' },
  ])
  expect(readBestScore()).toBe(130)
})

it('settles a round that is begun anew or left as "exit"', async () => {
  const { page, game, answer } = await begin()
  answer(true)
  await game.play()
  expect(game.live.value).toEqual({ score: 0, streak: 0, no: 1 })
  // Long enough for the first round's pending question to come, had finish() not called it off.
  vi.advanceTimersByTime(5000)
  expect(game.live.value.no).toBe(1)
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'exit', score: 130 },
    { result: 'exit', score: 0, duration_seconds: 5 },
  ])
})
