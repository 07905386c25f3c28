/** Grains on a grid: sand falls, water flows, fire spreads, and seeds grow where they have sand and water. */
import { clamp } from '@/composables/useGameSafeArea'
import { drawRandom, type RandomState } from '@/utils/game-rules/random'
import {
  ACID,
  EMPTY,
  findMaterial,
  FIRE,
  OIL,
  PLANT,
  SAND,
  SANDBOX_MATERIALS,
  SANDBOX_REACTIONS,
  SEED,
  STEAM,
  WATER,
  WOOD,
  type Reaction,
} from './materials'

export const SANDBOX_SECONDS = 60
export const MAX_SCORE = 2000
const MAX_CELLS = 9000
const NEW_MATERIAL_POINTS = 50
/** Steps that a flame and a cloud last. */
const [FIRE_LIFE, STEAM_LIFE] = [34, 52]
/** How likely a flame catches on in a step. */
const CATCHES: Record<number, number> = { [OIL]: 0.34, [WOOD]: 0.2 }
const FLOW = 3

export interface SandboxState {
  width: number
  height: number
  status: 'running' | 'over'
  end_reason: '' | 'timeout' | 'manual'
  chance: RandomState
  elapsed: number
  time_left: number
  frame: number
  /** The material of each cell, row by row, as it was before this step, and how many steps flames and clouds still last. */
  grid: Uint8Array
  buffer: Uint8Array
  life: Uint8Array
  score: number
  event_count: number
  /** A bit for each material that was put in. */
  material_mask: number
  material_kinds: number
  reaction_counts: Record<Reaction, number>
  reaction_total: number
  active_cells: number
}

interface Options {
  seed: number
  width?: number
  height?: number
  timeLimit?: number
}

export function createSandbox({ seed, width = 64, height = 72, timeLimit = SANDBOX_SECONDS }: Options): SandboxState {
  const [columns, rows] = [clamp(Math.floor(width), 24, 96), clamp(Math.floor(height), 32, 120)]
  const cells = columns * rows
  if (cells > MAX_CELLS) throw new Error('网格超过粒子上限')
  return {
    width: columns,
    height: rows,
    status: 'running',
    end_reason: '',
    chance: { state: seed >>> 0 || 1 },
    elapsed: 0,
    time_left: Math.max(0.05, timeLimit),
    frame: 0,
    grid: new Uint8Array(cells),
    buffer: new Uint8Array(cells),
    life: new Uint8Array(cells),
    score: 0,
    event_count: 0,
    material_mask: 0,
    material_kinds: 0,
    reaction_counts: { fire_fuel: 0, water_fire: 0, seed_growth: 0 },
    reaction_total: 0,
    active_cells: 0,
  }
}

export const countActiveCells = ({ grid }: SandboxState): number => grid.reduce((count, cell) => count + (cell ? 1 : 0), 0)

function addScore(state: SandboxState, points: number) {
  if (state.score >= MAX_SCORE) return
  state.score = Math.min(MAX_SCORE, state.score + points)
  state.event_count++
}

function react(state: SandboxState, reaction: Reaction) {
  state.reaction_counts[reaction]++
  state.reaction_total++
  addScore(state, SANDBOX_REACTIONS[reaction])
}

const lifeOf = (material: number) => ({ [FIRE]: FIRE_LIFE, [STEAM]: STEAM_LIFE })[material] ?? 0

function put({ grid, life }: SandboxState, cell: number, material: number) {
  grid[cell] = material
  life[cell] = lifeOf(material)
}

// ── what fingers do ──

/** The cells of a diamond, row by row. */
function eachCell(
  { width, height }: SandboxState,
  cx: number,
  cy: number,
  radius: number,
  visit: (cell: number, x: number, y: number) => void,
) {
  for (let y = Math.max(0, cy - radius); y <= Math.min(height - 1, cy + radius); y++) {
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
    if (state.grid[cell] || state.active_cells >= MAX_CELLS) return
    // Some gaps keep the edge of a stroke grainy.
    if (radius > 0 && (17 * x + 31 * y + 7 * state.frame) % 11 === 0 && drawRandom(state.chance) < 0.38) return
    put(state, cell, found.id)
    state.active_cells++
    placed++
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
    if (state.grid[cell]) cleared++
    put(state, cell, EMPTY)
  })
  state.active_cells -= cleared
  return cleared
}

export const clearSandbox = (state: SandboxState): number => eraseCells(state, 0, 0, state.width + state.height)

// ── what the grains do ──

/** Marks a cell as emptied, until all others have had their turn. */
const GONE = 255
const neighbours = new Int16Array(4)

/** Up, right, down, left; -1 beyond the edge. */
function lookAround({ width, height }: SandboxState, x: number, y: number) {
  const cell = y * width + x
  neighbours[0] = y > 0 ? cell - width : -1
  neighbours[1] = x < width - 1 ? cell + 1 : -1
  neighbours[2] = y < height - 1 ? cell + width : -1
  neighbours[3] = x > 0 ? cell - 1 : -1
}

