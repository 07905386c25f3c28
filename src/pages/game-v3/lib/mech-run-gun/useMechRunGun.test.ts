/*
 * Plays the game's model as a page would, with fingers, keys and hints, and checks where the mech
 * flies and what the server is told. `open` starts a run and hands out `play`, which lets time
 * pass. The lists of the round are replaced by hand where a test needs a known course.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useMechRunGun } from './useMechRunGun'

serveRounds()

async function open() {
  const { page, model: game } = await openModel(useMechRunGun)
  const play = await seat(game)
  await game.play()
  // No hit may cost a life or throw the mech to another height while a test watches it.
  game.state.round.player.invulnerable = 999
  return { page, game, play }
}

it('flies to the height of a finger, or where the arrows and hints lead it, whichever came last', async () => {
  const { game, play } = await open()
  const { player } = game.state.round
  const isHigh = () => player.y < 200
  game.touch.start!({ x: 200, y: 0 }, 1)
  play(2)
  expect(isHigh()).toBe(true)
  game.keys.hold('ArrowDown', ['down'])
  play(2)
  // The lowest it can be. Even the slowest mech, at 178 a second, comes down from the ceiling in
  // under two seconds.
  expect(player.y).toBe(434)
  game.keys.hold('ArrowDown', [])

  // The only module ahead hangs above.
  Object.assign(game.state.round, { enemies: [], obstacles: [], ammo: 20 })
  // At 346 on the screen, so near enough for a hint, and too far to be reached in the 1.4 seconds
  // below.
  game.state.round.pickups = [{ id: 'pickup-1', x: player.x + 250, y: 150, radius: 16, phase: 0, active: true }]
  game.hint()
  expect(game.notice.value?.key).toBe('mechRunGunPage.hintUpgrade')
  play(1.4)
  expect(isHigh()).toBe(true)

  // It goes no further after a rest.
  player.y = 434
  game.hint()
  game.pause()
  game.resume()
  play(1)
  expect(player.y).toBe(434)
})

it('tells the server how a run ended, or how it stood when it was given up', async () => {
  const { page, game, play } = await open()
  play(3)
  // Starting again in the middle of a run closes it as a restart.
  await game.play()
  game.state.round.timeLeft = 0.5
  game.state.round.player.invulnerable = 999
  play(1)
  await game.play()
  play(2)
  page.unmount()
  await flushPromises()
  // 459 is the pay for three lives on easy, 510 * 0.9, with nothing else earned.
  expect(settled()).toMatchObject([
    { result: 'restart', reason: 'restart', score: 0, lives_left: 3, level: 1 },
    { result: 'timeout', reason: 'timeout', score: 459, time_left: 0, duration_seconds: 1 },
    { result: 'cancelled', reason: 'exit', duration_seconds: 2, event_count: 0 },
  ])
})
