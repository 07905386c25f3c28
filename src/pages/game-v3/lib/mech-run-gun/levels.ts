/** The tables of the mech's run: the field, how hard it is, whom it meets and what it shoots with. */

/** The ground lies so deep that a mech which never moves hardly meets the boss with its bullets. */
export const MECH_WORLD = { width: 480, height: 512, groundY: 452, playerScreenX: 96, playerRadius: 16 } as const
/** So high the mech can rise. */
export const MECH_CEILING = 142

export interface MechDifficulty {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  /** One for each zone, as the three counts below. */
  levelDistances: number[]
  enemyCounts: number[]
  obstacleCounts: number[]
  pickupCounts: number[]
  lives: number
  timeLimit: number
  runSpeed: number
  verticalSpeed: number
  maxAmmo: number
  /** A second. */
  ammoRegen: number
  reloadTime: number
  enemyHealth: number
  enemySpeed: number
  enemyFireCooldown: number
  enemyBulletSpeed: number
  /** Lives that a hit costs. */
  contactDamage: number
  bossHp: number
  scoreMultiplier: number
  /** For one, two and three stars. */
  starScores: number[]
  scoreCap: number
}

export const MECH_DIFFICULTIES: MechDifficulty[] = [
  {
    id: 'easy',
    icon: 'smile',
    levelDistances: [620, 720, 820],
    enemyCounts: [4, 5, 6],
    obstacleCounts: [2, 2, 3],
    pickupCounts: [2, 2, 2],
    lives: 3,
    timeLimit: 240,
    runSpeed: 88,
    verticalSpeed: 178,
    maxAmmo: 30,
    ammoRegen: 3.4,
    reloadTime: 0.85,
    enemyHealth: 1,
    enemySpeed: 11,
    enemyFireCooldown: 2.75,
    enemyBulletSpeed: 200,
    contactDamage: 1,
    bossHp: 72,
    scoreMultiplier: 0.9,
    starScores: [2200, 3600, 5200],
    scoreCap: 15_500,
  },
  {
    id: 'medium',
    icon: 'target',
    levelDistances: [700, 820, 940],
    enemyCounts: [5, 6, 7],
    obstacleCounts: [3, 3, 4],
    pickupCounts: [2, 2, 2],
    lives: 3,
    timeLimit: 215,
    runSpeed: 92,
    verticalSpeed: 182,
    maxAmmo: 26,
    ammoRegen: 3,
    reloadTime: 0.96,
    enemyHealth: 1,
    enemySpeed: 14,
    enemyFireCooldown: 2.25,
    enemyBulletSpeed: 216,
    contactDamage: 1,
    bossHp: 108,
    scoreMultiplier: 1,
    starScores: [3000, 4900, 6900],
    scoreCap: 22_500,
  },
  {
    id: 'hard',
    icon: 'fire',
    levelDistances: [760, 900, 1040],
    enemyCounts: [6, 7, 8],
    obstacleCounts: [4, 4, 5],
    pickupCounts: [2, 2, 2],
    lives: 2,
    timeLimit: 195,
    runSpeed: 96,
    verticalSpeed: 186,
    maxAmmo: 23,
    ammoRegen: 2.65,
    reloadTime: 1.08,
    enemyHealth: 2,
    enemySpeed: 17,
    enemyFireCooldown: 1.85,
    enemyBulletSpeed: 236,
    contactDamage: 1,
    bossHp: 154,
    scoreMultiplier: 1.14,
    starScores: [4100, 6500, 9100],
    scoreCap: 31_500,
  },
  {
    id: 'expert',
    icon: 'crown',
    levelDistances: [820, 980, 1140],
    enemyCounts: [7, 8, 9],
    obstacleCounts: [5, 5, 6],
    pickupCounts: [2, 2, 2],
    lives: 2,
    timeLimit: 175,
    runSpeed: 100,
    verticalSpeed: 190,
    maxAmmo: 20,
    ammoRegen: 2.3,
    reloadTime: 1.2,
    enemyHealth: 2,
    enemySpeed: 20,
    enemyFireCooldown: 1.55,
    enemyBulletSpeed: 252,
    contactDamage: 1,
    bossHp: 210,
    scoreMultiplier: 1.28,
    starScores: [5400, 8400, 11_600],
    scoreCap: 42_000,
  },
]

export const getMechDifficulty = (id: unknown): MechDifficulty =>
  MECH_DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? MECH_DIFFICULTIES[0]!

/** What comes out of the mech's gun, from the first level to the last. `spread` lies between two bullets, in radians. */
export const MECH_WEAPON_LEVELS = [
  { cooldown: 0.2, bullets: 1, spread: 0, bulletSpeed: 480, damage: 2 },
  { cooldown: 0.18, bullets: 2, spread: 0.05, bulletSpeed: 500, damage: 2 },
  { cooldown: 0.16, bullets: 3, spread: 0.05, bulletSpeed: 520, damage: 2 },
  { cooldown: 0.14, bullets: 3, spread: 0.05, bulletSpeed: 540, damage: 3 },
] as const
export const TOP_WEAPON = MECH_WEAPON_LEVELS.length
/** Modules for the next one. */
export const MODULES_A_LEVEL = 2

/** Speed, hits and bullets are those of the difficulty, and so much more. `over` the ground stands its middle; drones fly. */
export const MECH_ENEMIES = {
  crawler: { radius: 19, speed: 3, hp: 0, over: 23, bulletRadius: 3.8, bulletSpeed: 0, points: 24 },
  drone: { radius: 16, speed: 6, hp: 0, over: 0, bulletRadius: 3.8, bulletSpeed: 0, points: 35 },
  gunner: { radius: 22, speed: 1, hp: 1, over: 27, bulletRadius: 4.6, bulletSpeed: 28, points: 55 },
} as const
export type MechEnemyKind = keyof typeof MECH_ENEMIES

export const MECH_OBSTACLES = {
  barrier: { width: 58, height: 48, hp: 2 },
  spike: { width: 48, height: 34, hp: 1 },
  mine: { width: 38, height: 30, hp: 1 },
} as const
export type MechObstacleKind = keyof typeof MECH_OBSTACLES
