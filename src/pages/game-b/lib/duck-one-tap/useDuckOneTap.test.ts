/*
 * Plays a round through the page's own model, with the server's side stood in for by serveRounds.
 * It goes from the name card through a won and a lost level to leaving, and looks at what was
 * settled.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDuckOneTap } from './useDuckOneTap'

serveRounds()

it('shows a level first, then takes taps, and settles the levels that were won when it is left', async () => {
  const { page, model: game } = await openModel(useDuckOneTap)
  const play = await seat(game)
  await game.play()
  const tap = () => game.touch.start!({ x: 100, y: 300 }, 1)
  tap()
  expect(game.state.run.level.tap_count).toBe(0)

  const toBeat = () => {
    // The count of 400 steps, about 13 seconds, ends the loop even if the beat does not come.
    for (let i = 0; i < 400 && game.state.run.level.elapsed < game.state.run.level.next_at; i++) play(1 / 30)
  }
  for (let hits = 0; hits < 12; hits++) {
    toBeat()
    tap()
  }
  expect(game.state.run.level.status).toBe('won')
  play(1)
  expect(game.seen.value).toMatchObject({ score: 160, number: 2, isNext: true, again: false })

  // Nobody taps any more: the second level is lost, and begins again.
  play(8)
  expect(game.seen.value).toMatchObject({ score: 160, number: 2, attempts: 1 })
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', exit_reason: 'cancelled', score: 160, cleared_levels: 1 }])
})
