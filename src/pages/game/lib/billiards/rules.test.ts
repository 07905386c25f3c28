/*
 * Plays the billiards rules without a screen, from the shot to the settled score. Most tests set
 * up a nearly empty table, shoot, and let it roll until the balls rest or the game is decided.
 * Some balls are given a speed by hand, so that the outcome does not hang on a hit.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { POCKETS } from './levels'
import { buildBilliardsResult, createBilliardsState, findShotHint, shootCue, stepBilliards, type BilliardsState } from './rules'

/** A table without bumpers on which only these object balls are left, each so far above a lower pocket. */
function tableWith(...distances: number[]): BilliardsState {
  const state = createBilliardsState('easy', 1)
  const [, ...objects] = state.balls
  // Pockets 4 and 5 are the two lower ones, so at most two distances make sense. The other balls
  // are inactive, and their missing positions don't matter.
  objects.forEach((ball, i) => Object.assign(ball, { active: i < distances.length, x: POCKETS[4 + i]?.x, y: 608 - distances[i]! }))
  // Counts the absent balls as pocketed, so that sinking the rest wins.
  state.cleared = state.level.ballCount - distances.length
  return state
}
const roll = (state: BilliardsState) => {
  const events = []
  while (state.shot && state.status === 'playing') events.push(...stepBilliards(state))
  return events
}

it('pays more for each further ball of one shot', () => {
  const state = tableWith(30, 30)
  shootCue(state, -Math.PI / 2, 0.12)
  // The cue ball goes up the table, away from both balls, which drop by themselves during the same
  // shot.
  for (const ball of state.balls.slice(1, 3)) ball.vy = 150
  expect(roll(state).filter(({ type }) => type === 'pocket')).toMatchObject([
    { number: 1, combo: 1, points: 110 },
    { number: 2, combo: 2, points: 149 },
  ])
  expect([state.status, state.reason, state.bestCombo]).toEqual(['won', 'cleared', 2])
  // The easy level allows 12 shots and one was used, hence the 11.
  expect(buildBilliardsResult(state).score).toBe(4 * 155 + 11 * 72 + Math.round(2.4 * Math.floor(state.timeLeft)) + 95 + 420)
})

it('puts the cue ball back once all balls rest, beside whatever lies on its spot', () => {
  const state = tableWith(300)
  Object.assign(state.balls[0]!, { x: 60, y: 60 })
  Object.assign(state.balls[1]!, { x: 180, y: 490 })
  // From 60, 60 this heads straight for the upper left pocket.
  shootCue(state, (-3 * Math.PI) / 4, 0.2)
  expect(shootCue(state)).toBe('moving')
  expect(roll(state).map(({ type }) => type)).toEqual(['scratch', 'respawn'])
  expect(state).toMatchObject({ status: 'playing', shotsUsed: 1, cueNeedsRespawn: false })
  // The spot at x = 180 is taken, so the cue ball lands 24 units aside, more than the 19 that two
  // balls need.
  expect(state.balls[0]).toMatchObject({ active: true, x: 204, y: 490 })
})

it('lets the last shot end, whatever the clock says', () => {
  const late = tableWith(30)
  late.timeLeft = 0.1
  shootCue(late, -Math.PI / 2, 0.12)
  // In the 0.1 seconds left it moves 6 units at most, so it drops after time has run out.
  late.balls[1]!.vy = 60
  roll(late)
  expect(late.reason).toBe('cleared')
  const missed = tableWith(200)
  missed.timeLeft = 0.1
  shootCue(missed, -Math.PI / 2, 0.12)
  roll(missed)
  expect(missed).toMatchObject({ status: 'lost', reason: 'timeout', timeLeft: 0 })
})

it('gives hints that clear most tables, to whoever aims to half a degree', () => {
  let won = 0
  for (let seed = 1; seed <= 10; seed++) {
    const state = createBilliardsState('medium', seed)
    const random = seededRandom(seed, 1)
    while (state.status === 'playing') {
      const { angle, power } = findShotHint(state)!
      // Turns the hint by up to half a degree either way.
      shootCue(state, angle + ((random() - 0.5) * Math.PI) / 180, power)
      roll(state)
      stepBilliards(state)
    }
    if (state.status === 'won') won++
  }
  expect(won).toBeGreaterThanOrEqual(8)
})
