/** Paints the field taller than it is counted, so that a phone held upright is filled. */
import { isShortPhone } from '@/components/game/board-room'
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { canvasField } from '@/game-kit/canvas/field'
import { drawFlyingDuck, drawStars, NIGHT, nightSky } from '@/game-kit/canvas/night'
import { iconStamp, paintOnce, paintOval, type Context } from '@/game-kit/canvas/pictures'
import { SHIP, SHOOTER_ENEMIES, SHOOTER_FIELD, SHOOTER_POWER_UPS, type Shooter, type ShooterEnemy } from './rules'

const { width, height } = SHOOTER_FIELD
const CORNER = 40

export function shooterField(isBefore: () => boolean) {
  /** Heights on the canvas for one of the rules. */
  const tall = isShortPhone() ? 1.3 : 1.7
  return {
    ...canvasField(width, height * tall, { top: uni.upx2px(232), bottom: uni.upx2px(230), isBefore }),
    /** The middle of a box, in the field's own units. */
    middleOf: ({ x, y }: { x: number; y: number }, wide: number, high = wide) => ({ x: x + wide / 2, y: (y + high / 2) * tall }),
  }
}
type Field = ReturnType<typeof shooterField>

const ENEMIES = {
  normal: iconStamp(SHOOTER_ENEMIES.normal.icon, 80, NIGHT.mint),
  fast: iconStamp(SHOOTER_ENEMIES.fast.icon, 84, NIGHT.blue),
  boss: iconStamp(SHOOTER_ENEMIES.boss.icon, 112, NIGHT.purple),
} as const
const POWER_UPS = {
  shield: iconStamp(SHOOTER_POWER_UPS.shield, 48, NIGHT.blue),
  rapid: iconStamp(SHOOTER_POWER_UPS.rapid, 48, NIGHT.gold),
  gem: iconStamp(SHOOTER_POWER_UPS.gem, 48, NIGHT.purple),
} as const
const BULLET = iconStamp('boom', 46, NIGHT.gold)
const HALO = paintOnce(88, 88, (pen) => {
  paintOval(pen, 44, 44, 42, 42, 'rgba(246, 196, 83, .2)')
  paintOval(pen, 44, 44, 33, 33, '#FFF6DD')
})

export function drawShooter({ ctx, W, H }: Stage, field: Field, round: Shooter, ahead: number) {
  const seconds = round.elapsed + ahead
  nightSky(ctx, W, H)
  drawStars(ctx, W, H, { down: 50 * seconds })
  field.draw({ ctx, W, H }, (pen) => {
    pen.save()
    roundRectPath(pen, 0, 0, field.width, field.height, CORNER)
    pen.fillStyle = 'rgba(143, 180, 255, .07)'
    pen.fill()
    pen.clip()
    for (const { type, x, y } of round.powerUps) {
      const at = field.middleOf({ x, y: y + 120 * ahead }, 40)
      HALO(pen, at.x, at.y, 1 + 0.05 * Math.sin(seconds * 5))
      POWER_UPS[type](pen, at.x, at.y)
    }
    for (const bullet of round.bullets) {
      const at = field.middleOf({ x: bullet.x, y: bullet.y - 600 * ahead }, 30)
      // It leaves from the middle of the duck.
      BULLET(pen, at.x - 5, at.y, 1, seconds * 6)
    }
    for (const enemy of round.enemies) drawEnemy(pen, field, enemy, ahead, seconds)
    if (!round.isOver) drawDuck(pen, field, round, ahead, seconds)
    pen.restore()
    roundRectPath(pen, 2, 2, field.width - 4, field.height - 4, CORNER)
    pen.lineWidth = 4
    pen.strokeStyle = 'rgba(143, 180, 255, .28)'
    pen.stroke()
  })
}

function drawEnemy(pen: Context, field: Field, { type, x, y, hp }: ShooterEnemy, ahead: number, seconds: number) {
  const { speed, hp: most } = SHOOTER_ENEMIES[type]
  const at = field.middleOf({ x, y: y + 60 * speed * ahead }, 50)
  ENEMIES[type](pen, at.x, at.y, 1, 0.1 * Math.sin(seconds * 3 + x))
  if (most < 2) return
  pen.fillStyle = 'rgba(255, 255, 255, .25)'
  pen.fillRect(at.x - 50, at.y - 76, 100, 10)
  pen.fillStyle = NIGHT.coral
  pen.fillRect(at.x - 50, at.y - 76, (100 * hp) / most, 10)
}

function drawDuck(pen: Context, field: Field, { x, way, hurt, rapid }: Shooter, ahead: number, seconds: number) {
  if (hurt > 0 && Math.floor(seconds * 12) % 2) return
  const at = field.middleOf({ x: Math.max(20, Math.min(640, x + 480 * way * ahead)), y: SHIP.y }, SHIP.width, SHIP.height)
  if (rapid > 0) paintOval(pen, at.x, at.y, 62, 62, 'rgba(246, 196, 83, .25)')
  drawFlyingDuck(pen, at.x, at.y, { seconds, scale: 1.8, lean: 0.16 * way })
}
