/** The highest climb on this phone. */
import { countIn } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'

const KEY = 'duck_climb_best_record'

export const readClimbRecord = () =>
  readSave(KEY, (save) => ({
    best_height: countIn(save, 'best_height'),
    best_score: countIn(save, 'best_score'),
    best_difficulty: String(save.best_difficulty ?? ''),
    runs: countIn(save, 'runs'),
    improved: save.improved === true,
  }))

/** Of two climbs to the same height the one with more points is better. */
export function keepClimb({ height_layers, score, difficulty }: { height_layers: number; score: number; difficulty: string }) {
  const last = readClimbRecord()
  const improved = height_layers > last.best_height || (height_layers === last.best_height && score > last.best_score)
  const record = {
    best_height: Math.max(last.best_height, height_layers),
    best_score: Math.max(last.best_score, score),
    best_difficulty: improved ? difficulty : last.best_difficulty,
    runs: last.runs + 1,
    improved,
  }
  writeSave(KEY, record)
  return record
}
