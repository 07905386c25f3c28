/** The difficulties of the falling blocks, and what falls. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface FallingBlocksDifficulty {
  id: string
  /** The key of its name. */
  label: TextKey
  icon: string
  cols: number
  rows: number
  /** Full rows that win. */
  targetLines: number
  /** Rocks that lie there from the start. */
  obstacles: number
  /** Seconds. */
  timeLimit: number
  hints: number
  /** Milliseconds in which a piece sinks by one row. */
  dropInterval: number
  /** With how many pieces at most a round is worth two stars, and three. */
  stars: [two: number, three: number]
}

const row = (
  id: TextKeys['gameKit'],
  icon: string,
  [cols, rows]: [number, number],
  [targetLines, obstacles, timeLimit, dropInterval]: [number, number, number, number],
  hints: number,
  stars: [number, number],
): FallingBlocksDifficulty => ({
  id,
  label: `gameKit.${id}`,
  icon,
  cols,
  rows,
  targetLines,
  obstacles,
  timeLimit,
  hints,
  dropInterval,
  stars,
})

export const FALLING_BLOCKS_DIFFICULTIES: FallingBlocksDifficulty[] = [
  row('easy', 'smile', [8, 14], [4, 0, 180, 900], 5, [18, 13]),
  row('medium', 'fire', [9, 16], [8, 4, 240, 700], 4, [40, 32]),
  row('hard', 'crown', [10, 18], [12, 8, 300, 560], 3, [58, 47]),
  row('expert', 'skull', [10, 20], [16, 12, 300, 430], 2, [70, 56]),
]

export const fallingBlocksDifficultyOf = (id: unknown): FallingBlocksDifficulty =>
  FALLING_BLOCKS_DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? FALLING_BLOCKS_DIFFICULTIES[0]!

export interface PieceStyle {
  icon: string
  accent: string
  /** The lighter upper edge. */
  glow: string
}

export const PIECE_STYLES: PieceStyle[] = [
  { icon: 'star', accent: '#f5b324', glow: '#ffe39a' },
  { icon: 'heart_red', accent: '#f2735c', glow: '#ffc0b0' },
  { icon: 'clover', accent: '#45b36b', glow: '#b0ebc0' },
  { icon: 'droplet', accent: '#3f9be8', glow: '#b5dcff' },
  { icon: 'gem', accent: '#8f7cf0', glow: '#d6ccff' },
  { icon: 'blossom', accent: '#f08bb8', glow: '#ffd3e6' },
  { icon: 'snowflake', accent: '#2bb3a3', glow: '#a5ebe2' },
]

export const ROCK: PieceStyle = { icon: 'rock', accent: '#9CA3AF', glow: '#E5E7EB' }
