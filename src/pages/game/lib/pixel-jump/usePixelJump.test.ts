import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { usePixelJump } from './usePixelJump'

serveRounds()

it('runs while an arrow is held, jumps once for each press, and tells of a round that is left', async () => {
  const { page, model: game } = await openModel(usePixelJump)
  const play = await seat(game)
  await game.play()
  const { round } = game.state
  game.keys.hold(1, ['right'])
  play(0.3)
  game.keys.hold(2, ['jump'])
  play(1)
  expect([round.jumps, round.player.x > 150]).toEqual([1, true])

  // A call comes in: nothing moves, and the arrow must be pressed anew.
  game.pause()
  play(1)
  game.resume()
  expect([game.keys.held.value, Math.round(10 * round.elapsed)]).toEqual([[], 13])
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'cancelled', reason: 'exit', score: round.score, level: 1, level_count: 2, jumps: 1 }])
})
