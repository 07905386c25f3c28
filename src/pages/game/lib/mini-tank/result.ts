/** What a round of tanks was worth. */
import { clamp } from '@/utils/clamp'
import type { TankRound } from './field'

export function buildTankResult({ config, status, ...round }: TankRound) {
  const { scoreMultiplier, scoreCap, stars } = config
  const won = status === 'won'
  // A lost round gets these too, except for the 420. On easy, two lives, one cleared level, a best
  // streak of three and no time left give 300 + 210 + 90 = 600.
  const bonuses =
    Math.round(150 * round.lives * scoreMultiplier) +
    Math.round(2.1 * round.timeLeft) +
    Math.round(210 * round.levelsCleared * scoreMultiplier) +
    45 * Math.max(0, round.bestCombo - 1) +
    (won ? 420 : 0)
  // With those bonuses, 1000 points and one hit taken end at 1000 + 600 - 28 = 1572.
  const score = clamp(round.score + bonuses - 28 * round.hitsTaken, 0, scoreCap)
  return {
    score,
    won,
    stars: won ? 1 + stars.filter((least) => score >= least).length : 0,
    lives_left: round.lives,
    levels_cleared: round.levelsCleared,
    time_left: Math.floor(round.timeLeft),
    best_combo: round.bestCombo,
    enemies_destroyed: round.enemiesDestroyed,
    score_cap: scoreCap,
  }
}
