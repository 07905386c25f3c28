/** The sheet of ice, in its own units, and how well the rival throws. */

export const RINK = { left: 14, right: 346, top: 14, bottom: 626 }
export const SHEET = { width: 360, height: 640 }
export const STONE_RADIUS = 12
export const START = { x: 180, y: 560 }
/** From the outer ring inwards. */
export const HOUSE = { x: 180, y: 148, rings: [66, 48, 30, 14] as const }
/** Whoever stops before it has thrown in vain. */
export const HOG_LINE = 425

export interface CurlingLevel {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  ends: number
  stonesPerTeam: number
  /** Seconds for the whole match. */
  timeLimit: number
  /** The strength before one has aimed, from 0 to 1. */
  hintPower: number
  /** Of a stone at the least and at full strength, in units a second. */
  minSpeed: number
  maxSpeed: number
  /** What the ice takes of the speed in a second. */
  friction: number
  /** How fast a turning stone leaves its line, in units a second each second. With much more, it would creep on and never rest. */
  curlAcceleration: number
  railBounce: number
  stoneBounce: number
  /** From 0 to 1. */
  aiAccuracy: number
  scoreMultiplier: number
  scoreCap: number
  /** Points in the house for two and for three stars. */
  stars: [two: number, three: number]
}

const SAME = {
  ends: 2,
  stonesPerTeam: 3,
  timeLimit: 180,
  hintPower: 0.55,
  minSpeed: 140,
  maxSpeed: 620,
  friction: 0.95,
  curlAcceleration: 7,
  railBounce: 0.6,
  stoneBounce: 0.92,
  scoreCap: 11_000,
  stars: [2, 4] as [number, number],
}

export const CURLING_LEVELS: CurlingLevel[] = [
  { ...SAME, id: 'easy', icon: 'clover', aiAccuracy: 0.3, scoreMultiplier: 1 },
  { ...SAME, id: 'medium', icon: 'lightning', aiAccuracy: 0.55, scoreMultiplier: 1.15 },
  { ...SAME, id: 'hard', icon: 'fire', aiAccuracy: 0.75, scoreMultiplier: 1.3 },
  { ...SAME, id: 'expert', icon: 'rocket', aiAccuracy: 0.88, scoreMultiplier: 1.45 },
]

export const curlingLevel = (id: unknown): CurlingLevel => CURLING_LEVELS.find((level) => level.id === id) ?? CURLING_LEVELS[0]!
