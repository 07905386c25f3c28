/** The board, its towers, enemies, skills and fifteen levels. Places, ranges and speeds are counted in cells, times in seconds. */
import type { Point } from '@/composables/usePointer'

/**
 * A whole number is the centre of a cell, so the middle of columns 0 to 5 is 2.5 and that of rows
 * 0 to 9 is 4.5.
 */
export const BOARD = { columns: 6, rows: 10, middle: { x: 2.5, y: 4.5 } }

// ── the ways to the fortress, by their corners ──
const WAYS = {
  stair: [0, 0, 1, 0, 1, 1, 2, 1, 2, 2, 3, 2, 3, 3, 4, 3, 4, 4, 5, 4, 5, 9],
  u_fold: [2, 0, 5, 0, 5, 3, 0, 3, 0, 5, 5, 5, 5, 7, 0, 7, 0, 9],
  zig: [5, 0, 0, 0, 0, 3, 5, 3, 5, 5, 0, 5, 0, 7, 5, 7, 5, 9],
  hook: [0, 0, 0, 2, 5, 2, 5, 4, 0, 4, 0, 6, 5, 6, 5, 9],
  serpentine: [0, 0, 5, 0, 5, 2, 0, 2, 0, 4, 5, 4, 5, 6, 0, 6, 0, 8, 5, 8, 5, 9],
}
export type PathId = keyof typeof WAYS

/** Every cell from the gate to the fortress. */
function cellsOf(corners: number[]): Point[] {
  // Corners are a flat list of x and y in turn, so its length must be even. The first pair is the
  // gate.
  const cells = [{ x: corners[0]!, y: corners[1]! }]
  for (let i = 2; i < corners.length; i += 2) {
    const [x, y] = [corners[i]!, corners[i + 1]!]
    // Walks one cell at a time until the corner is met exactly, so corners must be whole numbers.
    // 0,0 then 1,0 then 1,1 gives three cells, and a corner named twice adds none.
    for (let last = cells.at(-1)!; last.x !== x || last.y !== y; last = cells.at(-1)!)
      cells.push({ x: last.x + Math.sign(x - last.x), y: last.y + Math.sign(y - last.y) })
  }
  return cells
}
/**
 * Worked out once on loading. Each round on the same way holds the same array, so nobody may
 * change it.
 */
export const FORTRESS_PATHS = Object.fromEntries(Object.entries(WAYS).map(([id, corners]) => [id, cellsOf(corners)])) as Record<
  PathId,
  Point[]
>

// ── towers ──
export interface TowerKind {
  id: 'sling' | 'frost' | 'ember' | 'arc' | 'lance'
  /**
   * Decides in shoot() how a shot lands, and which of the optional fields below must be there:
   * slow and slowSeconds, splash, or most.
   */
  kind: 'single' | 'slow' | 'splash' | 'chain' | 'pierce'
  cost: number
  range: number
  damage: number
  /** Shots a second. */
  rate: number
  /** Part of the speed that is taken away, and for how long. */
  slow?: number
  slowSeconds?: number
  /** How far around the target a shot hurts. */
  splash?: number
  /** How many enemies a shot hits at most. */
  most?: number
  colour: string
}
/**
 * Frost shoots every 1.11 seconds and slows for 1.5, so a single tower can keep one target slowed
 * while it stays in range. A pilferer then makes 2.4 × 0.58, about 1.39 cells a second.
 */
export const TOWER_KINDS: TowerKind[] = [
  { id: 'sling', kind: 'single', cost: 40, range: 2.4, damage: 11, rate: 1.15, colour: '#F4C542' },
  { id: 'frost', kind: 'slow', cost: 55, range: 2.2, damage: 5, rate: 0.9, slow: 0.42, slowSeconds: 1.5, colour: '#77D7FF' },
  { id: 'ember', kind: 'splash', cost: 70, range: 2, damage: 9, rate: 0.65, splash: 1, colour: '#FF8A5B' },
  { id: 'arc', kind: 'chain', cost: 85, range: 2.6, damage: 8, rate: 0.8, most: 3, colour: '#B99BFF' },
  { id: 'lance', kind: 'pierce', cost: 110, range: 3.4, damage: 30, rate: 0.42, most: 3, colour: '#FFD98A' },
]
export type TowerId = TowerKind['id']
/**
 * Takes any text and answers undefined for an unknown one, which is how placeTower() notices a
 * wrong type.
 */
