/** The table from above: what stays is painted once, the balls are stamps. */
import type { Stage } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, INK, paintOnce, paintOval, paintPath, paintWords, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { BALL_COLOURS, BALL_RADIUS, BUMPER_RADIUS, PLAYFIELD, POCKETS, RAIL, TABLE } from './levels'
import type { Ball } from './rules'
import type { BilliardsRun } from './useBilliards'

/** How far the finger is from the cue ball at a given strength. */
export const reachOf = (power: number) => 12 + 165 * power

// ── what stays ──
const fillBox = (pen: Context, inset: number, radius: number, fill: string | CanvasGradient) => {
  roundRectPath(pen, inset, inset, TABLE.width - 2 * inset, TABLE.height - 2 * inset, radius)
  pen.fillStyle = fill
  pen.fill()
}

/**
 * Painted from the outside in: each box is inset further than the one before and leaves a rim of
 * it showing. The last inset is RAIL, so the green cloth covers just the playfield.
 */
function paintTable(pen: Context) {
  roundRectPath(pen, 3, 10, TABLE.width - 6, TABLE.height - 6, 28)
  pen.fillStyle = 'rgba(43, 90, 60, .28)'
  pen.fill()
  fillBox(pen, 3, 28, '#7A4A2A')
  fillBox(pen, 5, 26, gradient(pen, 0, TABLE.height, '#C98B52', '#AD6F3C'))
  fillBox(pen, 16, 22, '#1E7A66')
  fillBox(pen, RAIL, 18, gradient(pen, 0, TABLE.height, '#35A58A', '#27927A'))
  // The sights that players aim by.
  for (const y of [96, 168, 244, 396, 472, 544]) for (const x of [10.5, TABLE.width - 10.5]) paintOval(pen, x, y, 2.4, 2.4, '#F8E3B8')
  for (const x of [104, 180, 256]) for (const y of [10.5, TABLE.height - 10.5]) paintOval(pen, x, y, 2.4, 2.4, '#F8E3B8')

  pen.beginPath()
  pen.moveTo(PLAYFIELD.left + 10, 320)
  pen.lineTo(PLAYFIELD.right - 10, 320)
  // Moves to where the circle starts, 180 + 46, or the path would draw a line to it from the end
  // of the middle line.
  pen.moveTo(226, 320)
  pen.arc(180, 320, 46, 0, 2 * Math.PI)
  pen.lineWidth = 2
  pen.strokeStyle = 'rgba(255, 255, 255, .16)'
  pen.stroke()
  // Comes after the cloth and the rails, as the pockets cut into both.
  for (const { x, y, radius } of POCKETS) {
    paintOval(pen, x, y, radius + 2, radius + 2, '#7A4A2A')
    paintOval(pen, x, y, radius, radius, '#F2B93D')
    paintOval(pen, x, y, radius - 2.5, radius - 2.5, '#22302C')
    paintOval(pen, x, y + 3, radius - 6, radius - 6.5, '#131D1A')
  }
}

/** It is painted again for the small table before a round. */
const ground = backdrop((pen, W, H, theme) => {
  pen.fillStyle = gradient(pen, 0, H, '#D8EBD3', '#9CC8A6')
  pen.fillRect(0, 0, W, H)
  // The theme is the string built in drawBilliards: '10 40 1.5' shifts the table by 10 and 40 and
  // enlarges it by 1.5. After that, painting goes on in the table's own units.
  const [x, y, scale] = theme.split(' ').map(Number) as [number, number, number]
  pen.translate(x, y)
  pen.scale(scale, scale)
  paintTable(pen)
})

// ── what moves ──
const SHEET = 24
/**
 * The sheet is 24 by 28 and the ball's centre lies at 12, 14. The extra height holds the shadow,
 * which reaches 12 units below the centre. Number 0 is the cue ball and gets neither band nor
 * figure.
 */
const ballStamp = (number: number, colour: string): Stamp =>
  paintOnce(SHEET, SHEET + 4, (pen) => {
    const middle = SHEET / 2
    pen.translate(middle, middle + 2)
    paintOval(pen, 1, 3.5, BALL_RADIUS, BALL_RADIUS - 1, 'rgba(10, 50, 40, .3)')
    paintOval(pen, 0, 0, BALL_RADIUS, BALL_RADIUS, colour)
    if (number) {
      // The clip keeps the band inside the ball. It has to be lifted before the rim is drawn,
      // since the rim reaches 9.6 units out and would lose its edge at 9.5.
      pen.save()
      pen.beginPath()
      pen.arc(0, 0, BALL_RADIUS, 0, 2 * Math.PI)
      pen.clip()
      pen.fillStyle = 'rgba(255, 255, 255, .3)'
      pen.fillRect(-BALL_RADIUS, -4.4, 2 * BALL_RADIUS, 8.8)
      pen.restore()
      paintOval(pen, 0, 0, 6, 6, '#FFFFFF')
      paintWords(pen, String(number), 0, 0.5, { size: number > 9 ? 8 : 9.5, colour: INK, line: '#FFFFFF' })
    }
    pen.beginPath()
    pen.arc(0, 0, BALL_RADIUS - 0.6, 0, 2 * Math.PI)
    pen.lineWidth = 1.4
    pen.strokeStyle = INK
    pen.stroke()
    paintOval(pen, -3.4, -5.4, 2.4, 1.6, 'rgba(255, 255, 255, .85)')
  })
/**
 * The index is the ball's number, with the cue ball at 0. A rack of more than ten balls needs more
 * colours, or drawing finds no stamp.
 */
const BALLS = [ballStamp(0, '#F8FAF4'), ...BALL_COLOURS.map((colour, i) => ballStamp(i + 1, colour))]

