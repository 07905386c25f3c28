/** The sheet of ice from above; stones slide up to the house. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { HOG_LINE, HOUSE, RINK, SHEET, START, STONE_RADIUS } from './levels'
import type { Stone, Team, Throw } from './rules'
import type { CurlingRun } from './useCurling'

/** How far the finger is from the start at a given strength. */
export const reachOf = (power: number) => 16 + 180 * power

// ── what stays ──
const line = (pen: Context, from: [number, number], to: [number, number], colour: string, width: number) => {
  // Begins its own path, so whatever was drawn before is not stroked again.
  pen.beginPath()
  pen.moveTo(...from)
  pen.lineTo(...to)
  pen.lineWidth = width
  pen.strokeStyle = colour
  pen.stroke()
}

/**
 * Works in the sheet's own units. Later layers cover earlier ones: frame and ice, then waves and
 * lines, and the house last.
 */
function paintIce(pen: Context) {
  // `inset` shrinks the box on all four sides, while `down` shifts it without resizing; the first
  // call uses that for the shadow.
  const box = (inset: number, down: number, radius: number, fill: string | CanvasGradient) => {
    roundRectPath(pen, inset, inset + down, SHEET.width - 2 * inset, SHEET.height - 2 * inset, radius)
    pen.fillStyle = fill
    pen.fill()
  }
  box(3, 7, 28, 'rgba(40, 90, 120, .22)')
  box(3, 0, 28, '#7FB7D2')
  box(9, 0, 22, gradient(pen, 0, SHEET.height, '#F6FCFE', '#DFF0F8'))
  // Water was sprayed on it, and froze in waves.
  pen.beginPath()
  // The waves gather in one path and are stroked together after the loop.
  for (let y = 62; y < SHEET.height - 20; y += 28) {
    pen.moveTo(RINK.left + 8, y)
    pen.bezierCurveTo(120, y - 7, 230, y + 8, RINK.right - 8, y - 1)
  }
  pen.lineWidth = 1.6
  pen.strokeStyle = 'rgba(120, 180, 210, .2)'
  pen.stroke()

  line(pen, [180, 70], [180, RINK.bottom - 18], 'rgba(74, 140, 180, .35)', 1.6)
  const across = (y: number, colour: string, width: number) => line(pen, [RINK.left, y], [RINK.right, y], colour, width)
  across(79, '#E2707C', 2.4)
  across(HOG_LINE, '#E2707C', 5)
  across(596, 'rgba(74, 140, 180, .4)', 1.6)
  // Rings run from the outside in, so each smaller one covers the middle of the one before. The
  // colours go by the same index, so a fifth ring would need a fifth colour.
  HOUSE.rings.forEach((radius, i) => {
    paintOval(pen, HOUSE.x, HOUSE.y, radius, radius, ['#F4C84E', '#E85D6D', '#F8FBFD', '#4AA7E8'][i]!)
    pen.lineWidth = 1.4
    pen.strokeStyle = 'rgba(74, 43, 22, .22)'
    // Strokes the path that paintOval leaves behind, so nothing may begin a new one in between.
    pen.stroke()
  })
  paintOval(pen, HOUSE.x, HOUSE.y, 4.5, 4.5, '#FFFFFF')
}

const ground = backdrop((pen, W, H, theme) => {
  pen.fillStyle = gradient(pen, 0, H, '#D5EDF5', '#A9D0E0')
  pen.fillRect(0, 0, W, H)
  // The view comes packed in the theme as text, such as '10 20 1.5', and is split back into
  // numbers, so the ice lies exactly under the stones.
  const [x, y, scale] = theme.split(' ').map(Number) as [number, number, number]
  // Moving comes before scaling, or the offset itself would be scaled.
  pen.translate(x, y)
  pen.scale(scale, scale)
  paintIce(pen)
})

// ── stones ──
const stoneIn = (body: string, rim: string, handle: string): Stamp =>
  paintOnce(32, 32, (pen) => {
    // Puts the origin in the middle of the 32 by 32 picture, which leaves 4 units around a stone
    // of radius 12.
    pen.translate(16, 16)
    paintOval(pen, 0, 0, STONE_RADIUS, STONE_RADIUS, rim)
    paintOval(pen, 0, 0, 8.6, 8.6, body)
    // The same stroke twice: the dark one is wider, so 1.7 of it shows as an outline on either
    // side of the handle.
    paintPath(pen, 'M-4.6 0H5', { line: INK, width: 6.4 })
    paintPath(pen, 'M-4.6 0H5', { line: handle, width: 3 })
    pen.beginPath()
    pen.arc(0, 0, STONE_RADIUS - 0.7, 0, 2 * Math.PI)
    pen.lineWidth = 1.7
    pen.strokeStyle = INK
    pen.stroke()
  })
