/** The board of the greedy duck: what lies where, which cells are free, and how a round ends. */
import { clamp as clampRange } from '@/utils/clamp'
import type { Random } from '@/game-kit/rules/random'
import type { Cell, GREEDY_DIFFICULTIES, GreedyDirection, GreedyMap } from './tables'

export type EndReason = 'wall' | 'obstacle' | 'self' | 'time_up'

export interface GreedyState {
  cols: number
  rows: number
  map: GreedyMap
  difficulty: (typeof GREEDY_DIFFICULTIES)[number]
  /** Head first. */
  snake: Cell[]
  /** Before the last step, so that the duck can be drawn on its way. */
  prev_snake: Cell[]
  direction: GreedyDirection
  /** The way of the next step. */
  pending_direction: GreedyDirection
  /** The part of a step that is still to be made. */
  step_accumulator: number
  /** So many steps the tail stays where it is. */
  grow_pending: number
  food?: Cell & { type: string }
  power_up?: Cell & { kind: string }
  /** Until it leaves the board, and until the next one comes. */
  power_up_left_ms: number
  power_up_spawn_ms: number
  /** What is left of each. */
  effects: Record<string, number>
  combo: number
  combo_timer_ms: number
  max_combo: number
  elapsed_ms: number
  time_left_ms: number
  score: number
  eaten: number
  food_eaten: Record<string, number>
  /** No cell was left for food. */
  board_full: boolean
  status: 'playing' | 'over'
  end_reason: EndReason | ''
  result: 'win' | 'lose' | ''
}

/** What happened, in the order in which it did. */
export type GreedyEvent =
  | { type: 'crash'; reason: EndReason; x: number; y: number }
  | { type: 'end'; reason: EndReason; result: 'win' | 'lose' }
  | { type: 'phase_block' | 'wrap'; x: number; y: number }
  | { type: 'portal'; from: Cell; to: Cell; pair: string }
  | { type: 'eat'; food: string; points: number; combo: number; multiplier: number }
  | { type: 'power_up'; kind: string; duration_ms: number }
  | { type: 'power_up_spawn'; kind: string; x: number; y: number }
  | { type: 'effect_end'; effect: string }
  | { type: 'combo_reset' | 'power_up_expired' | 'board_full' }

export { clampRange }

export function finiteOr(value: unknown, fallback = 0): number {
  const number = Number(value)
  return Number.isFinite(number) ? number : fallback
}

/** Beyond one edge it goes on at the other. */
export function wrapIndex(value: number, size: number): number {
  const length = Math.max(1, Math.floor(finiteOr(size, 1)))
  return ((Math.floor(finiteOr(value)) % length) + length) % length
}

const at = (x: number, y: number) => (cell?: Cell) => cell?.x === x && cell.y === y

export const isInsideBoard = ({ cols, rows }: GreedyState, x: number, y: number): boolean => x >= 0 && x < cols && y >= 0 && y < rows
export const isObstacle = ({ map }: GreedyState, x: number, y: number): boolean => map.obstacles.some(at(x, y))
export const findPortalAt = ({ map }: GreedyState, x: number, y: number) => map.portals.find(({ from, to }) => [from, to].some(at(x, y)))

/** `ignoreTail` leaves out the last cell of the duck, which moves on; `allowFood` takes the food for free. */
export function isCellFree(state: GreedyState, x: number, y: number, { ignoreTail = false, allowFood = false } = {}): boolean {
  const isHere = at(x, y)
  const duck = ignoreTail ? state.snake.slice(0, -1) : state.snake
  return (
    isInsideBoard(state, x, y) &&
    !isObstacle(state, x, y) &&
    !findPortalAt(state, x, y) &&
    !duck.some(isHere) &&
    (allowFood || !isHere(state.food)) &&
    !isHere(state.power_up)
  )
}

export function randomFreeCell(state: GreedyState, random: Random): Cell | undefined {
  const cells = Array.from({ length: state.cols * state.rows }, (_, i) => ({ x: i % state.cols, y: Math.floor(i / state.cols) }))
  const free = cells.filter(({ x, y }) => isCellFree(state, x, y))
  return free[Math.floor(clampRange(random(), 0, 0.999999) * free.length)]
}

export function endGreedyRound(state: GreedyState, reason: EndReason, events: GreedyEvent[] = []): GreedyEvent[] {
  const result = reason === 'time_up' ? 'win' : 'lose'
  Object.assign(state, { status: 'over', end_reason: reason, result, step_accumulator: 0 })
  events.push({ type: 'end', reason, result })
  return events
}

/** What is sent when the round is settled. */
export const summarizeGreedyRound = ({ score, snake, eaten, max_combo, food_eaten, elapsed_ms, ...state }: GreedyState) => ({
  score: Math.max(0, Math.round(score)),
  length: snake.length,
  eaten,
  max_combo,
  food_eaten: { ...food_eaten },
  duration_seconds: Math.max(1, Math.round(elapsed_ms / 1000)),
  result: state.result === 'win' ? 'win' : 'lose',
  end_reason: state.end_reason,
  difficulty: state.difficulty.id,
  map: state.map.id,
})
