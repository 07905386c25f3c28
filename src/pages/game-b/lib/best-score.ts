/** A game's best score, a plain number on the device: `const { read, keep } = bestScoreAt('brain_levels_best')`. */
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

export function bestScoreAt(key: string) {
  const read = (): number => Math.max(0, Number(readStorageSafe<unknown>(key, 0)) || 0)

  /** After each round; answers what is the best now. */
  function keep(score: number): number {
    const best = read()
    if (score <= best) return best
    writeStorageSafe(key, score)
    return score
  }
  return { read, keep }
}
