/*
 * Plays the merging pool without a canvas, at a fixed step of a sixtieth of a second on one pool
 * of fixed size. Some tests set eggs down by hand to look at a single rule, others play through
 * `dropEgg` and `stepPool` as a player would. All draw from one seeded sequence, so an additional
 * draw in an early test shifts the numbers of those after it.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { dropEgg, moveEggs, openPool, poolIn, radiusIn, stepPool, type MergeEgg, type MergeRound } from './rules'

const STEP = 1 / 60
/**
 * Here the floor is at 738, the line at about 122.7, and an egg of tier 1 has a radius of 0.94 *
 * 390 * 0.114, about 41.8.
 */
const POOL = poolIn(390, 750, 12)
const random = seededRandom(3, 1)

/**
 * At an age of 2 it is past both waits: it may merge in the first step, and counts at once as
 * lying above the line.
 */
const egg = (tier: number, x: number, y: number): MergeEgg => ({
  x,
  y,
  tier,
  r: radiusIn(POOL, tier),
  vx: 0,
  vy: 0,
  age: 2,
  spin: 0,
  turning: 0,
})
const poolWith = (...eggs: MergeEgg[]): MergeRound => ({ ...openPool(random), eggs })
/** Plays on for so many seconds, or until the round is over. */
function play(round: MergeRound, seconds: number) {
  for (let step = 1; step <= seconds * 60; step++) {
    const { over } = stepPool(round, POOL, STEP)
    if (over) return { over, after: step / 60 }
  }
  return { over: undefined, after: seconds }
}

it('piles thirty eggs up on one another, and the pile comes to rest', () => {
  const eggs: MergeEgg[] = []
  // `moveEggs` alone never merges, so thirty eggs of one tier stay thirty.
  const move = (seconds: number) => Array.from({ length: seconds * 60 }, () => moveEggs(eggs, POOL, STEP))
  for (let i = 0; i < 30; i++) {
    eggs.push(egg(1, 390 * random(), 96))
    move(0.2)
  }
  move(6)
  const before = eggs.map(({ x, y }) => [x, y] as const)
  move(1)
  const moved = eggs.map(({ x, y }, i) => Math.hypot(x - before[i]![0], y - before[i]![1]))
  expect(Math.max(...moved)).toBeLessThan(1)
  // Some were set down partly beyond a wall, and must have been brought inside.
  for (const { x, y, r } of eggs) expect([y + r <= POOL.floor, x - r >= 0, x + r <= 390]).toEqual([true, true, true])
  // They lie on one another, not in one another.
  const gaps = eggs.flatMap((one, i) => eggs.slice(i + 1).map((other) => Math.hypot(one.x - other.x, one.y - other.y) / (one.r + other.r)))
  // 1 would be a bare touch; a pile under its own weight may overlap by up to a fifth.
  expect(Math.min(...gaps)).toBeGreaterThan(0.8)
})

it('makes one egg of two that are alike, and leaves the largest as they are', () => {
  const floor = (tier: number) => POOL.floor - radiusIn(POOL, tier)
  const [r, R] = [radiusIn(POOL, 2), radiusIn(POOL, 7)]
  // The two small ones touch exactly, at r and 3r. The two of tier 7 touch as well, but nothing
  // comes after them.
  const round = poolWith(egg(2, r, floor(2)), egg(2, 3 * r, floor(2)), egg(7, 390 - R, floor(7)), egg(7, 390 - R, floor(7) - 2 * R))
  expect(stepPool(round, POOL, STEP)).toMatchObject({ merged: [{ tier: 3 }], isHighest: true })
  play(round, 2)
  // `highestTier` counts only what was merged, so it is 3 beside two eggs of tier 7.
  expect([round.eggs.map(({ tier }) => tier), round.score, round.highestTier]).toEqual([[7, 7, 3], 18, 3])
})

it('drops the next egg after a moment, and never through a wall', () => {
  const round = openPool(random)
  round.aim = -50
  expect([dropEgg(round, POOL, random), dropEgg(round, POOL, random)]).toEqual([true, false])
  play(round, 1.6)
  expect([dropEgg(round, POOL, random), round.eggs.every(({ x, r }) => x >= r)]).toEqual([true, true])
})

it('builds no tower of eggs that fall on the same place', () => {
  const round = openPool(random)
  for (let i = 0; i < 4; i++) {
    // Tiers 1 and 2 take turns, so that no egg merges with the one dropped just before it.
    round.held = (i % 2) + 1
    dropEgg(round, POOL, random)
    play(round, 1.6)
  }
  play(round, 2)
  // Two eggs upright stay below this, 83.6 + 51.7 = 135.3 up to the upper centre; a third on top
  // would not.
  for (const { y } of round.eggs) expect(y).toBeGreaterThan(POOL.floor - 150)
})

it('fills up under a thumb that always taps the same spot, and hardly ever brings it the king', () => {
  const tapOn = (round: MergeRound): string | undefined => {
    // Each call plays on by up to 1.6 seconds, so the round's own clock ends the recursion.
    dropEgg(round, POOL, random)
    return play(round, 1.6).over ?? tapOn(round)
  }
  const rounds = Array.from({ length: 20 }, (_, i) => ({ ...openPool(random), aim: i % 2 ? 0 : 195 }))
  const ends = rounds.map(tapOn)
  expect(ends.filter((end) => end === 'full').length).toBeGreaterThan(15)
  expect(rounds.filter(({ highestTier }) => highestTier === 7).length).toBeLessThan(3)
})

it('ends when an egg has lain above the line for a moment, or with the time', () => {
  const tower = Array.from({ length: 7 }, (_, i) => [
    egg(7, 55, 60 + 100 * i),
    egg(7, 160, 60 + 100 * i),
    egg(7, 265, 60 + 100 * i),
    egg(7, 345, 60 + 100 * i),
  ])
  const full = play(poolWith(...tower.flat()), 10)
  // The clock above the line starts with the first step, and the round ends once it exceeds 1.5.
  // `closeTo` with 0 digits allows half a second.
  expect([full.over, full.after]).toEqual(['full', expect.closeTo(1.5, 0)])
  expect(play(poolWith(), 100)).toEqual({ over: 'time', after: expect.closeTo(90, 0) })
})
