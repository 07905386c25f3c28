/*
 * Plays the page model through touches and time, as two people would, and looks at its phase and
 * at what is settled. `open` starts a round and hands out `pull`, which taps for the given players
 * and lets time pass in tenths of a second. The first 2.16 seconds go to the countdown, so each
 * case has to outlast it before taps count.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import RoundCards from '@/components/game/RoundCards.vue'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDuckTug } from './useDuckTug'

serveRounds()

async function open() {
  const { page, model: game } = await openModel(useDuckTug)
  const play = await seat(game)
  await game.play()
  // Only the height matters to the game: 600 is in the lower half, 150 in the upper.
  const taps = { p1: { x: 80, y: 600 }, p2: { x: 300, y: 150 } }
  /** Seconds in which these players tap with all that they have. */
  const pull = (seconds: number, ...players: (keyof typeof taps)[]) => {
    for (let secondsLeft = seconds; secondsLeft > 0; secondsLeft -= 0.1) {
      players.forEach((id, finger) => game.touch.start!(taps[id], finger))
      play(0.1)
    }
  }
  return { page, game, pull }
}

it('counts three before each round, and again when a round goes on', async () => {
  const { game, pull } = await open()
  // Two seconds are less than the countdown of 3 × 0.72 = 2.16, so no tap gets through yet.
  pull(2, 'p1', 'p2')
  expect(game.state.tug.players.p1.taps).toBe(0)
  pull(2, 'p1', 'p2')
  const { players, elapsedMs } = game.state.tug
  expect([players.p1.taps, players.p2.taps].map((taps) => taps > 15)).toEqual([true, true])

  game.pause()
  game.resume()
  // Resuming sets the full countdown again, and the played time stands still meanwhile.
  pull(2, 'p1')
  expect([game.state.tug.elapsedMs, game.state.tug.roundIndex]).toEqual([elapsedMs, 0])
  pull(1, 'p1')
  expect(game.state.tug.elapsedMs).toBeGreaterThan(elapsedMs)
})

it('rests until somebody goes on by the card, however the other one taps beside it', async () => {
  const { game } = await open()
  const cards = mount(RoundCards, { props: { game, ending: { title: '' } } })
  game.pause()
  await flushPromises()
  await cards.find('.scrim').trigger('click')
  expect(game.phase.value).toBe('paused')
  await cards.find('button').trigger('click')
  expect(game.phase.value).toBe('playing')
})

it.each([
  [10, 'draw'],
  // Both rounds are won, and the card is about to come.
  [37, 'win'],
])('settles a match that is left after %i seconds as "%s"', async (seconds, result) => {
  const { page, game, pull } = await open()
  // Two rounds take about 2.2 + 15 seconds each with 1.5 between them, some 36 in all. At 37 the
  // last pause is still running and the match not yet ended.
  pull(seconds, 'p1')
  expect(game.phase.value).toBe('playing')
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result, mode: 'local' }])
})

it('ends with the word for the lower player', async () => {
  const { pull } = await open()
  pull(45, 'p2')
  await flushPromises()
  // Two lost rounds bring 2 × 120, the end of the match 300.
  expect(settled()).toMatchObject([{ result: 'lose', rounds_won: 2, rounds_played: 2, score: 540 }])
})
