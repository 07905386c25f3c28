/** The tower as the duck climbs it: two walls with their holds, the country sinking behind, and all that flies between. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import { backdrop, INK, mirrored, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, gradient, paintHills, paintMeadow, THUMB_LEFT, THUMB_RIGHT, TREES } from '@/game-kit/canvas/scenery'
import { DUCK_CLIMB_TOWERS, duckClimbTowerFor, TOWER_LAYERS } from './levels'
import { duckClimbHoldAt, GRIP, isWayFree, RAIL, type DuckClimbState, type Side } from './rules'

/** Where the duck was seen when it last moved at once: it glides from there. */
export interface Glide {
  /**
   * The second of the round at which the glide began, on the same clock as elapsed.
   */
  at: number
  /**
   * How far the old place lay from the new one, in layers; climbView lets this shrink to nothing.
   */
  level: number
  /**
   * The same for the sideways place, as a share of the width.
   */
  x: number
}
export interface Climb extends DuckClimbState {
  glide: Glide
}

/**
 * Shares of the screen: each wall takes 17% of the width, and the camera's layer is drawn 66% of
 * the way down.
 */
const [WALL, DUCK_LINE] = [0.17, 0.66]

/** The duck's layer and place between the walls, so many seconds after the last step. */
export function climbView({ glide, status, level, grip_side, elapsed }: Climb, ahead = 0) {
  // Falls from 1 towards 0: about 0.22 is left after 0.1 seconds and 0.05 after 0.2.
  const rest = Math.exp(-15 * (elapsed + ahead - glide.at))
  // Between two steps a fall is carried on at 8 layers a second, but not below the ground at 0.
  const now = status === 'falling' ? Math.max(0, level - 8 * ahead) : level
  return { level: now + glide.level * rest, x: GRIP[grip_side] + glide.x * rest }
}

/**
 * Turns layers into pixels. A height of 720 gives layers of 48, the size for which the pictures'
 * scale is 1; low screens keep at least 26. Higher layers get a smaller y: with the camera at 10,
 * layer 10 lies at 475.2 and layer 11 at 427.2.
 */
const place = (W: number, H: number, camera: number) => {
  const layer = Math.max(26, H / 15)
  return { layer, y: (level: number) => H * DUCK_LINE - (level - camera) * layer }
}
/** For what flashes up at a layer. */
export const climbSpot = ({ W, H }: { W: number; H: number }, climb: Climb, side: Side, level: number) => ({
  x: GRIP[side] * W,
  y: place(W, H, climbView(climb).level).y(level),
})

// ── pictures, for a phone 375 wide ──
const [duck] = duckFromBehind(88, undefined, { wings: false })
/** Its feet hang so far below the hold: a saw one layer lower passes beneath them. */
const FEET = 46

/**
 * Paints one hold pointing right, with its shadow beneath and the outline last, over the edges of
 * the fill.
 */
const hold = (colour: string) => {
  const right = paintOnce(
    60,
    26,
    (pen) => {
      const shape = 'M2 3H44Q54 3 54 10Q54 17 44 17H2Z'
      pen.translate(2, 2)
      paintPath(pen, 'M2 17H26L2 24Z', { fill: 'rgba(74, 43, 22, .2)' })
      paintPath(pen, shape, { fill: colour })
      paintPath(pen, 'M6 7.5H44', { line: 'rgba(255, 255, 255, .5)', width: 3 })
      paintPath(pen, shape, { line: INK, width: 2.6 })
    },
    [2, 5],
  )
  // The left wall's hold juts out to the right, so the picture is used there as painted and
  // mirrored for the right wall.
  return { left: right, right: mirrored(right) } satisfies Record<Side, Stamp>
}
/**
 * Painted once per tower when the module loads, and looked up by tower id for each hold.
 */
const holds = Object.fromEntries(DUCK_CLIMB_TOWERS.map((tower) => [tower.id, hold(tower.hold)]))
const sawHold = hold('#F05D5E')

