/** The tables of the tanks: their field in its own units, its walls, and how hard it is. */

export const TANK_WORLD = { width: 330, height: 360, padding: 6, tankRadius: 13, bulletRadius: 3.4 } as const

/**
 * x and y are the top left corner; touchesWall and the mirroring in buildTankWalls both count on
 * that.
 */
export interface WallPlan {
  x: number
  y: number
  width: number
  height: number
  type: 'brick' | 'steel'
}
/**
 * Takes the type first and the place later, so brick(154, 182) is a block of 22 by 22 and
 * brick(54, 124, 66) one of 66 by 22.
 */
const wall =
  (type: WallPlan['type']) =>
  (x: number, y: number, width = 22, height = 22) => ({ x, y, width, height, type })
const [brick, steel] = [wall('brick'), wall('steel')]

/** Tanks need 28 to pass. */
export const TANK_LAYOUTS: WallPlan[][] = [
  [
    steel(154, 128, 22, 44),
    brick(54, 124, 66),
    brick(210, 124, 66),
    brick(54, 186, 22, 66),
    brick(254, 186, 22, 66),
    steel(108, 204, 40),
    steel(182, 204, 40),
    brick(132, 264, 66),
    brick(56, 292, 44),
    brick(230, 292, 44),
  ],
  [
    brick(44, 122, 22, 88),
    brick(264, 122, 22, 88),
    steel(104, 122, 22, 44),
    steel(204, 122, 22, 44),
    brick(154, 182),
    brick(98, 212, 44),
    brick(188, 212, 44),
    steel(154, 268),
    brick(44, 268, 66),
    brick(220, 268, 66),
  ],
  [
    brick(50, 130),
    steel(118, 130),
    brick(190, 130),
    steel(258, 130),
    brick(50, 196),
    brick(118, 196),
    steel(190, 196),
    brick(258, 196),
    steel(50, 262),
    brick(118, 262),
    brick(190, 262),
    steel(258, 262),
  ],
  [
    brick(154, 118, 22, 44),
    steel(154, 178),
    brick(154, 216, 22, 44),
    brick(62, 178, 60),
    brick(208, 178, 60),
    steel(62, 124, 44),
    steel(224, 124, 44),
    brick(62, 234, 44),
    brick(224, 234, 44),
    steel(100, 288),
    steel(208, 288),
  ],
]

/** Where robots appear, the first ones first. */
export const ROBOT_PLACES = [
  { x: 26, y: 28 },
  { x: 304, y: 28 },
  { x: 165, y: 28 },
  { x: 96, y: 28 },
  { x: 234, y: 28 },
  { x: 26, y: 92 },
  { x: 304, y: 92 },
  { x: 130, y: 92 },
  { x: 200, y: 92 },
]
/** Where the duck's tank appears: the first place, or the next one that is free. */
export const OWN_PLACES = [
  { x: 165, y: 334 },
  { x: 96, y: 334 },
  { x: 234, y: 334 },
  { x: 26, y: 334 },
  { x: 304, y: 334 },
  ...ROBOT_PLACES,
]
/**
 * Units per second: a step of 1/60 second moves the tank by about 1.73.
 */
export const OWN_SPEED = 104

/**
 * Times are in seconds. A round keeps the row itself as its config, so a change to a row would
 * reach rounds already running.
 */
export interface TankDifficulty {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  /** Robots in each level. */
  waveSizes: number[]
  lives: number
  /**
   * For all levels together; clearing a level adds nothing to the time left.
   */
  timeLimit: number
  /**
   * Hits that break a brick. Steel gets Infinity instead.
   */
  brickHealth: number
  enemyHealth: number
  /** Robots move only when they decide, which they do nearly all the time. */
  enemySpeed: number
  /**
   * Scaled anew after each decision by a random factor between 0.78 and 1.26. With 0.03 that is
   * 0.023 to 0.038 seconds, so at 60 steps a second a robot decides in every second or third step.
   */
  enemyThinkInterval: number
  playerFireCooldown: number
  enemyFireCooldown: number
  bulletSpeed: number
  /**
   * With 1, a shell survives its first bounce off steel or the edge and is gone at the second.
   */
  bulletBounces: number
  damagePerHit: number
  scoreMultiplier: number
  /**
   * Limits the running score as well as the final one with its bonuses.
   */
  scoreCap: number
  /** Points for two and for three stars. */
  stars: [two: number, three: number]
}

/**
 * Spread first in each row, so a row could still override a value.
 */
const SAME = { enemyThinkInterval: 0.03, damagePerHit: 1, scoreCap: 16_000 }

/**
 * The length of waveSizes is the number of levels. A size above nine, the count of ROBOT_PLACES,
 * would bring no more than nine robots.
 */
export const TANK_DIFFICULTIES: TankDifficulty[] = [
  {
    ...SAME,
    id: 'easy',
    icon: 'seedling',
    waveSizes: [2, 3, 4],
    lives: 4,
    timeLimit: 180,
    brickHealth: 2,
    enemyHealth: 1,
    enemySpeed: 8,
    playerFireCooldown: 0.36,
    enemyFireCooldown: 7,
    bulletSpeed: 120,
    bulletBounces: 1,
    scoreMultiplier: 1,
    stars: [4500, 5100],
  },
  {
    ...SAME,
    id: 'medium',
    icon: 'target',
    waveSizes: [3, 4, 5],
    lives: 3,
    timeLimit: 200,
    brickHealth: 2,
    enemyHealth: 1,
    enemySpeed: 11,
    playerFireCooldown: 0.36,
    enemyFireCooldown: 7,
    bulletSpeed: 124,
    bulletBounces: 1,
    scoreMultiplier: 1.1,
    stars: [5900, 6600],
  },
  {
    ...SAME,
    id: 'hard',
    icon: 'fire',
    waveSizes: [3, 5, 6],
    lives: 3,
    timeLimit: 210,
    brickHealth: 3,
    enemyHealth: 1,
    enemySpeed: 14,
    playerFireCooldown: 0.36,
    enemyFireCooldown: 7,
    bulletSpeed: 124,
    bulletBounces: 2,
    scoreMultiplier: 1.25,
    stars: [7600, 8500],
  },
  {
    ...SAME,
    id: 'expert',
    icon: 'skull',
    waveSizes: [4, 5, 6, 7],
    lives: 3,
    timeLimit: 260,
    brickHealth: 3,
    enemyHealth: 1,
    enemySpeed: 18,
    playerFireCooldown: 0.36,
    enemyFireCooldown: 7,
    bulletSpeed: 130,
    bulletBounces: 2,
    scoreMultiplier: 1.4,
    stars: [13_000, 14_200],
  },
]

/**
 * An id that no row has falls back to the first row, so the order of the table matters.
 */
export const tankDifficulty = (id: unknown): TankDifficulty => TANK_DIFFICULTIES.find((row) => row.id === id) ?? TANK_DIFFICULTIES[0]!
