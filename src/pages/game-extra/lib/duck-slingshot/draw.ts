/** The meadow with the slingshot on the left and the racks to hit on the right, drawn in the units of the world. */
import type { Stage } from '@/composables/useCanvasRound'
import type { Point } from '@/composables/usePointer'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import { backdrop, INK, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { SLINGSHOT_PHYSICS, SLINGSHOT_TARGET_KINDS, SLINGSHOT_WORLD, type SlingshotTarget, type SlingshotTargetKind } from './levels'
import type { SlingshotRun } from './useDuckSlingshot'

/**
 * Paints one frame of the game from a `SlingshotRun`, without changing the run. `slingshotView`
 * turns the canvas size into a scale and a top edge, and both the backdrop and the moving world
 * are laid out by it, so they agree on where the ground lies. `drawSlingshot` then paints from
 * back to front: country, plants, racks, targets, duck, sling, foretold path and flying egg. The
 * pictures are prepared once as stamps when the module loads, and a frame just places them. The
 * world's lengths come from `levels`, so the same numbers serve the drawing and the flight.
 */
const SHADOW = 'rgba(43, 90, 60, .2)'
const { height, groundY, slingshotX, slingshotY } = SLINGSHOT_WORLD
/** All that stands in a level, from the duck to the last target, fits between these. */
export const VIEW_FROM = 40
/**
 * The farthest column of the layouts stands at 720; with 44 for half a piece and a margin this
 * makes 764, so 724 units are seen.
 */
const LEVEL_WIDTH = 764 - VIEW_FROM
/** Where the ground lies: below it is room for the hand. */
const GROUND = 0.7

/** Until an egg flies, the sky above needs no room: `wide` is then all that is to be seen. */
export function slingshotView({ W, H }: { W: number; H: number }, camera: number, wide = 0) {
  // The tighter of the two directions decides the scale. On a canvas of 362 by 650 both give 0.5,
  // and `top` is 455 - 560 = -105, which puts the ground (1120) at 455, 70% of the way down.
  const [seenHeight, seenWidth] = wide ? [400, wide] : [height, LEVEL_WIDTH]
  const scale = Math.max(0.1, Math.min(H / seenHeight, W / seenWidth))
  const top = H * GROUND - groundY * scale
  return { scale, top, width: W / scale, toCanvas: ({ x, y }: Point): Point => ({ x: (x - camera) * scale, y: top + y * scale }) }
}

/**
 * Laid out with the camera at 0, so it stays put while plants and targets slide past. `wide`
 * arrives as text and is turned back into a number here.
 */
const country = backdrop((pen, W, H, wide) => {
  const { scale, top } = slingshotView({ W, H }, 0, Number(wide))
  const horizon = top + (groundY - 70) * scale
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  // Halfway between the ground line and the lower edge of the canvas, 85% of the way down.
  const shore = H * (1 + GROUND) * 0.5
  paintOval(pen, W * 0.74, shore + 18 * scale, 190 * scale, 52 * scale, '#8FBF93')
  paintOval(pen, W * 0.74, shore, 186 * scale, 50 * scale, '#93CDD8')
  for (const [x, y] of [
    [-90, -14],
    [-10, 16],
    [60, -8],
  ] as const)
    paintOval(pen, W * 0.74 + x * scale, shore + y * scale, 34 * scale, 3 * scale, 'rgba(255, 255, 255, .6)')
})
/**
 * `y` counts from the ground line: negative stands further back, positive nearer to the viewer.
 * These are drawn inside the moved world, so they travel with the camera.
 */
const PLANTS: [stamp: Stamp, x: number, y: number, scale: number][] = [
  [TREES[0], 335, -52, 0.9],
  [TREES[1], 860, -44, 1.25],
  [TREES[0], 960, -50, 1],
  [TREES[1], 1190, -46, 1.15],
  [FLOWERS[0], 330, 96, 1.3],
  [FLOWERS[1], 600, 120, 1.4],
  [FLOWERS[2], 810, 66, 1.2],
  [FLOWERS[0], 1090, 104, 1.4],
]

// ── what can be hit ──
/** A piece with its outline, 60 wide and 64 high around its middle. */
const piece = (paint: (pen: Context) => void): Stamp =>
  paintOnce(72, 76, (pen) => {
    // Puts 0, 0 in the middle, so that a stamp can be placed by the `x` and `y` of its target. The
    // sheet is 12 larger each way than the piece, which keeps the outline from being cut off.
    pen.translate(36, 38)
    paint(pen)
  })
/**
 * 56 by 60; half of the 4.4 wide outline lies outside and brings it to about 60 by 64, the size
 * that the egg collides with.
 */
const BOX = 'M-20 -30H20Q28 -30 28 -22V22Q28 30 20 30H-20Q-28 30 -28 22V-22Q-28 -30 -20 -30Z'
const { block, fragile, metal } = SLINGSHOT_TARGET_KINDS
const crate = (more: (pen: Context) => void): Stamp =>
  piece((pen) => {
    paintPath(pen, BOX, { fill: block.color })
    paintPath(pen, 'M-26 -10H26M-26 10H26', { line: '#B5763C', width: 3 })
    paintPath(pen, 'M-20 24L20 -24', { line: '#F0C08A', width: 9 })
    paintPath(pen, 'M-25 -25H10', { line: 'rgba(255, 255, 255, .4)', width: 4 })
    // Extras come before the outline, so the ends of a crack disappear under the edge.
    more(pen)
    paintPath(pen, BOX, { line: INK, width: 4.4 })
  })
const PICTURES: Record<SlingshotTargetKind | 'cracked', Stamp> = {
  block: crate(() => {}),
  cracked: crate((pen) => paintPath(pen, 'M4 -29L-5 -12L7 -2L-6 12L3 29M7 -2L25 6M-5 -12L-24 -5', { line: INK, width: 3 })),
  fragile: piece((pen) => {
    const gem = 'M0 -30L24 0L0 30L-24 0Z'
    paintPath(pen, gem, { fill: fragile.color })
    paintPath(pen, 'M0 -30L24 0L0 30L9 0Z', { fill: '#63B5C6' })
    paintPath(pen, 'M0 -30L-9 0L0 30L-24 0Z', { fill: '#BCE8EE' })
    paintPath(pen, 'M-8 -14L-15 -3', { line: '#FFFFFF', width: 4 })
    paintPath(pen, gem, { line: INK, width: 4.4 })
  }),
  metal: piece((pen) => {
    paintPath(pen, BOX, { fill: metal.color })
    paintPath(pen, 'M-20 -22H20V22H-20Z', { fill: '#B9C6D1' })
    paintPath(pen, 'M-14 14L14 -16', { line: 'rgba(255, 255, 255, .55)', width: 7 })
    for (const [x, y] of [
      [-21, -23],
      [21, -23],
      [-21, 23],
      [21, 23],
    ] as const)
      paintOval(pen, x, y, 3, 3, '#5D6B78')
    paintPath(pen, BOX, { line: INK, width: 4.4 })
  }),
}

function drawTarget(context: Context, { type, x, y, hp, max_hp }: SlingshotTarget) {
  // In practice this is a block with 1 of its 2 hp: a fragile piece breaks at the first hit, and
  // for metal `Infinity < Infinity` is false. The bar is then 22 of 44 wide.
  const isCracked = hp < max_hp
  PICTURES[isCracked ? 'cracked' : type](context, x, y)
  if (!isCracked) return
  context.fillStyle = '#FFFFFF'
  context.fillRect(x - 24, y - 46, 48, 8)
  context.fillStyle = '#EF7B67'
  context.fillRect(x - 22, y - 44, 44 * (hp / max_hp), 4)
}

/** Pieces lie on the boards of a rack, so that what stands over a broken one stays where it is. */
function drawRacks(context: Context, targets: SlingshotTarget[]) {
  for (const { x, row, destroyed } of targets) {
    if (destroyed) continue
    if (!row) {
      paintOval(context, x, groundY + 2, 42, 9, SHADOW)
      continue
    }
    // The board lies at the foot of its piece: in row 1 at 1120 - 64 = 1056, with the piece's
    // middle 32 higher at 1024. The post reaches down one row. A destroyed piece takes its own
    // board and post with it.
    const shelf = groundY - 64 * row
    context.fillStyle = '#A9784A'
    context.fillRect(x - 4, shelf, 8, 64)
    context.fillStyle = '#C59562'
    context.fillRect(x - 34, shelf - 3, 68, 6)
  }
}

// ── slingshot and egg ──
const EGG = paintOnce(48, 52, (pen) => {
  pen.translate(24, 26)
  const shell = 'M0 -20C9 -20 17 -7 17 3C17 13 10 20 0 20C-10 20 -17 13 -17 3C-17 -7 -9 -20 0 -20Z'
  paintPath(pen, shell, { fill: '#FFFDF8' })
  paintPath(pen, 'M6 -18C13 -13 17 -4 17 3C17 13 10 20 0 20C-6 20 -11 18 -14 13C0 18 10 8 6 -18Z', { fill: '#F1E1CA' })
  paintPath(pen, shell, { line: INK, width: 3.6 })
  paintPath(pen, 'M13 -1C20 -3 23 1 22 4C19 7 14 7 11 5Z', { fill: '#FF9D33', line: INK, width: 2.8 })
  paintOval(pen, 5, -4, 2.6, 3.2, INK)
  paintOval(pen, 2, 4, 3.2, 2.4, '#FFB8A0')
})
const [DUCK] = duckFromSide(150)
/** The ends of the fork, above the pouch. */
const TIPS = [slingshotX + 24, slingshotX - 24] as const
const TIP_Y = slingshotY - 14
const FORK = paintOnce(
  80,
  230,
  (pen) => {
    // Brings the foot of the post to 40, 215 on the sheet, the same point that is given as the
    // anchor below. The fork can thus be painted in world coordinates and placed at `slingshotX`,
    // `groundY`.
    pen.translate(40 - slingshotX, 215 - groundY)
    paintOval(pen, slingshotX, groundY + 2, 30, 8, SHADOW)
    // Both arms get their dark line before either gets its brown one; otherwise the outline of the
    // second arm would cut across the first.
    for (const style of [
      { line: INK, width: 20 },
      { line: '#B9824F', width: 12 },
    ])
      for (const tip of TIPS) paintPath(pen, `M${slingshotX} ${groundY}V${slingshotY + 62}L${tip} ${TIP_Y}`, style)
  },
  [40, 215],
)

function drawBand(context: Context, tip: number, { x, y }: Point) {
  context.lineCap = 'round'
  for (const [colour, width] of [
    [INK, 12],
    ['#E5705C', 6],
  ] as const) {
    context.beginPath()
    context.moveTo(tip, TIP_Y)
    context.lineTo(x, y)
    context.lineWidth = width
    context.strokeStyle = colour
    context.stroke()
  }
}

/** Where the finger holds the egg: never further out than the band is long. */
function heldEgg({ drag }: SlingshotRun, scale: number): Point {
  if (!drag) return { x: slingshotX, y: slingshotY }
  // The drag is in canvas pixels, the egg in world units. What counts is the way from where the
  // finger went down, so the egg doesn't jump to a finger that took it off centre. At scale 0.5,
  // 300 pixels to the left are 600 units; `k` shortens them to 260 and the egg sits at x = -50.
  const [dx, dy] = [(drag.at.x - drag.start.x) / scale, (drag.at.y - drag.start.y) / scale]
  const k = Math.min(1, SLINGSHOT_PHYSICS.maxPull / (Math.hypot(dx, dy) || 1))
  return { x: slingshotX + dx * k, y: slingshotY + dy * k }
}

function drawSling(context: Context, run: SlingshotRun, scale: number) {
  const egg = heldEgg(run, scale)
  FORK(context, slingshotX, groundY)
  for (const tip of TIPS) drawBand(context, tip, egg)
  // Once launched, the egg is drawn by `drawSlingshot` from `round.current`; drawing it here too
  // would show two.
  if (run.round.status === 'ready') EGG(context, egg.x, egg.y)
}

export function drawSlingshot({ ctx, W, H }: Pick<Stage, 'ctx' | 'W' | 'H'>, run: SlingshotRun, ahead: number, isBefore = false) {
  const { round, camera, path } = run
  const { targets } = round.level
  // Before the first shot the view ends 44 past the farthest target: with that one at 520, 524
  // units are seen instead of 724.
  const wide = isBefore ? Math.max(...targets.map(({ x }) => x)) + 44 - VIEW_FROM : 0
  const { scale, top } = slingshotView({ W, H }, camera, wide)
  ctx.save()
  country(ctx, W, H, String(wide))
  // Must match `toCanvas` in `slingshotView`: shift by the camera and the top, then scale. From
  // here to `restore` all numbers are world units.
  ctx.translate(-camera * scale, top)
  ctx.scale(scale, scale)
  for (const [stamp, x, y, size] of PLANTS) stamp(ctx, x, groundY + y, size)

  drawRacks(ctx, targets)
  for (const target of targets) if (!target.destroyed) drawTarget(ctx, target)
  paintOval(ctx, 124, groundY - 24, 36, 7, SHADOW)
  // The duck hops while `joy` runs: `Math.abs` turns the sine into a row of jumps up to 30 high,
  // and at 0 it stands still. Its shadow stays on the ground.
  DUCK(ctx, 124, groundY - 26 - 30 * Math.abs(Math.sin(run.joy * 9)), 0.86)
  drawSling(ctx, run, scale)

  path.forEach(({ x, y }, i) => {
    // One dot for four steps of the path, starting with the fourth point. The dots shrink from
    // 7.25 at index 3 to 4.25 at index 39; the radius would reach 0 at index 90.
    if (i % 4 !== 3) return
    const r = 7.5 - i / 12
    paintOval(ctx, x, y, r + 2.4, r + 2.4, INK)
    paintOval(ctx, x, y, r, r, '#FFC64D')
  })
  const { current } = round
  // `ahead` carries the egg on along its speed from its last computed place, for drawing alone;
  // the round is not touched. The last value follows the distance and not the time: 3.6 at x =
  // 390, and less again when the egg bounces back.
  if (current) EGG(ctx, current.x + current.vx * ahead, current.y + current.vy * ahead, 1, (current.x - slingshotX) / 50)
  ctx.restore()
}