const saw = paintOnce(48, 48, (pen) => {
  pen.translate(24, 24)
  // 24 points, 15 degrees apart, lie in turn 21 and 15 from the middle, which makes 12 teeth.
  const points = Array.from({ length: 24 }, (_, i) => {
    const [angle, r] = [(i * Math.PI) / 12, i % 2 ? 15 : 21]
    return `${(Math.cos(angle) * r).toFixed(1)} ${(Math.sin(angle) * r).toFixed(1)}`
  })
  paintPath(pen, `M${points.join('L')}Z`, { fill: '#E9EEF0', line: INK, width: 2.6 })
  paintOval(pen, 0, 0, 9, 9, '#F05D5E')
  paintOval(pen, 0, 0, 3, 3, INK)
})
const rock = paintOnce(52, 52, (pen) => {
  pen.translate(26, 26)
  const shape = 'M-8 -20L10 -19L21 -6L18 12L4 20L-14 17L-21 3L-18 -12Z'
  paintPath(pen, shape, { fill: '#B98A68' })
  // The lighter face lies between the full shape and its outline, so the line stays unbroken.
  paintPath(pen, 'M-8 -20L10 -19L4 -6L-10 -4L-18 -12Z', { fill: '#D3AA8A' })
  paintPath(pen, shape, { line: INK, width: 3 })
})
const warning = paintOnce(44, 42, (pen) => {
  pen.translate(22, 22)
  paintPath(pen, 'M0 -16L17 14H-17Z', { fill: '#F05D5E', line: '#FFFFFF', width: 5 })
  // The exclamation mark: a long stroke, and a very short one for its dot.
  paintPath(pen, 'M0 -7V3M0 9V9.2', { line: '#FFFFFF', width: 3.6 })
})
const cloud = paintOnce(110, 50, (pen) => {
  paintPath(pen, 'M18 46C4 46 2 28 18 26C20 10 42 6 48 20C54 2 80 4 82 25C100 25 100 46 84 46Z', { fill: 'rgba(255, 255, 255, .92)' })
})
const star = paintOnce(16, 16, (pen) => {
  pen.translate(8, 8)
  paintPath(pen, 'M0 -7Q1 -1 7 0Q1 1 0 7Q-1 1 -7 0Q-1 -1 0 -7Z', { fill: 'rgba(255, 255, 255, .9)' })
})

/**
 * In the order of the towers, since drawSky finds them by index and starts over after the last.
 */
const skies = DUCK_CLIMB_TOWERS.map(({ sky }) =>
  backdrop((pen, W, H) => {
    pen.fillStyle = gradient(pen, 0, H, ...sky)
    pen.fillRect(0, 0, W, H)
  }),
)

/** The next tower's sky dawns over three layers. */
function drawSky(context: Context, W: number, H: number, level: number) {
  // The change is centred on the border between two towers: the new sky starts 1.5 layers before
  // it, is half there on it and full 1.5 layers after.
  const tower = Math.floor(Math.max(0, level + 1.5) / TOWER_LAYERS)
  const dawn = Math.min(1, (level + 1.5 - tower * TOWER_LAYERS) / 3)
  // The old sky is needed underneath only while the new one is still see-through.
  if (dawn < 1 && tower) skies[(tower - 1) % skies.length]!(context, W, H)
  // The first tower has no sky before it, so its own is solid from the start.
  context.globalAlpha = tower ? dawn : 1
  skies[tower % skies.length]!(context, W, H)
  context.globalAlpha = 1

  const { layer } = place(W, H, level)
  // The first sky, also when it comes round again, has 5 clouds; the others have 24 stars.
  const isFirst = tower % skies.length === 0
  for (let i = 0; i < (isFirst ? 5 : 24); i++) {
    // They sink more slowly than the tower, and come back above.
    const depth = isFirst ? 0.3 + 0.06 * i : 0.12 + 0.02 * (i % 4)
    // The remainder runs over H + 80 and is moved up by 40, so a cloud or star leaves below the
    // screen and returns above it instead of jumping in sight.
    const y = ((i * 0.381 * H + level * layer * depth) % (H + 80)) - 40
    // Stays between 22% and 78% of the width, with its middle clear of the walls.
    const x = W * (0.22 + 0.56 * ((i * 0.618) % 1))
    if (isFirst) cloud(context, x, y, 0.6 + 0.12 * i)
    else star(context, x, y, 0.4 + 0.2 * (i % 4))
  }
  // The hills sink at 35% of the tower's pace. On a height of 720 that is 16.8 pixels a layer, so
  // they are gone after about 21 layers.
  const hills = H * 0.62 + level * layer * 0.35
  if (hills < H + 80) {
    paintHills(context, W, hills)
    // The lower edge is kept at least a pixel beneath the upper one, even when the hills have sunk
    // past the screen's end.
    paintMeadow(context, W, hills + 8, Math.max(hills + 9, H))
  }
}

