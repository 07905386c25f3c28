/** The duck runs in place while blocks, cacti and coins come towards it, faster each hundred metres. Speeds are in px a second. */
import type { Random } from '@/game-kit/rules/random'

const [PACE, FASTER, GRAVITY, JUMP] = [300, 30, 2880, -840]
const [MOST_OBSTACLES, MOST_COINS] = [3, 2]
/** Seconds between two obstacles. A jump takes 0.6, and they come a little quicker while it gets faster. */
const OBSTACLE_GAP = 0.8

export interface ParkourView {
  W: number
  H: number
}
/**
 * Speeds are the same on each canvas. Were all larger on a large one, no jump would last long enough, least of all the first ones:
 * the slower an obstacle passes, the longer the duck must be in the air.
 */
const WIDEST = 240
/** For such a canvas the pictures were painted. */
const PAINTED = 320

/** Where all stands on a canvas of this size, and how large it is. */
export function layParkour({ W, H }: ParkourView) {
  const short = Math.min(W, H, WIDEST)
  const [runner, obstacle, coin] = [0.11 * short, 0.095 * short, 0.075 * short]
  return {
    ground: 0.82 * H,
    x: 0.22 * W,
    scale: short / PAINTED,
    runner,
    obstacle,
    coin,
    reach: { runner: 0.72 * runner, obstacle: 0.72 * obstacle, coin: 0.9 * coin },
  }
}

/** `up` is how high its middle lies above the ground. */
interface Thing {
  x: number
  up: number
}
export interface ParkourObstacle extends Thing {
  type: 'block' | 'cactus'
}
export interface ParkourRun {
  random: Random
  isOver: boolean
  lives: number
  coins: number
  /** Metres, with their parts. */
  way: number
  /** Of the duck's feet above the ground, and its speed downwards. */
  height: number
  vy: number
  /** Seconds since the last obstacle came. */
  sinceObstacle: number
  obstacles: ParkourObstacle[]
  things: Thing[]
}

export const startParkour = (random: Random): ParkourRun => ({
  random,
  isOver: false,
  lives: 3,
  coins: 0,
  way: 0,
  height: 0,
  vy: 0,
  sinceObstacle: OBSTACLE_GAP,
  obstacles: [],
  things: [],
})

export const parkourMetres = ({ way }: ParkourRun) => Math.floor(way)
export const parkourScore = (run: ParkourRun) => 10 * run.coins + parkourMetres(run)
export const parkourSpeed = (run: ParkourRun) => PACE + FASTER * Math.floor(parkourMetres(run) / 100)

export function jumpParkour(run: ParkourRun): boolean {
  if (run.isOver || run.height > 0 || run.vy) return false
  run.vy = JUMP
  return true
}

/** Gives how many coins the duck caught, and whether it was hit. */
export function stepParkour(run: ParkourRun, seconds: number, view: ParkourView): { caught: number; isHit: boolean } {
  if (run.isOver) return { caught: 0, isHit: false }
  const { x, obstacle, coin, reach } = layParkour(view)
  const { random } = run
  const moved = parkourSpeed(run) * seconds
  run.way += moved / 10
  if (run.vy) {
    run.vy += GRAVITY * seconds
    run.height -= run.vy * seconds
    if (run.height <= 0) run.height = run.vy = 0
  }

  run.sinceObstacle += seconds
  if (random() < 1.2 * seconds && run.obstacles.length < MOST_OBSTACLES && run.sinceObstacle >= OBSTACLE_GAP) {
    run.sinceObstacle = 0
    run.obstacles.push({ x: view.W + 0.6 * obstacle, up: 0.55 * obstacle, type: random() > 0.5 ? 'block' : 'cactus' })
  }
  if (random() < 1.8 * seconds && run.things.length < MOST_COINS)
    run.things.push({ x: view.W + 0.6 * coin, up: (1.8 - 1.2 * random()) * coin })

  for (const thing of [...run.obstacles, ...run.things]) thing.x -= moved
  const hit = run.obstacles.find((one) => Math.abs(one.x - x) < reach.runner + reach.obstacle && run.height < one.up + reach.obstacle)
  run.obstacles = run.obstacles.filter((one) => one !== hit && one.x >= -50)
  if (hit) {
    run.lives--
    run.isOver = !run.lives
    if (run.isOver) return { caught: 0, isHit: true }
  }
  const before = run.things.length
  run.things = run.things.filter(
    (one) => Math.abs(one.x - x) >= reach.coin + 0.7 * reach.runner || Math.abs(run.height - one.up) >= reach.coin + 0.8 * reach.runner,
  )
  const caught = before - run.things.length
  run.coins += caught
  run.things = run.things.filter((one) => one.x >= -30)
  return { caught, isHit: !!hit }
}
