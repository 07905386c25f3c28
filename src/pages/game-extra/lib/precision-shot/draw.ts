/** A fair in the meadow: round targets, and our duck that throws basketballs at them. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import { backdrop, iconStamp, INK, paintOnce, paintOval, type Context } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import type { Shooting, Target } from './rules'

const SIZE = 60
/** Three nested discs and a dot. */
const RINGS = [
  [1, '#F26D5B'],
  [0.66, '#FFFDF8'],
  [0.33, '#F26D5B'],
  [0.1, '#FFFDF8'],
] as const
const board = paintOnce(2 * SIZE + 12, 2 * SIZE + 16, (pen) => {
  pen.translate(SIZE + 6, SIZE + 6)
  paintOval(pen, 0, 5, SIZE, SIZE, 'rgba(43, 60, 40, .28)')
  for (const [share, colour] of RINGS) {
    const radius = SIZE * share
    if (share > 0.1) paintOval(pen, 0, 0, radius, radius, INK)
    const inner = share > 0.1 ? radius - (share === 1 ? 3.4 : 2) : radius
    paintOval(pen, 0, 0, inner, inner, colour)
  }
})
const BALL = iconStamp('basketball', 72, '#FF9D33')
const [duck] = duckFromBehind(150)

const meadow = backdrop((pen, W, H) => {
  const horizon = 0.56 * H
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  TREES[1](pen, 0.08 * W, horizon + 52, 0.8)
  TREES[0](pen, 0.93 * W, horizon + 30, 0.6)
  FLOWERS[0](pen, 0.2 * W, 0.8 * H)
  FLOWERS[2](pen, 0.84 * W, 0.78 * H)
  FLOWERS[1](pen, 0.72 * W, 0.93 * H, 1.2)
})

function drawTarget(pen: Context, { x, y, radius, secondsLeft, life }: Target) {
  const age = life - secondsLeft
  const grown = age < 0.12 ? 0.7 + 2.5 * age : 1
  board(pen, x, y, (radius / SIZE) * grown)
  // What is left of its time runs around it.
  pen.beginPath()
  pen.arc(x, y, radius + 7, -Math.PI / 2, -Math.PI / 2 + 2 * Math.PI * Math.max(0, secondsLeft / life))
  pen.lineCap = 'round'
  pen.lineWidth = 5
  pen.strokeStyle = secondsLeft < 0.35 ? '#E5484D' : '#FFFFFF'
  pen.stroke()
}

const still = (W: number, H: number): Target[] =>
  [
    [0.24, 0.17, 42],
    [0.78, 0.24, 50],
    [0.46, 0.42, 62],
  ].map(([x, y, radius]) => ({ x: x! * W, y: y! * H, radius: radius!, secondsLeft: 1, life: 1.3 }))

/** `top` is where the targets' area begins. Before a round some of them show what it is about. */
export function drawShooting({ ctx, W, H }: Stage, { targets }: Shooting, { top, isBefore }: { top: number; isBefore: boolean }): void {
  meadow(ctx, W, H)
  if (isBefore) return still(W, H).forEach((target) => drawTarget(ctx, target))
  duck(ctx, W / 2, H + 46)
  ctx.translate(0, top)
  for (const target of targets) drawTarget(ctx, target)
  ctx.translate(0, -top)
}

/** A ball on its way from the duck to where one tapped, at this share of its flight. */
export function drawThrow(pen: Context, from: { x: number; y: number }, to: { x: number; y: number }, share: number): void {
  const lift = 40 * Math.sin(Math.PI * share)
  BALL(pen, from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share - lift, 1 - 0.55 * share, 5 * share)
}
