/*
 * Tests the round as the page uses it, with keys, pause and settlement, on top of rounds served by
 * test helpers. `open` seats the game and starts it, and the `play` it returns lets seconds pass.
 * Scores and peels are written straight into the state, so no test has to earn them.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDuckGrab } from './useDuckGrab'

serveRounds()

async function open() {
  const { page, model: game } = await openModel(useDuckGrab)
  const play = await seat(game)
  await game.play()
  return { page, game, play }
}

it('lets both steer and throw at once, and drops all keys when the match rests', async () => {
  const { game, play } = await open()
  // The first step starts the match and strews things, so the field can be cleared only after it.
  play(0.1)
  // Nothing lies in the way.
  Object.assign(game.state, { props: [], spawnCooldownMs: 1e6 })
  const { p1, p2 } = game.state.players
  p1.peels = p2.peels = 1
  const [from, other] = [p1.x, p2.x]
  game.keys.p1.hold(1, ['left'])
  game.keys.p2.hold(2, ['right'])
  game.keys.p1.hold(3, ['throw'])
  play(0.5)
  expect([p1.x < from, p2.x > other, p1.peels, p2.peels]).toEqual([true, true, 0, 1])

  // The first call merely pauses; the second, at rest, allows the way out.
  expect([game.leave(), game.phase.value, game.leave()]).toEqual([false, 'paused', true])
  game.keys.p2.hold(2, ['throw'])
  expect(p2.peels).toBe(1)
  game.resume()
  play(0.1)
  const { x } = p1
  play(0.5)
  expect(p1.x).toBe(x)
})

it('begins a match anew in the same round, and settles it as it stands when it is left', async () => {
  const { page, game, play } = await open()
  play(0.1)
  game.state.players.p2.score = 30
  game.pause()
  await game.play()
  // A new match was dealt, so the 30 points are gone.
  expect([game.phase.value, game.seen.value.p2]).toEqual(['playing', 0])
  play(0.1)
  game.state.players.p1.score = 40
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ session_id: 1, result: 'win', score: 40, map_id: 'flat' }])
})

it('ends after a minute and keeps the best score while the page is open', async () => {
  const { game, play } = await open()
  play(0.1)
  game.state.players.p1.score = 25
  game.state.players.p2.score = 50
  // Longer than the match of 60 s, so it surely ends.
  play(61)
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', duration_seconds: 60 }])
  // The best score is that of either duck, so 50 counts though the lower one lost.
  expect([game.phase.value, game.mostPoints.value]).toEqual(['over', 50])
})
