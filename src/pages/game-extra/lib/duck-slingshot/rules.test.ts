/*
 * Plays whole rounds through the rules without any drawing. Some tests fly eggs from the slingshot
 * until they end; others set the egg right beside a single target to measure one hit. The layouts,
 * the physics and the expected points hang together, so a change to the numbers in `levels` shows
 * up here.
 */
import { expect, it } from 'vitest'
import { getSlingshotLevel, SLINGSHOT_LEVELS, SLINGSHOT_PHYSICS } from './levels'
import {
  addSlingshotScore,
  createSlingshotState,
  launchEgg,
  previewTrajectory,
  slingshotStars,
  stepSlingshot,
  summarizeSlingshotRound,
} from './rules'

type State = ReturnType<typeof createSlingshotState>
function shoot(state: State, angle: unknown, power: unknown): State {
  launchEgg(state, angle, power)
  // Ends because a step without a flying egg answers `moved: false`, and no egg flies longer than
  // `maxShotSeconds`.
  while (stepSlingshot(state).moved);
  return state
}
/** Only what a test needs stands there, and the egg flies straight at it. */
function throwAt(type: string, speed: number) {
  const state = createSlingshotState()
  // The first level has no block, so that one is borrowed from level 3. It is copied below, which
  // keeps the shared levels whole.
  const target = state.level.targets.find((one) => one.type === type) ?? getSlingshotLevel(3).targets.find((one) => one.type === type)!
  state.level.targets = [{ ...target, x: 600, y: 500 }]
  launchEgg(state, 0, 0)
  // 17 from the side with a radius of 18: the egg already touches, so a single step is enough for
  // the hit.
  Object.assign(state.current!, { x: 600 - target.width / 2 - 17, y: 500, vx: speed, vy: 0 })
  stepSlingshot(state)
  return { state, target: state.level.targets[0]! }
}

/**
 * Found for the present physics; a negative angle points up. The 30 levels use just these four
 * layouts, so a level with another one needs its own entry here.
 */
const ONE_EGG: Record<string, [angle: number, power: number]> = {
  tower: [-1.1725, 0.46],
  gate: [-0.6025, 0.54],
  steps: [-0.61, 0.51],
  castle: [-1.1575, 0.74],
}
it.each(SLINGSHOT_LEVELS)('$id can be cleared with one egg', ({ level, pattern, targets }) => {
  const points = targets.reduce((sum, target) => sum + target.points, 0)
  const state = shoot(createSlingshotState(level), ...ONE_EGG[pattern]!)
  // 400 is the 200 for clearing and 2 × 100 for the third star. A tower brings 80 + 400 = 480.
  expect(summarizeSlingshotRound(state)).toMatchObject({ result: 'win', stars: 3, score: points + 400, finish_reason: 'all_targets' })
})

it('launches to the right only, one egg at a time', () => {
  const { minLaunchSpeed: least, maxLaunchSpeed: most } = SLINGSHOT_PHYSICS
  // No number gives the default of 45° upwards and no power; too much is cut to the limit; half
  // the power gives (260 + 800) / 2 = 530.
  for (const [angle, power, way, speed] of [
    ['up', undefined, -Math.PI / 4, least],
    [-3, 2, -0.49 * Math.PI, most],
    [0.5, 0.5, 0.5, (least + most) / 2],
  ] as const) {
    const launched = launchEgg(createSlingshotState(), angle, power)
    expect(launched).toMatchObject({ ok: true, angle: way })
    const { vx, vy } = launched.state.current!
    expect(Math.hypot(vx, vy)).toBeCloseTo(speed)
    expect(launchEgg(launched.state, angle, power)).toMatchObject({ ok: false, reason: 'not-ready', state: { shots_used: 1 } })
  }
})

