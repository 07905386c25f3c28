/** Both pictures on their sheet. Pale circles on the copy may change their colour whenever it is drawn: they are no differences. */
import { roundRectPath } from '@/composables/useGameCanvas'
import { INK, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { HALF, SHAPE_SIZE, SHEET, SPOT_DIFF_SHAPES, TARGET_RADIUS, type Shape, type SpotDiffRound } from './rules'

export interface Pictures {
  /** What stands above the model and above its copy. */
  labels: readonly [string, string]
  /** Of a brand, behind the shapes. */
  photo?: HTMLImageElement
}

/** Around each picture. */
const INSET = 4
const [AMBER, RED] = ['#EDAA45', '#FF6B45']

/** What hangs there for each form, around its middle and 12 wide to each side: its outline, and what is drawn on it. */
const THINGS: Record<string, readonly [outline: string, marks: string]> = {
  /** An egg, a party hat, a present and a kite. */
  circle: ['M0 -12C6 -12 11 -3 11 3C11 9 6 12 0 12C-6 12 -11 9 -11 3C-11 -3 -6 -12 0 -12Z', 'M-9 0L-4.5 4L0 0L4.5 4L9 0'],
  triangle: ['M0 -12L12 10C4 13 -4 13 -12 10Z', 'M-4 -2L5 0M-7 4L9 7'],
  square: ['M-11 -11H11V11H-11Z', 'M0 -10V10M-10 -3H10'],
  diamond: ['M0 -13L11 -2L0 13L-11 -2Z', 'M0 -10V9M-8 -2H8'],
  star: [
    `M${Array.from({ length: 10 }, (_, i) => {
      const [angle, far] = [(i / 5 - 0.5) * Math.PI, i % 2 ? 6 : 13]
      return `${(Math.cos(angle) * far).toFixed(1)} ${(Math.sin(angle) * far).toFixed(1)}`
    }).join('L')}Z`,
    '',
  ],
}

function drawSpotDiffShape(context: Context, { x, y, name }: Shape) {
  const [form, colour] = SPOT_DIFF_SHAPES[name]
  const [outline, marks] = THINGS[form]!
  context.save()
  context.translate(x, y)
  context.scale(SHAPE_SIZE / 24, SHAPE_SIZE / 24)
  // Like a sticker, so that it is seen on any photo.
  paintPath(context, outline, { line: '#FFFFFF', width: 6 })
  paintPath(context, outline, { fill: colour, line: INK, width: 2 })
  if (marks) paintPath(context, marks, { line: 'rgba(255, 255, 255, .8)', width: 2 })
  context.restore()
}

/** From the corner of its half of the sheet. */
function drawSpotDiffPanel(context: Context, round: SpotDiffRound, { labels, photo }: Pictures, isCopy: boolean) {
  const [width, height] = [HALF - 2 * INSET, SHEET.height - 2 * INSET]
  context.save()
  roundRectPath(context, INSET, INSET, width, height, 16)
  context.fillStyle = '#FFFBF0'
  context.fill()
  context.clip()
  if (photo) {
    const scale = Math.max(width / photo.width, height / photo.height)
    const [w, h] = [photo.width * scale, photo.height * scale]
    context.drawImage(photo, (HALF - w) / 2, (SHEET.height - h) / 2, w, h)
    if (isCopy) {
      context.fillStyle = 'rgba(255, 255, 255, .05)'
      context.fillRect(0, 0, HALF, SHEET.height)
    }
  }

  for (const shape of isCopy ? round.right : round.left) drawSpotDiffShape(context, shape)
  for (const { x, y, r } of round.decoys) {
    const colour = isCopy && Math.random() > 0.5 ? RED : AMBER
    context.globalAlpha = 0.2
    paintOval(context, x, y, r, r, colour)
    context.globalAlpha = 0.4
    context.lineWidth = 1
    context.strokeStyle = colour
    context.stroke()
    context.globalAlpha = 1
  }
  if (isCopy) round.found.forEach((id) => drawRing(context, round.right[id]!))

  const label = labels[isCopy ? 1 : 0]
  context.font = 'bold 13px sans-serif'
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  const wide = context.measureText(label).width + 20
  roundRectPath(context, (HALF - wide) / 2, 15, wide, 24, 12)
  context.fillStyle = isCopy ? '#F5A623' : '#E9E2D0'
  context.fill()
  context.fillStyle = '#171717'
  context.fillText(label, HALF / 2, 27.5)
  context.restore()
}

function drawRing(context: Context, { x, y }: Shape) {
  const r = 0.8 * TARGET_RADIUS
  paintOval(context, x, y, r, r, 'rgba(21, 168, 119, .15)')
  context.lineWidth = 3
  context.strokeStyle = '#15A877'
  context.stroke()
}

/** `scale` is the width of the canvas, measured in sheets. */
export function drawSpotDiffScene(context: Context, scale: number, round: SpotDiffRound, pictures: Pictures) {
  context.save()
  context.scale(scale, scale)
  context.clearRect(0, 0, SHEET.width, SHEET.height)
  drawSpotDiffPanel(context, round, pictures, false)
  context.translate(HALF, 0)
  drawSpotDiffPanel(context, round, pictures, true)
  context.restore()
}
