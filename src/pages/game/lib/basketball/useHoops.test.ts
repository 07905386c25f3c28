/*
 * Plays rounds of hoops through the composable, with the rounds served by a test helper. Each test
 * opens the model, seats it, starts play and then moves time on by hand, so what happens depends
 * on the seconds passed to play.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useHoops } from './useHoops'

serveRounds()

it('throws after the shortest tap, and nothing when the round rests while somebody charges', async () => {
  const { model: game } = await openModel(() => useHoops('plain'))
  const play = await seat(game)
  await game.play()
  game.touch.start!({ x: 100, y: 400 }, 0)
  play(0.5)
  expect(game.state.held).toBeGreaterThan(0.4)
  game.pause()
  game.resume()
  play(0.2)
  expect([game.state.held, game.state.shots]).toEqual([undefined, 0])
  game.touch.start!({ x: 100, y: 400 }, 1)
  // No step runs between press and release, so the throw counts only because pressing charges at
  // once.
  game.touch.end!({ x: 100, y: 400 }, 1)
  play(0.1)
  expect(game.state.shots).toBe(1)
})

it('raises the goal with each level that is passed', async () => {
  const { model: game } = await openModel(() => useHoops('pro'))
  const play = await seat(game)
  await game.play()
  // Nearly out of time with 12 of 12 made: the next step ends the round right at the goal of 30.
  Object.assign(game.state, { score: 30, shots: 12, made: 12, left: 0.01 })
  play(0.1)
  await flushPromises()
  expect([game.hasWon.value, game.result.value!.stars]).toEqual([true, 3])
  await game.next()
  expect(game.seen.value).toMatchObject({ level: 2, goal: 60, score: 0 })
  expect(settled()).toMatchObject([{ score: 30, event_count: 12 }])
  Object.assign(game.state, { left: 0.01 })
  play(0.1)
  game.changeLevel()
  expect(game.seen.value).toMatchObject({ level: 1, goal: 30 })
})
