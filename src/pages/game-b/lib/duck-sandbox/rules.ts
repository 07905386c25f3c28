/** A minute in the sandbox: what fingers paint and wipe away, and what happens in each step. */
import { clamp } from '@/utils/clamp'
import { drawRandom } from '@/game-kit/rules/random'
import { fallAll, reactAll, riseAll } from './grains'
import { EMPTY, findMaterial } from './materials'
import { addScore, countActiveCells, MAX_CELLS, put, SANDBOX_SECONDS, type SandboxState } from './state'

const NEW_MATERIAL_POINTS = 50

/** The cells of a diamond, row by row. */
function eachCell(
  { width, height }: SandboxState,
  cx: number,
  cy: number,
  radius: number,
  visit: (cell: number, x: number, y: number) => void,
) {
  for (let y = Math.max(0, cy - radius); y <= Math.min(height - 1, cy + radius); y++) {
    // A radius of 2 gives rows of 1, 3, 5, 3 and 1 cells. Rows and columns are cut at the edges,
    // so visit never gets a cell outside the grid.
    const reach = radius - Math.abs(y - cy)
    for (let x = Math.max(0, cx - reach); x <= Math.min(width - 1, cx + reach); x++) visit(y * width + x, x, y)
  }
}

/** Answers how many cells took it: nothing is painted over. */
export function paintMaterial(state: SandboxState, material: unknown, cx: number, cy: number, radius: number): number {
  const found = findMaterial(material)
  if (!found || state.status === 'over') return 0
  let placed = 0
  eachCell(state, cx, cy, radius, (cell, x, y) => {
    // The limit is checked for each cell, so a stroke may be placed in part.
    if (state.grid[cell] || state.active_cells >= MAX_CELLS) return
    // Some gaps keep the edge of a stroke grainy.
    if (radius > 0 && (17 * x + 31 * y + 7 * state.frame) % 11 === 0 && drawRandom(state.chance) < 0.38) return
    put(state, cell, found.id)
    state.active_cells++
    placed++
    // Sand, number 1, has bit 1, and metal, number 12, has bit 2048. Wiping does not clear the
    // bit, so a material put in again pays nothing.
    const bit = 1 << (found.id - 1)
    if (state.material_mask & bit) return
    state.material_mask |= bit
    state.material_kinds++
    addScore(state, NEW_MATERIAL_POINTS)
  })
  return placed
}

export function eraseCells(state: SandboxState, cx: number, cy: number, radius: number): number {
  if (state.status === 'over') return 0
  let cleared = 0
  eachCell(state, cx, cy, radius, (cell) => {
    // Counted before put() empties the cell; afterwards nothing would tell what lay there.
    if (state.grid[cell]) cleared++
    put(state, cell, EMPTY)
  })
  state.active_cells -= cleared
  return cleared
}

/**
 * From the upper left corner, width plus height reaches beyond the farthest cell, so the diamond
 * covers the whole grid.
 */
export const clearSandbox = (state: SandboxState): number => eraseCells(state, 0, 0, state.width + state.height)

export function stepSandbox(state: SandboxState, seconds: number): void {
  if (state.status === 'over') return
  // A long gap, say 2 seconds, counts as 0.1. Grains move once per call, however much time has
  // passed.
  const passed = clamp(seconds, 0.001, 0.1)
  state.frame++
  state.elapsed += passed
  state.time_left = Math.max(0, state.time_left - passed)
  // Reactions come first, so flames and seeds judge the places where the last step, or a finger,
  // left things. Falling and rising then work on the rebuilt grid.
  reactAll(state)
  fallAll(state)
  riseAll(state)
  // Reactions and vanishing steam change the number of filled cells without keeping count, so it
  // is taken anew.
  state.active_cells = countActiveCells(state)
  // Sums of steps miss their mark by a hair.
  if (state.time_left < 1e-6) endSandboxRound(state, 'timeout')
}

export function endSandboxRound(state: SandboxState, reason: 'timeout' | 'manual'): void {
  // The first end holds: a later call cannot change its reason.
  if (state.status === 'over') return
  state.status = 'over'
  state.end_reason = reason
}

export const summarizeSandbox = (state: SandboxState) => ({
  score: state.score,
  duration_seconds: clamp(Math.ceil(state.elapsed - 1e-6), 1, SANDBOX_SECONDS),
  event_count: state.event_count,
  result: 'draw',
  material_kinds: state.material_kinds,
  reaction_total: state.reaction_total,
  reaction_fire_fuel: state.reaction_counts.fire_fuel,
  reaction_water_fire: state.reaction_counts.water_fire,
  reaction_seed_growth: state.reaction_counts.seed_growth,
  active_cells: state.active_cells,
})
