/** What a round of the jumping game was worth, and where its next star sand lies. */
import { clamp } from '@/utils/clamp'
import type { JumpRound, StarSand } from './course'
import { isGateOpen } from './rules'

/**
 * Adds the closing bonuses to the points earned on the way, without changing the round. A lost
 * round gets them as well, only without the 560 for winning.
 */
export function buildJumpResult(round: JumpRound) {
  const { config, status, lives, timeLeft, hitsTaken, bestCombo, levelsCleared } = round
  const { scoreMultiplier, scoreCap, stars } = config
  const won = status === 'won'
  const share = clamp(round.collectiblesCollected / Math.max(1, round.collectiblesAvailable), 0, 1)
  // Each part is rounded by itself. On medium, 4 lives left give 170 * 4 * 1.05 = 714. The time
  // bonus has its own rate and no multiplier.
  const bonuses =
    Math.round(680 * share * scoreMultiplier) +
    Math.round(170 * lives * scoreMultiplier) +
    Math.round(timeLeft * config.timeBonusRate) +
    Math.round(230 * levelsCleared * scoreMultiplier) +
    24 * round.enemiesDefeated +
    38 * Math.max(0, bestCombo - 1) +
    (won ? 560 : 0)
  // The cap is applied again, because the bonuses come on top of a score that `earn` had already
  // limited.
  const score = clamp(round.score + bonuses - 30 * hitsTaken, 0, scoreCap)
  // Winning gives one star and each threshold reached one more: 12,000 on medium passes 11,000 but
  // not 12,800, so two.
  return {
    score,
    won,
    stars: won ? 1 + stars.filter((least) => score >= least).length : 0,
    levels_cleared: levelsCleared,
    collectibles_collected: round.collectiblesCollected,
    collectibles_total: round.collectiblesAvailable,
    enemies_defeated: round.enemiesDefeated,
    lives_left: lives,
    time_left: Math.floor(timeLeft),
    hits_taken: hitsTaken,
    best_combo: bestCombo,
    score_cap: scoreCap,
  }
}

/** The nearest star sand while some is needed, then the gate. */
export function findJumpGuide(round: JumpRound): StarSand | 'goal' | undefined {
  if (round.status !== 'playing') return undefined
  if (isGateOpen(round)) return 'goal'
  const { x, y, width, height } = round.player
  const far = (star: StarSand) => Math.hypot(star.x - x - width / 2, star.y - y - height / 2)
  // Of two equally near the earlier one stays; with none left the answer is undefined.
  return round.collectibles
    .filter(({ collected }) => !collected)
    .reduce<StarSand | undefined>((nearest, next) => (nearest && far(nearest) <= far(next) ? nearest : next), undefined)
}
