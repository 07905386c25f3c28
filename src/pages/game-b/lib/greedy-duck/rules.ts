/** The greedy duck moves on by itself, cell by cell. It turns, eats, grows, and has won when it lives for 90 seconds. */
import type { Random } from '@/game-kit/rules/random'
import {
  clampRange,
  endGreedyRound,
  findPortalAt,
  finiteOr,
  isInsideBoard,
  isObstacle,
  randomFreeCell,
  wrapIndex,
  type EndReason,
  type GreedyEvent,
  type GreedyState,
} from './board'
import {
  findPowerUp,
  GREEDY_DIFFICULTIES,
  GREEDY_DIRECTIONS,
  GREEDY_FOODS,
  GREEDY_MAPS,
  GREEDY_POWER_UP_DELAY_MS,
  GREEDY_POWER_UP_IDS,
  GREEDY_POWER_UPS,
  OPPOSITE_DIRECTION,
  type Cell,
  type GreedyDirection,
} from './tables'

export const GREEDY_ROUND_MS = 90_000
export const GREEDY_POWER_UP_STAYS_MS = 9000
/**
 * The time a combo lasts after a meal. Each meal sets it anew.
 */
const COMBO_MS = 2600
/**
 * Bounds the count that is shown and stored. The multiplier has already reached its own limit of 2
 * at the sixth meal.
 */
const MOST_COMBO = 9
const LONGEST_TICK = 0.25
const LEAST_SIZE = 8

const findFood = (id: string) => GREEDY_FOODS.find((food) => food.id === id) ?? GREEDY_FOODS[0]!
/**
 * No size gives 15, 10.7 gives 10, and 3 is raised to 8.
 */
const sizeOf = (value: unknown) => Math.max(LEAST_SIZE, Math.floor(finiteOr(value ?? 15, 15)))
/**
 * Cuts off the tails that binary fractions leave, so that paces and multipliers come out as plain
 * decimals.
 */
const rounded = (value: number) => Math.round(value * 10_000) / 10_000

interface Options {
  difficulty?: string
  map?: string
  random?: Random
  cols?: number
  rows?: number
  head?: Cell
}

export function createGreedyState({ random = Math.random, head = { x: 7, y: 7 }, ...options }: Options = {}): GreedyState {
  const [cols, rows] = [sizeOf(options.cols), sizeOf(options.rows)]
  // The body lies to the left of the head, to match the direction 'right'. Wrapping keeps it on
  // the board when the head starts near the left edge.
  const snake = [0, 1, 2].map((behind) => ({ x: wrapIndex(head.x - behind, cols), y: wrapIndex(head.y, rows) }))
  // Both snakes begin as the same array, which tells the drawing that nobody has moved yet.
  const state: GreedyState = {
    cols,
    rows,
    snake,
    prev_snake: snake,
    direction: 'right',
    pending_direction: 'right',
    step_accumulator: 0,
    grow_pending: 0,
    map: GREEDY_MAPS.find(({ id }) => id === options.map) ?? GREEDY_MAPS[0]!,
    difficulty: GREEDY_DIFFICULTIES.find(({ id }) => id === options.difficulty) ?? GREEDY_DIFFICULTIES[0]!,
    power_up_left_ms: 0,
    power_up_spawn_ms: GREEDY_POWER_UP_DELAY_MS,
    effects: { dash: 0, phase: 0, slow: 0 },
    combo: 0,
    combo_timer_ms: 0,
    max_combo: 0,
    elapsed_ms: 0,
    time_left_ms: GREEDY_ROUND_MS,
    score: 0,
    eaten: 0,
    food_eaten: { fruit: 0, egg: 0, star: 0 },
    board_full: false,
    status: 'playing',
    end_reason: '',
    result: '',
  }
  // Comes last, since the search for a free cell reads the finished state.
  spawnGreedyFood(state, random)
  return state
}

/** Each comes as often as its weight says. */
function pickByWeight<Row extends { weight: number }>(rows: readonly Row[], random: Random): Row {
  // The draw stays below the sum, so that some row takes it below zero. With weights 6, 3 and 1, a
  // random 0.65 gives 6.5: the fruit leaves 0.5, the egg brings it under zero and is chosen.
  let weightLeft = clampRange(random(), 0, 0.999999) * rows.reduce((sum, { weight }) => sum + weight, 0)
  return rows.find(({ weight }) => (weightLeft -= weight) < 0) ?? rows.at(-1)!
}

/**
 * The old food goes first. When no cell is free it stays undefined, which stepGreedyDuck takes as
 * a full board.
 */
