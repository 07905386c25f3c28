/*
 * Checks the factory's sums against worked numbers, without a page or a clock. `factory` makes a
 * fresh state with chosen levels and fields, and the tests then change that state in place. Arrays
 * inside `expect` are filled from left to right, so the order of their calls is part of the test.
 */
import { expect, it } from 'vitest'
import {
  buildFactorySummary,
  createFactoryState,
  creditFactoryEggs,
  factoryAutoLineRate,
  factoryCritChance,
  factoryIncubatorRate,
  factoryOnlineRate,
  factoryTapYield,
  factoryUpgradeCost,
  isFactoryFull,
  settleFactoryOffline,
  stepFactoryOnline,
  tapFactoryNest,
  upgradeFactory,
  type FactoryState,
} from './rules'

const factory = (levels: Partial<FactoryState['equipment_levels']> = {}, more: Partial<FactoryState> = {}): FactoryState => {
  const state = createFactoryState(1)
  return { ...state, equipment_levels: { ...state.equipment_levels, ...levels }, ...more }
}

// Level 2 by hand: 4 × (1 + 0.75 × 2) = 10 a tap, and 1.2 × 2 × (1 + 0.7) = 4.08 a second. At
// level 20 the chance would be 0.26 and is held at 0.24.
it.each([
  [0, 4, 0.02, 0, 0],
  [2, 10, 0.044, 4.08, 2.97],
  [20, 64, 0.24, 343.2, 240.3],
])('at level %i a tap brings %d', (level, tap, chance, incubator, line) => {
  expect(factoryTapYield(level)).toBe(tap)
  expect(factoryCritChance(level)).toBeCloseTo(chance)
  expect(factoryIncubatorRate(level)).toBeCloseTo(incubator)
  expect(factoryAutoLineRate(level)).toBeCloseTo(line)
})

it('asks more for each level, and nothing at the top', () => {
  expect([0, 1, 2, 20].map((level) => factoryUpgradeCost('auto_line', level))).toEqual([220, 407, 753, undefined])
  // One level below the top: the first purchase reaches 20, the second is refused and is not
  // counted.
  const state = factory({ manual_click: 19 }, { egg_balance: 1e6 })
  expect([upgradeFactory(state, 'manual_click'), upgradeFactory(state, 'manual_click')]).toEqual([undefined, 'maxed'])
  expect([upgradeFactory(factory({}, { egg_balance: 9 }), 'manual_click'), state.upgrade_count]).toEqual(['short', 1])
})

it('keeps parts of an egg, and goes on laying when the round is full', () => {
  const state = factory()
  // The parts add up to 0.4, 0.8 and 1.2, so the third gain gives the egg.
  expect([0.4, 0.4, 0.4].map((eggs) => creditFactoryEggs(state, eggs).units)).toEqual([0, 0, 1])
  // Each brings 3 points, and only 2 are left.
  const full = factory({ manual_click: 5 }, { score: 1998 })
  expect([isFactoryFull(full), creditFactoryEggs(full, 5), isFactoryFull(full)]).toEqual([false, { units: 5, score_gain: 2 }, true])
  expect([creditFactoryEggs(full, 5).score_gain, full.egg_balance, full.score, full.event_count]).toEqual([0, 10, 2000, 1])
})

it('lays by itself, and for eight hours at most while nobody looks', () => {
  const state = factory({ incubator: 1, feed_machine: 1 })
  stepFactoryOnline(state, 10)
  // 15.36 eggs are due, and the 0.36 waits in the state.
  expect([state.total_output, state.elapsed_seconds]).toEqual([Math.floor(10 * 1.2 * 1.28), 10])
  settleFactoryOffline(state, 3600)
  // Without an auto line the rate while away is 0.
  expect(state.offline_credited_eggs).toBe(0)
  const line = factory({ auto_line: 1 })
  settleFactoryOffline(line, 36_000)
  // 0.9 × 0.55 over the capped 28,800 seconds is 14,256, which the egg cap cuts to 2400.
  expect(line.offline_credited_eggs).toBe(2400)
})

it('fills a round in some seconds with a quick thumb', () => {
  const state = createFactoryState(7)
  // Four taps bring at least 16 eggs, or 32 points, so the loop ends even without upgrades.
  while (!isFactoryFull(state)) {
    for (let tap = 0; tap < 4; tap++) tapFactoryNest(state)
    for (const kind of ['incubator', 'manual_click'] as const) upgradeFactory(state, kind)
    stepFactoryOnline(state, 1)
  }
  expect(factoryOnlineRate(state)).toBeGreaterThan(0)
  expect(buildFactorySummary(state)).toMatchObject({ result: 'draw', score: state.score, event_count: state.event_count })
  expect(state.elapsed_seconds).toBeLessThan(20)
})