const bumper = paintOnce(36, 40, (pen) => {
  pen.translate(18, 19)
  paintOval(pen, 1, 4, BUMPER_RADIUS, BUMPER_RADIUS - 1, 'rgba(10, 50, 40, .3)')
  paintOval(pen, 0, 0, BUMPER_RADIUS, BUMPER_RADIUS, '#F0931A')
  paintOval(pen, 0, -1.4, BUMPER_RADIUS - 2.6, BUMPER_RADIUS - 3.4, '#FFC64D')
  paintPath(pen, 'M-6 -4C-5 -7 -2 -8.5 1 -8.5', { line: '#FFF6DD', width: 2.4 })
  pen.beginPath()
  pen.arc(0, 0, BUMPER_RADIUS - 0.8, 0, 2 * Math.PI)
  pen.lineWidth = 1.8
  pen.strokeStyle = INK
  pen.stroke()
})

/** Its tip lies at x and y, and it points to the right. */
const stick = paintOnce(
  190,
  14,
  (pen) => {
    // Has to match the anchor given at the end, as this is the point that becomes the tip.
    pen.translate(183, 7)
    paintPath(pen, 'M-178 -4.6L0 -2.2V2.2L-178 4.6Z', { fill: '#E9C08A', line: INK, width: 1.6 })
    paintPath(pen, 'M-178 -4.6L-110 -3.7V3.7L-178 4.6Z', { fill: '#128270' })
    paintPath(pen, 'M-4 -2.2H0V2.2H-4Z', { fill: '#5FB6E0' })
  },
  [183, 7],
)

/** A finger can't leave the phone: near the edge, less strength has to do. */
const toEdge = (from: number, way: number, size: number) => (way ? ((way > 0 ? size - 8 : 8) - from) / way : Infinity)
/**
 * Keeps the ring clear of the ball: a hint of strength 0.1 would put it at 28.5 units, so it moves
 * out to 46.
 */
const NEAREST_RELEASE = 46

/**
 * Draws the hint first, so that the player's own line and stick lie over it.
 */
function drawAim(pen: Context, { x, y }: Ball, { round, hint, isAiming }: BilliardsRun) {
  const { aimAngle, power } = round
  const [cos, sin] = [Math.cos(aimAngle), Math.sin(aimAngle)]
  if (hint) {
    // The ring sits where the finger would be for the hinted strength, unless the edge is nearer.
    // Strength 0.5 asks for 94.5 units, but from x = 300 straight to the right only 52 are left.
    // The 40 added to y and to the height lets the ring go up to 32 units above the table, while
    // below it stays 8 inside.
    const [hx, hy] = [Math.cos(hint.angle), Math.sin(hint.angle)]
    const reach = Math.max(
      NEAREST_RELEASE,
      Math.min(reachOf(hint.power), toEdge(x, hx, TABLE.width), toEdge(y + 40, hy, TABLE.height + 40)),
    )
    // Whoever lets go here plays the shot that was shown.
    pen.beginPath()
    pen.moveTo(x + 14 * hx, y + 14 * hy)
    // Stops 11 units short of the ring's centre, which is its radius, so the line ends at the rim.
    pen.lineTo(x + (reach - 11) * hx, y + (reach - 11) * hy)
    pen.moveTo(x + reach * hx + 11, y + reach * hy)
    pen.arc(x + reach * hx, y + reach * hy, 11, 0, 2 * Math.PI)
    pen.lineWidth = 2.4
    pen.strokeStyle = '#FFD36B'
    pen.stroke()
  }
  const length = 72 + 80 * power
  // The end stays where the centre of a ball can be: at full strength from x = 300 to the right,
  // 452 becomes 326.5.
  const endX = clamp(x + cos * length, PLAYFIELD.left + BALL_RADIUS, PLAYFIELD.right - BALL_RADIUS)
  const endY = clamp(y + sin * length, PLAYFIELD.top + BALL_RADIUS, PLAYFIELD.bottom - BALL_RADIUS)
  pen.beginPath()
  pen.setLineDash([7, 6])
  pen.moveTo(x + 12 * cos, y + 12 * sin)
  pen.lineTo(endX, endY)
  pen.lineWidth = 2.4
  pen.strokeStyle = 'rgba(255, 255, 255, .9)'
  pen.stroke()
  // Without this, the ring and later strokes would be dashed as well.
  pen.setLineDash([])
  pen.beginPath()
  pen.arc(endX, endY, 0.78 * BALL_RADIUS, 0, 2 * Math.PI)
  pen.stroke()
  // The tip rests 5 units off the ball and is drawn back only while aiming: at half strength 14.5
  // + 27 = 41.5 from the centre.
  const back = BALL_RADIUS + 5 + (isAiming ? 54 * power : 0)
  stick(pen, x - back * cos, y - back * sin, 1, aimAngle)
}

/**
 * Bumpers come first, then the balls still in play, and the aim last so that the stick lies over
 * them. The cue ball must be the first in the list.
 */
export function drawBilliards(stage: Stage, table: CanvasField, run: BilliardsRun, canAim: boolean): void {
  const { x, y, scale } = table.view(stage)
  ground(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  table.draw(stage, (pen) => {
    for (const { x, y, radius, pulse } of run.round.bumpers) {
      const glow = radius + 8 + 5 * pulse
      paintOval(pen, x, y, glow, glow, `rgba(255, 214, 107, ${0.2 + 0.22 * pulse})`)
      bumper(pen, x, y, 1 + 0.08 * pulse)
    }
    for (const ball of run.round.balls) if (ball.active) BALLS[ball.number]!(pen, ball.x, ball.y)
    if (canAim) drawAim(pen, run.round.balls[0]!, run)
  })
}
