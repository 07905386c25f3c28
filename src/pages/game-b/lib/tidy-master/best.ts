/** The best result of each level, which the device keeps. */
import { countIn, recordOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { TIDY_LEVELS } from './levels'
import { TIDY_SCENE_ORDER, type TidySceneId } from './scenes'

const TIDY_BEST_KEY = 'tidy_master_best_v1'

export interface TidyBest {
  score: number
  stars: number
}
export type TidyBests = Record<string, TidyBest>

export const readTidyBests = (): TidyBests =>
  readSave(TIDY_BEST_KEY, (save) => {
    const bests: TidyBests = {}
    for (const { id } of TIDY_SCENE_ORDER.flatMap((sceneId) => TIDY_LEVELS[sceneId])) {
      const entry = recordOf(save[id])
      const [score, stars] = [countIn(entry, 'score'), Math.min(3, countIn(entry, 'stars'))]
      if (stars) bests[id] = { score, stars }
    }
    return bests
  })

/** Score and stars are kept apart: the better of each. */
export function keepTidyBest(bests: TidyBests, levelId: string, { score, stars }: TidyBest): TidyBests {
  const before = bests[levelId]
  const next = { ...bests, [levelId]: { score: Math.max(score, before?.score ?? 0), stars: Math.max(stars, before?.stars ?? 0) } }
  writeSave(TIDY_BEST_KEY, next)
  return next
}

/** Where to go on: the first level that was never cleared. */
export const nextTidyLevel = (bests: TidyBests, sceneId: TidySceneId): number =>
  Math.max(
    0,
    TIDY_LEVELS[sceneId].findIndex(({ id }) => !bests[id]),
  )
