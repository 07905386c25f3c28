/** The grid of a level: its walls, its bands, and whether a thing fits at a place. */
import type { TextKeys } from '@/utils/i18n'
import type { Cells } from './scenes'

export const tidyCellKey = (row: number, col: number): string => `${row}:${col}`

export interface TidyItem {
  id: string
  shapeId: string
  cells: Cells
  category: string
  nameKey: TextKeys['tidyMasterPage']
  icon: string
}
/** A band of rows for things of one category. */
export interface TidyZone {
  id: string
  index: number
  /** Its first and its last row. */
  top: number
  bottom: number
  categories: string[]
  color: string
  nameKey: TextKeys['tidyMasterPage']
}
export interface TidyBoard {
  cols: number
  rows: number
  wallSet: ReadonlySet<string>
  zones: TidyZone[]
}
/** By cell, the id of the thing that lies there. */
export type Occupancy = ReadonlyMap<string, string>

/** The texts that explain why a thing does not fit. */
export const TIDY_REASON_KEYS = {
  out_of_bounds: 'reasonOutOfBounds',
  wall: 'reasonWall',
  occupied: 'reasonOccupied',
  zone_missing: 'reasonZoneMissing',
  zone_span: 'reasonZoneSpan',
  zone_mismatch: 'reasonZoneMismatch',
} as const
export type TidyReason = keyof typeof TIDY_REASON_KEYS

export const tidyShapeSize = ({ cells }: { cells: Cells }): number => cells.length

export function tidyShapeBounds({ cells }: { cells: Cells }) {
  if (!cells.length) return { height: 0, width: 0, minR: 0, minC: 0 }
  const [rows, cols] = [cells.map(([row]) => row), cells.map(([, col]) => col)]
  const [minR, minC] = [Math.min(...rows), Math.min(...cols)]
  return { height: Math.max(...rows) - minR + 1, width: Math.max(...cols) - minC + 1, minR, minC }
}

export const findTidyZone = (zones: TidyZone[], row: number): TidyZone | undefined =>
  zones.find(({ top, bottom }) => top <= row && row <= bottom)

export interface TidyCheck {
  ok: boolean
  reason: 'ok' | TidyReason
  /** The cells that were tested, up to the one that is in the way. */
  cells: string[]
}

export function checkTidyPlacement(
  board: TidyBoard,
  occupancy: Occupancy,
  item: { cells: Cells; category: string },
  r: number,
  c: number,
): TidyCheck {
  const cells: string[] = []
  const refuse = (reason: TidyReason): TidyCheck => ({ ok: false, reason, cells })
  if (!item.cells.length) return refuse('occupied')
  const zones = new Set<TidyZone>()
  for (const [down, right] of item.cells) {
    const [row, col] = [r + down, c + right]
    if (row < 0 || row >= board.rows || col < 0 || col >= board.cols) return refuse('out_of_bounds')
    const key = tidyCellKey(row, col)
    cells.push(key)
    if (board.wallSet.has(key)) return refuse('wall')
    if (occupancy.has(key)) return refuse('occupied')
    if (!board.zones.length) continue
    const zone = findTidyZone(board.zones, row)
    if (!zone) return refuse('zone_missing')
    zones.add(zone)
  }
  if (zones.size > 1) return refuse('zone_span')
  for (const { categories } of zones) if (!categories.includes(item.category)) return refuse('zone_mismatch')
  return { ok: true, reason: 'ok', cells }
}
