/** The pieces of dark chess, and its difficulties. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export type Faction = 'red' | 'black'

/** By rank: 7 is the general, 1 the soldier. The names are those on the pieces. */
export const DARK_CHESS_KINDS: Record<number, { red: string; black: string; value: number }> = {
  1: { red: '兵', black: '卒', value: 15 },
  2: { red: '炮', black: '砲', value: 45 },
  3: { red: '马', black: '馬', value: 30 },
  4: { red: '车', black: '車', value: 40 },
  5: { red: '相', black: '象', value: 50 },
  6: { red: '仕', black: '士', value: 60 },
  7: { red: '帅', black: '将', value: 120 },
}

/** How many of each rank a side has. */
export const DARK_CHESS_PIECE_COUNTS: Record<number, number> = { 1: 5, 2: 2, 3: 2, 4: 2, 5: 2, 6: 2, 7: 1 }

export interface DarkChessLevel {
  id: string
  /** The key of its name. */
  label: TextKey
  icon: string
  /** How often the computer plays by chance, and how many moves it looks ahead. */
  randomness: number
  searchDepth: number
  /** Seconds. */
  time: number
  /** Milliseconds before the computer's move. */
  delay: number
  hints: number
}

const row = (
  id: string,
  label: TextKeys['gameKit'],
  icon: string,
  randomness: number,
  searchDepth: number,
  delay: number,
  hints: number,
) => ({
  id,
  label: `gameKit.${label}` as const,
  icon,
  randomness,
  searchDepth,
  time: 600,
  delay,
  hints,
})

export const DARK_CHESS_DIFFICULTIES: DarkChessLevel[] = [
  row('easy', 'easy', 'smile', 0.45, 1, 560, 5),
  row('normal', 'medium', 'fire', 0.2, 1, 460, 4),
  row('hard', 'hard', 'crown', 0.25, 2, 360, 3),
  row('expert', 'expert', 'skull', 0.1, 3, 280, 2),
]

export const darkChessLevelOf = (id: string): DarkChessLevel =>
  DARK_CHESS_DIFFICULTIES.find((level) => level.id === id) ?? DARK_CHESS_DIFFICULTIES[1]!
