/** The tables of the jumping game: its world, in units of the course, and how hard it is. */

export const JUMP_WORLD = {
  viewWidth: 340,
  viewHeight: 360,
  groundY: 330,
  playerWidth: 26,
  playerHeight: 36,
  finishWidth: 58,
  finishHeight: 96,
} as const
/** Where the duck sets out. */
export const START_X = 78
/** Shares of the way, after the start, from which one goes on when a life is lost. */
export const CHECKPOINTS = [0.28, 0.54, 0.79] as const

export interface JumpDifficulty {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  /** One for each level. */
  levelLengths: number[]
  lives: number
  timeLimit: number
  playerSpeed: number
  /** Negative: upwards. */
  jumpVelocity: number
  gravity: number
  platformCount: number
  /** Every so many platforms one moves. */
  movingEvery: number
  /** Levels for each bounce pad. */
  bounceEvery: number
  hazardCount: number
  walkerCount: number
  droneCount: number
  enemySpeed: number
  droneSpeed: number
  /** The share of a level's star sand that opens its gate. */
  collectRatio: number
  scoreMultiplier: number
  /** Points for a second that is left. */
  timeBonusRate: number
  scoreCap: number
  /** Points for two and for three stars. */
  stars: [two: number, three: number]
}

const SAME = { playerSpeed: 190, jumpVelocity: -600, gravity: 1500, scoreCap: 30_000 }

export const JUMP_DIFFICULTIES: JumpDifficulty[] = [
  {
    ...SAME,
    id: 'easy',
    icon: 'seedling',
    levelLengths: [1500, 1800],
    lives: 5,
    timeLimit: 150,
    platformCount: 6,
    movingEvery: 5,
    bounceEvery: 2,
    hazardCount: 1,
    walkerCount: 2,
    droneCount: 1,
    enemySpeed: 34,
    droneSpeed: 32,
    collectRatio: 0.45,
    scoreMultiplier: 1,
    timeBonusRate: 6,
    stars: [6200, 7400],
  },
  {
    ...SAME,
    id: 'medium',
    icon: 'tree',
    levelLengths: [1600, 1850, 2100],
    lives: 4,
    timeLimit: 190,
    platformCount: 7,
    movingEvery: 4,
    bounceEvery: 2,
    hazardCount: 2,
    walkerCount: 3,
    droneCount: 1,
    enemySpeed: 42,
    droneSpeed: 38,
    collectRatio: 0.55,
    scoreMultiplier: 1.05,
    timeBonusRate: 7,
    stars: [11_000, 12_800],
  },
  {
    ...SAME,
    id: 'hard',
    icon: 'mountain',
    levelLengths: [1900, 2200, 2500],
    lives: 3,
    timeLimit: 200,
    platformCount: 8,
    movingEvery: 3,
    bounceEvery: 2,
    hazardCount: 3,
    walkerCount: 4,
    droneCount: 2,
    enemySpeed: 50,
    droneSpeed: 46,
    collectRatio: 0.62,
    scoreMultiplier: 1.1,
    timeBonusRate: 8,
    stars: [15_000, 17_000],
  },
  {
    ...SAME,
    id: 'expert',
    icon: 'rocket',
    levelLengths: [2000, 2300, 2600, 2900],
    lives: 3,
    timeLimit: 240,
    platformCount: 9,
    movingEvery: 3,
    bounceEvery: 2,
    hazardCount: 4,
    walkerCount: 5,
    droneCount: 2,
    enemySpeed: 58,
    droneSpeed: 54,
    collectRatio: 0.68,
    scoreMultiplier: 1.15,
    timeBonusRate: 9,
    stars: [23_000, 25_500],
  },
]

export const jumpDifficulty = (id: unknown): JumpDifficulty => JUMP_DIFFICULTIES.find((row) => row.id === id) ?? JUMP_DIFFICULTIES[0]!
