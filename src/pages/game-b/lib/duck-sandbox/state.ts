/** What lies in the sandbox, and what it has brought so far. */
import { clamp } from '@/utils/clamp'
import type { RandomState } from '@/game-kit/rules/random'
import { FIRE, SANDBOX_REACTIONS, STEAM, type Reaction } from './materials'

export const SANDBOX_SECONDS = 60
export const MAX_SCORE = 2000
export const MAX_CELLS = 9000
/** Steps that a flame and a cloud last. */
const [FIRE_LIFE, STEAM_LIFE] = [34, 52]

export interface SandboxState {
  width: number
  height: number
  status: 'running' | 'over'
  end_reason: '' | 'timeout' | 'manual'
  chance: RandomState
  elapsed: number
  time_left: number
  frame: number
  /** The material of each cell, row by row; before this step; and for how many more steps flames and clouds last. */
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

export function addScore(state: SandboxState, points: number) {
  if (state.score >= MAX_SCORE) return
  state.score = Math.min(MAX_SCORE, state.score + points)
  state.event_count++
}

export function react(state: SandboxState, reaction: Reaction) {
  state.reaction_counts[reaction]++
  state.reaction_total++
  addScore(state, SANDBOX_REACTIONS[reaction])
}

const lifeOf = (material: number) => ({ [FIRE]: FIRE_LIFE, [STEAM]: STEAM_LIFE })[material] ?? 0

export function put({ grid, life }: SandboxState, cell: number, material: number) {
  grid[cell] = material
  life[cell] = lifeOf(material)
}
