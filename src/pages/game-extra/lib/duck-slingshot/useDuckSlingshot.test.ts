/*
 * Plays the slingshot through its touch handlers and checks the round state, then what is settled.
 * The rounds are served by a test helper, and drag stands for one whole gesture from touch to
 * release. Broken targets are set by hand, so no test depends on an egg hitting anything.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDuckSlingshot } from './useDuckSlingshot'

serveRounds()

/** Draws the egg back by so many px, left and down, over the points in between. */
function drag({ touch }: ReturnType<typeof useDuckSlingshot>, ...ways: [left: number, down: number][]) {
  touch.start!({ x: 200, y: 300 }, 0)
  const points = ways.map(([left, down]) => ({ x: 200 - left, y: 300 + down }))
  points.forEach((point) => touch.move!(point, 0))
  touch.end!(points.at(-1)!, 0)
}

it('shoots only an egg that was drawn far enough, and one at a time', async () => {
  const { model: game } = await openModel(useDuckSlingshot)
  await game.play()
  const { round } = game.state
  // 40 left and 30 down make 50 px, short of the 56 that arm a shot.
  drag(game, [40, 30])
  expect([round.status, round.shots_used]).toEqual(['ready', 0])
  // The phone takes the finger away.
  game.touch.start!({ x: 200, y: 300 }, 0)
  game.touch.move!({ x: 100, y: 350 }, 0)
  game.touch.cancel!({ x: 100, y: 350 }, 0)
  expect([round.status, game.state.drag]).toEqual(['ready', undefined])
  // The first point lies 72 px away and arms the shot; coming back to 36 px does not disarm it,
  // and the last point gives the angle.
  drag(game, [60, 40], [30, 20])
  expect([round.status, round.shots_used, game.state.path]).toEqual(['flying', 1, []])
  expect(round.last_launch.angle).toBeCloseTo(-Math.atan2(20, 30))
  // An egg is in flight, so the touch starts no drag.
  drag(game, [60, 40])
  expect(round.shots_used).toBe(1)
})

it.each([
  [0, 'draw'],
  [9, 'win'],
])('settles a level that is left with %i targets broken as "%s"', async (broken, result) => {
  const { page, model: game } = await openModel(useDuckSlingshot)
  await game.play()
  game.state.round.level.targets.slice(0, broken).forEach((target) => (target.destroyed = true))
  // Leaving settles the round: a draw, unless everything breakable is gone.
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result, level_index: 1, mode: 'pve' }])
})

it('waits for the last egg, keeps its stars and offers the next level', async () => {
  const { model: game } = await openModel(useDuckSlingshot)
  const play = await seat(game)
  await game.play()
  const { round } = game.state
  round.level.targets.forEach((target) => (target.destroyed = true))
  drag(game, [60, 40])
  play(1)
  expect(game.phase.value).toBe('playing')
  // The round ends only after the last hit has been shown for a moment.
  play(8)
  await flushPromises()
  expect([game.phase.value, game.stars.value, game.result.value?.stars]).toEqual(['over', { 1: 3 }, 3])
  expect(settled()).toMatchObject([{ result: 'win', score: 400 }])
  await game.next()
  expect([game.phase.value, game.state.round.level_index]).toEqual(['playing', 2])
})
