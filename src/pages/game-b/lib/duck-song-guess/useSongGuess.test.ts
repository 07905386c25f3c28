import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { readBestSongScore } from './best'
import { useSongGuess } from './useSongGuess'

serveRounds()

async function begin() {
  const { page, model: game } = await openModel(useSongGuess)
  await game.play()
  const answer = (isRight = true) => game.answer(isRight ? game.question.value.answer : '')
  return { page, game, answer }
}

it('plays a melody note by note, and asks the next question after an answer, also while the page is hidden', async () => {
  const { page, game, answer } = await begin()
  const { notes } = game.question.value
  await vi.advanceTimersByTimeAsync(1000 * notes[0]!.dur + 60)
  expect(game.note.value).toBe(1)
  await vi.advanceTimersByTimeAsync(4000)
  expect(game.note.value).toBe(-1)
  answer()
  answer()
  expect(game.live.value).toEqual({ score: 115, combo: 1, no: 1 })
  await callHook(page, 'hide')
  vi.advanceTimersByTime(720)
  expect([game.phase.value, game.feedback.value, game.live.value.no]).toEqual(['paused', undefined, 2])
  await callHook(page, 'show')
  game.resume()
  answer(false)
  expect(game.live.value).toEqual({ score: 115, combo: 0, no: 2 })
})

it('has ended for whoever goes while the eighth answer is still seen', async () => {
  const { page, answer } = await begin()
  for (let i = 0; i < 8; i++) {
    if (i) await vi.advanceTimersByTimeAsync(720)
    answer()
  }
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', exit_reason: 'completed', correct_count: 8 }])
})

it('ends after the eighth answer, keeps the best score, and settles a round that is left', async () => {
  const { page, game, answer } = await begin()
  for (let i = 0; i < 8; i++) {
    answer(i > 3)
    await vi.advanceTimersByTimeAsync(720)
  }
  await flushPromises()
  expect([game.phase.value, readBestSongScore()]).toEqual(['over', 632])
  await game.play()
  await vi.advanceTimersByTimeAsync(74_900)
  answer()
  await vi.advanceTimersByTimeAsync(720)
  await flushPromises()
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'win', exit_reason: 'completed', score: 632, correct_count: 4, wrong_count: 4, duration_seconds: 6 },
    { result: 'lose', exit_reason: 'timeout', score: 115, answered_count: 1, duration_seconds: 75 },
    { result: 'lose', exit_reason: 'cancelled', score: 0 },
  ])
})
