/** The table of the duck blocks: its size, how fast pieces sink, and what everything is worth. */
import { PIECE_SHAPES, turnsOf } from '@/game-kit/rules/blocks'

export const COLUMNS = 9
export const ROWS = 16
/** So many full rows win. */
export const TARGET_LINES = 10

/** What one cell of a piece can carry: an egg, a bomb, or a rocket that makes the piece fast. */
export type Special = 'normal' | 'egg' | 'bomb' | 'speed'
/** Each comes with one piece in ten. */
export const SPECIALS: Special[] = ['egg', 'bomb', 'speed']
export const SPECIAL_CHANCE = 0.1

/** All ways in which each kind of piece can lie. */
export const KINDS = PIECE_SHAPES.map(({ cells }) => turnsOf(cells))
export const KIND_COLORS = ['#f5b324', '#3f9be8', '#45b36b', '#f2735c', '#8f7cf0', '#f08bb8', '#2bb3a3', '#e8893a', '#6d8df0', '#c77bd8']

export const SCORING = {
  maxRoundScore: 2500,
  scorePerEventCap: 200,
  lockScore: 4,
  bombScore: 30,
  lineScore: 100,
  eggBonus: 40,
  speedScoreMultiplier: 1.5,
  flashDurationSeconds: 0.36,
  hardDropScorePerRow: 1,
  hardDropScoreCap: 12,
}

/** The seconds in which a piece sinks by one row. */
export const dropInterval = (lines: number, special: Special): number => (0.9 - 0.04 * lines) * (special === 'speed' ? 0.5 : 1)
export const levelFor = (lines: number): number => 1 + Math.floor(lines / 2)
