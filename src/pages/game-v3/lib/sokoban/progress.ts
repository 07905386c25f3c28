/** The farthest level of each difficulty that the member has reached, on the device: there the next visit begins. */
import { numberIn } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { SOKOBAN_DIFFICULTIES, type SokobanDifficulty } from './levels'

const KEY = 'sokoban_levels_v1'

export const countLevels = ({ fixedLevelCount, proceduralLevels }: SokobanDifficulty): number => fixedLevelCount + proceduralLevels

const readAll = (): Record<string, number> =>
  readSave(KEY, (save) =>
    Object.fromEntries(
      SOKOBAN_DIFFICULTIES.map((one) => [one.id, Math.min(countLevels(one) - 1, Math.max(0, Math.floor(numberIn(save, one.id)) || 0))]),
    ),
  )

export const farthestLevel = (difficultyId: string): number => readAll()[difficultyId] ?? 0

export function keepWonLevel(difficultyId: string, index: number) {
  const all = readAll()
  if (index + 1 > all[difficultyId]!) writeSave(KEY, { ...all, [difficultyId]: index + 1 })
}