function drawWalls(context: Context, W: number, H: number, camera: number) {
  const { layer, y } = place(W, H, camera)
  const wide = Math.round(W * WALL)
  // With 15 layers to a screen, 9.9 fit above the camera and 5.1 below, so this range covers the
  // view with some to spare. The walls end at layer -2.
  const [lowest, highest] = [Math.max(-2, Math.floor(camera) - 6), Math.ceil(camera) + 11]
  for (let level = lowest; level <= highest; level++) {
    const { wall, wall_edge } = duckClimbTowerFor(level)
    // Half a layer up, so that a hold at the whole number sits in the middle of its row.
    const top = y(level + 0.5)
    context.fillStyle = wall
    // One pixel more than a layer, so that rows at broken pixels leave no gap.
    context.fillRect(0, top, wide, layer + 1)
    context.fillRect(W - wide, top, wide, layer + 1)
    context.fillStyle = wall_edge
    context.fillRect(wide - 5, top, 5, layer + 1)
    context.fillRect(W - wide, top, 5, layer + 1)
    // Bricks, and a longer joint every five layers.
    context.globalAlpha = level % 5 ? 0.35 : 1
    context.fillRect(0, top + layer - 2, wide - 5, level % 5 ? 2 : 4)
    context.fillRect(W - wide + 5, top + layer - 2, wide - 5, level % 5 ? 2 : 4)
    context.globalAlpha = 0.35
    // The upright joints change place from row to row, as in laid bricks.
    const joint = wide * (level % 2 ? 0.3 : 0.65)
    context.fillRect(joint, top, 2, layer)
    context.fillRect(W - joint, top, 2, layer)
    context.globalAlpha = 1
  }
}

function drawHolds(context: Context, W: number, H: number, camera: number, climb: Climb) {
  const { y } = place(W, H, camera)
  const [unit, wide] = [W / 375, Math.round(W * WALL)]
  for (let level = Math.max(0, Math.floor(camera) - 5); level < camera + 11; level++) {
    const { side, hazard } = duckClimbHoldAt(climb, level)
    // Sets a hold 4 pixels into the wall's edge, so that it looks fastened there. A saw layer gets
    // the red one, others the colour of their tower.
    const put = (at: Side, size: number) => {
      const stamps = hazard === 'saw' ? sawHold : holds[duckClimbTowerFor(level).id]!
      stamps[at](context, at === 'left' ? wide - 4 : W - wide + 4, y(level), size * unit)
    }
    // At a gap a small, pale hold also shows on the opposite side.
    if (hazard === 'gap') {
      context.globalAlpha = 0.25
      put(side === 'left' ? 'right' : 'left', 0.6)
      context.globalAlpha = 1
    }
    // The next one glows as soon as the duck can pull itself up unharmed.
    if (level === climb.level + 1 && climb.status === 'running' && !climb.grab_cooldown && isWayFree(climb, side)) {
      // The glow swells and shrinks by 7%. It is painted before the hold, which then lies on top
      // of it.
      const [x, beat] = [side === 'left' ? wide + 24 * unit : W - wide - 24 * unit, unit * (1 + 0.07 * Math.sin(climb.elapsed * 9))]
      paintOval(context, x, y(level) + 3, 45 * beat, 23 * beat, '#FFD25E')
      paintOval(context, x, y(level) + 3, 39 * beat, 18 * beat, '#FFFFFF')
    }
    put(side, 1)
  }
}

