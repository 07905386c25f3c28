/** The ring of shops, what lies on it, and what a round may be configured with. */
import { capital } from '@/utils/tables'
import { figureIn, readTerms, wholeOf, type RoundTerms } from '../round-config'

export const TOUR_RULES = {
  boardSize: 24,
  maxTurns: 8,
  maxExtraRolls: 2,
  diceSides: 6,
  /** Steps that an item adds to the next roll. */
  itemBoost: 2,
  /** Cells that a rocket goes on, and how many rockets may follow on each other. */
  directSteps: 3,
  maxDirectChain: 2,
  boardLapsToFinish: 1,
} as const

const tile = (type: 'start' | 'normal' | 'double' | 'item' | 'rest' | 'lucky' | 'direct', icon: string, color: string) => {
  const label = `tile${capital(type)}` as const
  return { type, label, note: `${label}Note` as const, icon, color }
}
export type TourTile = ReturnType<typeof tile>

export const TOUR_TILES: readonly TourTile[] = [
  tile('start', 'house', '#F2C14E'),
  tile('normal', 'star', '#72C6A5'),
  tile('double', 'spark_star', '#F3A84D'),
  tile('item', 'box', '#75A7F0'),
  tile('rest', 'full_moon', '#8793A8'),
  tile('lucky', 'refresh', '#C68BEA'),
  tile('direct', 'rocket', '#E87570'),
]

export const TOUR_BOARD: readonly string[] = (
  'start item normal rest double normal direct normal lucky normal item normal ' +
  'rest double normal direct normal lucky item normal rest double normal direct'
).split(' ')

export const cellOf = (index: unknown) => wholeOf(index) % TOUR_RULES.boardSize
export const tourTileAt = (index: unknown): TourTile => TOUR_TILES.find(({ type }) => type === TOUR_BOARD[cellOf(index)]) ?? TOUR_TILES[1]!

/** From the best down: the score that each takes. */
export const TOUR_GRADES = [
  ['S', 1200],
  ['A', 1000],
  ['B', 700],
  ['C', 0],
] as const
export type TourGrade = (typeof TOUR_GRADES)[number][0]
export const tourGrade = (score: number): TourGrade => TOUR_GRADES.find(([, least]) => score >= least)?.[0] ?? 'C'

export interface TourConfig extends RoundTerms {
  /** For a common cell. */
  baseProgress: number
  /** The first round of a day begins with it. */
  dailyBonus: number
  scorePerEventCap: number
  minDurationSeconds: number
  maxRoundScore: number
}
export const TOUR_CONFIG_DEFAULTS = {
  baseProgress: 100,
  dailyBonus: 200,
  scorePerEventCap: 200,
  minDurationSeconds: 5,
  maxRoundScore: 1800,
}

export function readTourConfig(record?: unknown): TourConfig {
  const usual = TOUR_CONFIG_DEFAULTS
  const positive = (otherwise: number, ...names: string[]) => wholeOf(figureIn(record, names)) || otherwise
  return {
    baseProgress: positive(usual.baseProgress, 'base_progress', 'baseProgress', 'progress_per_tile'),
    dailyBonus: wholeOf(figureIn(record, ['daily_bonus', 'dailyBonus', 'daily_checkin_bonus']), usual.dailyBonus),
    scorePerEventCap: positive(usual.scorePerEventCap, 'score_per_event_cap', 'scorePerEventCap', 'max_score_per_event'),
    minDurationSeconds: positive(usual.minDurationSeconds, 'min_duration_seconds', 'minDurationSeconds'),
    maxRoundScore: positive(usual.maxRoundScore, 'max_round_score', 'maxRoundScore', 'max_score'),
    ...readTerms(record),
  }
}

/** No round can bring more than its turns allow, whatever is configured. */
export function roundConfig(record?: unknown): TourConfig {
  const config = readTourConfig(record)
  const most = config.dailyBonus + TOUR_RULES.maxTurns * config.baseProgress * 2
  return { ...config, maxRoundScore: Math.min(config.maxRoundScore, most) }
}
