/** The board at night, with the way that leads to the fortress, in cells of 48. */
import { isShortPhone } from '@/components/game/board-room'
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import type { Point } from '@/composables/usePointer'
import { canvasField, type CanvasField } from '@/game-kit/canvas/field'
import { backdrop, INK, mirrored, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { gradient } from '@/game-kit/canvas/scenery'
import { paintDuck, paintTower } from './art'
import {
  BOARD,
  EGG_RAIN,
  ENEMY_KINDS,
  FORTRESS_PATHS,
  fortressLevel,
  THEMES,
  TOWER_KINDS,
  towerRange,
  type EnemyId,
  type ThemeId,
  type TowerId,
} from './levels'
import { isOnPath, towerAt, type Enemy, type FortressState, type Tower } from './rules'
import type { FortressRun } from './useDuckFortress'

/**
 * Board units for one cell. Drawing happens in these units, and the view's scale fits them to the
 * screen.
 */
export const CELL = 48
/** Between the keys: skills on its right, towers below it. */
export const fortressBoard = (isBefore: () => boolean): CanvasField =>
  canvasField(BOARD.columns * CELL, BOARD.rows * CELL, {
    side: uni.upx2px(104),
    bottom: uni.upx2px(isShortPhone() ? 196 : 256),
    isBefore,
  })
/**
 * From a cell to the board units of its centre: 2 becomes 120. Fractions work too, for ducks
 * between two cells.
 */
const middle = (value: number) => (value + 0.5) * CELL

// ── what stays ──
function paintCells(pen: Context, path: Point[], theme: ThemeId) {
  const { turf, path: road } = THEMES[theme]
  // Cells outside the board are not road, so a way along the rim gets its border there as well.
  const isRoad = (x: number, y: number) => path.some((cell) => cell.x === x && cell.y === y)
  // Each reaches a little under its neighbours, so that no seam shows.
  pen.fillStyle = road[0]
  for (const { x, y } of path) pen.fillRect(x * CELL - 1, y * CELL - 1, CELL + 2, CELL + 2)
  for (let y = 0; y < BOARD.rows; y++)
    for (let x = 0; x < BOARD.columns; x++) {
      if (isRoad(x, y)) continue
      roundRectPath(pen, x * CELL + 1.6, y * CELL + 1.6, CELL - 3.2, CELL - 3.2, 7)
      pen.fillStyle = turf[0]
      pen.fill()
      pen.lineWidth = 1.6
      pen.strokeStyle = turf[1]
      pen.stroke()
    }
  pen.strokeStyle = road[1]
  pen.lineWidth = 3
  pen.lineCap = 'round'
  pen.beginPath()
  for (const { x, y } of path) {
    const [left, top, right, bottom] = [x * CELL, y * CELL, (x + 1) * CELL, (y + 1) * CELL]
    // Adds a border only where the neighbour is not road. The lines are gathered in one path and
    // stroked together after the loop.
    const edge = (isOpen: boolean, ...[fromX, fromY, toX, toY]: [number, number, number, number]) => {
      if (isOpen) return
      pen.moveTo(fromX, fromY)
      pen.lineTo(toX, toY)
    }
    edge(isRoad(x, y - 1), left, top, right, top)
    edge(isRoad(x, y + 1), left, bottom, right, bottom)
    edge(isRoad(x - 1, y), left, top, left, bottom)
    edge(isRoad(x + 1, y), right, top, right, bottom)
  }
  pen.stroke()
  // Steps that lead the eye to the fortress.
  path.slice(1, -1).forEach(({ x, y }, i) => {
    // The slice leaves out the first cell, so its item `i` is `path[i + 1]` and the next one is
    // `path[i + 2]`. The last cell is left out too, so there is always a next one.
    const next = path[i + 2]!
    pen.save()
    pen.translate(middle(x), middle(y))
    // The arrow is drawn pointing right, which is angle 0. A way that leads down turns it by a
    // quarter.
    pen.rotate(Math.atan2(next.y - y, next.x - x))
    paintPath(pen, 'M-4 -6L3 0L-4 6', { line: road[1], width: 3.4 })
    pen.restore()
  })
}

/**
 * An arch in the level's accent colour with a dark opening, centred on the cell.
 */
function paintGate(pen: Context, { x, y }: Point, accent: string) {
  pen.save()
  pen.translate(middle(x), middle(y))
  paintPath(pen, 'M-17 20V-4C-17 -25 17 -25 17 -4V20H9V-2C9 -14 -9 -14 -9 -2V20Z', { fill: accent, line: INK, width: 2.8 })
  paintPath(pen, 'M-9 20V-2C-9 -14 9 -14 9 -2V20Z', { fill: 'rgba(8, 12, 28, .78)' })
  pen.restore()
}

/**
 * The still part of the picture: sky, board and gate. Its placement and level arrive as one text,
 * four numbers in the order in which `drawFortressGame` joins them, so both ends must change
 * together.
 */
const ground = backdrop((pen, W, H, theme) => {
  const [x, y, scale, id] = theme.split(' ').map(Number) as [number, number, number, number]
  const level = fortressLevel(id)
  const path = FORTRESS_PATHS[level.path]
  const { sky, accent } = THEMES[level.theme]
  pen.fillStyle = gradient(pen, 0, H, ...sky)
  pen.fillRect(0, 0, W, H)
  // The sky above fills the whole screen in screen units. From here on, board units apply.
  pen.translate(x, y)
  pen.scale(scale, scale)
  roundRectPath(pen, -5, -5, BOARD.columns * CELL + 10, BOARD.rows * CELL + 10, 14)
  pen.fillStyle = 'rgba(4, 8, 20, .42)'
  pen.fill()
  paintCells(pen, path, level.theme)
  paintGate(pen, path[0]!, accent)
})

// ── the fortress ──
const FORTRESS = Object.fromEntries(
  Object.entries(THEMES).map(([id, { accent }]) => [
    id,
    paintOnce(56, 60, (pen) => {
      pen.translate(28, 32)
      const wall = 'M-21 20V-14H-12V-8H-5V-14H5V-8H12V-14H21V20Z'
      paintPath(pen, wall, { fill: '#F4E9D2' })
      paintPath(pen, 'M10 20V-6H12V-14H21V20Z', { fill: '#DCCBAA' })
      paintPath(pen, 'M-21 -4H21V3H-21Z', { fill: accent })
      // The outline follows the shade and the band, which would otherwise cover its inner half.
      paintPath(pen, wall, { line: INK, width: 3 })
      paintPath(pen, 'M-8 20V12C-8 3 8 3 8 12V20Z', { fill: '#8A5A34', line: INK, width: 2.6 })
    }),
  ]),
)

/**
 * A bar centred on `x`. With limits 0.3 and 0.6 a share of 0.5 is yellow, one above 0.6 green, and
 * one of 0.3 or less red. A share below 0 draws as empty.
 */
function bar(pen: Context, x: number, y: number, width: number, share: number, [low, high]: [number, number]) {
  pen.fillStyle = 'rgba(8, 12, 28, .8)'
  pen.fillRect(x - width / 2 - 1, y - 1, width + 2, 6)
  pen.fillStyle = share > high ? '#32B98C' : share > low ? '#F4C542' : '#F05D5E'
  pen.fillRect(x - width / 2, y, width * Math.max(0, share), 4)
}

const circle = (pen: Context, x: number, y: number, radius: number, colour: string, width: number) => {
  pen.beginPath()
  pen.arc(x, y, radius, 0, 2 * Math.PI)
  pen.lineWidth = width
  pen.strokeStyle = colour
  pen.stroke()
}

function drawFortress(pen: Context, { path, level, hp, shieldLeft, elapsed }: FortressState) {
  // The fortress stands on the last cell of the way.
  const { x, y } = path.at(-1)!
  FORTRESS[level.theme]!(pen, middle(x), middle(y) - 2)
  bar(pen, middle(x), y * CELL - 1, 40, hp / level.hp, [0.3, 0.6])
  // The ring swells between 28 and 30, in the round's own time.
  if (shieldLeft > 0) circle(pen, middle(x), middle(y), 29 + Math.sin(elapsed * 5), '#9FE2FF', 3.4)
}

// ── towers ──
const STONES = Object.fromEntries(
  TOWER_KINDS.map(({ id, colour }) => [
    id,
    paintOnce(CELL, CELL, (pen) => {
      roundRectPath(pen, 5, 7, 38, 38, 11)
      pen.fillStyle = 'rgba(4, 8, 20, .5)'
      pen.fill()
      roundRectPath(pen, 5.5, 4.5, 37, 37, 11)
      pen.fillStyle = '#26324A'
      pen.fill()
      pen.lineWidth = 2
      pen.strokeStyle = colour
      pen.stroke()
    }),
  ]),
) as Record<TowerId, Stamp>
/**
 * Kept apart from the stones, because the figure turns towards its aim while the stone stays
 * upright.
 */
const GLYPHS = Object.fromEntries(
  TOWER_KINDS.map(({ id }) => [
    id,
    paintOnce(CELL, CELL, (pen) => {
      pen.translate(CELL / 2, CELL / 2)
      paintTower(pen, id)
    }),
  ]),
) as Record<TowerId, Stamp>

function drawTower(pen: Context, { type, x, y, level }: Tower, angle: number, isPicked: boolean) {
  const [left, top] = [middle(x), middle(y)]
  STONES[type](pen, left, top)
  if (isPicked) {
    roundRectPath(pen, left - 18.5, top - 19.5, 37, 37, 11)
    pen.lineWidth = 3
    pen.strokeStyle = '#FFFFFF'
    pen.stroke()
  }
  GLYPHS[type](pen, left, top - 2, 0.72, angle)
  // One dot for each level, centred below the tower: level 2 puts them at -4 and 4, level 3 at -8,
  // 0 and 8.
  for (let i = 0; i < level; i++) paintOval(pen, left + (i - (level - 1) / 2) * 8, top + 19.5, 2.7, 2.7, '#FFE08A')
}

// ── ducks that want in ──
/** About as high as 2 × 16, so that `radius` says how large it is drawn. */
const DUCKS = Object.fromEntries(
  ENEMY_KINDS.map(({ id }) => [
    id,
    paintOnce(64, 64, (pen) => {
      pen.translate(32, 34)
      paintDuck(pen, id)
    }),
  ]),
) as Record<EnemyId, Stamp>
/**
 * Prepared once, so that a frame only has to choose between two stamps.
 */
const DUCKS_LEFT = Object.fromEntries(Object.entries(DUCKS).map(([id, stamp]) => [id, mirrored(stamp)])) as Record<EnemyId, Stamp>

/** So many seconds after the last step, it is further on its way. */
function drawEnemy(pen: Context, { path, elapsed }: FortressState, enemy: Enemy, ahead: number) {
  const { kind, type, dist, slowLeft, slowBy, stunLeft, hp, fullHp, id } = enemy
  // Fliers go straight from the first cell to the last. Walkers go from the cell they have reached
  // to the next. On the last cell there is no next one, and both ends are the same.
  const [from, to] = kind.flies ? [path[0]!, path.at(-1)!] : [path[Math.floor(dist)]!, path[Math.floor(dist) + 1] ?? path.at(-1)!]
  // The 1 prevents a division by zero when both ends are the same.
  const far = Math.hypot(to.x - from.x, to.y - from.y) || 1
  // A flier's line may be shorter than the way. Scaled like this, its speed counts in cells of the
  // way: a line of 6 beside a way of 12 steps gives 0.5.
  const pace = kind.flies ? far / (path.length - 1) : 1
  // The share of the line covered since the last step. Speed 2, slowed by half, 0.03 seconds on,
  // gives 0.03 of a cell, or 1.44 units. A stunned duck stays put. Only the picture moves on, not
  // the enemy.
  const further = stunLeft > 0 ? 0 : (ahead * kind.speed * (slowLeft > 0 ? 1 - slowBy : 1) * pace) / far
  const [x, y] = [middle(enemy.x + (to.x - from.x) * further), middle(enemy.y + (to.y - from.y) * further)]
  // The radius is in cells and the stamp's is 16: 0.5 becomes 24 / 16 = 1.5.
  const size = (kind.radius * CELL) / 16
  const high = kind.flies ? 10 : 0
  // The id shifts the beat, so that ducks side by side do not hop in unison.
  const hop = stunLeft > 0 ? 0 : 2.4 * Math.abs(Math.sin(elapsed * 7 + id))
  // Leaves out height and hop, so the shadow stays on the ground.
  paintOval(pen, x, y + 15 * size, 13 * size, 4 * size, `rgba(4, 8, 20, ${kind.flies ? 0.3 : 0.4})`)
  // Straight up or down counts as right, the way the ducks were drawn.
  const stamps = to.x < from.x ? DUCKS_LEFT : DUCKS
  stamps[type](pen, x, y - high - hop, size)
  const top = y - high - 22 * size
  if (slowLeft > 0) circle(pen, x, y - high, 19 * size, '#BDEBFF', 2)
  if (stunLeft > 0)
    for (const turn of [0, 2.1, 4.2])
      paintOval(pen, x + 10 * Math.cos(elapsed * 5 + turn), top + 3 * Math.sin(elapsed * 5 + turn), 2.4, 2.4, '#FFE08A')
  // An unhurt duck has no bar unless it is a boss.
  if (hp < fullHp || kind.isBoss) bar(pen, x, top - 8, kind.isBoss ? 36 : 24, hp / fullHp, [0.22, 0.5])
}

// ── where a tower can stand, and how far it reaches ──
function drawFree(pen: Context, round: FortressState) {
  // The opacity swings between 0.08 and 0.18.
  pen.fillStyle = `rgba(255, 246, 221, ${0.13 + 0.05 * Math.sin(round.elapsed * 5)})`
  for (let y = 0; y < BOARD.rows; y++)
    for (let x = 0; x < BOARD.columns; x++) {
      // A tower can stand neither on the way nor on another tower.
      if (isOnPath(round, { x, y }) || towerAt(round, { x, y })) continue
      roundRectPath(pen, x * CELL + 3, y * CELL + 3, CELL - 6, CELL - 6, 7)
      pen.fill()
    }
}

function drawRange(pen: Context, tower: Tower) {
  pen.beginPath()
  // The reach is in cells, measured from the centre of the tower's cell.
  pen.arc(middle(tower.x), middle(tower.y), towerRange(tower) * CELL, 0, 2 * Math.PI)
  pen.fillStyle = 'rgba(255, 198, 77, .1)'
  pen.fill()
  pen.lineWidth = 1.6
  pen.strokeStyle = 'rgba(255, 198, 77, .6)'
  pen.stroke()
}

/**
 * Draws one frame from bottom to top: ground, free cells, fortress, reach, the ring for the egg
 * rain, towers, ducks. It reads the run and changes nothing in it.
 */
export function drawFortressGame(stage: Stage, board: CanvasField, { round, building, pickedId, armed, aims }: FortressRun, ahead: number) {
  const { x, y, scale } = board.view(stage)
  ground(stage.ctx, stage.W, stage.H, `${x} ${y} ${scale} ${round.level.id}`)
  board.draw(stage, (pen) => {
    if (building) drawFree(pen, round)
    drawFortress(pen, round)
    // An id that no tower has any more finds nothing, and then no reach and no frame are drawn.
    const picked = round.towers.find(({ id }) => id === pickedId)
    if (picked) drawRange(pen, picked)
    if (armed) {
      pen.setLineDash([9, 7])
      circle(pen, middle(BOARD.middle.x), middle(BOARD.middle.y), EGG_RAIN.radius * CELL, '#FFE7AE', 3)
      // Back to solid lines, or the frames and rings that follow would be dashed too.
      pen.setLineDash([])
    }
    // Without an aim yet, the angle is 0 and the tower points upwards.
    for (const tower of round.towers) drawTower(pen, tower, aims[tower.id] ?? 0, tower === picked)
    for (const enemy of round.enemies) if (!enemy.kind.flies) drawEnemy(pen, round, enemy, ahead)
    // In a second pass, so that fliers pass over every duck on foot.
    for (const enemy of round.enemies) if (enemy.kind.flies) drawEnemy(pen, round, enemy, ahead)
  })
}
