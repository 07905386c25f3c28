/** The tables of the siege: how hard it is, who comes, and what makes the duck stronger. */
import type { TextKeys } from '@/utils/i18n'

/** Enemies come in at least `padding` away from its edges. */
export const ARENA = { width: 360, height: 620, padding: 18 } as const

export interface SurvivalDifficulty {
  id: TextKeys['gameKit']
  icon: string
  /** Whoever lasts so many seconds has won. */
  duration: number
  maxHealth: number
  maxEnemies: number
  playerSpeed: number
  /** Seconds between two volleys at first. */
  attackInterval: number
  projectileDamage: number
  projectileCount: number
  projectilePierce: number
  projectileSpeed: number
  enemySpeedScale: number
  /** Of the seconds between their shots; the smaller, the faster these fly, too. */
  enemyFireScale: number
  spawnInterval: number
  waveDuration: number
  firstRingAt: number
  ringInterval: number
  ringCount: number
  upgradeInterval: number
  scoreCap: number
  /** For one, two and three stars. */
  starScores: readonly number[]
}

const row = (
  id: TextKeys['gameKit'],
  icon: string,
  [duration, maxEnemies, spawnInterval, enemySpeedScale, enemyFireScale, ringCount, scoreCap]: readonly [
    number,
    number,
    number,
    number,
    number,
    number,
    number,
  ],
  starScores: readonly number[],
): SurvivalDifficulty => ({
  id,
  icon,
  duration,
  maxHealth: 3,
  maxEnemies,
  playerSpeed: 320,
  attackInterval: 0.45,
  projectileDamage: 1,
  projectileCount: 1,
  projectilePierce: 0,
  projectileSpeed: 440,
  enemySpeedScale,
  enemyFireScale,
  spawnInterval,
  waveDuration: 12,
  firstRingAt: 15,
  ringInterval: 18,
  ringCount,
  upgradeInterval: 9,
  scoreCap,
  starScores,
})

export const SURVIVAL_DIFFICULTIES: SurvivalDifficulty[] = [
  row('easy', 'smile', [60, 16, 1.3, 1, 1, 6, 12_000], [3500, 5500, 7000]),
  row('medium', 'target', [75, 20, 1.15, 1.1, 0.85, 7, 20_000], [7000, 11_000, 14_000]),
  row('hard', 'fire', [90, 24, 1, 1.2, 0.7, 8, 28_000], [12_000, 19_000, 25_000]),
  row('expert', 'crown', [105, 28, 0.9, 1.3, 0.6, 9, 36_000], [18_000, 28_000, 34_000]),
]

/** `weave` is how fast they sway, in units a second; the angles are those of a volley, around its aim. */
export const SURVIVAL_ENEMIES = {
  scout: { health: 1, radius: 12, speed: 46, score: 20, weave: 14, fireInterval: 4.5, angles: [0] },
  shard: { health: 2, radius: 13, speed: 58, score: 30, weave: 26, fireInterval: 4, angles: [0] },
  orbiter: { health: 3, radius: 15, speed: 38, score: 45, weave: 34, fireInterval: 5, angles: [-0.17, 0, 0.17] },
  brute: { health: 6, radius: 19, speed: 30, score: 80, weave: 8, fireInterval: 5.5, angles: [-0.08, 0.08] },
} as const
export type SurvivalKind = keyof typeof SURVIVAL_ENEMIES

export type SurvivalUpgrade = 'rapid_fire' | 'twin_shot' | 'power_core' | 'piercing' | 'repair' | 'guard_plate'
