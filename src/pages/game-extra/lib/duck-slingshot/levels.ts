/** The world of the slingshot and its 30 levels. Lengths are in units of the world: x to the right, y downwards from the sky. */

export const SLINGSHOT_CONFIG = {
  levelCount: 30,
  defaultShots: 3,
  /** So many eggs at most for three and for two stars. */
  starThreeShots: 1,
  starTwoShots: 2,
  scorePerEventCap: 200,
  maxRoundScore: 1000,
}

/** The egg rests in the pouch at `slingshotX` and `slingshotY`; its post stands on the ground below. */
export const SLINGSHOT_WORLD = { width: 1300, height: 1300, groundY: 1120, slingshotX: 210, slingshotY: 940 }

export const SLINGSHOT_PHYSICS = {
  fixedDt: 1 / 60,
  minLaunchSpeed: 260,
  maxLaunchSpeed: 800,
  /** The band drawn out so far gives full power. */
  maxPull: 260,
  ballRadius: 18,
  gravity: 900,
  airDrag: 0.06,
  /** Across and down, each. */
  maxSpeed: 1500,
  /** How much of its speed the egg keeps when it bounces. */
  groundRestitution: 0.35,
  wallRestitution: 0.5,
  metalRestitution: 0.78,
  breakableRestitution: 0.3,
  /** Slower than this, an egg on the ground lies still. */
  restSpeed: 30,
  maxShotSeconds: 7,
}

export type SlingshotTargetKind = 'block' | 'fragile' | 'metal'
export const SLINGSHOT_TARGET_KINDS = {
  block: { hp: 2, width: 60, height: 64, points: 60, color: '#D99A5B' },
  fragile: { hp: 1, width: 52, height: 64, points: 40, color: '#8ED1DC' },
  metal: { hp: Infinity, width: 60, height: 64, points: 0, color: '#9AA9B8' },
}

export interface SlingshotTarget {
  id: string
  type: SlingshotTargetKind
  /** Its middle. */
  x: number
  y: number
  width: number
  height: number
  row: number
  hp: number
  max_hp: number
  points: number
  color: string
  destroyed: boolean
  hit_count: number
  last_hit_impact: number
}

export interface SlingshotLevel {
  level: number
  id: string
  /** The name of its layout. */
  pattern: string
  shots: number
  targets: SlingshotTarget[]
}

interface Place {
  x: number
  row: number
}
interface Pattern {
  name: string
  breakables: (Place & { type: 'block' | 'fragile' })[]
  metal: Place[]
}

/** Each column stands at its x, from the ground up: b is a block, f something fragile, m iron. */
function pattern(name: string, columns: Record<number, string>): Pattern {
  const pieces = Object.entries(columns).flatMap(([x, column]) => [...column].map((sign, row) => ({ sign, x: Number(x), row })))
  return {
    name,
    breakables: pieces.filter(({ sign }) => sign !== 'm').map(({ sign, x, row }) => ({ type: sign === 'b' ? 'block' : 'fragile', x, row })),
    metal: pieces.filter(({ sign }) => sign === 'm').map(({ x, row }) => ({ x, row })),
  }
}

export const SLINGSHOT_PATTERNS = [
  pattern('pair', { 480: 'f', 560: 'f', 640: 'b', 720: 'mm' }),
  pattern('steps', { 480: 'f', 560: 'bf', 640: 'f', 720: 'mm' }),
  pattern('well', { 480: 'm', 560: 'bf', 640: 'f', 720: 'mm' }),
  pattern('gate', { 480: 'mmf', 560: 'b', 640: 'f', 720: 'mm' }),
  pattern('tower', { 440: 'ff', 520: 'mm' }),
  pattern('castle', { 480: 'm', 560: 'bf', 640: 'bf', 720: 'mmm' }),
]

const ROW_HEIGHT = 64

function createSlingshotTarget(id: string, type: SlingshotTargetKind, { x, row }: Place): SlingshotTarget {
  const { hp, ...kind } = SLINGSHOT_TARGET_KINDS[type]
  const y = SLINGSHOT_WORLD.groundY - kind.height / 2 - ROW_HEIGHT * row
  return { id, type, x, y, row, ...kind, hp, max_hp: hp, destroyed: false, hit_count: 0, last_hit_impact: 0 }
}

const FIRST_SEED = 20261009
const OWN_PATTERNS: Record<number, number> = { 1: 4, 8: 5 }

function buildLevel(_: unknown, index: number): SlingshotLevel {
  const level = index + 1
  const { name, breakables, metal } = SLINGSHOT_PATTERNS[OWN_PATTERNS[level] ?? (index + FIRST_SEED + index) % 4]!
  return {
    level,
    id: `duck-slingshot-${String(level).padStart(2, '0')}`,
    pattern: name,
    shots: SLINGSHOT_CONFIG.defaultShots,
    targets: [
      ...breakables.map((place, i) => createSlingshotTarget(`L${level}-B${i + 1}`, place.type, place)),
      ...metal.map((place, i) => createSlingshotTarget(`L${level}-M${i + 1}`, 'metal', place)),
    ],
  }
}
export const SLINGSHOT_LEVELS: readonly SlingshotLevel[] = Array.from({ length: SLINGSHOT_CONFIG.levelCount }, buildLevel)

/** The nearest level that there is; the first for what is no number. */
export function levelNumber(level: unknown): number {
  const number = Math.floor(Number(level ?? 1))
  return Number.isNaN(number) ? 1 : Math.min(SLINGSHOT_CONFIG.levelCount, Math.max(1, number))
}
export const getSlingshotLevel = (level: unknown): SlingshotLevel => SLINGSHOT_LEVELS[levelNumber(level) - 1]!
