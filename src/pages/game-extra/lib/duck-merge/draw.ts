/** A pond in the country of the moving games, seen from the side. The duck rides on a leaf along the line and brings the next egg. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import {
  backdrop,
  INK,
  loadPicture,
  mirrored,
  paintOnce,
  paintOval,
  paintPath,
  paintWords,
  tracePath,
  type Context,
  type Stamp,
} from '@/game-kit/canvas/pictures'
import { FLOWERS, gradient, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { COOL_DOWN } from '@/game-kit/rules/egg-merge'
import { getLocale, t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { MERGE_MILESTONES, MERGE_TIERS, tierOf } from './levels'
import { aimIn, heldRadius, landingIn, poolIn, type MergeRound, type Pool } from './rules'

/** Sand below the lowest eggs. */
const SAND = 12
export const poolOn = ({ W, H }: { W: number; H: number }, bottomInset: number): Pool => poolIn(W, H, bottomInset + SAND)

// ── eggs ──

/** Shells are painted with this radius, and drawn in that of the egg. */
const R = 60
const SHELL = 'M0 -57.6C35 -57.6 57 -24 57 6C57 38 32 57.6 0 57.6C-32 57.6 -57 38 -57 6C-57 -24 -35 -57.6 0 -57.6Z'

const shell = ([light, shade]: [string, string]): Stamp =>
  paintOnce(2 * R, 2 * R, (pen) => {
    pen.translate(R, R)
    const fill = pen.createRadialGradient(-18, -22, 6, 0, 0, 66)
    fill.addColorStop(0, light)
    fill.addColorStop(1, shade)
    tracePath(pen, SHELL)
    pen.fillStyle = fill
    pen.fill()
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
/** What stands there until the drawings have come, or without a connection; and the pieces of those that broke. */
const SHELLS = MERGE_TIERS.map(({ colors }) => shell(colors))
export type Eggs = Stamp[]

/** The drawings are a little wider than the eggs are round, so that neighbours touch. */
const WIDE = 2.2 * R
/** A brand's product lies in a round field on its egg. */
const FIELD = 0.6 * R

/** The eggs of all tiers, with the products of a brand on them. */
export async function dressEggs(products: string[]): Promise<Eggs> {
  const pictures = (addresses: string[]) => Promise.all(addresses.map((address) => loadPicture(address)))
  const [drawn, sold] = await Promise.all([
    pictures(MERGE_TIERS.map(({ tier }) => resolveImageUrl(`/static/images/merge/0${tier}.png`))),
    pictures(products.length ? MERGE_TIERS.map((_, i) => products[i % products.length]!) : []),
  ])
  return MERGE_TIERS.map((_, i) => {
    if (!drawn[i] && !sold[i]) return SHELLS[i]!
    return paintOnce(WIDE, WIDE, (pen) => {
      if (drawn[i]) pen.drawImage(drawn[i], 0, 0, WIDE, WIDE)
      else SHELLS[i]!(pen, WIDE / 2, WIDE / 2)
      if (sold[i]) paintProduct(pen, sold[i])
    })
  })
}

function paintProduct(pen: Context, picture: HTMLImageElement) {
  const [middle, below] = [WIDE / 2, WIDE / 2 + 4]
  paintOval(pen, middle, below, FIELD + 4, FIELD + 4, '#FFFFFF')
  pen.save()
  pen.beginPath()
  pen.arc(middle, below, FIELD, 0, 2 * Math.PI)
  pen.clip()
  pen.drawImage(picture, middle - FIELD, below - FIELD, 2 * FIELD, 2 * FIELD)
  pen.restore()
}
export const PLAIN_EGGS: Eggs = SHELLS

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
  paintPrizes(pen, pool, highest)
  paintFloats(pen, pool)
})

