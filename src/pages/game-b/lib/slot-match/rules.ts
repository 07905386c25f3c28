/**
 * The tile stack: whatever lies free goes into a slot for seven, where three of a kind clear. An empty board is won, a full
 * slot is lost. Every move changes the round that it is given; a refused one changes nothing and tells why.
 */
import { shuffleList, type Random } from '@/game-kit/rules/random'
import { clampSlotMatchLevel, type SlotLevel, type SlotTile } from './levels'

export const SLOT_CAPACITY = 7
export const PARKING_PLACES = 3
const MOST_HISTORY = 24
const MOST_SCORE = 10_000

/** How often each help can be used in a round. */
export const SLOT_MATCH_ITEMS = { shuffle: 2, undo: 1, remove: 1 }
export type SlotItem = keyof typeof SLOT_MATCH_ITEMS

export interface RoundTile extends SlotTile {
  taken: boolean
}

/** What a pick found, by the ids of tiles. */
interface Snapshot {
  tileId: string
  slot: string[]
  parked: string[]
  triples: number
}

/** A tile that is taken lies in the slot, beside it (parked), or has been cleared. */
export interface SlotMatchState {
  level_id: number
  time_limit: number
  tiles: RoundTile[]
  tileById: Record<string, RoundTile>
  /** The tiles that lie on each tile. */
  blockers: Record<string, string[]>
  slot: RoundTile[]
  parked: RoundTile[]
  items: Record<SlotItem, number>
  history: Snapshot[]
  taken_count: number
  triples_cleared: number
  status: 'playing' | 'win' | 'lose' | 'timeout'
  rng?: Random
}

type Refusal<Reason extends string> = { ok: false; reason: Reason }
export type PickRefusal = 'not_playing' | 'unknown_tile' | 'already_taken' | 'blocked'
export type ItemRefusal = 'not_playing' | 'item_exhausted' | 'nothing_to_undo' | 'nothing_to_shuffle' | 'nothing_to_remove'
const refuse = <Reason extends string>(reason: Reason): Refusal<Reason> => ({ ok: false, reason })

const idsOf = (tiles: SlotTile[]) => tiles.map(({ id }) => id)
const covers = (upper: SlotTile, lower: SlotTile) =>
  upper.layer > lower.layer && Math.abs(upper.x - lower.x) < 1 && Math.abs(upper.y - lower.y) < 1

export function createSlotMatchState(
  level: Pick<SlotLevel, 'id' | 'tiles'> & Partial<SlotLevel>,
  { items, rng }: { items?: Partial<Record<SlotItem, number>>; rng?: Random } = {},
): SlotMatchState {
  const tiles = level.tiles.map((tile) => ({ ...tile, taken: false }))
  return {
    level_id: clampSlotMatchLevel(level.id),
    time_limit: Math.max(1, level.time_limit || 120),
    tiles,
    tileById: Object.fromEntries(tiles.map((tile) => [tile.id, tile])),
    blockers: Object.fromEntries(tiles.map((tile) => [tile.id, idsOf(tiles.filter((other) => covers(other, tile)))])),
    slot: [],
    parked: [],
    items: { ...SLOT_MATCH_ITEMS, ...items },
    history: [],
    taken_count: 0,
    triples_cleared: 0,
    status: 'playing',
    rng,
  }
}

export const isSlotTileFree = ({ blockers, tileById }: SlotMatchState, { id }: Pick<SlotTile, 'id'>): boolean =>
  (blockers[id] ?? []).every((above) => tileById[above]?.taken ?? true)
export const countSlotTilesLeft = ({ tiles }: Pick<SlotMatchState, 'tiles'>): number => tiles.filter(({ taken }) => !taken).length

export function spendSlotItem({ items }: Pick<SlotMatchState, 'items'>, kind: SlotItem): void {
  items[kind] = Math.max(0, (items[kind] || 0) - 1)
}

