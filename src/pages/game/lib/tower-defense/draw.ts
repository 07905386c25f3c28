/** The meadow with the road to the nest, in the map's own units. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { Point } from '@/composables/usePointer'
import { duckFromSide } from '@/game-kit/canvas/ducks'
import type { CanvasField } from '@/game-kit/canvas/field'
import { backdrop, iconStamp, INK, mirrored, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { ENEMY_KINDS, MAP, ROAD, type EnemyId, type TowerId } from './levels'
import type { Defence, Enemy, Tower } from './rules'
import type { DefenceRun } from './useTowerDefense'

/** Towers and enemies are 50 wide, and their places are those of their upper left corners. */
export const HALF = 25
const MIDDLE = (ROAD.top + ROAD.bottom) / 2 + HALF

const ground = backdrop((pen, W, H, theme) => {
  const [x, y, scale] = theme.split(' ').map(Number) as [number, number, number]
  const horizon = Math.max(40, y - 26)
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  pen.translate(x, y)
  pen.scale(scale, scale)
  const [left, right] = [-x / scale - 4, (W - x) / scale + 4]
  roundRectPath(pen, 0, 0, MAP.width, MAP.height, 34)
  pen.fillStyle = 'rgba(255, 255, 255, .17)'
  pen.fill()
  for (const [inset, colour] of [
    [0, '#D9BC82'],
    [9, '#F3E3BC'],
  ] as const) {
    pen.fillStyle = colour
    pen.fillRect(left, MIDDLE - 82 + inset, right - left, 164 - 2 * inset)
  }
  pen.setLineDash([34, 30])
  pen.lineWidth = 6
  pen.strokeStyle = 'rgba(201, 164, 94, .45)'
  for (const aside of [-27, 27]) {
    pen.beginPath()
    pen.moveTo(left, MIDDLE + aside)
    pen.lineTo(right, MIDDLE + aside)
    pen.stroke()
  }
  pen.setLineDash([])
  for (const [stamp, at, down, size] of [
    [TREES[0], 40, -36, 0.9],
    [TREES[1], 690, -28, 1.1],
    [TREES[1], 60, 640, 1.2],
    [TREES[0], 700, 628, 1],
    [FLOWERS[0], 330, 600, 1.7],
    [FLOWERS[1], 470, 574, 1.5],
  ] as const)
    stamp(pen, at, down, size)
})

// ── the nest ──
const NEST = paintOnce(130, 90, (pen) => {
  pen.translate(65, 45)
  paintOval(pen, 0, 24, 58, 16, 'rgba(43, 90, 60, .22)')
  for (const [x, y] of [
    [-22, -10],
    [20, -12],
    [0, -18],
  ] as const) {
    paintOval(pen, x, y, 15, 19, '#FFBC38')
    paintPath(pen, `M${x - 7} ${y - 2}C${x - 6} ${y - 8} ${x - 3} ${y - 11} ${x - 1} ${y - 12}`, { line: '#FFF6DD', width: 4 })
  }
  const bowl = 'M-54 -6C-50 36 50 36 54 -6C30 8 -30 8 -54 -6Z'
  paintPath(pen, bowl, { fill: '#B98350' })
  paintPath(pen, 'M-44 6C-20 18 20 18 44 6M-34 18C-14 26 14 26 34 18', { line: '#E2B27C', width: 4 })
  paintPath(pen, bowl, { line: INK, width: 4.4 })
})
const GUARD = mirrored(duckFromSide(120)[0])

// ── towers ──
const ICONS: Record<TowerId, Stamp> = { arrow: iconStamp('bow', 56), magic: iconStamp('crystal_ball', 56), cannon: iconStamp('bomb', 56) }
const ROOFS: Record<TowerId, string> = { arrow: '#7FB7D2', magic: '#B99BFF', cannon: '#F08A6C' }
const BODIES = Object.fromEntries(
  Object.entries(ROOFS).map(([id, colour]) => [
    id,
    paintOnce(90, 110, (pen) => {
      pen.translate(45, 60)
      paintOval(pen, 0, 38, 36, 10, 'rgba(43, 90, 60, .26)')
      const wall = 'M-24 38L-20 -8H20L24 38Z'
      paintPath(pen, wall, { fill: '#F4E9D2' })
      paintPath(pen, 'M8 38V-8H20L24 38Z', { fill: '#DDCDAE' })
      paintPath(pen, wall, { line: INK, width: 4 })
      paintPath(pen, 'M-7 38V26C-7 16 7 16 7 26V38Z', { fill: '#8A5A34', line: INK, width: 3 })
      const top = 'M-30 -4V-22H-18V-14H-6V-22H6V-14H18V-22H30V-4Z'
      paintPath(pen, top, { fill: colour, line: INK, width: 4 })
    }),
  ]),
) as Record<TowerId, Stamp>

