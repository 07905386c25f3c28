/*
 * Checks the counting of an end on stones laid out by hand, then the course of throws, and at last
 * whole matches stepped to their end. The match object is changed in place, so a test throws,
 * steps and reads its fields again. Seeds fix both the rival's errors and the member's, which
 * makes the outcomes repeatable.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { HOUSE } from './levels'
import {
  aimAtHouse,
  buildCurlingResult,
  countEnd,
  createCurlingState,
  planComputerThrow,
  stepCurling,
  throwStone,
  type Stone,
} from './rules'

/**
 * A resting stone beside the middle at the same height, so `far` is its distance from there, and a
 * negative one lies to the left.
 */
const stone = (team: Stone['team'], far: number, rest: Partial<Stone> = {}): Stone => ({
  team,
  x: HOUSE.x + far,
  y: HOUSE.y,
  vx: 0,
  vy: 0,
  radius: 12,
  spin: 0,
  active: true,
  turned: 0,
  pulse: 0,
  ...rest,
})

// The house reaches to 66 + 6.6 = 72.6 for a stone's middle, so one at 70 counts and one at 90
// does not. 10 and 10.4 differ by less than 0.45 and are a tie.
it.each<[string, Stone[], [player: number, ai: number]]>([
  ['each stone nearer than their best', [stone('player', 5), stone('player', 20), stone('ai', 30), stone('player', 40)], [2, 0]],
  ['all of the only side in the house', [stone('ai', 10), stone('ai', 70), stone('player', 90)], [0, 2]],
  ['nothing when both lie equally near', [stone('player', 10), stone('ai', -10.4)], [0, 0]],
  ['no stone that has left the ice', [stone('player', 5, { active: false }), stone('ai', 60)], [0, 1]],
  ['nothing in an empty house', [], [0, 0]],
])('counts %s', (_, stones, [player, ai]) => {
  expect(countEnd(stones)).toMatchObject({ player, ai })
})

it('takes a throw that stopped short off the ice, but no stone that was knocked back', () => {
  const match = createCurlingState('easy', 1)
  throwStone(match)
  expect(throwStone(match)).toBe('moving')
  const [thrown] = match.stones
  // Past the hog line on the near side, and barely faster than the 5 at which a stone counts as
  // resting.
  Object.assign(thrown!, { y: 500, vy: -6 })
  // It lies short of the line as well, but 40 units from the thrown stone, so they do not touch.
  const knocked = stone('ai', 0, { y: 460 })
  match.stones.push(knocked)
  const events = []
  while (match.thrown) events.push(...stepCurling(match))
  // The throw's own event is missing, because each step begins with a new list.
  expect(events.map(({ type }) => type)).toEqual(['short', 'stop'])
  expect([thrown!.active, knocked.active, match.team]).toEqual([false, true, 'ai'])
})

it('lets a stone that turns as much as a finger can make it come to rest', () => {
  const match = createCurlingState('easy', 1)
  // The sideways pull is 0.65 * 7 = 4.55, which friction of 0.95 holds to about 4.8, just below
  // the resting speed of 5.
  throwStone(match, { angle: -Math.PI / 2, power: 0.5, spin: 0.65 })
  for (let i = 0; i < 8 * 60; i++) stepCurling(match)
  expect(match.thrown).toBeUndefined()
})

/** Both sides throw as soon as it is their turn; the member aims fairly well. */
function playMatch(id: string, seed: number) {
  const match = createCurlingState(id, seed)
  const random = seededRandom(seed, 1)
  const aim = () => {
    const { angle, power, spin } = aimAtHouse(match)
    // The member errs by up to 0.05 radians and 0.04 of strength to either side.
    return { angle: angle + 0.1 * (random() - 0.5), power: power + 0.08 * (random() - 0.5), spin }
  }
  while (match.status === 'playing') {
    // A new throw waits until no stone slides; the step after it moves the clock on, so the loop
    // ends.
    if (!match.thrown) throwStone(match, match.team === 'ai' ? planComputerThrow(match) : aim())
    stepCurling(match)
  }
  return match
}

it('plays the same match for the same seed, against rivals that aim better and better', () => {
  expect(playMatch('hard', 5).endScores).toEqual(playMatch('hard', 5).endScores)
  const winsOn = (id: string) => [1, 2, 3, 4, 5, 6, 7, 8, 9, 10].filter((seed) => buildCurlingResult(playMatch(id, 97 * seed)).won).length
  expect(winsOn('easy')).toBeGreaterThan(winsOn('expert') + 2)
})

it('leaves out an end that the clock cut off', () => {
  const match = createCurlingState('easy', 1)
  // The second runs out while the stone still slides, so the match ends when that comes to rest,
  // before any end is scored.
  match.timeLeft = 1
  throwStone(match, aimAtHouse(match))
  while (match.status === 'playing') stepCurling(match)
  expect([match.reason, match.endScores]).toEqual(['timeout', []])
  expect(buildCurlingResult(match)).toMatchObject({ score: 0, won: false, stars: 0 })
})
