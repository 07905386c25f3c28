/** A pond in the country of the moving games, seen from the side. The duck rides on a leaf along the line and brings the next egg. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import {
  backdrop,
  INK,
  loadPicture,
  mirrored,
  paintGoldEgg,
  paintOnce,
  paintOval,
  paintPath,
  tracePath,
  type Context,
  type Stamp,
} from '@/game-kit/canvas/pictures'
import { FLOWERS, gradient, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { getIpIconUrl } from '@/game-kit/icons'
import { getLocale, t } from '@/utils/i18n'
import { MERGE_MILESTONES, MERGE_TIERS, tierOf } from './levels'
import { aimIn, landingIn, poolIn, radiusIn, type MergeRound, type Pool } from './rules'

/** Sand below the lowest eggs. */
const SAND = 12
export const poolOn = ({ W, H }: { W: number; H: number }, bottomInset: number): Pool => poolIn(W, H, bottomInset + SAND)

// ── eggs ──

/** Shells are painted with this radius, and drawn in that of the egg. */
const R = 60
const SHELL = 'M0 -57.6C35 -57.6 57 -24 57 6C57 38 32 57.6 0 57.6C-32 57.6 -57 38 -57 6C-57 -24 -35 -57.6 0 -57.6Z'

const shell = ([light, shade]: [string, string], face?: (pen: Context) => void): Stamp =>
  paintOnce(2 * R, 2 * R, (pen) => {
    pen.translate(R, R)
    const fill = pen.createRadialGradient(-18, -22, 6, 0, 0, 66)
    fill.addColorStop(0, light)
    fill.addColorStop(1, shade)
    tracePath(pen, SHELL)
    pen.fillStyle = fill
    pen.fill()
    face?.(pen)
    tracePath(pen, SHELL)
    pen.lineWidth = 4.4
    pen.strokeStyle = INK
    pen.stroke()
    tracePath(pen, 'M-42 -8C-40 -26 -30 -38 -18 -44')
    pen.lineCap = 'round'
    pen.lineWidth = 7
    pen.strokeStyle = 'rgba(255, 255, 255, .8)'
    pen.stroke()
  })
/** Shells without anything on them, and their pieces. */
const SHELLS = MERGE_TIERS.map(({ colors }) => shell(colors))
export type Eggs = Stamp[]

/** The eggs of all tiers, each with a picture on its shell: a brand's products fill a round field, icons stand free. */
export async function dressEggs(products: string[]): Promise<Eggs> {
  const addresses = MERGE_TIERS.map(({ icon }, i) => products[i % products.length] ?? getIpIconUrl(icon))
  const pictures = await Promise.all(addresses.map((address) => loadPicture(address)))
  const half = (products.length ? 0.78 : 0.7) * R
  return MERGE_TIERS.map(({ colors }, i) =>
    shell(colors, (pen) => {
      if (!pictures[i]) return
      pen.save()
      if (products.length) {
        pen.beginPath()
        pen.arc(0, 4, half, 0, 2 * Math.PI)
        pen.clip()
      }
      pen.drawImage(pictures[i], -half, 4 - half, 2 * half, 2 * half)
      pen.restore()
    }),
  )
}
export const PLAIN_EGGS: Eggs = SHELLS

const coin = paintOnce(20, 24, (pen) => paintGoldEgg(pen))

// ── what stands there ──

const country = backdrop((pen, W, H) => {
  const horizon = H * 0.6
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  TREES[0](pen, W * 0.1, horizon + 44, 0.7)
  TREES[1](pen, W * 0.9, horizon + 66, 0.9)
  FLOWERS[0](pen, W * 0.3, H * 0.8)
  FLOWERS[2](pen, W * 0.72, H * 0.87)
  FLOWERS[1](pen, W * 0.16, H * 0.93)
})

/** `theme` tells the best egg so far, whose prizes are lit, the room below the pool, and the language of the words. */
const pond = backdrop((pen, W, H, theme) => {
  const [highest, inset] = theme.split(' ').map(Number) as [number, number]
  const pool = poolOn({ W, H }, inset)
  paintSky(pen, W, pool.line - 14)
  paintMeadow(pen, W, pool.line - 14, pool.line)
  paintWater(pen, pool)
  paintBed(pen, pool, H)
  drawMilestones(pen, pool, highest)
  paintFloats(pen, pool)
})

