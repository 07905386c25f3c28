/** How far the member has come, on the device: the levels that are open, and the best stars of each. */
import { recordOf } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { clampLevel } from './create'
import { PUZZLE_100_LEVEL_COUNT } from './levels'

/**
 * The name under which keepProgress writes and readProgress reads, so both must go on using the
 * same one.
 */
export const PUZZLE_100_PROGRESS_KEY = 'puzzle_100_progress_v1'

/**
 * maxUnlocked is the highest open level, and every level below it counts as open too. stars has an
 * entry just for levels with at least one star.
 */
export interface Puzzle100Progress {
  version: 1
  maxUnlocked: number
  /** Rising, each once. */
  completedLevels: number[]
  stars: Record<number, number>
}

/**
 * NaN fails both comparisons, so a value that was no number is dropped by the same test as 0 or
 * 120.
 */
const isLevel = (level: number) => level >= 1 && level <= PUZZLE_100_LEVEL_COUNT

/** Old or damaged entries count as none. */
export function puzzle100NormalizeProgress(value: unknown = {}): Puzzle100Progress {
  const { maxUnlocked, completedLevels, stars } = recordOf(value)
  // Flooring comes before the range test, so '5' and 5.7 both become 5, and the Set below then
  // sees them as one level.
  const levels = (Array.isArray(completedLevels) ? completedLevels : []).map((level) => Math.floor(Number(level))).filter(isLevel)
  const completed = [...new Set(levels)].sort((a, b) => a - b)
  // Counts above 3 drop to 3. A count that is no number stays NaN through Math.min and then fails
  // count > 0, so its level has no entry.
  const counts = Object.entries(recordOf(stars))
    .map(([level, count]) => [Math.floor(Number(level)), Math.min(3, Math.floor(Number(count)))] as const)
    .filter(([level, count]) => isLevel(level) && count > 0)
  // A completed level opens the one after it, whatever maxUnlocked says: 2 with level 5 completed
  // gives max(2, 6) = 6.
  return {
    version: 1,
    maxUnlocked: clampLevel(Math.max(Math.floor(Number(maxUnlocked)) || 0, (completed.at(-1) ?? 0) + 1)),
    completedLevels: completed,
    stars: Object.fromEntries(counts),
  }
}

/**
 * Hands back new progress and leaves the given one as it was. The merged values go through the
 * normaliser again, which sorts the levels, drops a repeated win and holds level + 1 within the
 * last level.
 */
export function puzzle100RecordWin(progress: unknown, levelNumber: number, stars = 1): Puzzle100Progress {
  const knownProgress = puzzle100NormalizeProgress(progress)
  const level = clampLevel(levelNumber)
  return puzzle100NormalizeProgress({
    maxUnlocked: Math.max(knownProgress.maxUnlocked, level + 1),
    completedLevels: [...knownProgress.completedLevels, level],
    stars: { ...knownProgress.stars, [level]: Math.max(knownProgress.stars[level] ?? 0, Math.min(3, Math.max(1, stars))) },
  })
}

export const isUnlocked = ({ maxUnlocked }: Puzzle100Progress, level: number): boolean => clampLevel(level, 99) <= maxUnlocked

export const readProgress = () => readSave(PUZZLE_100_PROGRESS_KEY, puzzle100NormalizeProgress)
export const keepProgress = (progress: Puzzle100Progress) => writeSave(PUZZLE_100_PROGRESS_KEY, progress)