export const towerKind = (id: string): TowerKind | undefined => TOWER_KINDS.find((kind) => kind.id === id)

export const TOP_TOWER_LEVEL = 3
/**
 * Each row is read at level - 1, so a higher top level needs one more number in all four. The last
 * row holds the price of leaving a level, as a part of the first cost, hence the 0 at the top.
 */
const [DAMAGE_TIMES, RANGE_MORE, RATE_TIMES, UPGRADE_TIMES] = [
  [1, 1.55, 2.4],
  [0, 0.25, 0.5],
  [1, 1.12, 1.26],
  [0.8, 1.2, 0],
]
/**
 * Only what the figures depend on, so that a tower on the board fits as well as a bare type and
 * level.
 */
interface Standing {
  type: TowerId
  level: number
}
const toHundredths = (value: number) => Math.round(value * 100) / 100
/**
 * Whole points: a sling deals 11, then 17 (from 17.05), then 26 (from 26.4). Armour comes off
 * later, in hurt().
 */
export const towerDamage = ({ type, level }: Standing) => Math.round(towerKind(type)!.damage * DAMAGE_TIMES![level - 1]!)
export const towerRange = ({ type, level }: Standing) => toHundredths(towerKind(type)!.range + RANGE_MORE![level - 1]!)
export const towerRate = ({ type, level }: Standing) => toHundredths(towerKind(type)!.rate * RATE_TIMES![level - 1]!)
/** 0 for a tower that cannot grow any more. */
export const upgradeCost = ({ type, level }: Standing) => Math.round(towerKind(type)!.cost * UPGRADE_TIMES![level - 1]!)
/**
 * Rounded down, so that selling never pays more than 60 % of what was spent on building and
 * upgrades together.
 */
export const refundFor = (invested: number) => Math.floor(0.6 * invested)

// ── enemies ──
export interface EnemyKind {
  id: 'stray' | 'pilferer' | 'shell' | 'glider' | 'raider'
  hp: number
  speed: number
  /** Taken off each hit by a tower. */
  armour: number
  /** What it takes from the fortress. */
  damage: number
  coins: number
  /**
   * Before the level's scoreTimes, which fortressFigures() applies to the sum.
   */
  score: number
  /**
   * The rules do not read it: ranges and blasts are measured to the centre of an enemy.
   */
  radius: number
  flies?: boolean
  /**
   * Gives the kill a bigger burst of sparks. Whether a wave counts as a boss wave is settled by
   * the level's bossWave.
   */
  isBoss?: boolean
  colour: string
}
/**
 * Armour weighs most against weak, quick shots: a new sling takes 11 - 3 = 8 from a shell and 5
 * from a raider, while a new frost tower is left with the least possible hit of 1.
 */
export const ENEMY_KINDS: EnemyKind[] = [
  { id: 'stray', hp: 32, speed: 1.55, armour: 0, damage: 1, coins: 4, score: 6, radius: 0.26, colour: '#FFD98A' },
  { id: 'pilferer', hp: 20, speed: 2.4, armour: 0, damage: 1, coins: 5, score: 8, radius: 0.24, colour: '#B7E5B0' },
  { id: 'shell', hp: 95, speed: 1.05, armour: 3, damage: 2, coins: 9, score: 14, radius: 0.3, colour: '#C7B4FF' },
  { id: 'glider', hp: 42, speed: 2.1, armour: 0, damage: 2, coins: 7, score: 12, radius: 0.27, flies: true, colour: '#9FE2FF' },
  { id: 'raider', hp: 620, speed: 0.85, armour: 6, damage: 6, coins: 40, score: 60, radius: 0.36, isBoss: true, colour: '#FF7A7A' },
]
export type EnemyId = EnemyKind['id']
export const enemyKind = (id: EnemyId): EnemyKind => ENEMY_KINDS.find((kind) => kind.id === id)!

