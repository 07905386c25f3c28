/** The best a member has done on this phone. */
import { countIn } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import type { SongGuess } from './rules'

const KEY = 'duck_song_guess_best_record'

const readBest = () =>
  readSave(KEY, (save) => ({
    best_score: countIn(save, 'best_score'),
    best_combo: countIn(save, 'best_combo'),
    best_difficulty: typeof save.best_difficulty === 'string' ? save.best_difficulty : '',
    runs: countIn(save, 'runs'),
  }))
export const readBestSongScore = (): number => readBest().best_score

/** After each round; answers the best score now. */
export function keepBestSongs({ score, maxCombo, difficulty }: SongGuess): number {
  const best = readBest()
  const improved = score > best.best_score
  const best_score = Math.max(best.best_score, score)
  writeSave(KEY, {
    best_score,
    best_combo: Math.max(best.best_combo, maxCombo),
    best_difficulty: improved ? difficulty.id : best.best_difficulty,
    runs: best.runs + 1,
    improved,
  })
  return best_score
}
