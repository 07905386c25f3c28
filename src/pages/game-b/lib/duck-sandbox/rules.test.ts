/*
 * Checks the sandbox without a canvas, through the same functions that paint and step it. Small
 * boxes are laid out from text, run for a number of steps, and then judged by what lies in the
 * grid and by the counters. Chance comes from the seed in the state, so a result can be repeated.
 * Where an outcome depends on chance, the tests ask for a bound that holds anyway, not for an
 * exact count.
 */
import { expect, it } from 'vitest'
import { FIRE, OIL, PLANT, SAND, SANDBOX_MATERIALS, SEED, STEAM, WATER, WOOD } from './materials'
import { clearSandbox, endSandboxRound, eraseCells, paintMaterial, stepSandbox, summarizeSandbox } from './rules'
import { countActiveCells, createSandbox, type SandboxState } from './state'

const STEP = 1 / 30
/**
 * Metal serves as walls and floor, since it neither moves nor reacts.
 */
const METAL = 12
/**
 * The smallest size that createSandbox allows.
 */
const box = (seed = 1) => createSandbox({ seed, width: 24, height: 32 })
const at = ({ grid, width }: SandboxState, x: number, y: number) => grid[y * width + x]
/** Puts rows of text into the lower left corner: a character for each cell. */
function laid(rows: string, seed = 1): SandboxState {
  const state = box(seed)
  const kinds: Record<string, number> = { s: SAND, w: WATER, o: OIL, f: FIRE, t: WOOD, e: SEED, p: PLANT, m: METAL }
  const lines = rows.split('/')
  // The last line lands on the floor: three lines in a box of 32 rows fill rows 29 to 31. Radius 0
  // leaves no grainy gaps. Each new kind scores as it would from a finger, so a laid box does not
  // start at zero points.
  lines.forEach((line, row) => [...line].forEach((kind, x) => paintMaterial(state, kinds[kind], x, state.height - lines.length + row, 0)))
  return state
}
const run = (state: SandboxState, steps: number) => {
  for (let step = 0; step < steps; step++) stepSandbox(state, STEP)
  return state
}
const count = ({ grid }: SandboxState, material: number) => grid.filter((cell) => cell === material).length

it('has a size that a phone can move', () => {
  // A seed of 0 becomes 1.
  expect(createSandbox({ seed: 0 })).toMatchObject({ width: 64, height: 72, chance: { state: 1 } })
  expect(createSandbox({ seed: 1, width: 3, height: 500 })).toMatchObject({ width: 24, height: 120 })
  // Each side is allowed by itself, but 96 times 120 makes 11,520 cells, above the limit of 9,000.
  expect(() => createSandbox({ seed: 1, width: 96, height: 120 })).toThrow('网格超过粒子上限')
})

it('pays for each new material once, and paints nothing over', () => {
  const state = box()
  SANDBOX_MATERIALS.forEach(({ code }, i) => paintMaterial(state, code, i, 5, 0))
  // Twelve materials at 50 points each.
  expect(state).toMatchObject({ score: 600, material_kinds: 12, event_count: 12, active_cells: 12 })
  // The first cell is already taken and 'gold' is no material: neither places anything or pays.
  expect([paintMaterial(state, 'sand', 3, 5, 0), paintMaterial(state, 'gold', 3, 9, 2), state.score]).toEqual([0, 0, 600])
  const placed = paintMaterial(state, 'metal', 12, 20, 2)
  // A diamond of radius 2 has 13 cells, of which chance may leave some out. Wiping with radius 3
  // must then find exactly as many as were placed.
  expect(placed).toBeGreaterThan(8)
  expect([eraseCells(state, 12, 20, 3), clearSandbox(state), countActiveCells(state)]).toEqual([placed, 12, 0])
})

it('lets heavy things sink and light ones float', () => {
  const sorted = (rows: string) => {
    // The metal leaves a shaft one cell wide, so things can pass each other only by changing
    // places. Both orders must end alike, read from the floor up.
    const state = run(laid(rows), 40)
    return [31, 30, 29].map((y) => at(state, 1, y))
  }
  expect(sorted('msm/mwm/mom')).toEqual([SAND, WATER, OIL])
  expect(sorted('mom/mwm/msm')).toEqual([SAND, WATER, OIL])
})

it('lets water put out a fire before it catches on', () => {
  // One step is enough: the flame has water on one side and wood on the other, and the water wins.
  const state = run(laid('wft/mmm'), 1)
  expect(state.reaction_counts).toEqual({ water_fire: 1, fire_fuel: 0, seed_growth: 0 })
  expect([count(state, FIRE), count(state, WOOD), count(state, WATER), count(state, STEAM)]).toEqual([0, 1, 0, 1])
})

it('burns for 34 steps, and lights one neighbour at a time', () => {
  const alone = run(laid('f'), 33)
  expect([count(alone, FIRE), count(run(alone, 1), FIRE)]).toEqual([1, 0])
  for (let seed = 1; seed < 60; seed++) {
    // The flame has fuel on all four sides, yet after one step there may be just itself and one
    // more.
    const state = run(laid('mtm/ofo/mtm', seed), 1)
    expect(count(state, FIRE)).toBeLessThanOrEqual(2)
  }
  // One flame and eleven pieces of wood: fewer than eleven left means that at least one caught.
  expect(count(run(laid('f'.padEnd(12, 't'), 5), 600), WOOD)).toBeLessThan(11)
})

// The first two rows mirror each other, so growth must not hang on which neighbour is visited
// first. The others lack sand or water.
it.each([
  ['wes/mmm', true],
  ['sew/mmm', true],
  ['we/mm', false],
  ['se/mm', false],
])('seeds in "%s" grow: %s', (rows, grows) => {
  const state = run(laid(rows), 1)
  expect([count(state, PLANT), state.reaction_counts.seed_growth]).toEqual(grows ? [1, 1] : [0, 0])
  if (grows) expect(count(state, WATER)).toBe(0)
})

it('stops at 2,000 points, and goes on counting what happens', () => {
  // Growth pays 90, but just 10 fit below the limit. The event still counts, as the score was not
  // yet full.
  const state = Object.assign(laid('wes/mmm'), { score: 1990, event_count: 30 })
  run(state, 1)
  expect(state).toMatchObject({ score: 2000, event_count: 31, reaction_total: 1 })
  paintMaterial(state, 'fire', 9, 9, 0)
  paintMaterial(state, 'water', 10, 9, 0)
  run(state, 1)
  // With the score full, neither the new material fire nor the steam adds an event; the reaction
  // total goes on.
  expect(state).toMatchObject({ score: 2000, event_count: 31, reaction_total: 2 })
})

it('is over after a minute, and stays so', () => {
  // One step short of the 1,800 that make a minute. The later manual end must not replace the
  // reason already set.
  const state = run(box(), 60 * 30 - 1)
  expect(state.status).toBe('running')
  run(state, 5)
  endSandboxRound(state, 'manual')
  expect(state).toMatchObject({ status: 'over', end_reason: 'timeout' })
  expect([paintMaterial(state, 'sand', 3, 3, 1), summarizeSandbox(state).duration_seconds]).toEqual([0, 60])
})