const STONES: Record<Team, Stamp> = {
  player: stoneIn('#F17379', '#D9E0E4', '#FFE3E4'),
  ai: stoneIn('#F4CB55', '#D9E0E4', '#FFF6D8'),
}

function drawStone(pen: Context, { x, y, team, turned, pulse }: Stone) {
  paintOval(pen, x + 1, y + 3, STONE_RADIUS, STONE_RADIUS - 1, 'rgba(40, 90, 120, .25)')
  // The halo shrinks and fades with the pulse: at 0.5 its radius is 15 and its opacity 0.35.
  if (pulse) paintOval(pen, x, y, STONE_RADIUS + 6 * pulse, STONE_RADIUS + 6 * pulse, `rgba(255, 255, 255, ${0.7 * pulse})`)
  // The handle is painted along the x axis; the quarter turn makes it point up the sheet while
  // `turned` is 0.
  STONES[team](pen, x, y, 1, turned - Math.PI / 2)
}

/**
 * A sketch of the throw and not its computed path: length stands for strength, the bow for spin.
 */
function drawWay(pen: Context, { angle, power, spin }: Throw, colour: string) {
  const length = 105 + 185 * power
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
  const [x, y] = [START.x + cos * length, START.y + sin * length]
  // The middle of the curve is shifted at right angles to the throw. Aimed straight up, a positive
  // spin bows it to the right, the way moveStone pulls the stone.
  const aside = spin * length * 0.16
  pen.beginPath()
  pen.setLineDash([8, 7])
  // Starts 18 units out, clear of the waiting stone with its radius of 12.
  pen.moveTo(START.x + 18 * cos, START.y + 18 * sin)
  pen.quadraticCurveTo(START.x + (cos * length) / 2 - sin * aside, START.y + (sin * length) / 2 + cos * aside, x, y)
  pen.lineWidth = 3
  pen.strokeStyle = colour
  pen.stroke()
  // Without this reset the ring at the end, and whatever is stroked later, would be dashed too.
  pen.setLineDash([])
  pen.beginPath()
  pen.arc(x, y, 10.8, 0, 2 * Math.PI)
  pen.stroke()
}

/** Whoever lets go here throws what was shown. */
function drawHint(pen: Context, { angle, power }: Throw) {
  // A strength of 0.5 lies 16 + 90 = 106 units from the start.
  const reach = reachOf(power)
  const [x, y] = [START.x + Math.cos(angle) * reach, START.y + Math.sin(angle) * reach]
  paintOval(pen, x, y, 15, 15, 'rgba(255, 188, 56, .35)')
  pen.lineWidth = 3
  pen.strokeStyle = '#F0931A'
  pen.stroke()
}

export function drawCurling(stage: Stage, sheet: CanvasField, { match, hint, isAiming }: CurlingRun, canAim: boolean): void {
  const { x, y, scale } = sheet.view(stage)
  // Ground and stones take their place from the same view, so they stay aligned when the stage
  // changes size.
  ground(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  sheet.draw(stage, (pen) => {
    paintOval(pen, START.x, START.y, 17, 17, canAim ? 'rgba(74, 167, 232, .5)' : 'rgba(74, 167, 232, .22)')
    const { stones, lastStones, thrown, team, status } = match
    // Stones that left play stay in their lists, so they are skipped by their flag.
    for (const stone of [...lastStones, ...stones]) if (stone.active) drawStone(pen, stone)
    if (thrown?.active) {
      pen.beginPath()
      pen.setLineDash([5, 4])
      pen.arc(thrown.x, thrown.y, STONE_RADIUS + 5.5, 0, 2 * Math.PI)
      pen.lineWidth = 1.8
      pen.strokeStyle = '#2E8BDC'
      pen.stroke()
      // Between throws, the next stone of the side to move waits at the start.
      pen.setLineDash([])
    } else if (status === 'playing') STONES[team](pen, START.x, START.y, 1, -Math.PI / 2)
    // What follows belongs to aiming and lies above the stones.
    if (!canAim) return
    if (hint) drawHint(pen, hint)
    drawWay(pen, match.aim, isAiming ? '#2E8BDC' : 'rgba(46, 139, 220, .6)')
  })
}
