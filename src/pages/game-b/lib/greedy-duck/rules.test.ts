/*
 * Plays the rules on hand-made states and compares events and state with exact values. A test
 * starts from newState and overrides what matters to it, then either takes single steps or lets
 * time pass in ticks. Single steps run no timers, so effects and combos last as long as the test
 * needs. Where time alone matters, the step accumulator is pushed far below zero, which keeps the
 * duck in its place.
 */
import { expect, it } from 'vitest'
import type { GreedyEvent, GreedyState } from './board'
import { createGreedyState, greedyPace, stepGreedyDuck, tickGreedyRound, turnGreedyDuck } from './rules'
import type { GreedyDirection } from './tables'

/**
 * With 0.5 the draw by weight gives 5 of 10 and so a fruit, and the power-up is the second of
 * three, the phase.
 */
const random = () => 0.5
/**
 * The food waits in a corner, out of the way of the starting duck, so that a step does not eat by
 * accident. Overrides replace whole fields: `effects` must be given complete.
 */
const newState = (more: Partial<GreedyState> = {}, map = 'plaza'): GreedyState =>
  Object.assign(createGreedyState({ map, difficulty: 'cozy', random }), { food: { x: 0, y: 14, type: 'fruit' }, ...more })
const cells = (...places: [x: number, y: number][]) => places.map(([x, y]) => ({ x, y }))
const typesOf = (events: GreedyEvent[]) => events.map(({ type }) => type)
/**
 * Lays the food right before the head, so the duck has to be going right. The first event is then
 * the meal, as long as no edge or portal comes before it.
 */
function feed(state: GreedyState, type: string) {
  const { x, y } = state.snake[0]!
  state.food = { x: x + 1, y, type }
  return stepGreedyDuck(state, random)[0]!
}

it('begins with three cells, a food, and every choice it does not know replaced', () => {
  const state = createGreedyState({ map: 'moon', difficulty: 'x', random })
  expect(state).toMatchObject({ snake: cells([7, 7], [6, 7], [5, 7]), direction: 'right', time_left_ms: 90_000, map: { id: 'plaza' } })
  expect(state.food).toBeDefined()
})

// Each row is played twice from the same start, without and with the phase effect. The head ends
// on the far edge after a wall, but inside the stone after an obstacle.
it.each<[string, Partial<GreedyState>, string, { x: number; y: number }, string[]]>([
  ['plaza', { snake: cells([14, 7], [13, 7]) }, 'wall', { x: 0, y: 7 }, ['wrap']],
  ['canyon', { snake: cells([2, 3], [1, 3]) }, 'obstacle', { x: 3, y: 3 }, ['phase_block']],
])('crashes on %s, but not when it goes through walls', (map, start, reason, beyond, types) => {
  const crashed = newState(start, map)
  expect(typesOf(stepGreedyDuck(crashed, random))).toEqual(['crash', 'end'])
  expect(crashed).toMatchObject({ status: 'over', end_reason: reason, result: 'lose' })
  const through = newState({ ...start, effects: { dash: 0, phase: 100, slow: 0 } }, map)
  expect([typesOf(stepGreedyDuck(through, random)), through.snake[0]]).toEqual([types, beyond])
})

// The head starts one cell to the left of a gate. The first two rows show that a pair works in
// both directions.
it.each([
  [
    [2, 2],
    [12, 12],
  ],
  [
    [12, 12],
    [2, 2],
  ],
  [
    [12, 2],
    [2, 12],
  ],
])('goes in at %j and comes out at %j', ([x, y], [toX, toY]) => {
  const state = newState({ snake: cells([x! - 1, y!], [x! - 2, y!]) }, 'gateway')
  expect([typesOf(stepGreedyDuck(state, random)), state.snake[0]]).toEqual([['portal'], { x: toX, y: toY }])
})

it('may step where its tail leaves, unless the tail stays because it grows', () => {
  // A closed square: the head at (5, 5) goes right onto (6, 5), where the tail lies.
  const ring = { snake: cells([5, 5], [5, 6], [6, 6], [6, 5]) }
  const moving = newState(ring)
  expect(stepGreedyDuck(moving, random)).toEqual([])
  const growing = newState({ ...ring, grow_pending: 1 })
  expect(stepGreedyDuck(growing, random)[0]).toMatchObject({ type: 'crash', reason: 'self' })
})

