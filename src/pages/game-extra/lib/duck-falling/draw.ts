/** The table stands in the country of the moving games. Pieces glide to where the rules have put them. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import { backdrop, iconStamp, INK, paintGoldEgg, paintOnce, paintOval, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { roundRectPath } from '@/composables/useGameCanvas'
import { readGameViewport } from '@/composables/useGameSafeArea'
import { COLUMNS, KIND_COLORS, ROWS, SCORING, type Special } from './levels'
import { cellsOf, roomBelow, type DuckFallingPiece, type DuckFallingState } from './rules'

export interface FallingRun {
  table: DuckFallingState
  /** The last step to the side, in columns, and when the table's clock took it. */
  slide: { columns: number; at: number }
}

/** What a phone without a home button keeps for itself at the lower edge. Asking takes long, and it never changes. */
let inset: number | undefined

/** In px of a canvas of this size: what is counted and said stands above the table. */
export function tableIn({ W, H }: { W: number; H: number }) {
  inset ??= readGameViewport().bottomInset
  const top = (W / 750) * 236
  const margin = Math.min(18, Math.max(8, 0.035 * W))
  const cell = Math.max(1, Math.floor(Math.min((W - 2 * margin) / COLUMNS, (H - top - Math.max(inset, margin)) / ROWS)))
  return { cell, x: Math.round((W - cell * COLUMNS) / 2), y: Math.round(top) }
}

// ── pictures ──

/** Cells are painted in this size, and drawn in that of the table. */
const SIDE = 40

const blockStamp = (colour: string): Stamp =>
  paintOnce(SIDE, SIDE, (pen) => {
    roundRectPath(pen, 1, 1, SIDE - 2, SIDE - 2, 9)
    pen.fillStyle = colour
    pen.fill()
    pen.save()
    pen.clip()
    pen.fillStyle = 'rgba(0, 0, 0, .14)'
    pen.fillRect(0, SIDE - 6, SIDE, 6)
    pen.fillStyle = 'rgba(255, 255, 255, .34)'
    pen.fillRect(0, 0, SIDE, 6)
    pen.restore()
    paintOval(pen, 11, 13, 3.4, 2.4, 'rgba(255, 255, 255, .6)')
  })
const BLOCKS = KIND_COLORS.map(blockStamp)

const onPlate = (draw: (pen: Context) => void): Stamp =>
  paintOnce(SIDE, SIDE, (pen) => {
    paintOval(pen, SIDE / 2, SIDE / 2, 15, 15, '#FFF6DD')
    draw(pen)
  })
const PLATE = onPlate(() => {})
const MARKS: Record<Exclude<Special, 'normal'>, Stamp> = {
  egg: onPlate((pen) => {
    pen.translate(SIDE / 2 - 10, SIDE / 2 - 12)
    paintGoldEgg(pen)
  }),
  bomb: iconStamp('bomb', 26, INK),
  speed: iconStamp('rocket', 26, '#F26D5B'),
}
const duck = duckFromSide(41)

const ground = backdrop((pen, W, H) => {
  const horizon = H * 0.42
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  TREES[0](pen, W * 0.04, horizon + 70, 0.8)
  TREES[1](pen, W * 0.97, horizon + 40, 0.6)
  FLOWERS[0](pen, W * 0.05, H * 0.78)
  FLOWERS[2](pen, W * 0.95, H * 0.7)
  FLOWERS[1](pen, W * 0.93, H * 0.93)

  const { cell, x, y } = tableIn({ W, H })
  const [width, height, rim] = [cell * COLUMNS, cell * ROWS, 6]
  roundRectPath(pen, x - rim, y - rim + 5, width + 2 * rim, height + 2 * rim, 16)
  pen.fillStyle = '#205E54'
  pen.fill()
  roundRectPath(pen, x - rim, y - rim, width + 2 * rim, height + 2 * rim, 16)
  pen.fillStyle = '#2C7A6D'
  pen.fill()
  roundRectPath(pen, x, y, width, height, 8)
  pen.fillStyle = 'rgba(13, 52, 46, .34)'
  pen.fill()
  pen.beginPath()
  for (let column = 1; column < COLUMNS; column++) {
    pen.moveTo(x + column * cell, y)
    pen.lineTo(x + column * cell, y + height)
  }
  for (let row = 1; row < ROWS; row++) {
    pen.moveTo(x, y + row * cell)
    pen.lineTo(x + width, y + row * cell)
  }
  pen.strokeStyle = 'rgba(255, 255, 255, .1)'
  pen.lineWidth = 1
  pen.stroke()
})