function paintWater(pen: Context, { width, line, floor }: Pool) {
  pen.fillStyle = gradient(pen, line, floor, '#C9EBEA', '#A3D7DD', '#83C1CF')
  pen.fillRect(0, line, width, floor - line)
  // Sunlight falls in from the right, and fades before the ground.
  pen.fillStyle = gradient(pen, line, line + 0.7 * (floor - line), 'rgba(255, 255, 255, .3)', 'rgba(255, 255, 255, 0)')
  for (const [left, wide] of [
    [0.2, 0.1],
    [0.46, 0.16],
    [0.8, 0.08],
  ] as const) {
    const [x, w, far] = [left * width, wide * width, 0.34 * width]
    tracePath(pen, `M${x} ${line}H${x + w}L${x + 1.5 * w - far} ${floor}H${x - far}Z`)
    pen.fill()
  }
}

/** Sand with plants and pebbles, on which the lowest eggs lie. */
function paintBed(pen: Context, { width, floor }: Pool, H: number) {
  const at = (x: number) => x * width
  for (const [x, high, colour] of [
    [0.05, 150, '#6DB39A'],
    [0.11, 92, '#7FC0A4'],
    [0.9, 112, '#7FC0A4'],
    [0.955, 176, '#6DB39A'],
  ] as const)
    paintPath(
      pen,
      `M${at(x)} ${floor}C${at(x) - 16} ${floor - 0.35 * high} ${at(x) + 16} ${floor - 0.65 * high} ${at(x)} ${floor - high}`,
      {
        line: colour,
        width: 9,
      },
    )
  const sand = `M0 ${floor - 9}C${at(0.25)} ${floor - 19} ${at(0.4)} ${floor - 1} ${at(0.62)} ${floor - 8}C${at(0.8)} ${floor - 15} ${at(0.9)} ${floor - 5} ${width} ${floor - 11}V${H}H0Z`
  paintPath(pen, sand, { fill: '#F3E0B5' })
  for (const [x, r] of [
    [0.18, 7],
    [0.23, 4],
    [0.57, 5],
    [0.84, 8],
  ] as const)
    paintOval(pen, at(x), floor - 4, r, r * 0.6, '#D9C08C')
}

const fontOf = (size: number) => `600 ${size}px "Pembrik Num", sans-serif`
function write(pen: Context, words: string, x: number, y: number, size: number, colour: string) {
  pen.font = fontOf(size)
  pen.textBaseline = 'middle'
  pen.textAlign = 'left'
  pen.fillStyle = colour
  pen.fillText(words, x, y)
  return pen.measureText(words).width
}

/** What each larger egg brings, in the back of the pool: lit once it is there. */
function drawMilestones(pen: Context, { width, line }: Pool, highest: number) {
  const [wide, high] = [Math.min(112, (width - 48) / 3), 30]
  MERGE_MILESTONES.forEach(({ tier, eggs }, i) => {
    const left = width / 2 + (i - 1) * (wide + 8) - wide / 2
    const y = line + 30
    const isReached = highest >= tier
    pen.globalAlpha = isReached ? 1 : 0.62
    pen.beginPath()
    pen.arc(left + high / 2, y, high / 2, Math.PI / 2, 1.5 * Math.PI)
    pen.arc(left + wide - high / 2, y, high / 2, -Math.PI / 2, Math.PI / 2)
    pen.closePath()
    pen.fillStyle = isReached ? '#FFE3A3' : '#FFFFFF'
    pen.fill()
    const words = `${t('duckMergePage.tierShort', { n: tier })} +${eggs}`
    const size = wide / 8
    pen.font = fontOf(size)
    const start = left + (wide - pen.measureText(words).width - 1.1 * size) / 2
    const end = start + write(pen, words, start, y + 1, size, isReached ? '#7A4A00' : '#525252')
    coin(pen, end + 0.7 * size, y, size / 20)
    pen.globalAlpha = 1
  })
}

/** Floats on the water: eggs must not pile up above them. */
function paintFloats(pen: Context, { width, line }: Pool) {
  paintPath(pen, `M0 ${line}H${width}`, { line: '#FFFFFF', width: 2 })
  const count = Math.round(width / 19)
  for (let i = 0; i < count; i++) paintOval(pen, ((i + 0.5) * width) / count, line, 7.5, 4, i % 2 ? '#FFFFFF' : '#EF6B5E')
}