// ── skills ──
export const SKILLS = [
  { id: 'quake', icon: 'boom', cooldown: 24 },
  { id: 'egg_rain', icon: 'egg', cooldown: 30, isAimed: true },
  { id: 'aegis', icon: 'shield', cooldown: 42 },
] as const
/**
 * Drawn from the list, so a new skill also needs a cooldown in createFortressState() and a branch
 * in castSkill(), where the last branch catches each id not named before it.
 */
export type SkillId = (typeof SKILLS)[number]['id']
/**
 * Stun is in seconds. The damage of both quake and egg rain goes past armour, as castSkill()
 * passes 0 for it.
 */
export const QUAKE = { stun: 2.2, damage: 10 }
export const EGG_RAIN = { damage: 70, radius: 1.6 }
export const AEGIS = { seconds: 8, heal: 12 }

// ── levels ──
export interface FortressLevel {
  id: string
  level: number
  path: PathId
  theme: ThemeId
  waves: number
  /** Enemies of the first wave, and how many more each wave brings. */
  first: number
  /**
   * Wave 3 of a level with first 7 and more 2 has 7 + 2 × 2 = 11 enemies, the raider not counted.
   */
  more: number
  /** Seconds between two enemies. */
  interval: number
  /** The longest rest between two waves. */
  gap: number
  /**
   * Multiplies the hp of each enemy at its spawn: at 1.5 a raider comes with 930 instead of 620.
   */
  hpTimes: number
  coins: number
  /**
   * What the fortress starts with, and also the most that a heal can bring it back to.
   */
  hp: number
  /** How often each kind comes. */
  mix: [EnemyId, number][]
  /** The wave that ends with the raider. */
  bossWave?: number
  /**
   * Raises only the score from kills, not the points for cleared waves or for the hp that is left.
   */
  scoreTimes: number
}

/**
 * All of these are plain numbers, so the compiler will not notice two that were swapped. The order
 * must match the unpacking in FORTRESS_LEVELS.
 */
type Counts = [
  waves: number,
  first: number,
  more: number,
  interval: number,
  gap: number,
  hpTimes: number,
  coins: number,
  hp: number,
  scoreTimes: number,
]
/**
 * The place in the list makes the level number, so a row put in between renumbers all that follow,
 * and with them what the saved records mean.
 */
const ROWS: [PathId, ThemeId, ...Counts, mix: string, bossWave?: number][] = [
  ['stair', 'reed', 4, 5, 1, 1.05, 9, 1, 140, 20, 1, 'stray 4'],
  ['u_fold', 'blossom', 4, 5, 1, 1, 9, 1.1, 150, 20, 1, 'stray 4 pilferer 2'],
  ['zig', 'ember', 5, 6, 1, 0.95, 8.5, 1.22, 165, 20, 1.05, 'stray 4 pilferer 3 shell 2'],
  ['hook', 'frost', 5, 6, 1, 0.92, 8.5, 1.35, 180, 20, 1.1, 'stray 3 pilferer 3 glider 3 shell 2'],
  ['serpentine', 'vault', 6, 6, 1, 0.9, 8, 1.5, 200, 22, 1.15, 'stray 3 shell 3 pilferer 2 glider 2', 6],
  ['hook', 'reed', 6, 7, 1, 0.88, 8, 1.62, 210, 22, 1.2, 'stray 3 shell 3 glider 3'],
  ['zig', 'ember', 6, 7, 1, 0.85, 7.8, 1.75, 220, 22, 1.25, 'pilferer 4 shell 3 glider 3'],
  ['u_fold', 'frost', 7, 7, 1, 0.82, 7.6, 1.9, 235, 24, 1.3, 'stray 2 pilferer 3 shell 3 glider 3'],
  ['hook', 'vault', 7, 7, 2, 0.8, 7.5, 2.05, 250, 24, 1.35, 'pilferer 3 shell 4 glider 3'],
  ['serpentine', 'ember', 8, 8, 1, 0.78, 7.2, 2.2, 270, 26, 1.4, 'stray 2 shell 4 pilferer 3 glider 3', 8],
  ['stair', 'vault', 5, 8, 2, 0.72, 7, 2.35, 260, 24, 1.45, 'pilferer 4 shell 4 glider 3'],
  ['hook', 'frost', 8, 8, 1, 0.7, 7, 2.5, 285, 26, 1.5, 'pilferer 3 shell 4 glider 4'],
  ['zig', 'ember', 8, 9, 1, 0.68, 6.8, 2.65, 300, 28, 1.55, 'shell 4 pilferer 4 glider 4'],
  ['u_fold', 'vault', 9, 9, 1, 0.66, 6.5, 2.8, 320, 28, 1.6, 'pilferer 4 shell 4 glider 4'],
  ['serpentine', 'reed', 10, 9, 1, 0.64, 6.2, 3, 360, 32, 1.7, 'stray 2 pilferer 4 shell 4 glider 4', 10],
]
export const FORTRESS_LEVELS: FortressLevel[] = ROWS.map((row, i) => {
  const [path, theme, waves, first, more, interval, gap, hpTimes, coins, hp, scoreTimes, mix, bossWave] = row
  // Reads "stray 4 pilferer 2" as pairs. A share is a single digit, and the names are not checked
  // here: each must be an id of ENEMY_KINDS, or enemyKind() finds nothing when that enemy spawns.
  const kinds = [...mix.matchAll(/(\w+) (\d)/g)].map(([, id, weight]): [EnemyId, number] => [id as EnemyId, Number(weight)])
  return {
    id: `${i + 1}`,
    level: i + 1,
    path,
    theme,
    waves,
    first,
    more,
    interval,
    gap,
    hpTimes,
    coins,
    hp,
    scoreTimes,
    mix: kinds,
    bossWave,
  }
})
export const LAST_LEVEL = FORTRESS_LEVELS.length
/** The first one where there is no such level. */
export const fortressLevel = (level: unknown): FortressLevel => FORTRESS_LEVELS[Math.floor(Number(level)) - 1] ?? FORTRESS_LEVELS[0]!

