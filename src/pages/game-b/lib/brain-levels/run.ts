/** A run through all levels: what was cleared how well, the hints, the time, and what it is worth. Runs are never changed, only replaced. */
import { clamp } from '@/utils/clamp'
import type { BrainLevelState } from './judge'
import { BRAIN_LEVELS } from './levels'

export const BRAIN_HINTS = 3
/** Seconds. */
export const BRAIN_TIME = 900

export interface BrainRun {
  levelId: number
  cleared: number[]
  stars: Record<number, number>
  /** `events` is the second at which the level was cleared. */
  detail: Record<number, { wrong: number; hint_used: boolean; stars: number; events: number }>
  hintsUsed: number
  hintsByLevel: Record<number, boolean>
  elapsed: number
  result: 'win' | 'lose' | null
  /** How many events meant something to a level's answer. */
  eventCount: number
}

export const brainNewRun = (levelId = 1): BrainRun => ({
  levelId: clamp(levelId, 1, BRAIN_LEVELS.length),
  cleared: [],
  stars: {},
  detail: {},
  hintsUsed: 0,
  hintsByLevel: {},
  elapsed: 0,
  result: null,
  eventCount: 0,
})

export function brainClearLevel(run: BrainRun, levelId: number, { wrong, elapsed }: BrainLevelState): BrainRun {
  if (run.cleared.includes(levelId)) return run
  const hint_used = !!run.hintsByLevel[levelId]
  const stars = !hint_used && wrong <= 1 ? 3 : wrong <= 3 ? 2 : 1
  const isLast = levelId >= BRAIN_LEVELS.length
  return {
    ...run,
    cleared: [...run.cleared, levelId],
    stars: { ...run.stars, [levelId]: stars },
    detail: { ...run.detail, [levelId]: { wrong, hint_used, stars, events: elapsed } },
    ...(isLast ? { result: 'win' } : { levelId: levelId + 1 }),
  }
}

export const brainHintsLeft = ({ hintsUsed }: BrainRun): number => clamp(BRAIN_HINTS - hintsUsed, 0, BRAIN_HINTS)

export function brainUseHint(run: BrainRun, levelId: number): { run: BrainRun; ok: boolean; hintsLeft: number } {
  if (run.hintsUsed >= BRAIN_HINTS) return { run, ok: false, hintsLeft: 0 }
  const next = { ...run, hintsUsed: run.hintsUsed + 1, hintsByLevel: { ...run.hintsByLevel, [levelId]: true } }
  return { run: next, ok: true, hintsLeft: brainHintsLeft(next) }
}

export function brainTickRun(run: BrainRun, runSeconds: number): BrainRun {
  if (run.result) return run
  const elapsed = Math.max(run.elapsed, runSeconds)
  return { ...run, elapsed, result: elapsed >= BRAIN_TIME ? 'lose' : null }
}

const STAR_POINTS = [0, 3, 8, 15]

/** Only a won run is paid for the time that it left. */
export function brainRunScore({ cleared, stars, elapsed }: BrainRun, withTimeBonus: boolean): number {
  const levels = cleared.reduce((sum, id) => sum + 10 + STAR_POINTS[clamp(stars[id] ?? 1, 1, 3)]!, 0)
  const bonus = withTimeBonus ? Math.max(0, Math.floor((BRAIN_TIME - elapsed) / 3)) : 0
  return clamp(levels + bonus, 0, 25 * BRAIN_LEVELS.length + BRAIN_TIME / 3)
}

export const brainTotalStars = ({ stars }: BrainRun): number => Object.values(stars).reduce((sum, count) => sum + count, 0)
