/** The best score of the idiom chain, a plain number on the device. */
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'idiom_chain_best_score'

export const readBestScore = (): number => Math.max(0, Number(readStorageSafe<unknown>(KEY, 0)) || 0)

/** After each round; answers what is the best now. */
export function keepBestScore(score: number): number {
  const best = Math.max(readBestScore(), score)
  writeStorageSafe(KEY, best)
  return best
}
