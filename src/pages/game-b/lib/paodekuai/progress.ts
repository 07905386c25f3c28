/** The best score of each difficulty and the puzzles that were won, which this phone keeps. */
import { countIn, recordOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { DIFFICULTIES, type DifficultyId } from './difficulties'
import { PUZZLES } from './puzzles'

const KEY = 'paodekuai_endgame_progress'

export interface PaodekuaiProgress {
  best: Record<string, number>
  cleared: Record<string, string[]>
}

const eachOf = <T,>(of: (id: DifficultyId) => T) => Object.fromEntries(DIFFICULTIES.map(({ id }) => [id, of(id)]))

export const readProgress = (): PaodekuaiProgress =>
  readSave(KEY, ({ best, cleared }) => {
    const won = eachOf((id) => {
      const list = (recordOf(cleared) as Record<string, unknown>)[id]
      return PUZZLES.filter((puzzle) => puzzle.difficulty === id && Array.isArray(list) && list.includes(puzzle.id)).map(
        (puzzle) => puzzle.id,
      )
    })
    return { best: eachOf((id) => Math.max(0, countIn(recordOf(best), id))), cleared: won }
  })

export function keepWin(
  { best, cleared }: PaodekuaiProgress,
  difficulty: DifficultyId,
  puzzleId: string,
  score: number,
): PaodekuaiProgress {
  const next = {
    best: { ...best, [difficulty]: Math.max(best[difficulty]!, score) },
    cleared: { ...cleared, [difficulty]: [...new Set([...cleared[difficulty]!, puzzleId])] },
  }
  writeSave(KEY, next)
  return next
}
