/** Pins, lanes and difficulties. On a lane, x runs across from -1 to 1, and z from the foul line at 0 to the pins. */

export interface Pin {
  /** From 1, the nearest first. */
  number: number
  row: number
  x: number
  z: number
}

/** A row's distance from the foul line, and how far apart its pins stand. */
const ROWS = [
  [0.6, 0],
  [0.72, 0.34],
  [0.86, 0.25],
  [1.03, 0.24],
] as const
export const BOWLING_PINS: Pin[] = ROWS.flatMap(([z, apart], row) =>
  Array.from({ length: row + 1 }, (_, i) => ({ number: (row * (row + 1)) / 2 + i + 1, row, x: apart * (i - row / 2), z })),
)

/** What stands on a lane, and between which places each frame puts it. */
export interface LanePreset {
  id: string
  accent: string
  obstacles: { x: [from: number, to: number]; z: [from: number, to: number]; width: number; depth: number; bounce: number; slow: number }[]
}

const POST = { z: [0.2, 0.4] as [number, number], width: 0.14, depth: 0.07, bounce: 0.7, slow: 0.95 }
/** On two of them the way down the middle is free. On the others a post stands in it, and the other one sends the ball round. */
export const LANE_PRESETS: LanePreset[] = [
  { id: 'meadow', accent: '#5FA274', obstacles: [{ ...POST, x: [0.26, 0.66] }] },
  {
    id: 'pond',
    accent: '#4FA7E0',
    obstacles: [
      { ...POST, x: [0.15, 0.21], z: [0.34, 0.4] },
      { ...POST, x: [-0.45, -0.39], z: [0.34, 0.4] },
    ],
  },
  {
    id: 'gate',
    accent: '#F26D5B',
    obstacles: [
      { ...POST, x: [-0.62, -0.27] },
      { ...POST, x: [0.27, 0.62] },
    ],
  },
  {
    id: 'grove',
    accent: '#8A5CC7',
    obstacles: [
      { ...POST, x: [-0.21, -0.15], z: [0.34, 0.4] },
      { ...POST, x: [0.39, 0.45], z: [0.34, 0.4] },
    ],
  },
]

export interface BowlingLevel {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  frames: number
  /** How much the same move of a finger turns the ball. */
  controlScale: number
  scoreMultiplier: number
  /** Points for two and for three stars. */
  stars: [two: number, three: number]
}

export const BOWLING_LEVELS: BowlingLevel[] = [
  { id: 'easy', icon: 'clover', frames: 5, controlScale: 1, scoreMultiplier: 1, stars: [800, 1200] },
  { id: 'medium', icon: 'lightning', frames: 5, controlScale: 1.05, scoreMultiplier: 1.15, stars: [950, 1400] },
  { id: 'hard', icon: 'fire', frames: 8, controlScale: 1.1, scoreMultiplier: 1.3, stars: [1800, 2800] },
  { id: 'expert', icon: 'rocket', frames: 10, controlScale: 1.15, scoreMultiplier: 1.5, stars: [2800, 4300] },
]

export const bowlingLevel = (id: unknown): BowlingLevel => BOWLING_LEVELS.find((level) => level.id === id) ?? BOWLING_LEVELS[0]!