export function pickSlotTile(state: SlotMatchState, tileId: string) {
  if (state.status !== 'playing') return refuse('not_playing')
  const tile = state.tileById[tileId]
  if (!tile) return refuse('unknown_tile')
  if (tile.taken) return refuse('already_taken')
  if (!isSlotTileFree(state, tile)) return refuse('blocked')

  const before = { tileId, slot: idsOf(state.slot), parked: idsOf(state.parked), triples: state.triples_cleared }
  state.history = [...state.history, before].slice(-MOST_HISTORY)
  tile.taken = true
  state.taken_count++

  const { pattern } = tile
  const isSame = (other: SlotTile) => other.pattern === pattern
  const place = state.slot.map((other) => other.pattern).lastIndexOf(pattern) + 1 || state.slot.length
  state.slot.splice(place, 0, tile)

  // Parked tiles count too: without them, nobody who has used that help could ever clear the board.
  const equal = [...state.slot, ...state.parked].filter(isSame)
  const eliminated = equal.length < 3 ? [] : idsOf(equal)
  if (eliminated.length) {
    state.slot = state.slot.filter((other) => !isSame(other))
    state.parked = state.parked.filter((other) => !isSame(other))
    state.triples_cleared++
  }
  if (!countSlotTilesLeft(state) && !state.slot.length) state.status = 'win'
  else if (state.slot.length >= SLOT_CAPACITY) state.status = 'lose'
  return {
    ok: true as const,
    tileId,
    /** Where it came into the slot. */
    place,
    eliminated,
    eliminated_pattern: eliminated.length ? pattern : '',
    triples: state.triples_cleared,
    status: state.status,
  }
}

/** What forbids every help. */
const refusalOf = ({ status, items }: SlotMatchState, kind: SlotItem) =>
  status !== 'playing' ? ('not_playing' as const) : items[kind] > 0 ? undefined : ('item_exhausted' as const)

/** The pictures on the board change places. With an empty slot threes stay together, so that they lie near each other. */
export function shuffleSlotTiles(state: SlotMatchState, { rng = state.rng }: { rng?: Random } = {}) {
  const refusal = refusalOf(state, 'shuffle')
  if (refusal) return refuse(refusal)
  const tiles = state.tiles
    .filter(({ taken }) => !taken)
    .sort((one, other) => other.layer - one.layer || one.y - other.y || one.x - other.x)
  if (tiles.length < 6 || !rng) return refuse('nothing_to_shuffle')

  const patterns = tiles.map(({ pattern }) => pattern)
  const isInThrees = !state.slot.length && tiles.length % 3 === 0
  const threes = Array.from({ length: tiles.length / 3 }, (_, i) => patterns.slice(3 * i, 3 * i + 3))
  const mixed = isInThrees ? shuffleList(threes, rng).flat() : shuffleList(patterns, rng)
  tiles.forEach((tile, i) => (tile.pattern = mixed[i]!))
  spendSlotItem(state, 'shuffle')
  return { ok: true as const, mode: isInThrees ? ('triads' as const) : ('plain' as const), shuffled: tiles.length }
}

export function undoSlotPick(state: SlotMatchState) {
  const refusal = refusalOf(state, 'undo')
  if (refusal) return refuse(refusal)
  const before = state.history.at(-1)
  if (!before) return refuse('nothing_to_undo')
  state.history = state.history.slice(0, -1)
  state.tileById[before.tileId]!.taken = false

  // Tiles that were parked since stay parked, and those that the pick cleared lie where they lay: none is ever in two places.
  const tilesOf = (ids: string[]) => ids.map((id) => state.tileById[id]!)
  const parked = [...new Set([...before.parked, ...idsOf(state.parked)])].filter((id) => id !== before.tileId).slice(0, PARKING_PLACES)
  state.parked = tilesOf(parked)
  state.slot = tilesOf(before.slot.filter((id) => !parked.includes(id)))
  state.triples_cleared = before.triples
  state.taken_count = Math.max(0, state.taken_count - 1)
  spendSlotItem(state, 'undo')
  return { ok: true as const, restored: before.tileId, slot: idsOf(state.slot) }
}

/** Makes room in the slot: its first tiles wait beside it. */
export function parkSlotTiles(state: SlotMatchState) {
  const refusal = refusalOf(state, 'remove')
  if (refusal) return refuse(refusal)
  const removed = state.slot.slice(0, PARKING_PLACES - state.parked.length)
  if (!removed.length) return refuse('nothing_to_remove')
  state.slot = state.slot.slice(removed.length)
  state.parked = [...state.parked, ...removed]
  spendSlotItem(state, 'remove')
  return { ok: true as const, removed: idsOf(removed), parked: state.parked.length }
}

type Scored = Pick<SlotMatchState, 'level_id' | 'time_limit' | 'triples_cleared' | 'status'>

export function scoreSlotMatch(state: Scored, options: { level_id?: number; time_left?: number; time_limit?: number } = {}): number {
  const base = 20 * state.triples_cleared
  if (state.status !== 'win') return Math.min(MOST_SCORE, base)
  const limit = Math.max(1, options.time_limit ?? state.time_limit)
  const share = Math.min(1, Math.max(0, options.time_left ?? 0) / limit)
  return Math.min(MOST_SCORE, base + 100 + 10 * clampSlotMatchLevel(options.level_id ?? state.level_id) + Math.round(300 * share))
}
