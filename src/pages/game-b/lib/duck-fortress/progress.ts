/** How far the member has come, on the device: the levels that were won, and the best score of each. */
import { countIn, recordOf, type PlainRecord } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { LAST_LEVEL } from './levels'

export const DUCK_FORTRESS_BEST_KEY = 'duck_fortress_best_record'

export interface FortressRecord {
  cleared: number[]
  level_best: Record<string, number>
  /** Rounds that were played to their end. */
  runs: number
}

const clean = (save: PlainRecord): FortressRecord => ({
  cleared: (Array.isArray(save.cleared) ? save.cleared : []).map(Number).filter(Number.isFinite),
  level_best: Object.fromEntries(Object.keys(recordOf(save.level_best)).map((level) => [level, countIn(recordOf(save.level_best), level)])),
  runs: countIn(save, 'runs'),
})
export const readRecord = (): FortressRecord => readSave(DUCK_FORTRESS_BEST_KEY, clean)

/** Each win opens the next level. */
export const openLevel = ({ cleared }: FortressRecord): number => Math.min(LAST_LEVEL, Math.max(0, ...cleared) + 1)

/** Answers what is kept from now on. */
export function keepResult({ level_id, score }: { level_id: number; score: number }, won: boolean): FortressRecord {
  const { cleared, level_best, runs } = readRecord()
  if (score > (level_best[level_id] ?? 0)) level_best[level_id] = score
  const next = { cleared: won ? [...new Set([...cleared, level_id])].sort((a, b) => a - b) : cleared, level_best, runs: runs + 1 }
  writeSave(DUCK_FORTRESS_BEST_KEY, next)
  return next
}
