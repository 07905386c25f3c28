/** What a run of the mech comes to, and what to do next in it. */
import { type TextKeys } from '@/utils/i18n'
import type { MechRound } from './course'
import { MECH_WORLD } from './levels'

/**
 * Reads the round without changing it. `round.score` already holds the difficulty's multiplier, so
 * only the pay for lives and zones is raised here; time, streak, obstacles and hits count the same
 * everywhere. On medium, 5000 points with 2 lives, 3 zones, 60.4 seconds, a best streak of 4, 3
 * obstacles and 1 hit win 6939, which is three stars.
 */
export function buildMechResult({ config, status, lives, levelsCleared, timeLeft, bestCombo, ...round }: MechRound) {
  const { scoreMultiplier, scoreCap, starScores } = config
  const won = status === 'won'
  const raised = (points: number) => Math.round(points * scoreMultiplier)
  const sum =
    round.score +
    raised(170 * lives) +
    Math.round(2.2 * timeLeft) +
    raised(260 * levelsCleared) +
    48 * Math.max(0, bestCombo - 1) +
    18 * round.obstaclesDestroyed +
    (won ? 520 : 0) -
    32 * round.hitsTaken
  // Held between 0 and the cap before the stars are counted, so they are judged by the score that
  // is shown. A win gets one star even below the first mark, a loss none.
  const score = Math.min(scoreCap, Math.max(0, sum))
  return {
    score,
    won,
    stars: won ? Math.max(1, starScores.filter((least) => score >= least).length) : 0,
    lives_left: lives,
    levels_cleared: levelsCleared,
    time_left: Math.floor(timeLeft),
    best_combo: bestCombo,
    enemies_destroyed: round.enemiesDestroyed,
    obstacles_destroyed: round.obstaclesDestroyed,
    weapon_level: round.weaponLevel,
    boss_defeated: round.bossDefeated,
    score_cap: scoreCap,
  }
}

export interface MechHint {
  type: 'reload' | 'ammo' | 'boss' | 'upgrade' | 'enemy' | 'obstacle' | 'advance'
  /** The thing that it is about. */
  targetId?: string
  direction: 'up' | 'down' | 'hold'
  /** A key of the game's texts, and its number. */
  message: TextKeys['mechRunGunPage']
  n?: number
}

/** Nearer than this to its height, the mech need not move. */
const NEAR = 12
/**
 * `filter` makes a new list, so sorting it leaves the round's own order alone.
 */
const firstOf = <T extends { active: boolean; x: number }>(things: T[], isAhead: (thing: T) => boolean): T | undefined =>
  things.filter((thing) => thing.active && isAhead(thing)).sort((one, other) => one.x - other.x)[0]

/**
 * The first case that fits wins, from the most pressing to plain running on. There is no hint once
 * the round is over.
 */
export function pickMechHint(round: MechRound): MechHint | undefined {
  const { player, boss, distance, levelDistance } = round
  if (round.status !== 'playing' || !player.active) return undefined
  // y grows downwards. With the mech at 300, 287 is up, 313 is down, and 288 to 312 is hold.
  const towards = (y: number) => (y < player.y - NEAR ? 'up' : y > player.y + NEAR ? 'down' : 'hold')
  const isAhead = ({ x }: { x: number }) => x >= player.x - 20

  // Has to come before the look at the ammo: a gun that reloads is empty and would get that hint
  // instead.
  if (round.reloadTimer > 0)
    return { type: 'reload', direction: 'hold', message: 'hintReload', n: Math.max(1, Math.ceil(10 * round.reloadTimer) / 10) }
  if (round.ammo <= 2) return { type: 'ammo', direction: 'hold', message: 'hintAmmo' }
  if (boss?.active) return { type: 'boss', targetId: boss.id, direction: towards(boss.y), message: 'hintBoss' }
  const pickup = firstOf(round.pickups, isAhead)
  // Less the distance, x is the place on the screen. A module at 440 or beyond is passed over for
  // now, and the enemies get their turn.
  if (pickup && pickup.x - distance < MECH_WORLD.width - 40)
    return { type: 'upgrade', targetId: pickup.id, direction: towards(pickup.y), message: 'hintUpgrade' }
  const enemy = firstOf(round.enemies, isAhead)
  if (enemy)
    return {
      type: 'enemy',
      targetId: enemy.id,
      direction: towards(enemy.y),
      message: enemy.type === 'drone' ? 'hintInAir' : 'hintOnGround',
    }
  // x is the left edge here, so an obstacle counts until its right edge is behind the mech's
  // middle.
  const obstacle = firstOf(round.obstacles, ({ x, width }) => x + width >= player.x)
  // The height to fly at is 50 above the top of the box, the mech's radius and 34 more: a top at
  // 404 leads to 354.
  if (obstacle)
    return {
      type: 'obstacle',
      targetId: obstacle.id,
      direction: towards(obstacle.y - MECH_WORLD.playerRadius - 34),
      message: 'hintObstacle',
    }
  const isLast = round.level === round.config.levelDistances.length
  return { type: 'advance', direction: 'hold', message: isLast ? 'hintToBoss' : 'hintAdvance', n: Math.ceil(levelDistance - distance) }
}
