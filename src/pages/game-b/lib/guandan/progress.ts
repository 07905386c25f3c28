/** The most stars of each puzzle, which this phone keeps. */
import { countIn } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { PUZZLES } from './puzzles'

const KEY = 'guandan_practice_progress'

export type PuzzleStars = Record<string, number>

export const readStars = (): PuzzleStars =>
  readSave(KEY, (save) => Object.fromEntries(PUZZLES.map(({ id }) => [id, Math.min(3, Math.max(0, countIn(save, id)))])))

export function keepStars(keptStars: PuzzleStars, id: string, stars: number): PuzzleStars {
  if (stars <= (keptStars[id] ?? 0)) return keptStars
  const next = { ...keptStars, [id]: stars }
  writeSave(KEY, next)
  return next
}
