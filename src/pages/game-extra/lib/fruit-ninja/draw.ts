/** The picture of fruit that flies over a meadow, and of what a blade leaves of it. */
import type { Stage } from '@/composables/useCanvasRound'
import { BOMB, FRUIT_SIZE, FRUITS } from '@/game-kit/canvas/fruits'
import { backdrop, paintOval, type Context } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { TRAIL_LIFE, type FlyingFruit, type Half, type Slicing } from './rules'

/** So much wider than what a finger must meet are the pictures' empty edges. */
const scaleOf = (radius: number) => (2.7 * radius) / FRUIT_SIZE
const MOST_DROPS = 30

const meadow = backdrop((pen, W, H) => {
  const horizon = 0.74 * H
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  TREES[0](pen, 0.1 * W, horizon + 40, 0.8)
  TREES[1](pen, 0.92 * W, horizon + 22, 0.6)
  FLOWERS[2](pen, 0.28 * W, 0.9 * H)
  FLOWERS[0](pen, 0.76 * W, 0.93 * H, 1.2)
})

const drawFruit = (pen: Context, { x, y, vx, radius, kind }: FlyingFruit) =>
  FRUITS[kind]!.stamp(pen, x, y, scaleOf(radius), (y / 260) * Math.sign(vx || 1))

function drawHalf(pen: Context, { x, y, radius, kind, cut, side, rotation, life }: Half) {
  const { stamp, juice } = FRUITS[kind]!
  const reach = 1.5 * radius
  pen.save()
  pen.globalAlpha = Math.min(1, 1.6 * life)
  pen.translate(x, y)
  pen.rotate(rotation)
  pen.beginPath()
  pen.rect(-reach, side > 0 ? 0 : -reach, 2 * reach, reach)
  pen.clip()
  stamp(pen, 0, 0, scaleOf(radius), -cut)
  // Its flesh shows where it was cut.
  paintOval(pen, 0, 0, 0.78 * radius, 0.18 * radius, juice)
  paintOval(pen, 0, 0, 0.66 * radius, 0.1 * radius, 'rgba(255, 255, 255, .75)')
  pen.restore()
}

function drawTrail(pen: Context, { trail, size }: Slicing) {
  const width = Math.max(4, 0.018 * Math.min(size.W, size.H))
  pen.lineCap = 'round'
  for (const [colour, more] of [
    ['#7FA9AE', 3],
    ['#FFFFFF', 0],
  ] as const) {
    pen.strokeStyle = colour
    for (let i = 1; i < trail.length; i++) {
      const [from, to] = [trail[i - 1]!, trail[i]!]
      // It grows thin with age, and ends in a point.
      const fresh = Math.max(0, 1 - (from.age + to.age) / TRAIL_LIFE)
      if (!fresh) continue
      pen.lineWidth = (width + more) * fresh
      pen.beginPath()
      pen.moveTo(from.x, from.y)
      pen.lineTo(to.x, to.y)
      pen.stroke()
    }
  }
}

let firstDrop = 0
/** So many in one frame, and the others in the next ones. */
function drawDrops(pen: Context, { drops }: Slicing) {
  for (let i = 0; i < Math.min(MOST_DROPS, drops.length); i++) {
    const { x, y, radius, kind, life, lasts } = drops[(firstDrop + i) % drops.length]!
    pen.globalAlpha = life / lasts
    paintOval(pen, x, y, 1.3 * radius, 1.3 * radius, kind === undefined ? '#FFFFFF' : FRUITS[kind]!.juice)
  }
  firstDrop = drops.length > MOST_DROPS ? (firstDrop + MOST_DROPS) % drops.length : 0
  pen.globalAlpha = 1
}

/** What is seen before a round: a swipe through a melon. */
function drawStill(pen: Context, W: number, H: number) {
  const at = (x: number, y: number, radius: number, kind: number, vx = 1): FlyingFruit => ({ x: x * W, y: y * H, vx, vy: 0, radius, kind })
  drawFruit(pen, at(0.22, 0.18, 34, 1))
  drawFruit(pen, at(0.78, 0.15, 32, 3, -1))
  drawFruit(pen, at(0.8, 0.5, 36, 5))
  BOMB(pen, 0.2 * W, 0.52 * H, 0.9, -0.2)
  const cut = -0.5
  for (const side of [-1, 1] as const) {
    const fruit = at(0.5, 0.34 + 0.035 * side, 52, 0)
    drawHalf(pen, { ...fruit, x: fruit.x - 8 * side, cut, side, rotation: cut + 0.12 * side, spin: 0, life: 1 })
  }
  const trail = Array.from({ length: 24 }, (_, i) => ({ x: W * (0.2 + 0.026 * i), y: H * 0.34 + 85 - 7.2 * i, age: 0.55 - 0.023 * i }))
  drawTrail(pen, { trail, size: { W, H } } as Slicing)
}

export function drawSlicing({ ctx, W, H }: Stage, round: Slicing, isBefore: boolean): void {
  meadow(ctx, W, H)
  if (isBefore) return drawStill(ctx, W, H)
  for (const fruit of round.fruits) drawFruit(ctx, fruit)
  for (const { x, y, radius, vx } of round.bombs) BOMB(ctx, x, y, scaleOf(radius), vx / 300)
  for (const half of round.halves) drawHalf(ctx, half)
  drawDrops(ctx, round)
  drawTrail(ctx, round)
}
