/** Both pictures on their sheet. Pale circles on the copy may change their colour whenever it is drawn: they are no differences. */
import { roundRectPath } from '@/composables/useGameCanvas'
import { paintOval, type Context } from '@/game-kit/canvas/pictures'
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

/** Corners at a distance of 1 from the middle; a circle has none. */
const FORMS: Record<string, readonly (readonly [x: number, y: number])[]> = {
  triangle: [
    [0, -1],
    [1, 1],
    [-1, 1],
  ],
  square: [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ],
  diamond: [
    [0, -1],
    [1, 0],
    [0, 1],
    [-1, 0],
  ],
  star: Array.from({ length: 10 }, (_, i) => {
    const [angle, far] = [(i / 5 - 0.5) * Math.PI, i % 2 ? 0.45 : 1]
    return [Math.cos(angle) * far, Math.sin(angle) * far] as const
  }),
}

function drawSpotDiffShape(context: Context, { x, y, name }: Shape) {
  const [form, colour] = SPOT_DIFF_SHAPES[name]
  const r = SHAPE_SIZE / 2
  context.beginPath()
  if (form === 'circle') context.arc(x, y, r, 0, 2 * Math.PI)
  else FORMS[form]!.forEach(([dx, dy], i) => context[i ? 'lineTo' : 'moveTo'](x + dx * r, y + dy * r))
  context.closePath()
  // Like a sticker, so that it is seen on any photo.
  context.lineWidth = 4
  context.lineJoin = 'round'
  context.strokeStyle = '#FFFFFF'
  context.stroke()
  context.fillStyle = colour
  context.fill()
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
