/** The course slides past, seen from the side. The ground goes on below it, and carries the keys. */
import type { Stage } from '@/composables/useCanvasRound'
import { clamp } from '@/utils/clamp'
import { roundRectPath } from '@/composables/useGameCanvas'
import { drawCountry } from '@/game-kit/canvas/country'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import type { CanvasField } from '@/game-kit/canvas/field'
import { iconStamp, INK, mirrored, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import type { JumpRound, StarSand, Surface } from './course'
import { JUMP_WORLD } from './levels'
import { isGateOpen, sparkState, surfaceAt } from './rules'
import { DRONES, FLAGS, GATES, PAD, SPARKS, WALKERS } from './things'

/**
 * World units, not pixels: the view is 340 wide and the ground line lies at 330.
 */
const { groundY, viewWidth } = JUMP_WORLD
/**
 * The pictures of one stride; mirrored copies serve a duck that faces left.
 */
const strides = duckFromSide(46)
const back = strides.map(mirrored)
const STARS = { shard: iconStamp('star', 26), core: iconStamp('heart_purple', 28, '#B983F0') }
/** Things are drawn a little before they come into view. */
const BESIDE = 90

/**
 * The rules move in steps, and `ahead` is the time since the last one. Positions are carried on by
 * speed times `ahead`, so at 190 units a second and 0.01 s the duck is drawn 1.9 units further.
 * The round itself is not changed here.
 */
export function drawJump({ ctx, W, H }: Stage, field: CanvasField, round: JumpRound, ahead: number, marked?: StarSand | 'goal') {
  const { player, levelWidth, platforms, hazards, collectibles, enemies, goal } = round
  const seconds = round.elapsed + ahead
  const x = player.x + player.vx * ahead
  // Holds the duck 122.4 units from the left edge of the view. Near the start and the end the
  // camera stops: on a level 1500 long it stays between 0 and 1160.
  const camera = clamp(x - 0.36 * viewWidth, 0, levelWidth - viewWidth)
  const corner = field.view({ W, H })
  // The country is painted in canvas pixels, so the ground and the way are scaled first. The 700
  // for each level shifts the scenery, so that levels don't begin at the same stretch.
  drawCountry(ctx, W, H, { ground: corner.y + groundY * corner.scale, way: camera * corner.scale + 700 * round.level })

  // Pictures come when they are first asked for: before the round, not within it.
  if (!round.elapsed) for (const picture of Object.values(STARS)) picture(ctx, -W, 0)
  // The canvas can be wider than the view. Its margins are turned into course units here, so
  // things out there are drawn too.
  const [left, right] = [camera - corner.x / corner.scale - BESIDE, camera + (W - corner.x) / corner.scale + BESIDE]
  const isSeen = (thing: { x: number }) => thing.x > left - BESIDE && thing.x < right
  const blink = Math.floor(seconds * 10) % 2
  field.draw({ ctx, W, H }, (pen) => {
    pen.translate(-camera, 0)
    GATES[isGateOpen(round) ? 1 : 0](pen, goal.x + goal.width / 2, groundY)
    // The first checkpoint gets no flag. A checkpoint is a place for the duck's left edge, so half
    // its width of 26 puts the flag at its middle.
    round.checkpoints.forEach((at, i) => i && at > left && at < right && FLAGS[i <= round.checkpointIndex ? 1 : 0](pen, at + 13, groundY))
    for (const platform of platforms) if (platform.type !== 'ground' && isSeen(platform)) drawSurface(pen, platform, seconds)
    // Within this loop `field` is a stretch of sparks and hides the canvas field of the same name.
    for (const field of hazards) {
      if (!isSeen(field)) continue
      const looks = SPARKS[sparkState(field, seconds)]
      // The remainder lets a state with a single picture stand still while one with two flickers.
      looks[blink % looks.length]!(pen, field.x + field.width / 2, groundY)
    }
    for (const star of collectibles)
      if (!star.collected && isSeen(star)) STARS[star.kind](pen, star.x, star.y + 2.5 * Math.sin(seconds * 3 + star.phase))
    for (const { type, active, x: at, y, vx, width, height } of enemies) {
      if (!active || at < left || at > right) continue
      const middle = at + vx * ahead + width / 2
      // The step follows the distance, not the clock: the picture changes every 7 units, so a
      // walker that stands still doesn't tread.
      if (type === 'walker') WALKERS[Math.floor(at / 7) & 1]!(pen, middle, groundY)
      else DRONES[blink]!(pen, middle, y + height / 2)
    }
    if (marked) drawMark(pen, marked === 'goal' ? { x: goal.x + goal.width / 2, y: groundY - 50 } : marked, seconds, left, right)
    drawPlayer(pen, round, x, ahead)
  })
}

function drawSurface(pen: Context, surface: Surface, seconds: number) {
  if (surface.type === 'bounce') return PAD(pen, surface.x + surface.width / 2, groundY)
  // Asks for the place at the drawn second instead of the stored one, which is that of the last
  // step.
  const { x, y } = surfaceAt(surface, seconds)
  const { width, height, moveAxis } = surface
  const plank = () => roundRectPath(pen, x, y, width, height, 8)
  plank()
  pen.fillStyle = moveAxis ? '#7FB2E0' : '#D2A067'
  pen.fill()
  roundRectPath(pen, x, y, width, 8, 4)
  pen.fillStyle = moveAxis ? '#C9E4F7' : '#8CC795'
  pen.fill()
  // The outline is laid again for the ink, which comes last and so lies over both fills.
  plank()
  pen.lineWidth = 2.2
  pen.strokeStyle = INK
  pen.stroke()
  if (!moveAxis) return
  // The way that it goes.
  pen.save()
  pen.translate(x + width / 2, y + 13)
  const arrows = moveAxis === 'horizontal' ? 'M-9 -3L-13 0L-9 3M9 -3L13 0L9 3' : 'M-12 1L-8 -3L-4 1M4 -2L8 2L12 -2'
  paintPath(pen, arrows, { line: '#FFFFFF', width: 2.4 })
  pen.restore()
}

/** A ring around what the guide means, or an arrow at the edge behind which it lies. */
function drawMark(pen: Context, { x, y }: { x: number; y: number }, seconds: number, left: number, right: number) {
  // Takes off the margin that `drawJump` added. The 24 units are what the ring needs: a radius of
  // 22 and half of its line of 4.
  const [from, to] = [left + BESIDE + 24, right - BESIDE - 24]
  const size = 1 + 0.12 * Math.sin(seconds * 7)
  pen.save()
  pen.translate(clamp(x, from, to), y)
  pen.scale(size, size)
  if (x < from || x > to) {
    const arrow = x < from ? 'M6 -12L-8 0L6 12' : 'M-6 -12L8 0L-6 12'
    // The wide dark line goes first and shows as a rim of 2.5 units on both sides of the bright
    // one.
    paintPath(pen, arrow, { line: '#95530C', width: 11 })
    paintPath(pen, arrow, { line: '#FFBC38', width: 6 })
  } else {
    pen.beginPath()
    pen.arc(0, 0, 22, 0, 2 * Math.PI)
    pen.lineWidth = 4
    pen.strokeStyle = '#F5A623'
    pen.stroke()
  }
  pen.restore()
}

function drawPlayer(pen: Context, { player, elapsed, status }: JumpRound, x: number, ahead: number) {
  const { y, vy, width, height, onGround, facing, invulnerable } = player
  // `x` comes with `ahead` already in it; the height is carried on here, and only in the air.
  const feet = y + height + (onGround ? 0 : vy * ahead)
  // It blinks while nothing can hurt it.
  if (invulnerable > 0 && status === 'playing' && elapsed > 1.2 && Math.floor(elapsed * 12) % 2) return
  const middle = x + width / 2
  if (onGround) paintOval(pen, middle, feet, 15, 3.4, 'rgba(74, 43, 22, .2)')
  // The legs change every 13 units of way; in the air the first picture is held.
  const stride = onGround ? Math.floor(x / 13) & 1 : 0
  // A jump at -600 would give -0.25 and is held at -0.2. Multiplying by `facing` turns the lean
  // round for a duck that looks left.
  const lean = onGround ? 0 : clamp(vy / 2400, -0.2, 0.2) * facing
  ;(facing > 0 ? strides : back)[stride]!(pen, middle, feet + 1, 1, lean)
}
