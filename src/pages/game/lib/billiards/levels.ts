/** The table, in its own units, and what makes it harder. */

export const TABLE = { width: 360, height: 640 }
export const RAIL = 24
export const PLAYFIELD = { left: RAIL, right: TABLE.width - RAIL, top: RAIL, bottom: TABLE.height - RAIL }
export const BALL_RADIUS = 9.5
export const CUE_START = { x: 180, y: 490 }
export const BUMPER_RADIUS = 13

export const POCKETS = [
  { id: 'top-left', x: 32, y: 32, radius: 18 },
  { id: 'top-right', x: 328, y: 32, radius: 18 },
  { id: 'left', x: 25, y: 320, radius: 19 },
  { id: 'right', x: 335, y: 320, radius: 19 },
  { id: 'bottom-left', x: 32, y: 608, radius: 18 },
  { id: 'bottom-right', x: 328, y: 608, radius: 18 },
] as const

/** Balls in each row, seen from the far end: the last one points at the cue ball. */
export const RACKS: Record<number, number[]> = { 4: [1, 2, 1], 6: [3, 2, 1], 8: [2, 3, 2, 1], 10: [4, 3, 2, 1] }

export const BALL_COLOURS = ['#F4B93B', '#3F7FD6', '#E4574B', '#8A5CC7', '#F2873A', '#2F9E6E', '#B0413E', '#4A4F5C', '#E77FA6', '#35A9B8']

export interface BilliardsLevel {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  ballCount: number
  maxShots: number
  /** Seconds. */
  timeLimit: number
  obstacleCount: number
  /** The cue's strength before one has aimed, from 0 to 1. */
  hintPower: number
  /** Of the cue ball at the least and at full strength, in units a second; no ball is ever faster. */
  minSpeed: number
  maxSpeed: number
  ballBounce: number
  cushionBounce: number
  obstacleBounce: number
  /** What the cloth takes in a second: a share of the speed, and so many units. */
  drag: number
  friction: number
  scoreMultiplier: number
  scoreCap: number
  /** Points for two and for three stars. */
  stars: [two: number, three: number]
}

const SAME = {
  hintPower: 0.5,
  minSpeed: 160,
  maxSpeed: 900,
  ballBounce: 0.95,
  cushionBounce: 0.78,
  obstacleBounce: 0.9,
  drag: 0.55,
  friction: 26,
  scoreCap: 6000,
}

export const BILLIARDS_LEVELS: BilliardsLevel[] = [
  {
    ...SAME,
    id: 'easy',
    icon: 'clover',
    ballCount: 4,
    maxShots: 12,
    timeLimit: 180,
    obstacleCount: 0,
    scoreMultiplier: 1,
    stars: [1600, 1850],
  },
  {
    ...SAME,
    id: 'medium',
    icon: 'lightning',
    ballCount: 6,
    maxShots: 14,
    timeLimit: 210,
    obstacleCount: 1,
    scoreMultiplier: 1.12,
    stars: [2100, 2400],
  },
  {
    ...SAME,
    id: 'hard',
    icon: 'fire',
    ballCount: 8,
    maxShots: 16,
    timeLimit: 240,
    obstacleCount: 2,
    scoreMultiplier: 1.25,
    stars: [2800, 3200],
  },
  {
    ...SAME,
    id: 'expert',
    icon: 'rocket',
    ballCount: 10,
    maxShots: 17,
    timeLimit: 270,
    obstacleCount: 3,
    scoreMultiplier: 1.37,
    stars: [3300, 3700],
  },
]

export const billiardsLevel = (id: unknown): BilliardsLevel => BILLIARDS_LEVELS.find((level) => level.id === id) ?? BILLIARDS_LEVELS[0]!
