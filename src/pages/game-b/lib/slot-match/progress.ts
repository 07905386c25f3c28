/** How far the member has come, on the device: the highest level that is open, and the best score of each. */
import { recordOf } from '@/utils/fields'
import { clampSlotMatchLevel, SLOT_MATCH_MAX_LEVEL } from './levels'

export const SLOT_MATCH_PROGRESS_KEY = 'slot_match_progress_v1'

export interface SlotMatchProgress {
  max_level: number
  best: Record<string, number>
}

/** Old or damaged entries count as none. */
export function parseSlotMatchProgress(stored: unknown): SlotMatchProgress {
  const { max_level, best } = recordOf(stored)
  const entries = Object.entries(recordOf(best)).map(([level, score]) => [Math.trunc(Number(level)), Math.floor(Number(score))] as const)
  return {
    max_level: clampSlotMatchLevel(max_level),
    best: Object.fromEntries(
      entries.filter(([level, score]) => level >= 1 && level <= SLOT_MATCH_MAX_LEVEL && score > 0 && Number.isFinite(score)),
    ),
  }
}

export function recordSlotMatchWin(stored: unknown, level: number, score: number) {
  const { max_level, best } = parseSlotMatchProgress(stored)
  const won = clampSlotMatchLevel(level)
  const unlocked_next = Math.min(SLOT_MATCH_MAX_LEVEL, won + 1)
  return {
    max_level: Math.max(max_level, unlocked_next),
    best: { ...best, [won]: Math.max(best[won] ?? 0, Math.floor(score), 0) },
    unlocked_next,
  }
}