/** Flames and seeds see everything as it was before this step, whoever came first. */
function burn(state: SandboxState, cell: number, first: number) {
  const { buffer, grid, life } = state
  const left = life[cell]! - 1
  life[cell] = 0
  if (left <= 0) return
  for (let i = 0; i < 4; i++) {
    const at = neighbours[(first + i) % 4]!
    if (at < 0 || buffer[at] !== WATER) continue
    put(state, at, STEAM)
    return react(state, 'water_fire')
  }
  grid[cell] = FIRE
  life[cell] = left
  for (let i = 0; i < 4; i++) {
    const at = neighbours[(first + i) % 4]!
    const chance = at < 0 ? 0 : CATCHES[buffer[at]!]
    if (!chance || drawRandom(state.chance) > chance) continue
    put(state, at, FIRE)
    return react(state, 'fire_fuel')
  }
}

function grow(state: SandboxState, cell: number) {
  const { buffer } = state
  const water = neighbours.find((at) => at >= 0 && buffer[at] === WATER)
  if (water === undefined || !neighbours.some((at) => at >= 0 && buffer[at] === SAND)) return put(state, cell, SEED)
  put(state, cell, PLANT)
  put(state, water, GONE)
  react(state, 'seed_growth')
}

function reactAll(state: SandboxState) {
  const { width, height, grid, buffer, frame } = state
  buffer.set(grid)
  grid.fill(EMPTY)
  const isForth = frame % 2 === 0
  for (let y = 0; y < height; y++)
    for (let i = 0; i < width; i++) {
      const x = isForth ? i : width - 1 - i
      const cell = y * width + x
      const material = buffer[cell]!
      if (!material || grid[cell]) continue
      if (material !== FIRE && material !== SEED) {
        grid[cell] = material
        continue
      }
      lookAround(state, x, y)
      if (material === FIRE) burn(state, cell, (x + y + frame) % 4)
      else grow(state, cell)
    }
  for (let cell = 0; cell < grid.length; cell++) if (grid[cell] === GONE) grid[cell] = EMPTY
}

const density = new Float32Array(SANDBOX_MATERIALS.length + 1)
for (const material of SANDBOX_MATERIALS) density[material.id] = material.density
const isLiquid = (material: number) => material === WATER || material === OIL || material === ACID
const isPowder = (material: number) => material === SAND || material === SEED

function swap({ grid, life }: SandboxState, one: number, other: number) {
  ;[grid[one], grid[other]] = [grid[other]!, grid[one]!]
  ;[life[one], life[other]] = [life[other]!, life[one]!]
}

/** Into what is empty, steam, or a lighter liquid. */
function sink(state: SandboxState, x: number, y: number, way: number): boolean {
  const { width, grid } = state
  const cell = y * width + x
  const material = grid[cell]!
  const first = material === OIL ? -way : way
  for (const dx of [0, first, -first]) {
    if (x + dx < 0 || x + dx >= width) continue
    const below = cell + width + dx
    const there = grid[below]!
    if (there && there !== STEAM && !(isLiquid(there) && density[there]! < density[material]!)) continue
    swap(state, cell, below)
    return true
  }
  return false
}

function flowSideways(state: SandboxState, x: number, y: number, way: number) {
  const { width, grid } = state
  for (const dx of [way, -way]) {
    let steps = 0
    while (steps < FLOW && x + dx * (steps + 1) >= 0 && x + dx * (steps + 1) < width && !grid[y * width + x + dx * (steps + 1)]) steps++
    if (steps) return swap(state, y * width + x, y * width + x + dx * steps)
  }
}

/** Each row is walked to one side and the next time to the other, so that nothing drifts. */
const wayOf = (frame: number, y: number) => ((frame + y) % 2 ? 1 : -1)

function fallAll(state: SandboxState) {
  const { width, height, grid, frame } = state
  for (let y = height - 2; y >= 0; y--) {
    const way = wayOf(frame, y)
    for (let i = 0; i < width; i++) {
      const x = way > 0 ? i : width - 1 - i
      const material = grid[y * width + x]!
      const flows = isLiquid(material)
      if ((flows || isPowder(material)) && !sink(state, x, y, way) && flows) flowSideways(state, x, y, way)
    }
  }
}

function riseAll(state: SandboxState) {
  const { width, height, grid, life, frame } = state
  for (let y = 0; y < height; y++) {
    const way = wayOf(frame, y)
    for (let i = 0; i < width; i++) {
      const x = way > 0 ? i : width - 1 - i
      const cell = y * width + x
      if (grid[cell] !== STEAM) continue
      life[cell]!--
      if (!life[cell] || !y) {
        put(state, cell, EMPTY)
        continue
      }
      const free = [0, way, -way].find((dx) => x + dx >= 0 && x + dx < width && !grid[cell - width + dx])
      if (free !== undefined) swap(state, cell, cell - width + free)
    }
  }
}

export function stepSandbox(state: SandboxState, seconds: number): void {
  if (state.status === 'over') return
  const passed = clamp(seconds, 0.001, 0.1)
  state.frame++
  state.elapsed += passed
  state.time_left = Math.max(0, state.time_left - passed)
  reactAll(state)
  fallAll(state)
  riseAll(state)
  state.active_cells = countActiveCells(state)
  // Sums of steps miss their mark by a hair.
  if (state.time_left < 1e-6) endSandboxRound(state, 'timeout')
}

export function endSandboxRound(state: SandboxState, reason: 'timeout' | 'manual'): void {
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
