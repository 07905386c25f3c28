/** A fruit stall in the meadow: what is thrown up comes from behind it, and falls back there. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { CanvasField } from '@/game-kit/canvas/field'
import { BOMB, FRUIT_SIZE, FRUITS } from '@/game-kit/canvas/fruits'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { gradient, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { middleOf, SIZE, type SliceRound, type Thrown } from './rules'

export const FIELD = { width: 650, height: 760 }
/** The upper edge of the stall. */
const COUNTER = 580

const country = backdrop((pen, W, H, at) => {
  const horizon = Number(at)
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  TREES[0](pen, 0.06 * W, horizon + 26, 0.8)
  TREES[1](pen, 0.95 * W, horizon + 20, 0.7)
})

const box = (pen: Context, x: number, y: number, width: number, height: number, radius: number, fill: string | CanvasGradient) => {
  roundRectPath(pen, x, y, width, height, radius)
  pen.fillStyle = fill
  pen.fill()
}
const [WIDE, HIGH] = [670, 220]
/** Striped cloth over a wooden counter. */
const stall = paintOnce(
  WIDE,
  HIGH,
  (pen) => {
    box(pen, 26, 20, WIDE - 52, HIGH - 24, 14, INK)
    box(pen, 31, 20, WIDE - 62, HIGH - 29, 10, gradient(pen, 40, HIGH, '#D9A066', '#B9824F'))
    pen.fillStyle = 'rgba(74, 43, 22, .16)'
    for (const y of [112, 156]) pen.fillRect(31, y, WIDE - 62, 4)
    box(pen, 4, 4, WIDE - 8, 34, 14, INK)
    box(pen, 9, 9, WIDE - 18, 24, 9, '#E8B77C')
    const width = (WIDE - 40) / 10
    for (let i = 0; i < 10; i++) {
      const x = 20 + i * width
      const flap = `M${x} 36H${x + width}V66Q${x + width} 92 ${x + width / 2} 92Q${x} 92 ${x} 66Z`
      paintPath(pen, flap, { fill: i % 2 ? '#FFFDF8' : '#F26D5B', line: INK, width: 4 })
    }
  },
  [WIDE / 2, 8],
)

function drawThing(pen: Context, thing: Thrown, scale = SIZE / FRUIT_SIZE) {
  const { x, y } = middleOf(thing)
  const angle = (thing.degrees * Math.PI) / 180
  const stamp = thing.kind === undefined ? BOMB : FRUITS[thing.kind]!.stamp
  if (thing.cut === undefined || thing.kind === undefined) {
    pen.globalAlpha = thing.cut === undefined ? 1 : Math.max(0, 1 - thing.cut / 0.3)
    stamp(pen, x, y, scale, angle)
    pen.globalAlpha = 1
    return
  }
  // Both halves move apart from a white cut.
  pen.save()
  pen.translate(x, y)
  pen.rotate(-0.6)
  pen.globalAlpha = Math.max(0, 1 - (thing.cut / 0.3) ** 3)
  for (const side of [-1, 1]) {
    pen.save()
    pen.translate(0, side * (6 + 90 * thing.cut))
    pen.beginPath()
    pen.rect(-SIZE, side > 0 ? 0 : -SIZE, 2 * SIZE, SIZE)
    pen.clip()
    stamp(pen, 0, 0, scale, angle + 0.6)
    pen.restore()
  }
  paintOval(pen, 0, 0, 74 + 160 * thing.cut, 5, '#FFFFFF')
  pen.restore()
}

/** What is seen before a round. */
const STILL = [
  [90, 250, 0, -20],
  [210, 90, 1, 10],
  [330, 190, 3, 25],
  [470, 70, 5, -10],
  [500, 290, undefined, 15],
  [270, 360, 6, 0],
].map(([x, y, kind, degrees]): Thrown => ({ x: x!, y: y!, kind, degrees: degrees!, vx: 0, vy: 0, cut: undefined }))

export function drawSlice(stage: Stage, field: CanvasField, { things }: SliceRound, isBefore: boolean): void {
  const { y, scale } = field.view(stage)
  country(stage.ctx, stage.W, stage.H, String(Math.round(y + 520 * scale)))
  field.draw(stage, (pen) => {
    for (const thing of isBefore ? STILL : things) drawThing(pen, thing)
    stall(pen, FIELD.width / 2, COUNTER)
  })
}
