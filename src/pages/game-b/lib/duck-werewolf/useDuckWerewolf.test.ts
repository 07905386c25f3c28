/*
 * Drives the composable as the page would, with a fake clock and canned server answers. The tests
 * follow the timed speeches, the guards on speaking, picking and voting, and what is sent when a
 * game ends, is restarted or is left. Time moves just when a test advances it, so the number of
 * statements heard and the durations are exact.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useDuckWerewolf } from './useDuckWerewolf'

beforeEach(() => {
  // The game takes its seed from the clock, so a fixed time deals the same game on each run.
  vi.useFakeTimers({ now: 1_800_000_000_000 })
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 }, 'POST /game/play/finish': { reward_points: 7 } })
})
afterEach(() => void vi.useRealTimers())

/**
 * Waits for play, so the game has begun and its first duck has spoken when a test goes on.
 */
async function begin() {
  const opened = await openModel(useDuckWerewolf)
  await opened.model.play()
  return opened
}

it('lets the ducks speak one by one, then the member, and rests while the page is covered', async () => {
  const { page, model: game } = await begin()
  expect([game.heard.value, game.isHeard.value]).toEqual([1, false])
  // Too early: not all ducks have been heard, so this must change nothing.
  game.speak('claim')
  await vi.advanceTimersByTimeAsync(2 * 780)
  expect(game.heard.value).toBe(3)
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(game.heard.value).toBe(3)
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(3 * 780)
  // Two ticks bring the fourth and fifth duck, the third finds nobody left and opens the member's
  // turn.
  expect([game.heard.value, game.isHeard.value, game.state.value.phase]).toEqual([5, true, 'player_speech'])
  game.speak('claim')
  expect([game.heard.value, game.state.value.phase]).toEqual([6, 'vote'])

  game.vote()
  expect(game.notice.value).toEqual({ key: 'duckWerewolfPage.pickFirst' })
  game.pick('player')
  expect(game.target.value).toBe('')
})

it('settles a game that was played to its end once, with what it came to', async () => {
  const { model: game } = await begin()
  for (let round = 0; round < 4 && game.phase.value === 'playing'; round++) {
    // Five ticks are enough for five ducks; the sixth is slack, and the duration below counts it.
    await vi.advanceTimersByTimeAsync(6 * 780)
    game.speak('claim')
    // Ids stand in seat order with the member first, so the last one is another duck.
    game.pick(game.state.value.alive_ids.at(-1)!)
    game.vote()
    // The second vote finds the phase moved on and must neither count nor settle again.
    game.vote()
    game.goOn()
  }
  await flushPromises()
  const { score, round, player_correct_reads } = game.state.value
  expect(game.phase.value).toBe('over')
  expect(settled()).toMatchObject([
    { exit_reason: 'completed', score, rounds: round, correct_reads: player_correct_reads, difficulty: 'normal', wager: 0 },
  ])
  // Each round lasts 4680 ms, so four rounds make 18720 ms and are sent as 18 seconds.
  expect(settled()[0]).toHaveProperty('duration_seconds', Math.floor((round * 6 * 780) / 1000))
})

it('settles what is given up as such, before the next game begins', async () => {
  const { page, model: game } = await begin()
  // Chosen while the normal game runs, so it must show in the second game and not in the figures
  // of the first.
  game.levelId.value = 'hard'
  game.pause()
  await game.play()
  expect([game.phase.value, game.state.value.difficulty]).toEqual(['playing', 'hard'])
  page.unmount()
  await flushPromises()
  // No time has passed, so the duration falls back to 35 seconds for one round.
  expect(settled()).toMatchObject([
    { exit_reason: 'restart', difficulty: 'normal', duration_seconds: 35, result: 'draw' },
    { exit_reason: 'cancelled', difficulty: 'hard' },
  ])
})
