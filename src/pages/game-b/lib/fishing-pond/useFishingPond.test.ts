/*
 * Plays rounds of the pond through touches, and checks the phase, the notices, the album and what
 * is settled. openGame holds Math.random at 0 so that each run goes alike, and returns gestures
 * built on play, which lets game seconds pass. Their order counts: cast leaves the finger down, so
 * it is lifted before land puts it down again.
 */
import { expect, it, vi } from 'vitest'
import { readSave } from '@/game-kit/save'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { normalizeFishAlbum } from './album'
import { useFishingPond } from './useFishingPond'

serveRounds()

async function openGame() {
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const { model: game, page } = await openModel(useFishingPond)
  const play = await seat(game)
  await game.play()
  const at = { x: 150, y: 400 }
  const tap = () => {
    game.touch.start(at, 0)
    game.touch.end(at, 0)
  }
  /** Aims, and throws with the best power. */
  const cast = () => {
    tap()
    // 62 is the centre of the pond's castZone. The wait of about 1.35 s also lies beyond
    // SECOND_TAP_SECONDS, without which the next touch would throw nothing.
    play(62 / 46)
    game.touch.start(at, 0)
  }
  /** Holds until the fish is ashore. */
  const land = () => {
    play(1)
    game.touch.start(at, 0)
    play(4)
  }
  return { game, page, play, at, tap, cast, land }
}

it('lets one aim again after each throw and each fish, and keeps what was caught', async () => {
  const { game, at, play, tap, cast, land } = await openGame()
  cast()
  expect(game.seen.value).toMatchObject({ phase: 'wait', casts: 7 })
  game.touch.end(at, 0)
  land()
  expect(game.state.round.catches).toHaveLength(1)
  expect(game.notice.value?.key).toBe('fishingPondPage.toastNewSpecies')
  expect(readSave('fishing_pond_album_v1', normalizeFishAlbum)).toEqual(game.album.value)
  // The finger that reeled it in lets go only now.
  game.touch.move({ x: 300, y: 400 }, 0)
  game.touch.end(at, 0)
  // That finger came down in the fight, so neither its move nor its end aims: 150 of a width of
  // 375 stays 0.4, where 300 would have made 0.8.
  expect([game.seen.value.phase, game.state.spot]).toEqual(['aim', 0.4])

  // The water was tapped twice.
  tap()
  // 0.2 s is short of the 0.35 that a throw needs; with the next 0.2 it is 0.4, and the third tap
  // throws.
  play(0.2)
  tap()
  expect(game.seen.value).toMatchObject({ phase: 'power', casts: 7 })
  // Thrown too weakly: again one can aim.
  play(0.2)
  tap()
  expect([game.seen.value.phase, game.notice.value?.key]).toEqual(['aim', 'fishingPondPage.toastMiss'])
})

it('plays the last cast out on a clock that stands, and settles it also when one leaves meanwhile', async () => {
  const { game, page, play, at, tap, cast, land } = await openGame()
  for (let i = 0; i < 7; i++) {
    tap()
    play(0.4)
    tap()
  }
  cast()
  game.touch.end(at, 0)
  const secondsLeft = game.seen.value.left
  // Half a second is shorter than the pond's quickest bite of 900 ms, so no fish is on yet when
  // the clock is compared.
  play(0.5)
  expect(game.seen.value).toMatchObject({ phase: 'wait', casts: 0, left: secondsLeft })
  land()
  expect(game.phase.value).toBe('over')
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([
    { result: 'finished', end_reason: 'casts_exhausted', catch_count: 1, miss_count: 7, score: game.best.value },
  ])

  await game.play()
  cast()
  game.touch.end(at, 0)
  land()
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()[1]).toMatchObject({ result: 'finished', end_reason: 'exit', catch_count: 1, casts_used: 1 })
})

it('fishes on when the page is seen again, unless somebody had paused', async () => {
  const { game, page } = await openGame()
  const leaveAndReturn = async () => {
    await callHook(page, 'hide')
    expect(game.phase.value).toBe('paused')
    await callHook(page, 'show')
    return game.phase.value
  }
  expect(await leaveAndReturn()).toBe('playing')
  game.pause()
  // The round was not playing when the page was hidden, so isCovered stays false and show resumes
  // nothing.
  expect(await leaveAndReturn()).toBe('paused')
})

it('drops the fish on the line when the time is up', async () => {
  const { game, play, cast } = await openGame()
  cast()
  play(1)
  expect(game.seen.value.phase).toBe('fight')
  // time_left counts milliseconds, so the 0.1 s played next outlasts it.
  game.state.round = { ...game.state.round, time_left: 10 }
  play(0.1)
  expect(game.phase.value).toBe('over')
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([{ result: 'no_catch', end_reason: 'timeout', catch_count: 0, escape_count: 0 }])
})