it('pays more for quick meals, and grows by two for a star', () => {
  const state = newState({ snake: cells([1, 7], [0, 7]) })
  const points = ['fruit', 'egg', 'star', 'fruit', 'fruit', 'fruit', 'egg'].map((type) => feed(state, type))
  // The multiplier rises by 0.2 a meal and stops at 2: 10 × 1, 15 × 1.2, 25 × 1.4, 10 × 1.6, 10 ×
  // 1.8, 10 × 2, 15 × 2.
  expect(points.map((event) => event.type === 'eat' && event.points)).toEqual([10, 18, 35, 16, 18, 20, 30])
  // Two cells and seven meals make 9. The star's second cell is still owed, because meals do not
  // use it up, and it comes with the next step without food.
  expect([state.score, state.eaten, state.food_eaten, state.snake.length]).toEqual([147, 7, { fruit: 4, egg: 2, star: 1 }, 9])
  stepGreedyDuck(state, random)
  expect(state.snake).toHaveLength(10)
  // At 4.2 steps a second, 2.75 seconds add less than 12, so no step is taken. Ten quarters are
  // 2.5 s, just under the 2.6 s of a combo; the eleventh ends it.
  state.step_accumulator = -20
  for (let i = 0; i < 10; i++) tickGreedyRound(state, 0.25, random)
  expect([state.combo, typesOf(tickGreedyRound(state, 0.25, random)), state.combo, state.max_combo]).toEqual([7, ['combo_reset'], 0, 7])
})

// What counts is the way of the last step, here right, and not the turn that waits. So left is
// refused even after up, while down may replace up, and right answers false but still takes the
// waiting turn back.
it.each<[GreedyDirection[], boolean[], GreedyDirection]>([
  [['left', 'right'], [false, false], 'right'],
  [['up', 'left'], [true, false], 'up'],
  [['up', 'down'], [true, true], 'down'],
  [['up', 'right'], [true, false], 'right'],
])('turned %j within one step', (ways, answers, then) => {
  const state = newState()
  expect(ways.map((way) => turnGreedyDuck(state, way))).toEqual(answers)
  stepGreedyDuck(state, random)
  expect(state.direction).toBe(then)
})

it('offers a power-up after 12 seconds, for 9, and then again', () => {
  const state = newState()
  const seen: [string, number][] = []
  // A tick of one second is cut to a quarter, so the loop counts quarters. The next wait starts
  // when the power-up goes: 12 + 9 = 21, 21 + 12 = 33.
  for (let quarter = 1; quarter <= 4 * 34; quarter++) {
    state.step_accumulator = -20
    for (const { type } of tickGreedyRound(state, 1, random)) seen.push([type, quarter / 4])
  }
  expect(seen).toEqual([
    ['power_up_spawn', 12],
    ['power_up_expired', 21],
    ['power_up_spawn', 33],
  ])
})

it('goes at the pace of its power-ups, which begin anew when picked up again', () => {
  // The 900 ms still left are replaced, not added to: 6000 and not 6900.
  const state = newState({ power_up: { x: 8, y: 7, kind: 'dash' }, power_up_left_ms: 500, effects: { dash: 900, phase: 0, slow: 0 } })
  expect(stepGreedyDuck(state, random)).toEqual([{ type: 'power_up', kind: 'dash', duration_ms: 6000 }])
  expect(state).toMatchObject({ power_up: undefined, effects: { dash: 6000 } })
  // 4.2 times 1, 1.5, 0.62, and 1.5 × 0.62 × 1 = 0.93. An effect that is missing counts as off.
  const paces = [[], ['dash'], ['slow'], ['dash', 'slow', 'phase']]
    .map((kinds) => Object.fromEntries(kinds.map((kind) => [kind, 1])))
    .map((effects) => greedyPace({ ...state, effects }))
  expect(paces).toEqual([4.2, 6.3, 2.604, 3.906])
})

it('wins when the time is up, but a crash in the last moment comes first', () => {
  const won = newState({ time_left_ms: 100 })
  expect(tickGreedyRound(won, 0.1, random)).toEqual([{ type: 'end', reason: 'time_up', result: 'win' }])
  // The tick uses up the time and also brings the accumulator to 0.9 + 0.42, so one step leads
  // into the wall before the time is judged.
  const lost = newState({ time_left_ms: 100, snake: cells([14, 0], [13, 0]), step_accumulator: 0.9 })
  expect(typesOf(tickGreedyRound(lost, 0.1, random))).toEqual(['crash', 'end'])
  expect([lost.result, tickGreedyRound(lost, 0.1, random)]).toEqual(['lose', []])
})

it('goes on without food when the board is full', () => {
  // A path winding through all 64 cells, row by row and back. Reversed, it begins at (0, 7), where
  // the food lies; the other 63 cells are the snake, with its head at (1, 7) going left.
  const all = Array.from({ length: 64 }, (_, i) => {
    const y = Math.floor(i / 8)
    return { x: y % 2 ? 7 - (i % 8) : i % 8, y }
  }).reverse()
  const state = newState({
    cols: 8,
    rows: 8,
    snake: all.slice(1),
    food: { ...all[0]!, type: 'fruit' },
    direction: 'left',
    pending_direction: 'left',
  })
  expect(typesOf(stepGreedyDuck(state, random))).toEqual(['eat', 'board_full'])
  expect([state.snake.length, state.food, state.status]).toEqual([64, undefined, 'playing'])
})
