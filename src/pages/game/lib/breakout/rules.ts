/** A ball, a paddle and a wall of bricks: one cleared wall is a level. Places are upper left corners, speeds count sixtieths of a second. */
import type { Random } from '@/game-kit/rules/random'

export const BOARD = { width: 640, height: 720 }
export const PADDLE = { y: 680, width: 120, height: 16 }
export const BALL = 24
export const BRICK = { width: 72, height: 24 }

const ROWS = [
  { colour: 'red', points: 50 },
  { colour: 'orange', points: 40 },
  { colour: 'yellow', points: 30 },
  { colour: 'green', points: 20 },
  { colour: 'blue', points: 10 },
] as const
export type BrickColour = (typeof ROWS)[number]['colour']

export interface Brick {
  x: number
  y: number
  colour: BrickColour
  points: number
  isAlive: boolean
}
export interface Breakout {
  level: number
  lives: number
  /** Both count on from wall to wall. */
  score: number
  broken: number
  ball: { x: number; y: number; dx: number; dy: number }
  paddle: number
  bricks: Brick[]
  status: 'playing' | 'won' | 'lost'
  random: Random
}
export type BreakoutEvent = { type: 'brick'; brick: Brick } | { type: 'paddle' } | { type: 'lost'; x: number }

const SPEED = 4
const FASTER = 1.1
const LIVES = 3
const MIDDLE = (BOARD.width - PADDLE.width) / 2

const newWall = (): Brick[] =>
  ROWS.flatMap((row, r) => Array.from({ length: 8 }, (_, c) => ({ ...row, x: 76 * c + 16, y: 28 * r + 40, isAlive: true })))

const served = (random: Random, speed = SPEED) => ({
  ball: { x: (BOARD.width - BALL) / 2, y: PADDLE.y - BALL - 10, dx: random() < 0.5 ? speed : -speed, dy: -speed },
  paddle: MIDDLE,
})

export const openBreakout = (random: Random, level = 1): Breakout => ({
  ...served(random),
  level,
  lives: LIVES,
  score: 0,
  broken: 0,
  bricks: newWall(),
  status: 'playing',
  random,
})

/** Lives and points stay as they are, and the ball is served a little faster. */
export const nextWall = ({ level, lives, score, broken, random }: Breakout): Breakout => ({
  ...openBreakout(random, level + 1),
  ...served(random, SPEED * FASTER),
  lives,
  score,
  broken,
})

export function movePaddle(round: Breakout, by: number): void {
  round.paddle = Math.min(BOARD.width - PADDLE.width, Math.max(0, round.paddle + by))
}

/** Whether the ball touches a box, with its edges. */
const meets = ({ x, y }: Breakout['ball'], box: { x: number; y: number }, { width, height }: { width: number; height: number }) =>
  x + BALL >= box.x && x <= box.x + width && y + BALL >= box.y && y <= box.y + height

export function stepBreakout(round: Breakout, seconds: number): BreakoutEvent[] {
  const events: BreakoutEvent[] = []
  const wasCleared = round.bricks.every(({ isAlive }) => !isAlive)
  let { ball } = round
  ball.x += 60 * ball.dx * seconds
  ball.y += 60 * ball.dy * seconds
  if (ball.x <= 0 || ball.x + BALL >= BOARD.width) {
    ball.dx = -ball.dx
    ball.x = Math.min(BOARD.width - BALL, Math.max(0, ball.x))
  }
  if (ball.y <= 0) {
    ball.dy = -ball.dy
    ball.y = 0
  }
  if (ball.y + BALL >= BOARD.height) {
    events.push({ type: 'lost', x: ball.x + BALL / 2 })
    round.lives--
    if (!round.lives) {
      round.status = 'lost'
      return events
    }
    Object.assign(round, served(round.random))
    ball = round.ball
  }
  if (ball.dy > 0 && meets(ball, { x: round.paddle, y: PADDLE.y }, PADDLE)) {
    // The nearer to an end it was met, the flatter it flies off.
    ball.dx = 8 * ((ball.x + BALL / 2 - round.paddle) / PADDLE.width - 0.5)
    ball.dy = -ball.dy
    events.push({ type: 'paddle' })
  }
  for (const brick of round.bricks) {
    if (!brick.isAlive || !meets(ball, brick, BRICK)) continue
    brick.isAlive = false
    round.broken++
    round.score += brick.points
    // Two at once leave it on its way.
    ball.dy = -ball.dy
    events.push({ type: 'brick', brick })
  }
  if (wasCleared) round.status = 'won'
  return events
}
