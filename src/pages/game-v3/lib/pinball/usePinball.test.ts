/*
 * Checks which keys a finger holds at a place on the table, and that a pause and resume empty the
 * input although no finger was lifted.
 */
import { expect, it } from 'vitest'
import { seat, serveRounds } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { keysAt, usePinball } from './usePinball'

serveRounds()

it.each([
  [{ x: 40, y: 200 }, []],
  [{ x: 40, y: 400 }, ['left']],
  [{ x: 330, y: 400 }, ['right']],
  [{ x: 330, y: 500 }, ['right', 'spring']],
])('a finger at %o holds %j', (place, keys) => expect(keysAt(place)).toEqual(keys))

it('lets go of all that was held when the round rests', async () => {
  const { model: game } = await openModel(usePinball)
  const play = await seat(game)
  await game.play()
  game.touch.start!({ x: 340, y: 700 }, 0)
  game.touch.start!({ x: 60, y: 600 }, 1)
  play(0.1)
  expect(game.state.input).toEqual({ left: true, right: true, spring: true })
  game.pause()
  game.resume()
  // The input is copied from the held keys within a step, so the release shows once the round has
  // run on.
  play(0.1)
  expect(game.state.input).toEqual({ left: false, right: false, spring: false })
})