function paintWater(pen: Context, { width, line, floor }: Pool) {
  pen.fillStyle = gradient(pen, line, floor, '#C9EBEA', '#A3D7DD', '#83C1CF')
  pen.fillRect(0, line, width, floor - line)
  // Sunlight falls in from the right, and fades before the ground.
  pen.fillStyle = gradient(pen, line, line + 0.7 * (floor - line), 'rgba(255, 255, 255, .3)', 'rgba(255, 255, 255, 0)')
  for (const [from, wide] of [
    [0.2, 0.1],
    [0.46, 0.16],
    [0.8, 0.08],
  ] as const) {
    const [x, w, far] = [from * width, wide * width, 0.34 * width]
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

/** Where the eggs stand in a row, in the back of the pool: the middle of each and its half width. */
function ladderIn({ width, line }: Pool): { x: number; y: number; r: number }[] {
  const k = Math.min(1.3, width / 375)
  const sizes = MERGE_TIERS.map((_, i) => (9 + 1.7 * i) * k)
  const gap = (0.88 * width - 2 * sizes.reduce((sum, r) => sum + r, 0)) / (sizes.length - 1)
  let x = 0.06 * width
  return sizes.map((r) => {
    x += 2 * r + gap
    return { x: x - r - gap, y: line + 32 * k, r }
  })
}

/** What the larger eggs bring stands below them, and is lit once they are there. */
function paintPrizes(pen: Context, pool: Pool, highest: number) {
  const ladder = ladderIn(pool)
  const size = Math.min(14, pool.width / 31)
  for (const { tier, eggs } of MERGE_MILESTONES) {
    const { x, y } = ladder[tier - 1]!
    const words = t('duckMergePage.prize', { n: tier, eggs })
    pen.font = `600 ${size}px "Pembrik Num", sans-serif`
    pen.textBaseline = 'middle'
    pen.textAlign = 'center'
    const half = pen.measureText(words).width / 2 + 0.7 * size
    const [middle, top, high] = [Math.min(x, pool.width - half - 6), y + 2.9 * size, 0.85 * size]
    const isReached = highest >= tier
    pen.beginPath()
    pen.arc(middle - half + high, top, high, Math.PI / 2, 1.5 * Math.PI)
    pen.arc(middle + half - high, top, high, -Math.PI / 2, Math.PI / 2)
    pen.closePath()
    pen.fillStyle = isReached ? '#FFE3A3' : 'rgba(255, 255, 255, .7)'
    pen.fill()
    pen.fillStyle = isReached ? '#7A4A00' : '#525252'
    pen.fillText(words, middle, top + 1)
  }
}

function drawRow(pen: Context, pool: Pool, highest: number, eggs: Eggs) {
  for (const [i, { x, y, r }] of ladderIn(pool).entries()) {
    pen.globalAlpha = i < highest ? 1 : 0.5
    eggs[i]!(pen, x, y, r / R)
  }
  pen.globalAlpha = 1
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
  const grown = 1 - round.coolDown / COOL_DOWN
  const r = heldRadius(pool, round.held)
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
  eggs[round.held - 1]!(pen, x, pool.line - r + (1 - grown) * 6, (grown * r) / R)
}

/** Where the eggs lie before a round, and how wide they are: a way that leads round to the largest. On a ground 363 wide and 360 high. */
const WAY = [
  [40, 66, 40],
  [97, 48, 50],
  [164, 46, 60],
  [237, 54, 70],
  [310, 98, 84],
  [306, 215, 98],
  [142, 235, 206],
] as const
const WAY_HIGH = 360
/** What the panel and the duck on it take of a stage that is 375 wide. */
const PANEL = 300

/** Before a round: all eggs in their order, the king the largest of them, and what they bring. */
function drawWay(pen: Context, W: number, H: number, eggs: Eggs) {
  const room = H - (PANEL * W) / 375
  const k = Math.min(W / 375, room / WAY_HIGH)
  pen.save()
  pen.translate((W - 363 * k) / 2, Math.max(0, (room - WAY_HIGH * k) / 2))
  pen.scale(k, k)
  pen.lineCap = 'round'
  pen.setLineDash([0.5, 10])
  paintPath(pen, 'M40 66C80 38 190 35 237 54C300 70 335 120 320 215C311 281 280 305 235 300', { line: '#FFFFFF', width: 4 })
  pen.setLineDash([])
  paintOval(pen, 142, 235, 120, 120, 'rgba(255, 255, 255, .26)')
  WAY.forEach(([x, y, wide], i) => {
    paintOval(pen, x, y + 0.51 * wide, 0.35 * wide, 0.05 * wide, 'rgba(74, 43, 22, .12)')
    eggs[i]!(pen, x, y, wide / WIDE)
  })
  for (const { tier, eggs: prize } of MERGE_MILESTONES) {
    const [x, y, wide] = WAY[tier - 1]!
    const isKing = tier === WAY.length
    const place = isKing ? ([x + 97, y + 98] as const) : ([x, y + 0.62 * wide] as const)
    paintWords(pen, `+${prize}`, ...place, { size: isKing ? 36 : 16 + 0.05 * wide, line: INK })
  }
  pen.restore()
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
    return drawWay(ctx, W, H, eggs)
  }
  pond(ctx, W, H, `${round.highestTier} ${viewport.bottomInset} ${getLocale()}`)
  const pool = poolOn({ W, H }, viewport.bottomInset)
  drawRow(ctx, pool, round.highestTier, eggs)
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