// ── a frame ──

const [SINK_SECONDS, SLIDE_SECONDS] = [0.09, 0.08]
/** From 1 to 0 within so many seconds, slower towards the end. */
const fading = (age: number, seconds: number) => Math.max(0, 1 - age / seconds) ** 2

/** By how many rows what lies above cleared rows still hangs over its place. */
function hanging({ status, flash_rows, flash_remaining }: DuckFallingState, ahead: number): number[] {
  const share = status === 'PLAYING' ? Math.min(1, (2 * Math.max(0, flash_remaining - ahead)) / SCORING.flashDurationSeconds) ** 2 : 0
  const keptRows = Array.from({ length: ROWS }, (_, row) => row).filter((row) => !flash_rows.includes(row))
  return Array.from({ length: ROWS }, (_, row) => (row < flash_rows.length ? 0 : share * (row - keptRows[row - flash_rows.length]!)))
}

/** It stands on the rim, and hops for each row that goes. */
function drawDuck(context: Context, x: number, y: number, joy: number) {
  duck[0](context, x + 26, y - 4 - (joy > 0 ? 9 * Math.abs(Math.sin(joy * 18)) : 0))
}

export function drawFalling({ ctx, W, H }: Stage, { table, slide }: FallingRun, ahead: number) {
  const { cell, x, y } = tableIn({ W, H })
  const scale = cell / SIDE
  const now = table.elapsed_seconds + ahead
  ground(ctx, W, H)

  if (now) drawDuck(ctx, x, y, table.flash_remaining - ahead)

  const put = (row: number, column: number, kind: number, special: Special) => {
    const [left, top] = [x + (column + 0.5) * cell, y + (row + 0.5) * cell]
    BLOCKS[kind]!(ctx, left, top, scale)
    if (special === 'normal') return
    if (special !== 'egg') PLATE(ctx, left, top, scale)
    MARKS[special](ctx, left, top, scale)
  }
  const putPiece = (piece: DuckFallingPiece, rows: number, columns = 0) =>
    cellsOf(piece).forEach(([row, column], i) =>
      put(piece.y + row + rows, piece.x + column + columns, piece.kind, i === piece.special_index ? piece.special : 'normal'),
    )

  ctx.save()
  ctx.beginPath()
  ctx.rect(x, y, cell * COLUMNS, cell * ROWS)
  ctx.clip()
  const above = hanging(table, ahead)
  table.board.forEach((line, row) => line.forEach((block, column) => block && put(row - above[row]!, column, block.kind, block.special)))

  const { current } = table
  if (current) {
    if (table.status === 'PLAYING') {
      ctx.globalAlpha = 0.32
      putPiece({ ...current, special: 'normal' }, roomBelow(table, current))
      ctx.globalAlpha = 1
    }
    putPiece(current, -fading(table.drop_accumulator + ahead, SINK_SECONDS), -slide.columns * fading(now - slide.at, SLIDE_SECONDS))
  }
  ctx.restore()
}

/** Full rows light up, and close like a curtain. */
export const flashRow = (context: Context, x: number, y: number, width: number, height: number, share: number) => {
  const open = height * (1 - share ** 2)
  context.globalAlpha = 1 - share
  context.fillStyle = '#FFF0AE'
  context.fillRect(x, y + (height - open) / 2, width, open)
}

/** What a dropped piece leaves behind it in the air. */
export const drawTrail = (context: Context, x: number, from: number, to: number, width: number, share: number) => {
  context.globalAlpha = 0.34 * (1 - share)
  context.fillStyle = '#FFFFFF'
  context.fillRect(x + 3, from + (to - from) * share, width - 6, (to - from) * (1 - share))
}