/** The kinds of each wave, in the order in which they come: dealt in turn, each as often as its share asks for. */
export function buildWaves({ mix, waves, first, more, bossWave }: FortressLevel): EnemyId[][] {
  // The shares need not add up to any fixed sum, as each is divided by this total.
  const weights = mix.reduce((sum, [, weight]) => sum + weight, 0)
  return Array.from({ length: waves }, (_, i) => {
    const size = Math.max(1, first + i * more)
    // Each kind gets at least one place, however small its share. Rounding can make the counts add
    // up to more or less than the size, which the next two loops even out.
    const countsLeft = mix.map(([, weight]) => Math.max(1, Math.round((size * weight) / weights)))
    const wave: EnemyId[] = []
    // Goes round the kinds and skips those used up. In level 2, wave 2 has 6 places and counts of
    // 4 and 2, so the pilferers run out after four turns and two strays follow. If the counts add
    // up to too many, dealing stops at the size.
    for (let turn = 0; wave.length < size && countsLeft.some(Boolean); turn = (turn + 1) % mix.length)
      if (countsLeft[turn]) {
        countsLeft[turn]!--
        wave.push(mix[turn]![0])
      }
    // Where rounding left places open, the first kind of the mix fills them.
    while (wave.length < size) wave.push(mix[0]![0])
    // bossWave counts from 1, i from 0. The raider comes on top of the size of the wave.
    return i + 1 === bossWave ? [...wave, 'raider'] : wave
  })
}

// ── the lands that the ways lead through ──
export const THEMES = {
  reed: { sky: ['#0E2233', '#13344A'], turf: ['#1B3A2A', '#254B36'], path: ['#6B5533', '#8A6D42'], accent: '#6FD3F2' },
  blossom: { sky: ['#2A1430', '#3D1C3A'], turf: ['#2E2036', '#3F2C49'], path: ['#6E4A3A', '#8A5F49'], accent: '#F7A8C8' },
  ember: { sky: ['#2A1414', '#3A1A12'], turf: ['#33201A', '#452C22'], path: ['#6B3A2A', '#8B4C36'], accent: '#FF9466' },
  frost: { sky: ['#0B2030', '#0E2C42'], turf: ['#16303F', '#1F4256'], path: ['#4A5A70', '#64778F'], accent: '#9FE2FF' },
  vault: { sky: ['#140F2E', '#1B1440'], turf: ['#1E1A3E', '#2A2452'], path: ['#3B3468', '#514785'], accent: '#C7B4FF' },
} as const
export type ThemeId = keyof typeof THEMES
