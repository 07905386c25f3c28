/**
 * The duck runs ever faster, and jumps. Places are counted in units of which 750 lie across the screen, x from its left edge, heights
 * from the line on which the duck runs.
 */
import type { Random } from '@/game-kit/rules/random'

export const RUNNER = { left: 100, right: 160, height: 60 }
export const BOX = { obstacle: { width: 50, height: 60 }, coin: { width: 40, height: 40 } }
const ENTRY = 700
/** Below it flies who is met only in a jump. */
const FLYING = 60
const [JUMP, GRAVITY] = [1080, 2880]
/** Units a second at the beginning, and those that are a metre. */
export const PACE = 480
const METRE = 8
const [FASTER_EVERY, FASTEST] = [500, 30]
/** Sums miss their mark by so much. */
const HAIR = 1e-6

const KINDS = ['low', 'high', 'cactus'] as const
export interface Obstacle {
  kind: (typeof KINDS)[number]
  x: number
  hit: boolean
  passed: boolean
}
export interface Coin {
  x: number
  /** Of its lower edge. */
  y: number
  collected: boolean
}
export interface RunnerRound {
  random: Random
  isOver: boolean
  /** Units that it has run. */
  way: number
  lives: number
  coins: number
  passed: number
  isJumping: boolean
  jumpHeight: number
  jumpSpeed: number
  obstacles: Obstacle[]
  bags: Coin[]
  /** Seconds since the last of them came. */
  obstacleClock: number
  coinClock: number
}

export function startRun(random: Random): RunnerRound {
  const round: RunnerRound = {
    random,
    isOver: false,
    way: 0,
    lives: 3,
    coins: 0,
    passed: 0,
    isJumping: false,
    jumpHeight: 0,
    jumpSpeed: 0,
    obstacles: [],
    bags: [],
    obstacleClock: 0,
    coinClock: 0,
  }
  sendObstacle(round)
  sendCoin(round)
  return round
}

export const metresOf = ({ way }: RunnerRound) => Math.floor((way + HAIR) / METRE)
/** Grows by a tenth each 500 metres, up to three times the first pace. */
export const speedOf = (round: RunnerRound) => Math.min(FASTEST, 10 + Math.floor(metresOf(round) / FASTER_EVERY)) / 10

const sendObstacle = ({ obstacles, random }: RunnerRound) =>
  obstacles.push({ kind: KINDS[Math.floor(random() * KINDS.length)]!, x: ENTRY, hit: false, passed: false })
const sendCoin = ({ bags, random }: RunnerRound) => bags.push({ x: ENTRY, y: 100 * random(), collected: false })

export function jump(round: RunnerRound): boolean {
  if (round.isOver || round.isJumping) return false
  Object.assign(round, { isJumping: true, jumpSpeed: JUMP })
  return true
}

/** Touching edges are no hit. */
function meets({ jumpHeight }: RunnerRound, x: number, y: number, { width, height }: { width: number; height: number }) {
  return x < RUNNER.right && x + width > RUNNER.left && y < jumpHeight + RUNNER.height && y + height > jumpHeight
}
export const heightOf = ({ kind }: Obstacle) => (kind === 'high' ? FLYING : 0)

/** Gives what the duck caught and ran into. */
export function stepRun(round: RunnerRound, seconds: number): { caught: Coin[]; hit?: Obstacle } {
  if (round.isOver) return { caught: [] }
  const speed = speedOf(round)
  const moved = PACE * speed * seconds
  round.way += moved
  if (round.isJumping) {
    round.jumpSpeed -= GRAVITY * seconds
    round.jumpHeight += round.jumpSpeed * seconds
    if (round.jumpHeight <= 0) Object.assign(round, { isJumping: false, jumpHeight: 0, jumpSpeed: 0 })
  }

  for (const obstacle of round.obstacles) {
    obstacle.x -= moved
    if (obstacle.passed || obstacle.x >= RUNNER.left) continue
    obstacle.passed = true
    round.passed++
  }
  for (const bag of round.bags) bag.x -= moved
  round.obstacles = round.obstacles.filter(({ x }) => x > -100)
  round.bags = round.bags.filter(({ x }) => x > -50)

  const [obstacleGap, coinGap] = [Math.max(1, 2 / speedOf(round)), Math.max(0.8, 1.5 / speedOf(round))]
  round.obstacleClock += seconds
  round.coinClock += seconds
  if (round.obstacleClock >= obstacleGap - HAIR) {
    round.obstacleClock -= obstacleGap
    sendObstacle(round)
  }
  if (round.coinClock >= coinGap - HAIR) {
    round.coinClock -= coinGap
    sendCoin(round)
  }

  const hit = round.obstacles.find((one) => !one.hit && meets(round, one.x, heightOf(one), BOX.obstacle))
  if (hit) {
    hit.hit = true
    round.lives--
    round.isOver = !round.lives
  }
  const caught = round.isOver ? [] : round.bags.filter((bag) => !bag.collected && meets(round, bag.x, bag.y, BOX.coin))
  for (const bag of caught) bag.collected = true
  round.coins += caught.length
  return { caught, hit }
}
