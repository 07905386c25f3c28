/** What the greedy duck meets: ways, speeds, maps, food and power-ups. The first of each table stands in for what is unknown. */
import type { TextKey } from '@/utils/i18n'
import { capital } from '@/utils/tables'

/**
 * One step each way; y grows downwards, as on the canvas.
 */
export const GREEDY_DIRECTIONS = { up: { x: 0, y: -1 }, down: { x: 0, y: 1 }, left: { x: -1, y: 0 }, right: { x: 1, y: 0 } }
export type GreedyDirection = keyof typeof GREEDY_DIRECTIONS
export const OPPOSITE_DIRECTION = { up: 'down', down: 'up', left: 'right', right: 'left' } as const

export interface Cell {
  x: number
  y: number
}

const difficulty = (id: 'cozy' | 'brisk' | 'sharp' | 'blitz', icon: string, speed: number) => {
  // The note's key is built on this one, so both texts must exist under names that differ just by
  // the ending Note.
  const label_key = `greedyDuckPage.difficulty${capital(id)}` as const
  return { id: id as string, label_key, note_key: `${label_key}Note` as const, icon, speed }
}
/** `speed` is cells a second. */
export const GREEDY_DIFFICULTIES = [
  difficulty('cozy', 'clover', 4.2),
  difficulty('brisk', 'lightning', 5.6),
  difficulty('sharp', 'fire', 7),
  difficulty('blitz', 'rocket', 8.4),
]

export interface GreedyMap {
  id: string
  label_key: TextKey
  note_key: TextKey
  icon: string
  obstacles: Cell[]
  /**
   * A pair is open both ways: `from` and `to` tell the ends apart, not the direction of travel.
   * The id is reported when the duck goes through.
   */
  portals: { id: string; from: Cell; to: Cell }[]
}
/**
 * `more` is spread last, so it replaces the empty lists, and a map names just what it has.
 */
const map = (id: 'plaza' | 'canyon' | 'gateway', icon: string, more: Partial<GreedyMap> = {}): GreedyMap => {
  const label_key = `greedyDuckPage.map${capital(id)}` as const
  return { id, label_key, note_key: `${label_key}Note`, icon, obstacles: [], portals: [], ...more }
}
/**
 * Used twice: as stones in the canyon and as gates in the gateway.
 */
const CORNERS = [
  { x: 2, y: 2 },
  { x: 12, y: 2 },
  { x: 2, y: 12 },
  { x: 12, y: 12 },
] as const
/**
 * Named in the order of the list above, so that order must not change. The gates join corners that
 * lie diagonally across.
 */
const [UPPER_LEFT, UPPER_RIGHT, LOWER_LEFT, LOWER_RIGHT] = CORNERS
/**
 * Nine cells each in rows 3 and 11, from x 3 to 11. Each step of `i` gives one cell in both rows,
 * and flat makes a single list of 18.
 */
const WALLS = Array.from({ length: 9 }, (_, i) => [
  { x: i + 3, y: 3 },
  { x: i + 3, y: 11 },
]).flat()

/** For a board of 15 by 15. */
export const GREEDY_MAPS = [
  map('plaza', 'castle'),
  map('canyon', 'tower', { obstacles: [...WALLS, ...CORNERS] }),
  map('gateway', 'yinyang', {
    portals: [
      { id: 'gate-a', from: UPPER_LEFT, to: LOWER_RIGHT },
      { id: 'gate-b', from: UPPER_RIGHT, to: LOWER_LEFT },
    ],
  }),
]

/** `grow` is how many cells the duck gains, `weight` how often a food comes beside the others. */
export const GREEDY_FOODS = [
  { id: 'fruit', icon: 'orange', score: 10, grow: 1, weight: 6, label_key: 'greedyDuckPage.foodFruit' },
  { id: 'egg', icon: 'egg', score: 15, grow: 1, weight: 3, label_key: 'greedyDuckPage.foodEgg' },
  { id: 'star', icon: 'star', score: 25, grow: 2, weight: 1, label_key: 'greedyDuckPage.foodStar' },
] as const

/**
 * `speed_scale` multiplies the pace while the effect lasts, so 1 leaves it as it is. Effects may
 * run together: dash and slow give 0.93.
 */
export const GREEDY_POWER_UPS = [
  { id: 'dash', icon: 'lightning', duration_ms: 6000, speed_scale: 1.5, label_key: 'greedyDuckPage.powerDash' },
  { id: 'phase', icon: 'shield', duration_ms: 8000, speed_scale: 1, label_key: 'greedyDuckPage.powerPhase' },
  { id: 'slow', icon: 'moon_crescent', duration_ms: 8000, speed_scale: 0.62, label_key: 'greedyDuckPage.powerSlow' },
] as const
/**
 * Keeps the order of the table, in which the timers run and from which a new power-up is drawn,
 * each kind with the same chance.
 */
export const GREEDY_POWER_UP_IDS = GREEDY_POWER_UPS.map(({ id }) => id)
/** So long a board stays without a power-up. */
export const GREEDY_POWER_UP_DELAY_MS = 12_000

/**
 * An unknown id gives the dash, so callers always get a row with an icon and a duration.
 */
export const findPowerUp = (id: string) => GREEDY_POWER_UPS.find((powerUp) => powerUp.id === id) ?? GREEDY_POWER_UPS[0]!
