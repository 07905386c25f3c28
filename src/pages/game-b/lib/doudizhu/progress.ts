/** The best of each endgame, which this phone keeps. */
import { countIn, recordOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { LEVELS } from './levels'

const KEY = 'doudizhu_best_v1'

export type DoudizhuProgress = Record<string, { score: number; cleared: boolean }>

const cleanProgress = (save: object): DoudizhuProgress =>
  Object.fromEntries(
    LEVELS.flatMap(({ id }) => {
      const entry = recordOf((save as Record<string, unknown>)[id])
      return Object.keys(entry).length ? [[id, { score: Math.max(0, countIn(entry, 'score')), cleared: entry.cleared === true }]] : []
    }),
  )
export const readProgress = (): DoudizhuProgress => readSave(KEY, cleanProgress)

/** Whoever has solved a level once keeps that, also after a worse round. */
export function recordLevelResult(progress: DoudizhuProgress, levelId: number, score: number, won: boolean): DoudizhuProgress {
  const last = progress[levelId]
  const next = { ...progress, [levelId]: { score: Math.max(0, score, last?.score ?? 0), cleared: won || !!last?.cleared } }
  writeSave(KEY, next)
  return next
}
