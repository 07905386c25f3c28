import { expect, it } from 'vitest'
import { linearRandom } from '@/game-kit/rules/random'
import { BALL, nextWall, openBreakout, PADDLE, stepBreakout } from './rules'

const STEP = 1 / 60
const open = () => openBreakout(linearRandom(3))

it.each([
  [0, -4],
  [0.5, 0],
  [1, 4],
])('sends the ball off as it met the paddle, at %d of its width', (share, dx) => {
  const round = open()
  round.ball = { x: round.paddle + share * PADDLE.width - BALL / 2, y: PADDLE.y - BALL, dx: 0, dy: 4 }
  expect(stepBreakout(round, STEP)).toEqual([{ type: 'paddle' }])
  expect(round.ball).toMatchObject({ dx, dy: -4 })
  // On its way up it passes.
  expect(stepBreakout(round, STEP)).toEqual([])
})

it('breaks two bricks at once without turning back', () => {
  const round = open()
  round.ball = { x: 72, y: 178, dx: 0, dy: -4 }
  expect(stepBreakout(round, STEP).map(({ type }) => type)).toEqual(['brick', 'brick'])
  expect(round).toMatchObject({ score: 20, broken: 2, ball: { dy: -4 } })
})

it('is won a step after the last brick, and counts on from wall to wall', () => {
  const round = open()
  round.bricks.forEach((brick, i) => (brick.isAlive = !i))
  Object.assign(round, { lives: 2, score: 1150, broken: 39, ball: { x: 30, y: 66, dx: 0, dy: -4 } })
  stepBreakout(round, STEP)
  expect(round).toMatchObject({ status: 'playing', score: 1200 })
  stepBreakout(round, STEP)
  expect(round.status).toBe('won')
  const next = nextWall(round)
  expect(next).toMatchObject({ level: 2, lives: 2, score: 1200, broken: 40, status: 'playing', ball: { dy: -4.4 } })
  expect(next.bricks.every(({ isAlive }) => isAlive)).toBe(true)
})

it('serves again after a lost ball, and ends with the third', () => {
  const round = open()
  for (const lives of [2, 1, 0]) {
    round.paddle = 0
    round.ball = { x: 400, y: 700, dx: 0, dy: 4.4 }
    expect(stepBreakout(round, STEP)).toEqual([{ type: 'lost', x: 412 }])
    expect(round.lives).toBe(lives)
    if (lives) expect(round).toMatchObject({ paddle: 260, ball: { x: 308, y: 646, dy: -4 } })
  }
  expect(round.status).toBe('lost')
})
