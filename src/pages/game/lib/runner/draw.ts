/** The run, seen from the side. What comes is drawn as large as it can be met, the duck hardly larger. */
import type { Stage } from '@/composables/useCanvasRound'
import { drawCountry } from '@/game-kit/canvas/country'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import type { CanvasField } from '@/game-kit/canvas/field'
import { iconStamp, paintOval } from '@/game-kit/canvas/pictures'
import { THUMB_RIGHT } from '@/game-kit/canvas/scenery'
import { BOX, heightOf, PACE, RUNNER, speedOf, type RunnerRound } from './rules'

/** The part of the 750 units that is seen, and the line on which the duck runs, from the top. */
export const VIEW = { left: 60, width: 690, height: 400, line: 380 }
const OBSTACLES = {
  low: iconStamp('rock', 72, '#A9A29A'),
  high: iconStamp('eagle', 72, '#8C6A4A'),
  cactus: iconStamp('cactus', 76, '#5FA274'),
}
const BAG = iconStamp('coin_bag', 50)
const strides = duckFromSide(78)

export function drawRun({ ctx, W, H }: Stage, field: CanvasField, round: RunnerRound, ahead: number) {
  const moved = round.isOver ? 0 : PACE * speedOf(round) * ahead
  const way = round.way + moved
  const { y, scale } = field.spot({ W, H }, { x: 0, y: VIEW.line })
  drawCountry(ctx, W, H, { ground: y, way: way * scale })
  // Pictures come when they are first asked for: before the run, not within it.
  if (!round.way) for (const picture of [...Object.values(OBSTACLES), BAG]) picture(ctx, -W, 0)
  // The whole canvas answers; the mark tells a thumb where it rests well.
  if (round.way) THUMB_RIGHT(ctx, W / 2, (y + H) / 2 + 12, 1.2, -Math.PI / 2)
  field.draw({ ctx, W, H }, (pen) => {
    pen.translate(-VIEW.left, VIEW.line)
    for (const obstacle of round.obstacles) {
      const x = obstacle.x - moved + BOX.obstacle.width / 2
      const flight = obstacle.kind === 'high' ? heightOf(obstacle) + 6 + 4 * Math.sin(way / 40) : 0
      if (!flight) paintOval(pen, x, 0, 32, 6, 'rgba(74, 43, 22, .2)')
      pen.globalAlpha = obstacle.hit ? 0.5 : 1
      OBSTACLES[obstacle.kind](pen, x, -BOX.obstacle.height / 2 - flight)
      pen.globalAlpha = 1
    }
    for (const bag of round.bags) if (!bag.collected) BAG(pen, bag.x - moved + BOX.coin.width / 2, -bag.y - BOX.coin.height / 2)

    const height = Math.max(0, round.jumpHeight + round.jumpSpeed * ahead)
    const x = (RUNNER.left + RUNNER.right) / 2
    paintOval(pen, x, 0, 30 - height / 14, 6 - height / 70, 'rgba(74, 43, 22, .22)')
    const lean = round.isJumping ? -round.jumpSpeed / 7000 : 0
    strides[round.isJumping ? 0 : Math.floor(way / 52) & 1]!(pen, x, 2 - height, 1, lean)
  })
}
