/** The colour slide: numbers whose colours make a rainbow when they stand in order, in three levels. */
import type { TextKey } from '@/utils/i18n'

export interface PuzzleLevel {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  size: number
}

export const PUZZLE_LEVELS: PuzzleLevel[] = [
  { id: 'easy', name: 'puzzlePage.diffEasy', icon: 'smile', size: 3 },
  { id: 'medium', name: 'puzzlePage.diffMedium', icon: 'think', size: 4 },
  { id: 'hard', name: 'puzzlePage.diffHard', icon: 'puff', size: 5 },
]

export const puzzleLevelOf = (id: unknown): PuzzleLevel => PUZZLE_LEVELS.find((level) => level.id === id) ?? PUZZLE_LEVELS[0]!
/** After the last level comes the last level again. */
export const levelAfter = (id: string): PuzzleLevel => PUZZLE_LEVELS[PUZZLE_LEVELS.indexOf(puzzleLevelOf(id)) + 1] ?? PUZZLE_LEVELS.at(-1)!

export const mixingMoves = (size: number): number => 20 * size * size

export const scoreOf = (size: number, moves: number, seconds: number): number =>
  1000 + Math.max(0, 600 - seconds) + 5 * Math.max(0, 10 * size * size - moves)

/** The ground and the ink of each number, from the first on: the hue rises from red to violet. */
export function coloursOf(size: number): string[] {
  return Array.from({ length: size * size - 1 }, (_, i) => {
    const hue = ((i + 1) / (size * size)) * 280
    const isBright = hue > 25 && hue < 195
    return `linear-gradient(135deg,hsl(${hue},70%,60%),hsl(${hue + 20},70%,50%));color:${isBright ? '#171717' : '#fff'}`
  })
}