export function spawnGreedyFood(state: GreedyState, random: Random) {
  state.food = undefined
  const cell = randomFreeCell(state, random)
  if (cell) state.food = { ...cell, type: pickByWeight(GREEDY_FOODS, random).id }
  return state.food
}

/** Answers whether a new turn waits. It looks at the way of the last step, so that the duck never turns into itself. */
export function turnGreedyDuck(state: GreedyState, way: GreedyDirection): boolean {
  if (state.status !== 'playing' || way === OPPOSITE_DIRECTION[state.direction]) return false
  // The latest turn before a step wins, and asking for the present way takes a waiting turn back.
  state.pending_direction = way
  return way !== state.direction
}

/** Before its first step the duck may also set out the other way: head and tail change places. */
export function faceAbout(state: GreedyState): void {
  state.snake = state.prev_snake = [...state.snake].reverse()
  state.direction = state.pending_direction = OPPOSITE_DIRECTION[state.direction]
}

/** Time passes: at most a quarter of a second at once. */
export function tickGreedyRound(state: GreedyState, seconds: number, random: Random): GreedyEvent[] {
  if (state.status !== 'playing') return []
  const passed = clampRange(finiteOr(seconds), 0, LONGEST_TICK)
  // The timers run before the pace is read, so an effect that ends in this tick no longer changes
  // the steps of the tick.
  const events = runTimers(state, passed * 1000, random)
  state.step_accumulator += greedyPace(state) * passed
  // One tick may hold several steps, as at 12.6 a second, where a quarter brings 3.15. The rest is
  // carried over to the next tick. After a crash, further steps return nothing.
  while (state.step_accumulator >= 1) {
    state.step_accumulator--
    events.push(...stepGreedyDuck(state, random))
  }
  // Judged after the steps, so that a crash in the same tick decides the round first.
  if (state.status === 'playing' && !state.time_left_ms) endGreedyRound(state, 'time_up', events)
  return events
}

/** Steps a second. */
export function greedyPace({ difficulty, effects }: GreedyState): number {
  // The scales of running effects multiply, and 0 ms means off: the fastest level with slow goes
  // at 8.4 × 0.62 = 5.208. The pace never falls below one step a second.
  const scale = GREEDY_POWER_UPS.reduce((all, { id, speed_scale }) => (effects[id] ? all * speed_scale : all), 1)
  return Math.max(1, rounded(difficulty.speed * rounded(scale)))
}

function runTimers(state: GreedyState, ms: number, random: Random): GreedyEvent[] {
  const events: GreedyEvent[] = []
  // Stops at exactly 0, which the checks below read as run out.
  const after = (msLeft: number) => Math.max(0, msLeft - ms)
  state.elapsed_ms += ms
  state.time_left_ms = after(state.time_left_ms)

  state.combo_timer_ms = after(state.combo_timer_ms)
  if (state.combo && !state.combo_timer_ms) {
    state.combo = 0
    events.push({ type: 'combo_reset' })
  }
  for (const effect of GREEDY_POWER_UP_IDS) {
    // Effects that are off are skipped, so each end is reported once.
    if (!state.effects[effect]) continue
    state.effects[effect] = after(state.effects[effect]!)
    if (!state.effects[effect]) events.push({ type: 'effect_end', effect })
  }
  // Either the power-up's stay or the wait for the next one runs, not both. The wait was refilled
  // at the last spawn, so it starts in full once the power-up is gone.
  if (state.power_up) {
    state.power_up_left_ms = after(state.power_up_left_ms)
    if (!state.power_up_left_ms) {
      state.power_up = undefined
      events.push({ type: 'power_up_expired' })
    }
  } else {
    state.power_up_spawn_ms = after(state.power_up_spawn_ms)
    if (!state.power_up_spawn_ms) spawnPowerUp(state, random, events)
  }
  return events
}

function spawnPowerUp(state: GreedyState, random: Random, events: GreedyEvent[]) {
  // Set before looking for a cell, so that a full board waits another 12 seconds and does not try
  // again at each tick.
  state.power_up_spawn_ms = GREEDY_POWER_UP_DELAY_MS
  const cell = randomFreeCell(state, random)
  if (!cell) return
  // The cap keeps the index below the length even for a random value of 1.
  const kind = GREEDY_POWER_UP_IDS[Math.floor(clampRange(random(), 0, 0.999999) * GREEDY_POWER_UP_IDS.length)]!
  state.power_up = { ...cell, kind }
  state.power_up_left_ms = GREEDY_POWER_UP_STAYS_MS
  events.push({ type: 'power_up_spawn', kind, ...cell })
}

/**
 * A missing cell equals none, so food and power-up need no check of their own.
 */
