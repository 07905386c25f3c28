/** The field lies across the canvas: night above, and the ground, on which the keys stand, down to the lower edge. */
import type { Stage } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { drawStars, MOON, NIGHT, nightSky, orb, streak } from '@/game-kit/canvas/night'
import { paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import type { MechRound } from './course'
import { MECH_WORLD } from './levels'
import { drawMech, drawModule, MACHINES, OBSTACLES } from './machines'

const { width, groundY, playerRadius } = MECH_WORLD
/**
 * The player's y is its middle, so it stands a radius above the ground; 6 units of play keep small
 * lifts from counting as flight.
 */
const isOnGround = (y: number) => y > groundY - playerRadius - 6

/** Hills repeat after the width of the field. */
const hills = (colour: string, path: string) => paintOnce(width, 120, (pen) => paintPath(pen, path, { fill: colour }), [0, 120])
const FAR_HILLS = hills('#1A3358', 'M0 70C40 30 90 20 130 56C170 16 230 -4 290 40C330 62 350 20 400 26C440 32 460 56 480 70V120H0Z')
const NEAR_HILLS = hills('#17424F', 'M0 96C60 60 110 62 150 84C210 50 270 50 320 80C370 60 430 70 480 96V120H0Z')

const OWN = [streak(NIGHT.mint, 15), streak(NIGHT.mint, 22)] as const
const [SMALL, LARGE] = [orb(NIGHT.coral, 4.6), orb(NIGHT.gold, 5.4)]

/**
 * Paints one picture without changing the round. Moving things are drawn where they will be after
 * "ahead" seconds, which smooths the time between steps. Later parts cover earlier ones.
 */
export function drawMechRun(
  { ctx, W, H }: Stage,
  field: ReturnType<typeof canvasField>,
  round: MechRound,
  ahead: number,
  { targetId = '', lean = 0 } = {},
) {
  // With a boss there, or once the round has ended, the view stands still and nothing is added.
  const distance = round.distance + (round.boss || round.status !== 'playing' ? 0 : round.config.runSpeed * ahead)
  // Distance begins at 0 in each zone; 900 per level lets the background start elsewhere each
  // time.
  const way = distance + 900 * round.level
  nightSky(ctx, W, H)
  drawStars(ctx, W, H, { left: way * 0.1 })
  const { y: ground, scale } = field.spot({ W, H }, { x: 0, y: groundY })
  MOON(ctx, W * 0.74, ground - 300 * scale)
  ctx.fillStyle = '#12313B'
  // Drawn on the canvas itself, not in the field, so the ground reaches both sides and the lower
  // edge whatever the scale.
  ctx.fillRect(0, ground, W, H - ground)
  ctx.fillStyle = '#2FA793'
  ctx.fillRect(0, ground, W, 4 * scale)

  field.draw({ ctx, W, H }, (pen) => {
    // Comes before the pen is moved: the ground works in screen places and does its own scrolling.
    drawGround(pen, way, round.elapsed ? distance / round.levelDistance : 0)
    // From here x counts along the course. Whatever should stay fixed on screen has to add
    // distance again, as the mech and the boss's bar do.
    pen.translate(-distance, 0)
    for (const { active, x, y, phase } of round.pickups) if (active) drawModule(pen, x, y + 3 * Math.sin(phase), phase)
    // Each kind has two pictures, the second for the time of a flash after a hit.
    for (const { active, type, x, y, hitFlash } of round.obstacles) if (active) OBSTACLES[type][hitFlash ? 1 : 0](pen, x, y)
    for (const enemy of round.enemies)
      if (enemy.active && enemy.x < distance + width + 60) {
        MACHINES[enemy.type][enemy.hitFlash ? 1 : 0](pen, enemy.x - enemy.speed * ahead, enemy.y)
        if (enemy.hp < enemy.maxHp) drawHits(pen, enemy.x, enemy.y - enemy.radius - 12, 36, enemy.hp / enemy.maxHp)
      }
    if (round.boss?.active) drawBoss(pen, round.boss, distance)
    const { player, weaponLevel } = round
    // It blinks while nothing can hurt it.
    if (player.active && !(player.invulnerable && Math.floor(round.elapsed * 9) % 2 && round.elapsed > 1.8))
      drawMech(pen, distance + MECH_WORLD.playerScreenX, player.y, {
        stride: player.runCycle,
        isFlying: !isOnGround(player.y),
        isLit: player.hitFlash > 0,
        lean,
      })
    // Own shots are turned along their flight, a quarter turn further than the angle itself, and
    // change picture from weapon level 4. Enemy shots are left out once they reach the ground.
    for (const { owner, x, y, vx, vy, radius } of round.bullets) {
      const [at, high] = [x + vx * ahead, y + vy * ahead]
      if (owner === 'player') OWN[weaponLevel >= 4 ? 1 : 0](pen, at, high, 1, Math.atan2(vy, vx) + Math.PI / 2)
      else if (high < groundY) (radius > 4 ? LARGE : SMALL)(pen, at, high)
    }
    // The boss may be missing, hence the check on each thing. Found last, the mark lies over
    // everything else.
    const target = [...round.pickups, ...round.enemies, ...round.obstacles, round.boss].find(
      (thing) => thing?.active && thing.id === targetId,
    )
    if (target) drawMark(pen, target, round.elapsed)
  })
}

/** Its edge turns golden as far as the zone is run. */
function drawGround(pen: Context, way: number, share: number) {
  for (const [hill, far] of [
    [FAR_HILLS, 0.22],
    [NEAR_HILLS, 0.45],
  ] as const) {
    // Two copies side by side leave no gap. With a width of 480 and a way of 3000, the far hills
    // give 660 % 480 = 180, so they lie at -180 and 300. The smaller factor makes them pass more
    // slowly.
    const hillX = -((way * far) % width)
    hill(pen, hillX, groundY + 1)
    hill(pen, hillX + width, groundY + 1)
  }
  pen.beginPath()
  // Dashes of 26 every 60 units. Starting at or left of the edge, at -10 for a way of 130, lets
  // them slide in and out smoothly.
  for (let x = -(way % 60); x < width; x += 60) {
    pen.moveTo(x, groundY + 18)
    pen.lineTo(x + 26, groundY + 18)
  }
  pen.lineCap = 'round'
  pen.lineWidth = 4
  pen.strokeStyle = 'rgba(127, 227, 196, .28)'
  pen.stroke()
  if (!share) return
  // Runs from 8 to 92 percent of the width, so its round tip stays in view; half a zone gives
  // exactly half.
  const run = width * (0.08 + 0.84 * share)
  pen.fillStyle = NIGHT.gold
  pen.fillRect(0, groundY, run, 4)
  paintOval(pen, run, groundY + 2, 8, 8, NIGHT.gold)
}

/**
 * x is the middle of the bar. The pale full length goes first, and the remaining share covers it
 * from the left.
 */
function drawHits(pen: Context, x: number, y: number, long: number, share: number) {
  for (const [part, colour] of [
    [1, 'rgba(255, 255, 255, .25)'],
    [share, NIGHT.coral],
  ] as const) {
    pen.fillStyle = colour
    pen.fillRect(x - long / 2, y, long * part, 5)
  }
}

function drawBoss(pen: Context, boss: NonNullable<MechRound['boss']>, distance: number) {
  MACHINES.boss[boss.hitFlash ? 1 : 0](pen, boss.x, boss.y)
  drawHits(pen, distance + width / 2, 84, width - 60, boss.hp / boss.maxHp)
}

/** Turns around what the hint is about. */
function drawMark(pen: Context, thing: { x: number; y: number; radius?: number; width?: number; height?: number }, seconds: number) {
  // Obstacles are placed by their corner and have no radius: one of 40 by 30 is centred by adding
  // 20 and 15, and gets a ring of 20 + 14. Round things are placed by their middle, so nothing is
  // added.
  const { width: wide = 0, height: high = 0, radius = Math.max(wide, high) / 2 } = thing
  // Restored at the end, so the turn and the dashes do not reach later drawing.
  pen.save()
  pen.translate(thing.x + wide / 2, thing.y + high / 2)
  pen.rotate(seconds)
  pen.setLineDash([10, 8])
  pen.lineWidth = 3
  pen.strokeStyle = '#FFF1B7'
  pen.beginPath()
  pen.arc(0, 0, radius + 14, 0, 2 * Math.PI)
  pen.stroke()
  pen.restore()
}
