/** The duck and what comes towards it, seen from the side. */
import type { Stage } from '@/composables/useCanvasRound'
import { drawCountry } from '@/game-kit/canvas/country'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import { iconStamp, paintOnce, paintOval, paintWords } from '@/game-kit/canvas/pictures'
import { layParkour, parkourSpeed, type ParkourRun } from './rules'

const OBSTACLES = { block: iconStamp('brick', 40, '#C8643C'), cactus: iconStamp('cactus', 42, '#5FA274') }
const COIN = iconStamp('coin', 30)
const strides = duckFromSide(54)

/** Coins come so often that setting these words anew in each frame would be felt. */
export const TEN = paintOnce(64, 36, (pen) => paintWords(pen, '+10', 32, 18, { size: 22 }))

/** Before a round one sees what will come. */
const example = (W: number, { obstacle, coin }: { obstacle: number; coin: number }): Pick<ParkourRun, 'obstacles' | 'things'> => ({
  obstacles: [
    { type: 'block', x: W * 0.58, up: obstacle / 2 },
    { type: 'cactus', x: W * 0.9, up: obstacle / 2 },
  ],
  things: [{ x: W * 0.74, up: 1.6 * coin }],
})

/** `lifted` moves the path up, out of the panel's way. */
export function drawParkour({ ctx, W, H }: Stage, run: ParkourRun, ahead: number, lifted = 0) {
  const { ground: line, x, scale, ...sizes } = layParkour({ W, H })
  const { obstacles, things } = lifted ? example(W, sizes) : run
  const ground = line - lifted
  const moved = run.isOver ? 0 : parkourSpeed(run) * ahead
  drawCountry(ctx, W, H, { ground, way: run.way * 10 + moved })
  for (const { type, x: at } of obstacles) {
    paintOval(ctx, at - moved, ground, 20 * scale, 4 * scale, 'rgba(74, 43, 22, .2)')
    OBSTACLES[type](ctx, at - moved, ground - sizes.obstacle / 2, scale)
  }
  for (const { x: at, up } of things) COIN(ctx, at - moved, ground - up, scale)

  const height = run.vy ? Math.max(0, run.height - run.vy * ahead) : 0
  paintOval(ctx, x, ground, Math.max(8, 20 - height / 10) * scale, 4 * scale, 'rgba(74, 43, 22, .22)')
  const stride = run.vy ? 0 : Math.floor((run.way * 10 + moved) / 34) & 1
  strides[stride]!(ctx, x, ground - height + 1, scale, run.vy / 5600)
}
