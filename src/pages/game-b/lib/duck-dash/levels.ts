/** The tables of the run: speeds, waves and what counts. */
import type { TextKey } from '@/utils/i18n'

export const DUCK_DASH_LANES = [0, 1, 2] as const
export const DUCK_DASH_ROUND_SECONDS = 30
export const DUCK_DASH_LANE_CHANGE_SECONDS = 0.32
/** Between two points of a speed table. */
export const DUCK_DASH_SPEED_SECONDS = 5

/**
 * `goldBoostSpeed` is added to the table's speed, while `crashSlowFactor` multiplies the sum.
 */
export const DUCK_DASH_SCORING = {
  maxRoundScore: 2000,
  distancePointsPerUnit: 0.16,
  distanceEventStep: 100,
  survivalEventPoints: 22,
  goldEventPoints: 60,
  goldBoostSeconds: 1.6,
  goldBoostSpeed: 18,
  crashSlowSeconds: 0.65,
  crashSlowFactor: 0.58,
  maxCrashes: 3,
}

export interface DashDifficulty {
  id: string
  labelKey: TextKey
  noteKey: TextKey
  icon: string
  /** Every five seconds, in units a second. */
  speed_table: number[]
  initial_speed: number
  max_speed: number
  /** Seconds between two waves, and until the first one. */
  obstacle_gap: number
  first_wave: number
  /**
   * From 0 to 1: how often a wave blocks two lanes instead of one. A lane is free either way.
   */
  double_block_chance: number
  gold_chance: number
}

/**
 * The four numbers come in the order of the destructuring. The text keys are built from the id:
 * `cruise` gives `duckDashPage.difficultyCruise` and `duckDashPage.difficultyCruiseNote`. The cast
 * stops the compiler from checking them, so a new id needs both texts added by hand.
 */
const row = (id: string, icon: string, speed_table: number[], [first_wave, obstacle_gap, double_block_chance, gold_chance]: number[]) => {
  const label = `duckDashPage.difficulty${id[0]!.toUpperCase()}${id.slice(1)}`
  return {
    id,
    labelKey: label,
    noteKey: `${label}Note`,
    icon,
    speed_table,
    initial_speed: speed_table[0],
    max_speed: speed_table.at(-1),
    obstacle_gap,
    first_wave,
    double_block_chance,
    gold_chance,
  } as DashDifficulty
}

/**
 * Seven speeds each, for seconds 0, 5 and so on to 30.
 */
export const DUCK_DASH_DIFFICULTIES: DashDifficulty[] = [
  row('cruise', 'smile', [108, 128, 148, 168, 188, 206, 220], [1.25, 1.55, 0.56, 0.82]),
  row('sprint', 'fire', [136, 162, 188, 214, 238, 256, 266], [1.1, 1.35, 0.63, 0.8]),
  row('storm', 'lightning', [165, 195, 225, 255, 284, 304, 312], [0.96, 1.12, 0.7, 0.78]),
]

/**
 * An unknown id gets the first row, so a run can be opened with anything.
 */
export const dashDifficulty = (id: unknown): DashDifficulty =>
  DUCK_DASH_DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? DUCK_DASH_DIFFICULTIES[0]!

/** The table's speed at that second, before gold and crashes. */
export function dashSpeedAt({ speed_table, max_speed }: DashDifficulty, seconds: number): number {
  // Cruise at 2.5 seconds: `at` is 0.5, halfway from 108 to 128, which gives 118.
  const at = Math.min(DUCK_DASH_ROUND_SECONDS, Math.max(0, seconds)) / DUCK_DASH_SPEED_SECONDS
  // Second 30 gives 6, the last point, which has no successor. Staying at 5 reads the last pair in
  // full: 206 + 14 = 220.
  const from = Math.min(Math.floor(at), speed_table.length - 2)
  return Math.min(max_speed, speed_table[from]! + (speed_table[from + 1]! - speed_table[from]!) * (at - from))
}
