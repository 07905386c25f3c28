/** The sixty levels of the tile stack. Five bands hold their measures; the same level is always laid out in the same way. */
import { seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'

/** Pictures of the duck's world. */
export const SLOT_MATCH_PATTERNS = [
  'watermelon',
  'orange',
  'egg',
  'cake',
  'clover',
  'gem',
  'gift',
  'rocket',
  'trophy',
  'lantern',
  'balloon',
  'crown',
] as const
export const SLOT_MATCH_MAX_LEVEL = 60

/** From the first level of a band to its last. */
type Range = readonly [first: number, last: number]
export interface SlotMatchBand {
  max_level: number
  layers: Range
  cols: number
  rows: number
  patterns: Range
  /** Seconds. */
  time_limit: Range
  /** The chance that a place holds a tile. */
  fill: Range
}
export const SLOT_MATCH_BANDS: SlotMatchBand[] = [
  { max_level: 10, layers: [2, 3], cols: 3, rows: 3, patterns: [3, 4], time_limit: [150, 130], fill: [0.92, 0.84] },
  { max_level: 20, layers: [3, 4], cols: 4, rows: 3, patterns: [4, 5], time_limit: [140, 120], fill: [0.9, 0.82] },
  { max_level: 35, layers: [4, 5], cols: 4, rows: 4, patterns: [5, 6], time_limit: [130, 115], fill: [0.82, 0.74] },
  { max_level: 50, layers: [5, 6], cols: 5, rows: 3, patterns: [6, 7], time_limit: [120, 105], fill: [0.84, 0.76] },
  { max_level: 60, layers: [6, 7], cols: 5, rows: 3, patterns: [7, 8], time_limit: [110, 95], fill: [0.8, 0.7] },
]

export const createSlotMatchRandom = (seed: unknown = 1): Random => seededRandom(Number(seed), 2654435769)

export const clampSlotMatchLevel = (level: unknown): number => Math.min(SLOT_MATCH_MAX_LEVEL, Math.max(1, Math.trunc(Number(level)) || 1))

export function findSlotMatchBand(level: number): { band: SlotMatchBand; index: number } {
  const found = SLOT_MATCH_BANDS.findIndex(({ max_level }) => level <= max_level)
  const index = found < 0 ? SLOT_MATCH_BANDS.length - 1 : found
  return { band: SLOT_MATCH_BANDS[index]!, index }
}

export const interpolateRange = ([first, last]: Range, part: number): number => first + (last - first) * Math.min(1, Math.max(0, part))

export function getSlotLevelConfig(level: unknown) {
  const id = clampSlotMatchLevel(level)
  const { band, index } = findSlotMatchBand(id)
  const { cols, rows, max_level } = band
  const first = (SLOT_MATCH_BANDS[index - 1]?.max_level ?? 0) + 1
  const at = (range: Range) => interpolateRange(range, (id - first) / Math.max(1, max_level - first))
  return {
    id,
    layers: Math.round(at(band.layers)),
    cols,
    rows,
    pattern_count: Math.min(SLOT_MATCH_PATTERNS.length, Math.round(at(band.patterns))),
    fill: at(band.fill),
    time_limit: Math.round(at(band.time_limit)),
    // Every other layer lies half a tile further right and down.
    layer_offset: 0.5,
    span_x: cols + 0.5,
    span_y: rows + 0.5,
  }
}
export type SlotLevelConfig = ReturnType<typeof getSlotLevelConfig>

/** How hard a level is, from 1 to 3: by its time alone. */
export const gradeOf = ({ time_limit }: SlotLevelConfig): number => (time_limit >= 140 ? 1 : time_limit >= 118 ? 2 : 3)

export interface SlotTile {
  id: string
  order: number
  /** 0 lies at the bottom. */
  layer: number
  /** In tiles. */
  x: number
  y: number
  pattern: string
}

/** So many tiles there are at least, however thin a level is. */
const FEWEST_TILES = 9

/**
 * Three of a kind follow each other from the top layer down, so that whoever takes the tiles in their order always wins.
 * A seed of its own gives another layout of the same measures.
 */
export function generateSlotLevel(level: unknown, options: { seed?: number } = {}) {
  const { fill, layer_offset, pattern_count, ...config } = getSlotLevelConfig(level)
  const { id, layers, cols, rows } = config
  const seed = Math.trunc(Number(options.seed)) || 20260929 + 977 * id
  const random = createSlotMatchRandom(seed)

  const places = Array.from({ length: layers * rows * cols }, (_, i) => {
    const layer = layers - 1 - Math.floor(i / (rows * cols))
    const shift = layer % 2 ? layer_offset : 0
    return { layer, x: (i % cols) + shift, y: (Math.floor(i / cols) % rows) + shift }
  })
  const filledPlaces = places.filter((_, i) => random() < fill || i < FEWEST_TILES)
  const triads = Math.floor(filledPlaces.length / 3)

  const patterns = shuffleList(SLOT_MATCH_PATTERNS, createSlotMatchRandom(seed + 31)).slice(0, Math.max(1, pattern_count))
  const dealt = shuffleList(
    Array.from({ length: triads }, (_, i) => patterns[i % patterns.length]!),
    random,
  )
  const tiles = filledPlaces
    .slice(0, 3 * triads)
    .map((place, order): SlotTile => ({ id: `L${id}-T${order}`, order, ...place, pattern: dealt[Math.floor(order / 3)]! }))
  return { ...config, seed, pattern_count: patterns.length, patterns, tile_count: tiles.length, triads, tiles }
}
export type SlotLevel = ReturnType<typeof generateSlotLevel>