function drawDangers(context: Context, W: number, H: number, camera: number, climb: Climb, ahead: number) {
  const { layer, y } = place(W, H, camera)
  // Saws and rocks are carried on between steps only while the round runs; otherwise they stay
  // where the last step left them.
  const [unit, moves] = [W / 375, climb.status === 'running' ? ahead : 0]
  for (const { layer: level, x, speed } of climb.saws) {
    if (Math.abs(level - camera) > 11) continue
    context.fillStyle = 'rgba(74, 43, 22, .22)'
    context.fillRect(RAIL[0] * W, y(level) - 1.5, (RAIL[1] - RAIL[0]) * W, 3)
    // Moved on by its speed for the time since the last step; the sign of the speed also sets
    // which way the blade turns.
    saw(context, (x + speed * moves) * W, y(level), (layer / 48) * 0.9, Math.sign(speed) * climb.elapsed * 9)
  }
  const { pending_rock: pending } = climb
  if (pending) {
    const x = GRIP[pending.column] * W
    context.fillStyle = 'rgba(240, 93, 94, .18)'
    // A faint beam from the top of the screen down to the layer aimed at, with the sign at its
    // end, announces the rock before it falls.
    context.fillRect(x - 3, 0, 6, y(pending.aim))
    warning(context, x, y(pending.aim), unit * (1 + 0.12 * Math.sin(climb.elapsed * 20)))
  }
  for (const { column, level, spin } of climb.rocks)
    rock(context, GRIP[column] * W, y(level - climb.difficulty.rock_fall_speed * moves), (layer / 48) * 0.85, spin)
}

/** A wing from the shoulder to a hold, as far as it reaches. */
function drawWing(context: Context, from: [number, number], to: [number, number], reach: number) {
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]]
  // The wing stops short when the hold is too far: at a distance of 60 and a reach of 48 it covers
  // 0.8 of the way. At no distance the division gives Infinity, which the minimum turns into 1.
  const share = Math.min(1, reach / Math.hypot(dx, dy))
  context.lineCap = 'round'
  // The dark stroke goes first and the narrower white one over it, which leaves an outline on both
  // sides.
  for (const [width, colour] of [
    [15, INK],
    [11.2, '#FFFDF8'],
  ] as const) {
    context.beginPath()
    context.moveTo(...from)
    context.quadraticCurveTo(from[0] + dx * share * 0.7, from[1] + dy * share * 0.2, from[0] + dx * share, from[1] + dy * share)
    context.lineWidth = width
    context.strokeStyle = colour
    context.stroke()
  }
}

function drawDuck(context: Context, W: number, H: number, climb: Climb, ahead: number) {
  const { level, x: at } = climbView(climb, ahead)
  // The camera is the duck's own level, so its hands stay at 66% of the height and the tower moves
  // past instead.
  const { layer, y } = place(W, H, level)
  const [x, hands, unit] = [at * W, y(level), layer / 48]
  const feet = hands + FEET * unit
  const isFalling = climb.status === 'falling'
  const seconds = climb.elapsed + ahead
  // In a glide the duck leans towards the side it is heading for, the more the further it has to
  // go, and at rest a slight tilt to its wall remains. In a fall it sways by up to 0.22.
  const lean = isFalling ? Math.sin(seconds * 16) * 0.22 : (GRIP[climb.grip_side] - at) * 1.6 + (climb.grip_side === 'left' ? -0.06 : 0.06)

  // Two paler copies above the duck leave a trail; the further one is fainter and is painted
  // first.
  if (isFalling)
    for (const [above, strength] of [
      [54, 0.12],
      [28, 0.25],
    ] as const) {
      context.globalAlpha = strength
      duck(context, x, feet - above * unit, unit, lean)
    }
  // Whom nothing can hurt for a moment, blinks.
  context.globalAlpha = climb.invulnerable > 0 && seconds % 0.2 < 0.07 ? 0.5 : 1
  const way = climb.grip_side === 'left' ? -1 : 1
  const shoulder = (side: number): [number, number] => [x + side * 17 * unit, feet - 31 * unit]
  const edge = W * (WALL + 0.115)
  // The free wing is painted before the body and so lies behind it, while the holding wing comes
  // after and lies in front. In a fall both are thrown up.
  drawWing(context, shoulder(-way), [x - way * 60, isFalling ? hands - 60 : hands + 20], 26 * unit)
  duck(context, x, feet, unit, lean)
  drawWing(context, shoulder(way), isFalling ? [x + way * 60, hands - 60] : [way < 0 ? edge : W - edge, hands - 3], 48 * unit)
  context.globalAlpha = 1
}

