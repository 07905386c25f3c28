/** The pinball table, in its own units, and what makes it harder. */
import type { Circle } from '@/game-kit/rules/circles'

export const TABLE = { width: 360, height: 620 }
export const BALL_RADIUS = 9
/** The wall between the table and the lane from which balls are sent off. */
export const LANE = { x: 296, top: 469 }
export const SPRING = { x: 329, y: 589 }
export const CORE = { x: 180, y: 118, radius: 20, points: 85 }
/** Where the balls of a full star come from. */
export const MULTIBALL = { x: 180, y: 210.8 }

interface Place {
  x: number
  y: number
}
type Line = readonly [from: Place, to: Place]
/** They lead balls from the edges to the paddles. */
export const GUIDES: Line[] = [
  [
    { x: 0, y: 440 },
    { x: 76, y: 516 },
  ],
  [
    { x: LANE.x, y: LANE.top },
    { x: 284, y: 516 },
  ],
]
/** Closes the lane behind a ball that has left it. */
export const GATE: Line = [
  { x: TABLE.width, y: 405 },
  { x: LANE.x, y: LANE.top },
]

export interface BumperPlace extends Circle {
  colour: string
  points: number
}
const bumper = (x: number, y: number, radius: number, colour: string, points: number): BumperPlace => ({ x, y, radius, colour, points })
export const BUMPERS = [
  bumper(88, 176, 20, '#F26D5B', 40),
  bumper(272, 176, 20, '#F26D5B', 40),
  bumper(180, 268, 22, '#4FA7E0', 30),
  bumper(104, 346, 17, '#8A5CC7', 25),
  bumper(256, 346, 17, '#8A5CC7', 25),
]

export const PADDLE = { left: 79, right: 281, y: 520, length: 82, rest: -0.42, active: 0.5, speed: 15, thickness: 5.5 }
/** A paddle that swung at nothing lifts weakly for so many seconds. */
export const TIRED = { seconds: 0.5, speed: 4, bounce: 0.6 }

export interface PinballLevel {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  lives: number
  /** Seconds. */
  timeLimit: number
  /** Who has it at the end has won. */
  targetScore: number
  /** Hits that fill the star. */
  mechanismThreshold: number
  maxBalls: number
  gravity: number
  maxBallSpeed: number
  launchSpeed: number
  springMaxCompression: number
}

const SAME = { timeLimit: 90, targetScore: 3000, maxBallSpeed: 820, springMaxCompression: 60 }
export const PINBALL_LEVELS: PinballLevel[] = [
  { ...SAME, id: 'easy', icon: 'clover', lives: 4, mechanismThreshold: 4, maxBalls: 3, gravity: 280, launchSpeed: 540 },
  {
    ...SAME,
    id: 'medium',
    icon: 'lightning',
    lives: 3,

    mechanismThreshold: 5,
    maxBalls: 3,
    gravity: 330,
    launchSpeed: 570,
  },
  { ...SAME, id: 'hard', icon: 'fire', lives: 3, mechanismThreshold: 6, maxBalls: 3, gravity: 390, launchSpeed: 600 },
  {
    ...SAME,
    id: 'expert',
    icon: 'rocket',
    lives: 3,

    mechanismThreshold: 7,
    maxBalls: 2,
    gravity: 450,
    launchSpeed: 630,
  },
]

export const pinballLevel = (id: unknown): PinballLevel => PINBALL_LEVELS.find((level) => level.id === id) ?? PINBALL_LEVELS[0]!
