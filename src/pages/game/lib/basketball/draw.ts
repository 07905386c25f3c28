/** A court in the meadow, seen over our duck's head: it carries the ball there until it throws. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, iconStamp, INK, paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { gradient, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { fallenOf, isShort, placeOf, powerOf, REST, shareOf, STRONG, type Hoops } from './rules'

export const FIELD = { width: 690, height: 830 }
const FLOOR = 800
/** The ball's middle, and the hoop's, beside the places that the rules know. */
const [BALL_AT, HOOP_AT] = [40, 60]
const RIM = 318
/** So high above its place it lies on the duck's head. */
const CARRIED = 84

const ballStamp = iconStamp('basketball', 96, '#FF9D33')
const [duck] = duckFromBehind(150)

const country = backdrop((pen, W, H, at) => {
  const [x, y, scale] = at.split(' ').map(Number) as [number, number, number]
  const horizon = y + 600 * scale
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  pen.translate(x, y)
  pen.scale(scale, scale)
  TREES[0](pen, 30, 640, 1.1)
  TREES[1](pen, 668, 630, 0.9)
  // The court, wider towards us.
  const court = 'M130 628H560L760 1200H-70Z'
  paintPath(pen, court, { fill: '#F0CFA0' })
  pen.fillStyle = gradient(pen, 628, 1100, 'rgba(185, 130, 79, 0)', 'rgba(185, 130, 79, .35)')
  pen.fill()
  paintPath(pen, court, { line: '#FFFDF8', width: 7 })
  paintPath(pen, 'M262 628L226 760H464L428 628', { line: '#FFFDF8', width: 6 })
  pen.beginPath()
  pen.ellipse(345, 760, 119, 44, 0, 0, Math.PI)
  pen.stroke()
})

const box = (pen: Context, x: number, y: number, width: number, height: number, radius: number, fill: string) => {
  roundRectPath(pen, x, y, width, height, radius)
  pen.fillStyle = fill
  pen.fill()
}
/** Drawn with the middle of its rim at x and y: first the board, and over the ball what lies before it. */
const board = paintOnce(
  200,
  360,
  (pen) => {
    box(pen, 92, 130, 16, 226, 4, INK)
    box(pen, 95, 130, 10, 222, 3, '#8C97A0')
    box(pen, 14, 6, 172, 124, 14, INK)
    box(pen, 19, 11, 162, 114, 10, '#FFFDF8')
    roundRectPath(pen, 68, 50, 64, 50, 4)
    pen.lineWidth = 6
    pen.strokeStyle = '#F26D5B'
    pen.stroke()
  },
  [100, 118],
)
const net = paintOnce(
  130,
  96,
  (pen) => {
    paintPath(pen, 'M15 14L36 84M40 18L52 88M65 20V90M90 18L78 88M115 14L94 84M22 38Q65 52 108 38M30 62Q65 74 100 62M36 84Q65 96 94 84', {
      line: 'rgba(255, 255, 255, .95)',
      width: 3.4,
    })
    paintPath(pen, 'M12 12Q65 28 118 12', { line: INK, width: 13 })
    paintPath(pen, 'M12 12Q65 28 118 12', { line: '#F26D5B', width: 7 })
  },
  [65, 14],
)
const rimBehind = paintOnce(
  130,
  24,
  (pen) => {
    paintPath(pen, 'M12 18Q65 2 118 18', { line: INK, width: 11 })
    paintPath(pen, 'M12 18Q65 2 118 18', { line: '#C94B3C', width: 5.5 })
  },
  [65, 18],
)

const heightAt = (height: number) => FLOOR - height

function drawBall(pen: Context, round: Hoops, hoop: number) {
  const { shot } = round
  if (!shot) return ballStamp(pen, REST.x + BALL_AT, heightAt(REST.height + CARRIED))
  const share = shareOf(round, shot)
  const { x, height } = placeOf(round, shot, share)
  // At its end it falls, through the net or beside it.
  const fallen = fallenOf(round, shot)
  const middle = x + BALL_AT
  const pulled = shot.points ? middle + (hoop - middle) * Math.min(1, Math.max(0, (share - 0.85) / 0.12)) : middle
  const size = 1 - 0.38 * share
  pen.globalAlpha = Math.max(0, 1 - 12 * fallen ** 2)
  ballStamp(pen, pulled, heightAt(height + CARRIED * (1 - share) + 18 * share) + 1500 * fallen ** 2, size, 7 * share)
  pen.globalAlpha = 1
}

/** The way that the ball would take, and how strong the throw is. */
function drawAim(pen: Context, round: Hoops) {
  const power = powerOf(round)
  const way = round.hoop.x - REST.x
  for (let i = 1; i < 13; i++) {
    const { x, height } = placeOf(round, { power, angle: round.angle, way }, i / 13)
    paintOval(pen, x + BALL_AT, heightAt(height + CARRIED * (1 - i / 13) + 18), 9 - 0.4 * i, 9 - 0.4 * i, '#FFFFFF')
  }
  const [x, y, width, height] = [150, 560, 30, 220]
  box(pen, x - 4, y - 4, width + 8, height + 8, 19, INK)
  box(pen, x, y, width, height, 15, '#FFFDF8')
  const filled = (height * power) / 100
  const colour = power > STRONG ? '#F26D5B' : isShort({ power }) ? '#CFC6B4' : '#FFC64D'
  if (filled > 8) box(pen, x, y + height - filled, width, filled, Math.min(15, filled / 2), colour)
  // From here on a basket counts three.
  pen.fillStyle = INK
  pen.fillRect(x - 10, y + height * (1 - STRONG / 100) - 2, width + 20, 4)
}

export function drawHoops(stage: Stage, field: CanvasField, round: Hoops): void {
  const { x, y, scale } = field.view(stage)
  country(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  field.draw(stage, (pen) => {
    const hoop = round.hoop.x + HOOP_AT - (round.court === 'plain' ? 20 : 0)
    const isFar = !!round.shot && !isShort(round.shot) && shareOf(round, round.shot) > 0.8
    paintOval(pen, hoop, heightAt(RIM) + 238, 46, 9, 'rgba(43, 60, 40, .2)')
    board(pen, hoop, heightAt(RIM))
    rimBehind(pen, hoop, heightAt(RIM))
    if (isFar) drawBall(pen, round, hoop)
    net(pen, hoop, heightAt(RIM))
    paintOval(pen, REST.x + BALL_AT, FLOOR + 2, 62, 11, 'rgba(74, 43, 22, .2)')
    duck(pen, REST.x + BALL_AT, FLOOR)
    if (round.held !== undefined) drawAim(pen, round)
    if (!isFar) drawBall(pen, round, hoop)
  })
}

/** Where points are said: over the hoop. */
export const overHoop = (round: Hoops) => ({ x: round.hoop.x + HOOP_AT, y: heightAt(RIM) - 130 })