/** Both sides are named; the one with the hold that passes by is lit. */
function drawCatch(context: Context, W: number, H: number, side: Side, words: Record<Side, string>) {
  context.font = 'bold 22px sans-serif'
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  for (const at of ['left', 'right'] as const) {
    const [x, y] = [W / 2 + (at === 'left' ? -66 : 66), H * 0.42]
    roundRectPath(context, x - 60, y - 28, 120, 56, 28)
    context.fillStyle = at === side ? '#FFBC38' : 'rgba(255, 255, 255, .75)'
    context.fill()
    context.fillStyle = at === side ? INK : 'rgba(74, 43, 22, .45)'
    context.fillText(words[at], x, y + 1)
  }
}

/** The foot of the tower. */
function drawGround(context: Context, W: number, H: number, top: number) {
  // Once the foot has sunk below the screen there is nothing left to paint.
  if (top > H) return
  paintMeadow(context, W, top, top + H * 0.4)
  const unit = W / 375
  for (const [x, y, kind] of [
    [0.1, 0.02, 0],
    [0.93, 0.05, 1],
  ] as const)
    TREES[kind](context, x * W, top + y * H, 0.9 * unit)
  // The flower pictures are used twice over; the two remainders scatter them across the width and
  // over five depths.
  for (const [i, flowers] of [...FLOWERS, ...FLOWERS].entries())
    flowers(context, W * ((0.3 + i * 0.236) % 1), top + H * (0.05 + 0.045 * ((i * 2) % 5)), unit)
}

/** Where the thumbs go; the one that is wanted next stands out. */
function drawThumbs(context: Context, W: number, H: number, climb: Climb) {
  const { level, elapsed } = climb
  const isFalling = climb.status === 'falling'
  // While climbing, the next layer's hold counts; in a fall it is the one nearest to the duck,
  // which could catch it.
  const next = duckClimbHoldAt(climb, isFalling ? Math.round(level) : level + 1)
  for (const [side, thumb, x] of [
    ['left', THUMB_LEFT, 51],
    ['right', THUMB_RIGHT, W - 51],
  ] as const) {
    // When climbing, the thumb also stays dim as long as the way up is blocked, like the glow in
    // drawHolds.
    const isNext = next.side === side && (isFalling || isWayFree(climb, side))
    context.globalAlpha = isNext ? 1 : 0.4
    thumb(context, x, H - 63, isNext ? 1.25 + 0.08 * Math.sin(elapsed * 9) : 0.9)
  }
  context.globalAlpha = 1
}

/**
 * Paints one frame from back to front. The level is worked out once, with the time ahead, and
 * serves as the camera for sky, walls, holds and dangers, so that they move together.
 */
export function drawClimb({ ctx, W, H }: Stage, climb: Climb, ahead: number, words: Record<Side, string>) {
  const { level } = climbView(climb, ahead)
  const { layer, y } = place(W, H, level)
  drawSky(ctx, W, H, level)
  drawWalls(ctx, W, H, level)
  drawHolds(ctx, W, H, level, climb)
  // The ground lies as far below layer 0 as the duck's feet hang, so at the start the duck stands
  // on it.
  const ground = y(0) + FEET * (layer / 48)
  drawGround(ctx, W, H, ground)
  // The thumbs wait until the round's clock has moved, and come before the dangers so as not to
  // cover them.
  if (climb.elapsed) drawThumbs(ctx, W, H, climb)
  drawDangers(ctx, W, H, level, climb, ahead)
  drawDuck(ctx, W, H, climb, ahead)
  // The level is kept at 0 or above before rounding, so the lit side belongs to a layer that has a
  // hold drawn.
  if (climb.status === 'falling') drawCatch(ctx, W, H, duckClimbHoldAt(climb, Math.round(Math.max(0, climb.level))).side, words)
}
