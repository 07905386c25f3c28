/*
 * Checks wrapping, free cells and the end of a round on states from stateOf: the default state
 * without food and with fixed sums, over which a test lays its own values. The counts of free
 * cells rest on a board of 15 by 15.
 */
import { expect, it } from 'vitest'
import { endGreedyRound, isCellFree, randomFreeCell, summarizeGreedyRound, wrapIndex, type GreedyState } from './board'
import { createGreedyState } from './rules'
import { GREEDY_MAPS } from './tables'

const stateOf = (more: Partial<GreedyState> = {}): GreedyState => ({
  ...createGreedyState(),
  food: undefined,
  step_accumulator: 0.4,
  score: 30.4,
  eaten: 2,
  max_combo: 2,
  food_eaten: { egg: 2 },
  elapsed_ms: 1400,
  ...more,
})

it('goes on at the other edge', () => {
  expect([wrapIndex(-1, 15), wrapIndex(15, 15), wrapIndex(Number.NaN, 0)]).toEqual([14, 0, 0])
})

it('finds only cells on which nothing lies', () => {
  const [plaza, canyon, gateway] = GREEDY_MAPS.map((map) =>
    stateOf({ map, food: { x: 0, y: 0, type: 'egg' }, power_up: { x: 1, y: 0, kind: 'dash' } }),
  )
  const free = (state: GreedyState, more = {}) =>
    Array.from({ length: 225 }, (_, i) => isCellFree(state, i % 15, Math.floor(i / 15), more)).filter(Boolean).length
  // Of 225 cells the duck takes 3, food and power-up one each, which leaves 220. On the other two
  // maps obstacles and portals take more.
  expect([free(plaza!), free(canyon!), free(gateway!)]).toEqual([220, 198, 216])
  expect(free(plaza!, { ignoreTail: true, allowFood: true })).toBe(222)
  // A draw of 1 is cut to 0.999999, which gives index 219, the last of 220; uncut it would be 220
  // and find nothing.
  expect([randomFreeCell(plaza!, () => 0), randomFreeCell(plaza!, () => 1)]).toEqual([
    { x: 2, y: 0 },
    { x: 14, y: 14 },
  ])
  expect(randomFreeCell(stateOf({ cols: 1, rows: 1, snake: [{ x: 0, y: 0 }] }), () => 0)).toBeUndefined()
})

it('wins when the time is up, and sums the round up', () => {
  const state = stateOf()
  expect(endGreedyRound(state, 'time_up')).toEqual([{ type: 'end', reason: 'time_up', result: 'win' }])
  expect(summarizeGreedyRound(state)).toMatchObject({
    score: 30,
    length: 3,
    duration_seconds: 1,
    result: 'win',
    difficulty: 'cozy',
    map: 'plaza',
  })
  endGreedyRound(state, 'self')
  // 0.2 s rounds to 0, which is raised to 1.
  expect(summarizeGreedyRound({ ...state, elapsed_ms: 200 })).toMatchObject({ duration_seconds: 1, result: 'lose', end_reason: 'self' })
})
