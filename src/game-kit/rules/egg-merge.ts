/** What the merging pool pays: the server books it, and the app names the same sums. */

export interface MergeMilestone {
  tier: number
  /** Gold eggs for reaching it, on top of those for the ones before. */
  eggs: number
}

/** The king egg brings a day's eggs: hardly anybody ever makes it. */
export const MERGE_MILESTONES: MergeMilestone[] = [
  { tier: 3, eggs: 5 },
  { tier: 5, eggs: 20 },
  { tier: 7, eggs: 100 },
]

export const mergeReward = (highestTier: number): number =>
  MERGE_MILESTONES.reduce((sum, { tier, eggs }) => sum + (tier <= highestTier ? eggs : 0), 0)

/** A new egg of a tier scores this. */
export const mergePoints = (tier: number): number => 2 * tier ** 2

/** The lowest score with which a tier can be reached, when only eggs of the second tier were dropped. */
export function leastScoreFor(tier: number): number {
  let score = 0
  for (let made = tier, eggs = 1; made > 2; made--, eggs *= 2) score += eggs * mergePoints(made)
  return score
}

/** Seconds between two eggs. Whoever aims takes as long, and with more eggs the king would come to whoever only sorts small from large. */
export const COOL_DOWN = 1.5
/** So soon a tier can be reached at the earliest, when only eggs of the second tier were dropped. */
export const leastSecondsFor = (tier: number): number => COOL_DOWN * (2 ** Math.max(0, tier - 2) - 1)
