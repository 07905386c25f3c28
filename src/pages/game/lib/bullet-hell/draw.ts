/** Paints the storm: whatever glows flies against the duck, and the streaks are its own. */
import type { Stage } from '@/composables/useCanvasRound'
import type { canvasField } from '@/game-kit/canvas/field'
import { drawFlyingDuck, drawStars, glowing, NIGHT, nightSky, orb, streak } from '@/game-kit/canvas/night'
import { paintOnce, paintOval, paintPath, type Context } from '@/game-kit/canvas/pictures'
import { HELL_FIELD, MODULES_A_LEVEL, TOP_WEAPON } from './levels'
import type { BulletHell, HellBoss } from './rules'

const { width, height } = HELL_FIELD

const ENEMIES = {
  scout: glowing('M0 14L-12 -9L0 -4L12 -9Z', NIGHT.blue, 13, { heart: 3 }),
  striker: glowing('M0 16L-7 2L-16 -11L0 -5L16 -11L7 2Z', NIGHT.purple, 15, { heart: 3.6 }),
  sentry: glowing('M0 -18L15.6 -9V9L0 18L-15.6 9V-9Z', NIGHT.coral, 18),
} as const
const WINGS = 'M0 40L-18 22L-46 34L-42 4L-62 -14L-30 -22L-14 -38H14L30 -22L62 -14L42 4L46 34L18 22Z'
const BOSS = [glowing(WINGS, '#E0A132', 46, { heart: 13 }), glowing(WINGS, '#FFFFFF', 46, { isLit: true })] as const

const OWN = [streak(NIGHT.mint), streak(NIGHT.mint, 22)] as const
const [SHOT, BOSS_SHOT] = [orb(NIGHT.coral, 5.2), orb(NIGHT.gold, 6)]
const GEM = paintOnce(44, 44, (pen) => {
  paintOval(pen, 22, 22, 21, 21, 'rgba(246, 196, 83, .16)')
  paintOval(pen, 22, 22, 15, 15, 'rgba(246, 196, 83, .26)')
  paintPath(pen, 'M22 11L32 22L22 33L12 22Z', { fill: '#F6C453', line: '#FFFFFF', width: 2 })
  paintPath(pen, 'M22 16L17 22', { line: '#FFFFFF', width: 2 })
})

export function drawHell({ ctx, W, H }: Stage, field: ReturnType<typeof canvasField>, hell: BulletHell, ahead: number, isBefore: boolean) {
  const seconds = hell.elapsed + ahead
  nightSky(ctx, W, H)
  drawStars(ctx, W, H, { down: 46 * seconds })
  const { x: margin } = field.view({ W, H })
  // Where the duck cannot go, the night is darker.
  if (margin > 1 && !isBefore) {
    ctx.fillStyle = 'rgba(5, 10, 24, .45)'
    ctx.fillRect(0, 0, margin, H)
    ctx.fillRect(W - margin, 0, margin, H)
  }
  field.draw({ ctx, W, H }, (pen) => {
    drawGrid(pen)
    for (const { x, y, vy, phase } of hell.powerups) GEM(pen, x, y + vy * ahead, 1 + 0.08 * Math.sin(phase))
    for (const { type, x, y, speed, phase } of hell.enemies) ENEMIES[type](pen, x, y + speed * ahead, 1 + 0.05 * Math.sin(2 * phase))
    if (hell.boss?.hp) drawBoss(pen, hell.boss)
    for (const { x, y, vx, vy } of hell.bullets)
      OWN[hell.weaponLevel === TOP_WEAPON ? 1 : 0](pen, x + vx * ahead, y + vy * ahead, 1, Math.atan2(vx, -vy))
    for (const { x, y, vx, vy, isBoss } of hell.shotsAtPlayer) (isBoss ? BOSS_SHOT : SHOT)(pen, x + vx * ahead, y + vy * ahead)
    drawPlayer(pen, hell, seconds)
  })
}

function drawGrid(pen: Context) {
  pen.beginPath()
  for (let y = 28; y < height; y += 46) {
    pen.moveTo(0, y)
    pen.lineTo(width, y)
  }
  for (let x = 18; x < width; x += 48) {
    pen.moveTo(x, 0)
    pen.lineTo(x, height)
  }
  pen.lineWidth = 1
  pen.strokeStyle = 'rgba(143, 180, 255, .05)'
  pen.stroke()
}

/** Its hits stand below the notices. */
const BAR = { x: 28, y: 42, width: 304, height: 9 }
function drawBoss(pen: Context, boss: HellBoss) {
  BOSS[boss.flash > 0.8 ? 1 : 0](pen, boss.x, boss.y)
  pen.fillStyle = 'rgba(255, 255, 255, .2)'
  pen.fillRect(BAR.x, BAR.y, BAR.width, BAR.height)
  pen.fillStyle = NIGHT.gold
  pen.fillRect(BAR.x, BAR.y, (BAR.width * boss.hp) / boss.maxHp, BAR.height)
}

function drawPlayer(pen: Context, { status, player, weaponLevel, weaponCharge }: BulletHell, seconds: number) {
  if (status === 'lost' || (player.invulnerable && Math.floor(seconds * 10) % 2)) return
  const lean = player.target ? Math.max(-0.3, Math.min(0.3, (player.target.x - player.x) / 90)) : 0.3 * player.axis.x
  drawFlyingDuck(pen, player.x, player.y, { seconds, lean, isLit: player.hitFlash > 0 })
  // Only this much of it can be hit.
  paintOval(pen, player.x, player.y, 5, 5, 'rgba(242, 109, 91, .9)')
  paintOval(pen, player.x, player.y, 2.6, 2.6, '#FFFFFF')
  // The modules that it has towards a better weapon.
  for (let i = 0; i < MODULES_A_LEVEL && weaponLevel < TOP_WEAPON; i++)
    paintOval(pen, player.x + 9 * (i - 1), player.y + 52, 3, 3, i < weaponCharge ? NIGHT.gold : 'rgba(255, 255, 255, .22)')
}
