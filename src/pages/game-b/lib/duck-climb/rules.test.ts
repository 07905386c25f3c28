import { expect, it } from 'vitest'
import { DUCK_CLIMB_DIFFICULTIES, duckClimbTowerFor } from './levels'
import {
  duckClimbCreateState,
  duckClimbHoldAt,
  duckClimbPress,
  duckClimbSummary,
  duckClimbTick,
  type DuckClimbState,
  type Hold,
  type Side,
} from './rules'

const STEP = 1 / 30
const wait = (climb: DuckClimbState, seconds: number) => {
  for (let i = 0; i < Math.round(seconds / STEP); i++) duckClimbTick(climb, STEP)
}
/** A tower of easy layers, so that nothing but the test endangers the duck. */
const easyClimb = (id = 'steady') => {
  const climb = duckClimbCreateState(id, 1)
  climb.saws = []
  climb.holds = Array.from({ length: 300 }, (_, layer): Hold => ({ side: layer % 2 ? 'right' : 'left', hazard: 'none' }))
  climb.rock_timer = 1000
  return climb
}
const climbTo = (climb: DuckClimbState, level: number) => {
  while (climb.level < level) {
    duckClimbPress(climb, duckClimbHoldAt(climb, climb.level + 1).side)
    wait(climb, 0.4)
  }
  return climb
}
const otherThan = (side: Side): Side => (side === 'left' ? 'right' : 'left')

it.each(DUCK_CLIMB_DIFFICULTIES)('builds the same tower for a seed, whoever asks first: $id', ({ id }) => {
  for (let seed = 1; seed < 30; seed++) {
    const [one, other] = [duckClimbCreateState(id, seed), duckClimbCreateState(id, seed)]
    for (let layer = 40; layer < 200; layer++) duckClimbHoldAt(one, layer)
    duckClimbHoldAt(other, 199)
    expect([one.holds, one.saws]).toEqual([other.holds, other.saws])
    one.holds.forEach(({ side, hazard }, layer) => {
      if (!layer) return expect(side).toBe('left')
      const last = one.holds[layer - 1]!
      if (layer < 13) expect(hazard).toBe('none')
      if (hazard === 'gap') expect(last.hazard).not.toBe('gap')
      expect(side === last.side).toBe(hazard === 'gap')
    })
  }
})

it('climbs as high as time allows, and wins with the time', () => {
  const climb = easyClimb('spire')
  while (climb.status !== 'over') {
    if (!climb.grab_cooldown) duckClimbPress(climb, duckClimbHoldAt(climb, climb.level + 1).side)
    duckClimbTick(climb, STEP)
  }
  const summary = duckClimbSummary(climb)
  expect(summary).toMatchObject({ result: 'win', duration_seconds: 60, slips: 0 })
  expect(summary.score).toBe(summary.height_layers * 18)
  expect(summary.score).toBeLessThanOrEqual(4200)
})

it('takes no pull so soon after the last, and falls to the ground after a wrong one', () => {
  const climb = easyClimb()
  expect(duckClimbPress(climb, 'right')).toMatchObject([{ type: 'grab', level: 1 }])
  expect(duckClimbPress(climb, 'left')).toEqual([{ type: 'too_fast' }])
  climbTo(climb, 6)
  expect(duckClimbPress(climb, 'left')).toMatchObject([{ type: 'fall', reason: 'slip', from: 6 }])
  expect(duckClimbPress(climb, 'left')).toEqual([{ type: 'stunned' }])
  wait(climb, 0.8)
  expect(duckClimbSummary(climb)).toMatchObject({ result: 'lose', height_layers: 6, deepest_fall: 6, slips: 1 })

  // Lower down nobody could catch it.
  for (const level of [0, 1, 5]) {
    const first = climbTo(easyClimb(), level)
    const { side } = duckClimbHoldAt(first, level + 1)
    expect(duckClimbPress(first, otherThan(side))).toEqual([{ type: 'wobble' }])
    expect(duckClimbPress(first, side)).toMatchObject([{ type: 'grab' }])
  }
})

it('catches a hold on the side that passes by, and is safe there for a moment', () => {
  const climb = climbTo(easyClimb(), 12)
  duckClimbPress(climb, otherThan(duckClimbHoldAt(climb, 13).side))
  climb.saws = [4, 7, 8, 9].map((layer) => ({ layer, x: 0.34, speed: 0 }))
  wait(climb, 0.5)
  const { side } = duckClimbHoldAt(climb, 8)
  expect(duckClimbPress(climb, otherThan(side))).toEqual([{ type: 'catch_miss' }])
  expect(duckClimbPress(climb, side)).toEqual([{ type: 'too_fast' }])
  climb.catch_cooldown = 0
  expect(duckClimbPress(climb, side)).toEqual([{ type: 'catch', side, level: 8 }])
  expect(climb.saws).toMatchObject([{ layer: 4 }])
  climb.saws.push({ layer: 8, x: 0.34, speed: 0 })
  wait(climb, 1.1)
  expect(climb.status).toBe('running')
  wait(climb, 0.2)
  expect([climb.status, climb.hits, climb.catch_count]).toEqual(['falling', 1, 1])
})

it('is hit only by a rock that it climbs into', () => {
  const climb = climbTo(easyClimb(), 4)
  climb.rock_timer = 0
  expect(duckClimbTick(climb, STEP)).toEqual([{ type: 'rock_warning', column: 'left', level: 5 }])
  wait(climb, 0.7)
  expect(climb.rocks).toHaveLength(1)
  const { status } = climb
  wait(climb, 0.7)
  expect([status, climb.status, climb.rocks]).toEqual(['running', 'running', []])

  climb.rocks = [{ column: 'right', level: 5, aim: 4, spin: 0 }]
  expect(duckClimbPress(climb, 'right')).toMatchObject([{ type: 'fall', reason: 'rock' }])
})

it.each([
  [39.9, 'cloud_ladder'],
  [40, 'star_bridge'],
  [80, 'ember_spire'],
  [120, 'cloud_ladder'],
])('stands on layer %s in %s', (layer, id) => expect(duckClimbTowerFor(layer).id).toBe(id))
