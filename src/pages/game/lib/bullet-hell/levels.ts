/** The tables of the storm: how hard it is, what the duck shoots with, and who flies in which order. */
import type { TextKeys } from '@/utils/i18n'

export const HELL_FIELD = { width: 360, height: 640 } as const

export interface HellDifficulty {
  id: TextKeys['gameKit']
  icon: string
  timeLimit: number
  lives: number
  bossHp: number
  bossWave: number
  playerSpeed: number
  /** Seconds between two volleys. */
  autoFireInterval: number
  /** Seconds between two waves at first; later ones follow sooner. */
  spawnInterval: number
  enemyHpScale: number
  enemySpeedScale: number
  bulletSpeedScale: number
  scoreCap: number
  /** For one, two and three stars. */
  starScores: readonly number[]
}

export const HELL_DIFFICULTIES: HellDifficulty[] = [
  {
    id: 'easy',
    icon: 'smile',
    timeLimit: 150,
    lives: 5,
    bossHp: 160,
    bossWave: 8,
    playerSpeed: 420,
    autoFireInterval: 0.2,
    spawnInterval: 4,
    enemyHpScale: 0.8,
    enemySpeedScale: 0.9,
    bulletSpeedScale: 0.8,
    scoreCap: 6000,
    starScores: [700, 1300, 1700],
  },
  {
    id: 'medium',
    icon: 'target',
    timeLimit: 180,
    lives: 4,
    bossHp: 260,
    bossWave: 11,
    playerSpeed: 420,
    autoFireInterval: 0.2,
    spawnInterval: 3.7,
    enemyHpScale: 1,
    enemySpeedScale: 1,
    bulletSpeedScale: 0.9,
    scoreCap: 8000,
    starScores: [1000, 1900, 2500],
  },
  {
    id: 'hard',
    icon: 'fire',
    timeLimit: 210,
    lives: 4,
    bossHp: 380,
    bossWave: 14,
    playerSpeed: 420,
    autoFireInterval: 0.2,
    spawnInterval: 3.4,
    enemyHpScale: 1.2,
    enemySpeedScale: 1.05,
    bulletSpeedScale: 1,
    scoreCap: 10_000,
    starScores: [1400, 2600, 3400],
  },
  {
    id: 'expert',
    icon: 'crown',
    timeLimit: 240,
    lives: 3,
    bossHp: 520,
    bossWave: 17,
    playerSpeed: 420,
    autoFireInterval: 0.2,
    spawnInterval: 3.1,
    enemyHpScale: 1.4,
    enemySpeedScale: 1.1,
    bulletSpeedScale: 1.1,
    scoreCap: 12_000,
    starScores: [1800, 3400, 4500],
  },
]

/** Each offset is a bullet beside the duck; the outermost ones fly apart by `spread`, in radians. */
export const HELL_WEAPON_LEVELS = [
  { offsets: [-5, 5], spread: 0, damage: 1 },
  { offsets: [-9, 0, 9], spread: 0.05, damage: 1 },
  { offsets: [-12, -4, 4, 12], spread: 0.09, damage: 1 },
  { offsets: [-14, -7, 0, 7, 14], spread: 0.13, damage: 1 },
] as const
export const TOP_WEAPON = HELL_WEAPON_LEVELS.length
/** Modules for the next one. */
export const MODULES_A_LEVEL = 3

export const HELL_ENEMY_KINDS = {
  scout: { hp: 2, radius: 13, speed: 58, shootInterval: 4, pattern: 'aimed', points: 30 },
  striker: { hp: 4, radius: 15, speed: 50, shootInterval: 4.5, pattern: 'fan', points: 50 },
  sentry: { hp: 9, radius: 18, speed: 38, shootInterval: 5, pattern: 'ring', points: 110 },
} as const
export type HellKind = keyof typeof HELL_ENEMY_KINDS
export type HellPattern = (typeof HELL_ENEMY_KINDS)[HellKind]['pattern']

/** Where each enemy of a wave comes in, from the middle of the upper edge. */
export const HELL_FORMATIONS: readonly (readonly (readonly [dx: number, dy: number])[])[] = [
  [
    [-90, 0],
    [0, -26],
    [90, 0],
  ],
  [
    [-120, -40],
    [-40, 0],
    [40, 0],
    [120, -40],
  ],
  [
    [-110, 0],
    [-55, -24],
    [0, -48],
  ],
  [
    [110, 0],
    [55, -24],
    [0, -48],
  ],
  [
    [-70, 0],
    [70, 0],
    [-70, -52],
    [70, -52],
  ],
]
