/** Paints the arena: what comes has corners, each kind its own, and the duck flies along the lower edge. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { canvasField } from '@/game-kit/canvas/field'
import { drawFlyingDuck, drawStars, glowing, NIGHT, nightSky, orb, streak } from '@/game-kit/canvas/night'
import { paintOnce, paintOval, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { ARENA, type SurvivalKind } from './levels'
import type { Survival, SurvivalEnemy } from './rules'

const { width, height } = ARENA
const CORNER = 20

const shape = (path: string, colour: string, radius: number): [usual: Stamp, lit: Stamp] => [
  glowing(path, colour, radius),
  glowing(path, '#FFFFFF', radius, { isLit: true }),
]
const ENEMIES: Record<SurvivalKind, [usual: Stamp, lit: Stamp]> = {
  scout: shape('M0 -13L12 9H-12Z', NIGHT.blue, 12),
  shard: shape('M0 -15L11 0L0 15L-11 0Z', NIGHT.mint, 13),
  orbiter: shape('M0 -15L13 -7.5V7.5L0 15L-13 7.5V-7.5Z', NIGHT.purple, 15),
  brute: shape('M-16 -16H16V16H-16Z', NIGHT.coral, 19),
}
const OWN = streak(NIGHT.gold, 12)
const [SHOT, BRUTE_SHOT] = [orb(NIGHT.coral, 3.8), orb(NIGHT.coral, 4.8)]

const floor = paintOnce(
  width,
  height,
  (pen) => {
    roundRectPath(pen, 0, 0, width, height, CORNER)
    pen.clip()
    pen.fillStyle = gradient(pen, 0, height, '#223A69', '#142448', '#0B1730')
    pen.fillRect(0, 0, width, height)
    pen.beginPath()
    for (let x = 30; x < width; x += 30) {
      pen.moveTo(x, 0)
      pen.lineTo(x, height)
    }
    for (let y = 30; y < height; y += 30) {
      pen.moveTo(0, y)
      pen.lineTo(width, y)
    }
    pen.lineWidth = 1
    pen.strokeStyle = 'rgba(143, 180, 255, .045)'
    pen.stroke()
    for (let i = 0; i < 46; i++)
      paintOval(
        pen,
        ((83 * i) % 337) + 11,
        ((137 * i) % 579) + 16,
        i % 7 ? 1 : 1.8,
        i % 7 ? 1 : 1.8,
        `rgba(255, 246, 221, ${0.08 + 0.035 * (i % 5)})`,
      )
  },
  [0, 0],
)

const DANGER = paintOnce(
  width,
  74,
  (pen) => {
    pen.fillStyle = gradient(pen, 0, 74, 'rgba(242, 109, 91, .4)', 'rgba(242, 109, 91, 0)')
    pen.fillRect(0, 0, width, 74)
  },
  [0, 0],
)

export function drawSurvival({ ctx, W, H }: Stage, field: ReturnType<typeof canvasField>, round: Survival, ahead: number) {
  const seconds = round.elapsed + ahead
  nightSky(ctx, W, H)
  drawStars(ctx, W, H, { down: 12 * seconds })
  field.draw({ ctx, W, H }, (pen) => {
    floor(pen, 0, 0)
    pen.save()
    roundRectPath(pen, 0, 0, width, height, CORNER)
    pen.clip()
    // The edge that they come from glows more with each wave.
    pen.globalAlpha = Math.min(1, round.wave / 6)
    DANGER(pen, 0, 0)
    pen.globalAlpha = 1
    if (seconds) drawGuide(pen, round.player.targetX)
    for (const { x, y, vx, vy, radius } of round.enemyShots) (radius > 4 ? BRUTE_SHOT : SHOT)(pen, x + vx * ahead, y + vy * ahead)
    for (const enemy of round.enemies) drawEnemy(pen, enemy)
    for (const { x, y, vx, vy } of round.projectiles) OWN(pen, x + vx * ahead, y + vy * ahead, 1, Math.atan2(vx, -vy))
    const { player } = round
    if (round.status !== 'lost' && !(player.invulnerable && Math.floor(seconds * 18) % 2)) {
      const lean = 0.08 * Math.sin(2.4 * seconds) + Math.max(-0.25, Math.min(0.25, (player.targetX - player.x) / 120))
      drawFlyingDuck(pen, player.x, player.y, { seconds, lean, scale: 0.9 })
    }
    pen.restore()
    // The time that is left runs out along the upper edge.
    pen.fillStyle = NIGHT.gold
    pen.fillRect(CORNER, 0, (width - 2 * CORNER) * (1 - round.elapsed / round.config.duration), 4)
    roundRectPath(pen, 1, 1, width - 2, height - 2, CORNER)
    pen.lineWidth = 2
    pen.strokeStyle = 'rgba(143, 180, 255, .3)'
    pen.stroke()
  })
}

/** Where the duck is on its way to. */
function drawGuide(pen: Context, x: number) {
  pen.beginPath()
  pen.moveTo(x, 42)
  pen.lineTo(x, height - 30)
  pen.setLineDash([5, 9])
  pen.lineWidth = 1.5
  pen.strokeStyle = 'rgba(246, 196, 83, .28)'
  pen.stroke()
  pen.setLineDash([])
  paintOval(pen, x, height - 18, 16, 3.5, 'rgba(246, 196, 83, .45)')
}

function drawEnemy(pen: Context, { type, x, y, radius, hitPulse, rotation, health, maxHealth }: SurvivalEnemy) {
  ENEMIES[type][hitPulse ? 1 : 0](pen, x, y, 1, rotation)
  if (maxHealth < 2) return
  pen.fillStyle = 'rgba(255, 255, 255, .22)'
  pen.fillRect(x - 11, y - radius - 11, 22, 3.5)
  pen.fillStyle = '#FFF6DD'
  pen.fillRect(x - 11, y - radius - 11, (22 * health) / maxHealth, 3.5)
}
