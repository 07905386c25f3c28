/** The wall hangs in the sky, and our duck carries the paddle on its head. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, INK, paintOnce, paintOval, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { BALL, BOARD, BRICK, PADDLE, type BrickColour, type Breakout } from './rules'

/** The duck walks below the board. */
export const FIELD = { width: BOARD.width, height: 856 }
const GROUND = 830

const COLOURS: Record<BrickColour, [face: string, edge: string]> = {
  red: ['#F26D5B', '#C94B3C'],
  orange: ['#FF9D33', '#D67A14'],
  yellow: ['#FFC64D', '#DB9F22'],
  green: ['#6DBF86', '#479863'],
  blue: ['#5FB0DC', '#3B87B3'],
}
export const colourOf = (colour: BrickColour) => COLOURS[colour][0]

const box = (pen: Context, x: number, y: number, width: number, height: number, radius: number, fill: string) => {
  roundRectPath(pen, x, y, width, height, radius)
  pen.fillStyle = fill
  pen.fill()
}
const brickIn = ([face, edge]: [string, string]): Stamp =>
  paintOnce(
    BRICK.width,
    BRICK.height,
    (pen) => {
      box(pen, 0, 0, BRICK.width, BRICK.height, 7, edge)
      box(pen, 0, 0, BRICK.width, BRICK.height - 5, 7, face)
      box(pen, 7, 4, BRICK.width - 14, 3.4, 1.7, 'rgba(255, 255, 255, .45)')
    },
    [0, 0],
  )
const BRICKS = Object.fromEntries(Object.entries(COLOURS).map(([name, colours]) => [name, brickIn(colours)])) as Record<BrickColour, Stamp>

const ballStamp = paintOnce(BALL + 4, BALL + 4, (pen) => {
  const middle = BALL / 2 + 2
  paintOval(pen, middle, middle, BALL / 2, BALL / 2, INK)
  paintOval(pen, middle, middle, BALL / 2 - 3, BALL / 2 - 3, '#FFFDF8')
  paintOval(pen, middle + 1.6, middle + 2.4, 6, 5, '#F3DFC2')
  paintOval(pen, middle - 2.6, middle - 3, 3, 2.4, '#FFFFFF')
})

const plank = paintOnce(
  PADDLE.width + 4,
  PADDLE.height + 6,
  (pen) => {
    box(pen, 0, 0, PADDLE.width + 4, PADDLE.height + 6, 10, INK)
    box(pen, 3, 3, PADDLE.width - 2, PADDLE.height, 7, '#FFC64D')
    for (const x of [3, PADDLE.width - 23]) box(pen, x, 3, 24, PADDLE.height, 7, '#F26D5B')
    box(pen, 12, 6, PADDLE.width - 20, 3, 1.5, 'rgba(255, 255, 255, .6)')
  },
  [2, 2],
)
const DUCK = duckFromBehind(132)

const country = backdrop((pen, W, H, at) => {
  const [x, y, scale] = at.split(' ').map(Number) as [number, number, number]
  const horizon = y + 560 * scale
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  pen.translate(x, y)
  pen.scale(scale, scale)
  TREES[1](pen, 40, 640, 0.9)
  TREES[0](pen, 596, 618, 0.75)
  FLOWERS[0](pen, 140, 700, 1.1)
  FLOWERS[2](pen, 500, 760, 1.3)
  FLOWERS[1](pen, 60, 800, 1.3)
  // The ball turns at these edges.
  box(pen, 0, 0, BOARD.width, BOARD.height, 22, 'rgba(255, 255, 255, .2)')
  pen.lineWidth = 3
  pen.strokeStyle = 'rgba(255, 255, 255, .75)'
  pen.stroke()
})

export function drawBreakout(stage: Stage, field: CanvasField, round: Breakout, ahead: number): void {
  const { x, y, scale } = field.view(stage)
  country(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  field.draw(stage, (pen) => {
    for (const brick of round.bricks) if (brick.isAlive) BRICKS[brick.colour](pen, brick.x, brick.y)
    const middle = round.paddle + PADDLE.width / 2
    paintOval(pen, middle, GROUND, 52, 9, 'rgba(43, 90, 60, .25)')
    // It sets one foot before the other as it goes.
    DUCK[Math.floor(round.paddle / 18) % 2]!(pen, middle, GROUND)
    plank(pen, round.paddle, PADDLE.y)
    const { ball } = round
    const flown = round.status === 'playing' ? 60 * ahead : 0
    if (round.status !== 'lost') ballStamp(pen, ball.x + ball.dx * flown + BALL / 2, ball.y + ball.dy * flown + BALL / 2)
  })
}
