/** A warehouse as it stands: its cells, what was done in it, and how it can be taken back. */
import type { TextKey } from '@/utils/i18n'
import { numberIn, numberOf, presentIn, recordOf, textIn } from '@/utils/fields'
import { sokobanDifficultyOf } from './levels'

export interface Cell {
  row: number
  col: number
}
/** Who steps on one end stands on the other. */
export type Portal = [Cell, Cell]

/** In the order of a clock: the opposite one stands two places further on. */
export const SOKOBAN_DIRECTIONS = [
  { id: 'up', dx: 0, dy: -1, label: 'sokobanPage.up' },
  { id: 'right', dx: 1, dy: 0, label: 'sokobanPage.right' },
  { id: 'down', dx: 0, dy: 1, label: 'sokobanPage.down' },
  { id: 'left', dx: -1, dy: 0, label: 'sokobanPage.left' },
] as const
export type SokobanDirection = (typeof SOKOBAN_DIRECTIONS)[number]
export type DirectionId = SokobanDirection['id']
export const directionOf = (id: unknown) => SOKOBAN_DIRECTIONS.find((direction) => direction.id === id)

export interface Snapshot {
  player: Cell
  boxes: Cell[]
  moves: number
  pushes: number
  portalsUsed: number
}

/** What one step would do. */
export interface StepResult {
  type: 'move' | 'push' | 'portal' | 'blocked'
  directionId: DirectionId
  /** Why it is blocked. */
  reason?: 'wall' | 'portal' | 'box' | 'portal_exit'
  player: Cell
  boxes: Cell[]
  /** Where the box stands now. */
  pushedBox?: Cell
  portalEntry?: Cell
  portalExit?: Cell
}

export interface SokobanEvent extends Partial<Omit<StepResult, 'type' | 'reason'>> {
  type: StepResult['type'] | 'ignored' | 'undo'
  ended: boolean
  /** Why the round has ended, or why nothing happened. */
  reason: string
  moves?: number
  pushes?: number
  boxesOnTargets?: number
}

export interface SokobanLevel extends Snapshot {
  id: string
  name: TextKey
  difficultyId: string
  seed: string
  levelIndex: number
  levelKind: 'fixed' | 'generated'
  rows: number
  cols: number
  walls: Cell[]
  targets: Cell[]
  portals: Portal[]
  totalBoxes: number
  /** A known way to the end. */
  referenceMoves: number
  referencePushes: number
  referenceSequence: DirectionId[]
  phase: 'playing' | 'won' | 'failed'
  maxMoves: number
  maxPushes: number
  /** What stood before each step. */
  history: Snapshot[]
  lastEvent?: SokobanEvent
}

export const isSameCell = (one: Cell, other: Cell): boolean => one.row === other.row && one.col === other.col
export const isIn = (cells: readonly Cell[], cell: Cell): boolean => cells.some((one) => isSameCell(one, cell))
export const cellKey = ({ row, col }: Cell): string => `${row}:${col}`
export const beside = ({ row, col }: Cell, { dx, dy }: SokobanDirection): Cell => ({ row: row + dy, col: col + dx })

export const countDelivered = ({ boxes, targets }: Pick<SokobanLevel, 'boxes' | 'targets'>): number =>
  boxes.filter((box) => isIn(targets, box)).length
export const isDelivered = (level: Pick<SokobanLevel, 'boxes' | 'targets'>): boolean => countDelivered(level) === level.boxes.length

/** Cells are written as { row, col } or as [row, column]. */
export function cellFrom(value: unknown): Cell {
  const [row, col] = Array.isArray(value) ? (value as unknown[]) : [recordOf(value).row, recordOf(value).col]
  return { row: numberOf(row), col: numberOf(col) }
}
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const cellsFrom = (value: unknown) => listOf(value).map(cellFrom)

/** A copy of its own, with each field as the rules need it. */
export function normalizeSokobanState(state: unknown): SokobanLevel {
  const from = recordOf(state)
  const whole = (name: string, least = 0) => Math.max(least, Math.floor(numberIn(from, name)))
  const snapshotOf = (value: unknown): Snapshot => {
    const record = recordOf(value)
    const count = (name: string) => Math.max(0, Math.floor(numberIn(record, name)))
    return {
      player: cellFrom(record.player),
      boxes: cellsFrom(record.boxes),
      moves: count('moves'),
      pushes: count('pushes'),
      portalsUsed: count('portalsUsed'),
    }
  }
  return {
    ...snapshotOf(from),
    id: textIn(from, 'id'),
    name: textIn(from, 'name') as TextKey,
    seed: textIn(from, 'seed'),
    difficultyId: sokobanDifficultyOf(from.difficultyId).id,
    levelIndex: whole('levelIndex'),
    levelKind: from.levelKind === 'generated' ? 'generated' : 'fixed',
    rows: whole('rows', 1),
    cols: whole('cols', 1),
    walls: cellsFrom(from.walls),
    targets: cellsFrom(from.targets),
    portals: listOf(from.portals)
      .map(cellsFrom)
      .filter((pair): pair is Portal => pair.length === 2),
    totalBoxes: whole('totalBoxes'),
    referenceMoves: whole('referenceMoves'),
    referencePushes: whole('referencePushes'),
    referenceSequence: listOf(from.referenceSequence).filter((id): id is DirectionId => !!directionOf(id)),
    phase: from.phase === 'won' || from.phase === 'failed' ? from.phase : 'playing',
    maxMoves: whole('maxMoves', 1),
    maxPushes: whole('maxPushes', 1),
    history: listOf(from.history).map(snapshotOf),
    lastEvent: presentIn(from, 'lastEvent') ? { ...(from.lastEvent as SokobanEvent) } : undefined,
  }
}