const isSame = (one: Cell, other?: Cell) => one.x === other?.x && one.y === other.y

/**
 * One step: turn, find the new head, test for a bite, move or grow, then pick up. The order
 * matters, since each part relies on what the one before has settled.
 */
export function stepGreedyDuck(state: GreedyState, random: Random): GreedyEvent[] {
  if (state.status !== 'playing') return []
  const events: GreedyEvent[] = []
  // Kept before anything changes, also when the step ends in a crash, so that the ducks then stay
  // where they stood.
  state.prev_snake = [...state.snake]
  state.direction = state.pending_direction
  const head = nextCell(state, events)
  if (!head) return events

  const eats = isSame(head, state.food)
  // The tail leaves its cell in this step unless the duck grows, so the head may enter it. A meal
  // counts as growing even when nothing is owed.
  const isTailMoving = !eats && !state.grow_pending
  if (state.snake.slice(0, isTailMoving ? -1 : undefined).some((cell) => isSame(head, cell))) return crash(state, 'self', head, events)

  // A new array, so the copy in `prev_snake` is untouched by the pop below. The head joins before
  // the meal, so the search for new food sees the longer snake.
  state.snake = [head, ...state.snake]
  if (eats) eat(state, random, events)
  else if (isTailMoving) state.snake.pop()
  else state.grow_pending--

  if (isSame(head, state.power_up)) {
    const { id: kind, duration_ms } = findPowerUp(state.power_up!.kind)
    // Set, not added: a second pick-up starts the full time again.
    state.effects[kind] = duration_ms
    state.power_up = undefined
    state.power_up_left_ms = 0
    events.push({ type: 'power_up', kind, duration_ms })
  }
  // Food is missing here only after a meal for which no free cell was left. The flag lets this be
  // told once.
  if (!state.food && !state.board_full) {
    state.board_full = true
    events.push({ type: 'board_full' })
  }
  return events
}

/** Where the head comes to lie, through walls, edges and portals; nothing when the duck crashes. */
function nextCell(state: GreedyState, events: GreedyEvent[]): Cell | undefined {
  const { x, y } = GREEDY_DIRECTIONS[state.direction]
  let head = { x: state.snake[0]!.x + x, y: state.snake[0]!.y + y }
  // The wall is tested first. With phase the same reason leads to an event instead of a crash.
  const reason = !isInsideBoard(state, head.x, head.y) ? 'wall' : isObstacle(state, head.x, head.y) ? 'obstacle' : undefined
  if (reason && !state.effects.phase) {
    crash(state, reason, head, events)
    return undefined
  }
  // Leaving a board of 15 columns at x 15 leads to x 0. An obstacle needs no such change: the head
  // goes into its cell.
  if (reason === 'wall') head = { x: wrapIndex(head.x, state.cols), y: wrapIndex(head.y, state.rows) }
  if (reason) events.push({ type: reason === 'wall' ? 'wrap' : 'phase_block', ...head })

  const portal = findPortalAt(state, head.x, head.y)
  if (!portal) return head
  // The end that was not entered. The exit is not looked up again, so one step goes through one
  // gate and does not bounce back.
  const to = isSame(head, portal.from) ? portal.to : portal.from
  events.push({ type: 'portal', from: head, to, pair: portal.id })
  // A copy, so that the snake does not hold a cell of the map itself.
  return { ...to }
}

/**
 * Tells where it happened before the round ends. The snake has not been changed yet, so the head
 * never lies in the wall.
 */
function crash(state: GreedyState, reason: EndReason, cell: Cell, events: GreedyEvent[]): GreedyEvent[] {
  events.push({ type: 'crash', reason, ...cell })
  return endGreedyRound(state, reason, events)
}

function eat(state: GreedyState, random: Random, events: GreedyEvent[]) {
  const food = findFood(state.food!.type)
  state.combo = Math.min(MOST_COMBO, state.combo + 1)
  state.max_combo = Math.max(state.max_combo, state.combo)
  state.combo_timer_ms = COMBO_MS
  // The first meal counts 1, the second 1.2, the sixth 2, and later ones no more.
  const multiplier = rounded(Math.min(2, 1 + 0.2 * (state.combo - 1)))
  const points = Math.round(food.score * multiplier)
  state.score += points
  state.eaten++
  state.food_eaten[food.id] = (state.food_eaten[food.id] ?? 0) + 1
  // One cell is gained at once, because the tail is not taken off in this step. A star with 2
  // leaves one more for a later step.
  state.grow_pending += food.grow - 1
  events.push({ type: 'eat', food: food.id, points, combo: state.combo, multiplier })
  spawnGreedyFood(state, random)
}
