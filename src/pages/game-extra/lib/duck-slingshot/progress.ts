/** How far the member has come, on the device: the most stars of each level, and the level that is offered next. */
import { recordOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { levelNumber, SLINGSHOT_CONFIG } from './levels'

export const DUCK_SLINGSHOT_BEST_KEY = 'duck_slingshot_best_by_level'
export const DUCK_SLINGSHOT_LAST_LEVEL_KEY = 'duck_slingshot_last_level'

export type BestStars = Record<string, number>

export const readBestStars = (): BestStars =>
  readSave(DUCK_SLINGSHOT_BEST_KEY, (save) =>
    Object.fromEntries(
      Object.entries(recordOf(save))
        .map(([level, stars]) => [level, Math.min(3, Math.trunc(Number(stars)))] as const)
        .filter(([, stars]) => stars > 0),
    ),
  )
export const readLastLevel = (): number => levelNumber(readStorageSafe<unknown>(DUCK_SLINGSHOT_LAST_LEVEL_KEY, 1))

/** Answers the best of all levels. A level that was not cleared is offered again. */
export function keepSlingshotResult(best: BestStars, level: number, stars: number): BestStars {
  writeStorageSafe(DUCK_SLINGSHOT_LAST_LEVEL_KEY, stars ? Math.min(SLINGSHOT_CONFIG.levelCount, level + 1) : level)
  if (stars <= (best[level] ?? 0)) return best
  const next = { ...best, [level]: stars }
  writeSave(DUCK_SLINGSHOT_BEST_KEY, next)
  return next
}
