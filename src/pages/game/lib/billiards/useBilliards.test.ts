/*
 * Plays a round through touches alone and checks which drags count as shots, then what is reported
 * when the page is left midway.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useBilliards } from './useBilliards'

serveRounds()

it('shoots where the finger lets go, not beside the cue ball, and tells of a table that is left', async () => {
  const { page, model: game } = await openModel(useBilliards)
  const play = await seat(game)
  await game.play()
  const drag = (y: number) => {
    game.touch.start!({ x: 187, y: 600 }, 0)
    game.touch.move!({ x: 187, y }, 0)
    game.touch.end!({ x: 187, y }, 0)
  }
  const { round } = game.state
  // Too short a drag stays below the weakest shot, so nothing is used up.
  drag(575)
  expect(round.shotsUsed).toBe(0)
  drag(420)
  expect(round.shotsUsed).toBe(1)
  expect(round.aimAngle).toBeCloseTo(-Math.PI / 2, 1)
  // Refused, because the balls of the shot before still roll.
  drag(300)
  expect(round.shotsUsed).toBe(1)
  play(2)
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'cancelled', reason: 'exit', score: round.score, shots_used: 1, max_shots: 12 }])
})