it.each([
  ['fragile', 50, { hp: 0, destroyed: true }],
  ['block', 200, { hp: 1, destroyed: false }],
  ['block', 400, { hp: 0, destroyed: true }],
  ['metal', 1200, { hp: Infinity, destroyed: false, hit_count: 0 }],
])('%s, hit at %i', (type, speed, expected) => {
  const { state, target } = throwAt(type, speed)
  expect(target).toMatchObject(expected)
  expect(state.score).toBe(expected.destroyed ? target.points : 0)
  // The egg is thrown back, so its speed across turns negative.
  expect(state.current!.vx).toBeLessThan(speed / 2)
})

it('harms a block again only after a moment', () => {
  const { state, target } = throwAt('block', 200)
  const hit = () => {
    Object.assign(state.current!, { x: 600 - target.width / 2 - 17, y: 500, vx: 200, vy: 0 })
    stepSlingshot(state)
  }
  // One step after the first hit about 0.10 of the 0.12 seconds of pause are left, so this touch
  // does no harm.
  hit()
  expect(target.hp).toBe(1)
  state.current!.x = 300
  // Eight steps are 0.133 seconds, just past the pause, flown well away from the target.
  for (let i = 0; i < 8; i++) stepSlingshot(state)
  hit()
  expect(target.destroyed).toBe(true)
})

it('ends a level with the last egg, or when the egg that broke the last target lies still', () => {
  const lost = createSlingshotState(2)
  // 1.5 is almost straight down, so these eggs are wasted beside the post. Between shots the round
  // counts as a draw.
  for (const result of ['draw', 'draw', 'lose']) {
    shoot(lost, 1.5, 0)
    expect([summarizeSlingshotRound(lost).result, slingshotStars(lost)]).toEqual([result, 0])
  }
  expect([lost.status, launchEgg(lost, 0, 1).ok]).toEqual(['failed', false])

  // With eggs to spare, the round is won at the last hit but settled when the egg has ended its
  // flight. The third egg settles it in that very step, having flown for more than a second.
  for (const [spare, stars, bonus, then] of [
    [0, 3, 400, 'flying'],
    [1, 2, 300, 'flying'],
    [2, 1, 200, 'cleared'],
  ] as const) {
    const state = createSlingshotState(1)
    for (let i = 0; i < spare; i++) shoot(state, 1.5, 0)
    launchEgg(state, ...ONE_EGG.tower!)
    while (state.targets_destroyed < 2) stepSlingshot(state)
    expect([state.status, summarizeSlingshotRound(state).result]).toEqual([then, 'win'])
    while (stepSlingshot(state).moved);
    expect([state.status, slingshotStars(state), state.score]).toEqual(['cleared', stars, 80 + bonus])
  }
})

it('foretells the very way that the egg then flies, and changes nothing', () => {
  const state = createSlingshotState(2)
  const before = JSON.stringify(state)
  const foretold = previewTrajectory(state, { angle: -0.6, power: 0.54 }, 80)
  expect(JSON.stringify(state)).toBe(before)
  launchEgg(state, -0.6, 0.54)
  // The first point is the launch itself, so the rest match the steps one by one. They must be
  // equal to the last digit.
  for (const { x, y } of foretold.slice(1)) {
    stepSlingshot(state)
    expect([state.current!.x, state.current!.y]).toEqual([x, y])
  }
  expect([foretold.length, previewTrajectory(state, { angle: 0, power: 1 })]).toEqual([81, []])
})

it('takes any number for a level or a seed, and no more points than a round may bring', () => {
  expect([0, -5, 99, 'x', undefined, 7.9].map((level) => getSlingshotLevel(level).level)).toEqual([1, 1, 30, 1, 1, 7])
  expect([0, 'x', -1, 2.5].map((seed) => createSlingshotState(1, seed).seed)).toEqual([1, 1, 2 ** 32 - 1, 2])
  const state = createSlingshotState()
  // Each 900 is cut to 200; five fill the 1000, and the last two leave no event.
  for (let i = 0; i < 7; i++) addSlingshotScore(state, 'clear_bonus', 900)
  expect([state.score, state.score_events.length, state.max_score_per_event]).toEqual([1000, 5, 200])
})