/** It glows while an egg lies above it. */
function drawAlarm(pen: Context, { width, line }: Pool, above: number) {
  pen.fillStyle = `rgba(239, 68, 68, ${0.45 + 0.3 * Math.sin(above * 16)})`
  pen.fillRect(0, line - 3, width, 6)
}

const duck = duckFromSide(44)
const duckToLeft = duck.map(mirrored)

/** The duck stands beside the egg that it will drop, on the side with more room. */
function drawHeld(pen: Context, round: MergeRound, pool: Pool, eggs: Eggs) {
  const x = aimIn(round, pool)
  const grown = 1 - round.coolDown / 0.42
  const r = radiusIn(pool, round.held)
  const landing = landingIn(round, pool)
  if (grown >= 1) {
    pen.fillStyle = 'rgba(255, 255, 255, .5)'
    pen.fillRect(x - 1.5, pool.line + 4, 3, landing - pool.line)
  }
  const isLeft = x > 56
  const stride = Math.floor(x / 9) % 2
  const leaf = x + (isLeft ? -1 : 1) * (r + 14)
  paintOval(pen, leaf, pool.line + 3, 27, 6.5, '#5FA274')
  paintOval(pen, leaf, pool.line + 1, 27, 6, '#8CC98A')
  ;(isLeft ? duck : duckToLeft)[stride]!(pen, leaf, pool.line + 2)
  eggs[round.held - 1]!(pen, x, pool.drop + (1 - grown) * 6, (grown * r) / R)
}

/** Before a round: all eggs in their order, and what the larger ones bring. */
function drawLadder(pen: Context, W: number, H: number, eggs: Eggs) {
  const unit = Math.min(1, H / 700) * (W / 375)
  const rows = [MERGE_TIERS.slice(0, 4), MERGE_TIERS.slice(4)]
  rows.forEach((tiers, row) => {
    const sizes = tiers.map(({ ratio }) => ratio * 330 * unit)
    const gap = 30 * unit
    let x = (W - sizes.reduce((sum, r) => sum + 2 * r, 0) - gap * (tiers.length - 1)) / 2
    const y = (row ? 196 : 74) * unit
    tiers.forEach(({ tier }, i) => {
      const r = sizes[i]!
      paintOval(pen, x + r, y + r + 3, r * 0.8, 5 * unit, 'rgba(74, 43, 22, .14)')
      eggs[tier - 1]!(pen, x + r, y, r / R)
      const prize = MERGE_MILESTONES.find((milestone) => milestone.tier === tier)
      if (prize) {
        const width = write(pen, `+${prize.eggs}`, x + r - 18 * unit, y + r + 20 * unit, 17 * unit, '#8A5200')
        coin(pen, x + r - 8 * unit + width, y + r + 19 * unit, 0.75 * unit)
      }
      x += 2 * r + gap
      if (i < tiers.length - 1 || !row) write(pen, '›', x - gap / 2 - 4 * unit, y - 1, 24 * unit, 'rgba(74, 43, 22, .5)')
    })
  })
}

export interface MergeRun {
  round: MergeRound
  random: () => number
  /** It has not begun. */
  isPreview: boolean
  over?: 'time' | 'full'
}

export function drawMerge({ ctx, W, H, viewport }: Stage, run: MergeRun, ahead: number, eggs: Eggs) {
  const { round } = run
  if (run.isPreview) {
    country(ctx, W, H)
    return drawLadder(ctx, W, H, eggs)
  }
  pond(ctx, W, H, `${round.highestTier} ${viewport.bottomInset} ${getLocale()}`)
  const pool = poolOn({ W, H }, viewport.bottomInset)
  if (round.above) drawAlarm(ctx, pool, round.above)
  if (!run.over) drawHeld(ctx, round, pool, eggs)
  for (const { x, y, r, tier, vx, vy, spin, turning } of round.eggs)
    eggs[tier - 1]!(ctx, x + vx * ahead, Math.min(y + vy * ahead, pool.floor - r), r / R, spin + turning * ahead)
}

/** A piece of the shells that broke. */
export const shardOf =
  (tier: number): Stamp =>
  (context, x, y, scale = 1, angle = 0) =>
    SHELLS[tierOf(tier).tier - 1]!(context, x, y, scale / R, angle)
