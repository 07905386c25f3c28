/** Where tiles lie that have left the board. Those that clear vanish where they met. */
import type { SlotMatchState } from './rules'

export interface Place {
  row: 'slot' | 'parked'
  index: number
  isGone?: boolean
}
export type Places = Record<string, Place>

/** `picked` is the tile that has just come into the slot, and where: it may have cleared with its equals at once. */
export function placeTiles(before: Places, state: SlotMatchState, picked?: { tileId: string; place: number }): Places {
  const { tiles, slot, parked } = state
  const places: Places = {}
  for (const { id, taken } of tiles) if (taken) places[id] = { ...(before[id] ?? { row: 'slot', index: picked?.place ?? 0 }), isGone: true }
  slot.forEach(({ id }, index) => (places[id] = { row: 'slot', index }))
  parked.forEach(({ id }, index) => (places[id] = { row: 'parked', index }))
  return places
}
