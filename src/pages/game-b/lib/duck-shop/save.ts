/** What the shop keeps between two days. */
import { isPlainObject, recordOf } from '@/utils/fields'
import { writeSave } from '@/game-kit/save'
import { readStorageSafe } from '@/utils/storage'
import { cents, LAST_LEVEL, LAST_SHELF, wholeIn } from './levels'
import { MAX_SCORE, type ShopResult } from './rules'

/**
 * Also written into each save as its `version`.
 */
const KEY = 'duck_shop:save_v1'
/** The first shelf comes with enough for the next two. */
const FIRST_RESERVE = 60

/**
 * Takes JSON text or an object and always gives a complete save. Text that cannot be parsed stays
 * a string, which is no plain object, and so leads to a new save with the first reserve. Missing
 * or odd fields fall to their lowest value.
 */
export function normaliseShopSave(stored: unknown) {
  let save = stored
  try {
    if (typeof stored === 'string') save = JSON.parse(stored)
  } catch {
    /* begins anew */
  }
  const { shelfLevel, reserve, clearedLevel, bestScore, totalRevenue, plays } = isPlainObject(save)
    ? recordOf<Record<string, unknown>>(save as Record<string, unknown>)
    : { reserve: FIRST_RESERVE }
  return {
    version: KEY,
    shelfLevel: wholeIn(shelfLevel, 1, LAST_SHELF),
    reserve: wholeIn(reserve, 0),
    clearedLevel: wholeIn(clearedLevel, 0, LAST_LEVEL),
    bestScore: wholeIn(bestScore, 0, MAX_SCORE),
    totalRevenue: Math.max(0, cents(Number(totalRevenue)) || 0),
    plays: wholeIn(plays, 0),
  }
}
export type ShopSave = ReturnType<typeof normaliseShopSave>

export const readShopSave = (): ShopSave => normaliseShopSave(readStorageSafe<unknown>(KEY, ''))
export const writeShopSave = (save: ShopSave): void => writeSave(KEY, save)

/**
 * Stays at the last level once that has been cleared.
 */
export const nextShopLevel = ({ clearedLevel }: ShopSave): number => wholeIn(clearedLevel + 1, 1, LAST_LEVEL)

/**
 * Gives a new save and does not store it. The reserve and the takings grow after a lost day too,
 * while replaying a lower level cannot set `clearedLevel` back.
 */
export const applyShopResult = (save: ShopSave, { reserveGain, cleared, level, score, revenue }: ShopResult): ShopSave => ({
  ...save,
  reserve: save.reserve + reserveGain,
  clearedLevel: cleared ? Math.max(save.clearedLevel, level) : save.clearedLevel,
  bestScore: Math.max(save.bestScore, score),
  totalRevenue: cents(save.totalRevenue + revenue),
  plays: save.plays + 1,
})
