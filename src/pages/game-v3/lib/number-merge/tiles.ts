/** The tiles as they are seen: each keeps its identity while it slides, so that the eye can follow it. */
import type { MergeBoard, MergeOutcome } from './rules'

export interface MergeTile {
  id: number
  value: number
  cell: number
  /** How it came: with the board, as a new tile, or out of two. */
  came: '' | 'new' | 'merged'
  /** It went into another; the next move takes it away. */
  gone?: boolean
}

let lastId = 0
const tile = (value: number, cell: number, came: MergeTile['came'] = ''): MergeTile => ({ id: ++lastId, value, cell, came })

export const layTiles = (board: MergeBoard): MergeTile[] => board.flat().flatMap((value, cell) => (value ? [tile(value, cell, 'new')] : []))

export function slideTiles(tiles: readonly MergeTile[], { went, spawnedTile, state }: MergeOutcome): MergeTile[] {
  const moved = tiles.filter(({ gone }) => !gone).map((one) => ({ ...one, cell: went.get(one.cell) ?? one.cell, came: '' as const }))
  const met = (cell: number) => moved.filter((one) => one.cell === cell).length > 1
  const merged = [...new Set(moved.map(({ cell }) => cell))].filter(met).map((cell) => tile(state.board.flat()[cell]!, cell, 'merged'))
  return [
    ...moved.map((one) => (met(one.cell) ? { ...one, gone: true } : one)),
    ...merged,
    ...(spawnedTile ? [tile(spawnedTile.value, spawnedTile.row * state.size + spawnedTile.column, 'new')] : []),
  ]
}