function drawTower(pen: Context, { x, y, kind, cooldown }: Pick<Tower, 'x' | 'y' | 'kind' | 'cooldown'>) {
  BODIES[kind.id](pen, x, y - 6)
  // It jumps a little with each shot.
  const kick = 7 * Math.max(0, cooldown - kind.attackSpeed / 1000 + 0.15) * (1 / 0.15)
  ICONS[kind.id](pen, x, y - 46 - kick, 0.86)
}

function drawRange(pen: Context, { x, y }: Point, range: number, isFree = true) {
  pen.beginPath()
  pen.arc(x, y, range, 0, 2 * Math.PI)
  pen.fillStyle = isFree ? 'rgba(255, 255, 255, .2)' : 'rgba(229, 72, 77, .24)'
  pen.fill()
  pen.lineWidth = 3
  pen.strokeStyle = isFree ? 'rgba(255, 255, 255, .85)' : '#E5484D'
  pen.stroke()
}

// ── who comes ──
const ENEMIES: Record<EnemyId, Stamp> = { normal: iconStamp('fox', 58), fast: iconStamp('wolf', 58), boss: iconStamp('dragon', 104) }

function drawEnemy(pen: Context, { type, x, y, hp, maxHp }: Enemy, elapsed: number, ahead: number) {
  const at = x + 60 * ENEMY_KINDS[type].speed * ahead
  const half = type === 'boss' ? 48 : 27
  paintOval(pen, at, y + half - 2, half * 0.8, half * 0.24, 'rgba(74, 43, 22, .2)')
  const step = elapsed * ENEMY_KINDS[type].speed * 5 + y
  ENEMIES[type](pen, at, y - 7 * Math.abs(Math.sin(step)), 1, 0.08 * Math.sin(step))
  if (hp >= maxHp && type !== 'boss') return
  pen.fillStyle = 'rgba(74, 43, 22, .6)'
  pen.fillRect(at - half, y - half - 20, 2 * half, 10)
  pen.fillStyle = hp > maxHp / 2 ? '#32B98C' : '#F05D5E'
  pen.fillRect(at - half + 2, y - half - 18, (2 * half - 4) * Math.max(0, hp / maxHp), 6)
}

const SHOTS: Record<TowerId, Stamp> = {
  arrow: paintOnce(24, 24, (pen) => paintOval(pen, 12, 12, 8, 8, '#2F74C8')),
  magic: paintOnce(32, 32, (pen) => {
    paintOval(pen, 16, 16, 15, 15, 'rgba(154, 107, 230, .4)')
    paintOval(pen, 16, 16, 9, 9, '#8A5BE0')
  }),
  cannon: paintOnce(32, 32, (pen) => paintOval(pen, 16, 16, 13, 13, '#3B3430')),
}

export function drawDefence(stage: Stage, map: CanvasField, { defence, chosen, finger, isFree }: DefenceRun, ahead: number) {
  const { x, y, scale } = map.view(stage)
  ground(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale}`)
  map.draw(stage, (pen) => {
    pen.translate(HALF, HALF)
    const { towers, enemies, projectiles, elapsed }: Defence = defence
    NEST(pen, ROAD.exit + 20, MIDDLE - HALF + 16)
    GUARD(pen, ROAD.exit + 34, MIDDLE - HALF - 50, 0.72)
    if (chosen) for (const tower of towers) drawRange(pen, tower, tower.kind.range)
    if (chosen && finger) drawRange(pen, finger, chosen.range, isFree)
    // Whoever stands further down stands in front.
    const all = [
      ...enemies.filter(({ hit }) => !hit).map((enemy) => ({ y: enemy.y, draw: () => drawEnemy(pen, enemy, elapsed, ahead) })),
      ...towers.map((tower) => ({ y: tower.y, draw: () => drawTower(pen, tower) })),
    ]
    for (const { draw } of all.sort((a, b) => a.y - b.y)) draw()
    for (const shot of projectiles) SHOTS[shot.kind.id](pen, shot.x, shot.y)
    if (!chosen || !finger) return
    pen.globalAlpha = 0.75
    drawTower(pen, { ...finger, kind: chosen, cooldown: 0 })
    pen.globalAlpha = 1
  })
}
