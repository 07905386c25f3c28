/** The lawn of the greedy duck, seen from above: whoever follows walks just where the head went. */
import type { Stage } from '@/composables/useCanvasRound'
import { roundRectPath } from '@/composables/useGameCanvas'
import { backdrop, iconStamp, INK, mirrored, paintOnce, paintOval, paintPath, type Context, type Stamp } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { clampRange, type GreedyState } from './board'
import { greedyPace, GREEDY_POWER_UP_STAYS_MS } from './rules'
import { findPowerUp, GREEDY_DIRECTIONS, GREEDY_FOODS, GREEDY_POWER_UPS, type Cell, type GreedyDirection } from './tables'

/** Where the board lies on the canvas, in px. */
export interface Lawn {
  cell: number
  x: number
  y: number
  width: number
  height: number
}

/** The largest board between `top` and `bottom`. */
export function lawnIn({ W }: { W: number }, { cols, rows }: GreedyState, top: number, bottom: number): Lawn {
  // The margin is a fiftieth of the shorter side, but at least 8 px, and it is kept free on both
  // sides in each direction.
  const margin = Math.max(8, 0.02 * Math.min(W, bottom - top))
  // The tighter direction decides, and flooring gives cells a whole number of px. With W 375, top
  // 100, bottom 600 and 15 by 15 cells, the margin is 8, the width allows 23.9 and the height
  // 32.3, so a cell is 23 px, the board 345 px wide and x 15.
  const cell = Math.max(8, Math.floor(Math.min((W - 2 * margin) / cols, (bottom - top - 2 * margin) / rows)))
  const [width, height] = [cell * cols, cell * rows]
  return { cell, width, height, x: Math.round((W - width) / 2), y: Math.round((top + bottom - height) / 2) }
}
/**
 * The half leads from a cell's corner to its middle. Fractions are welcome: x 3.5 lies midway
 * between two cells, which is how drawDucks lets a duck glide.
 */
export const cellMiddle = ({ x, y, cell }: Lawn, at: Cell) => ({ x: x + (at.x + 0.5) * cell, y: y + (at.y + 0.5) * cell })

/**
 * Places are shares of the canvas, so the plants move with its size while their scales stay fixed.
 * The trees stand just below the horizon, the flowers near the bottom edge.
 */
const country = backdrop((pen, W, H) => {
  const horizon = H * 0.2
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  for (const [stamp, x, y, scale] of [
    [TREES[0], 0.06, 0.235, 0.36],
    [TREES[1], 0.9, 0.25, 0.46],
    [FLOWERS[0], 0.1, 0.885, 0.8],
    [FLOWERS[2], 0.91, 0.89, 0.8],
    [FLOWERS[1], 0.8, 0.975, 0.9],
    [FLOWERS[0], 0.16, 0.97, 0.9],
  ] as const)
    stamp(pen, W * x, H * y, scale)
})

/** Grass in two greens, and what stands on it for the whole round. */
const lawn = (cols: number, rows: number, { obstacles }: GreedyState['map']) =>
  paintOnce(
    cols * 24 + 20,
    rows * 24 + 28,
    (pen) => {
      // Draws one rounded slab. The inset shrinks each side and the corner radius alike, so
      // stacked slabs keep parallel edges; `down` shifts a slab without changing its size.
      const board = (inset: number, down: number, colour: string) => {
        roundRectPath(pen, inset, inset + down, cols * 24 + 20 - 2 * inset, rows * 24 + 20 - 2 * inset, 20 - inset)
        pen.fillStyle = colour
        pen.fill()
      }
      // The order builds the depth: the dark slab lies 8 px lower and shows as a thick edge
      // beneath the rim, which is why the picture is 28 px higher than its cells and only 20
      // wider. The light slab covers the middle last.
      board(0, 8, '#4F8A66')
      board(0, 0, '#6DAA7F')
      board(7, 0, '#D3E8B9')
      // From here a cell's corner is simply its column and row times 24, because the rim takes 10
      // px on each side.
      pen.translate(10, 10)
      pen.fillStyle = '#C6DFAB'
      for (let i = 0; i < cols * rows; i++) {
        const [x, y] = [i % cols, Math.floor(i / cols)]
        // The sum of column and row is odd for every second cell and changes at each step sideways
        // or down, which makes a chequerboard. The even cells keep the lighter green beneath.
        if ((x + y) % 2) pen.fillRect(x * 24, y * 24, 24, 24)
      }
      // Shadow, stone, shine and outline, from below to above. The path is traced again before the
      // stroke, since the shine is drawn in between and the outline has to lie on top of it.
      for (const { x, y } of obstacles) {
        paintOval(pen, x * 24 + 12, y * 24 + 21, 12, 4, 'rgba(43, 90, 60, .22)')
        roundRectPath(pen, x * 24 + 1.5, y * 24 + 1, 21, 20, 7)
        pen.fillStyle = '#B7AFA3'
        pen.fill()
        paintOval(pen, x * 24 + 10, y * 24 + 7, 6, 3, 'rgba(255, 255, 255, .45)')
        roundRectPath(pen, x * 24 + 1.5, y * 24 + 1, 21, 20, 7)
        pen.lineWidth = 2
        pen.strokeStyle = INK
        pen.stroke()
      }
    },
    [10, 10],
  )
/**
 * The key is the map's id alone, so the picture keeps the size and obstacles it was first painted
 * with. One id must therefore stand for one layout.
 */
const lawns = new Map<string, Stamp>()
function lawnOf({ cols, rows, map }: GreedyState): Stamp {
  if (!lawns.has(map.id)) lawns.set(map.id, lawn(cols, rows, map))
  return lawns.get(map.id)!
}

// ── ducks ──
/** A round head with its face, 48 wide, looking the way it goes. */
function head(way: GreedyDirection, colour: string, isLeader: boolean): Stamp {
  // Left is right seen in a mirror, so the shapes below need no case for it, and its list of eyes
  // stays empty.
  if (way === 'left') return mirrored(head('right', colour, isLeader))
  return paintOnce(72, 72, (pen) => {
    pen.translate(36, 38)
    // Tuft and sideways beak come before the round head, which hides where they are rooted. The
    // beak seen from the front is painted later, because it lies on the face.
    if (isLeader) paintPath(pen, 'M-3 -22C-9 -30 -3 -36 4 -34C9 -32 8 -26 3 -27', { line: INK, width: 3.4 })
    if (way === 'right') paintPath(pen, 'M18 0C26 -3 33 0 33 4C33 9 24 11 17 9Z', { fill: '#FF9D33', line: INK, width: 3 })
    paintOval(pen, 0, 0, 24, 23, colour)
    // A shaded crescent: the arc runs round the lower left edge, and the curve leads back to about
    // (11, 20.5), where the arc began at 0.35 π (24 × 0.45, 23 × 0.89).
    pen.beginPath()
    pen.ellipse(0, 0, 24, 23, 0, 0.35 * Math.PI, 1.15 * Math.PI)
    pen.quadraticCurveTo(-12, 12, 11, 20.5)
    pen.fillStyle = 'rgba(120, 70, 20, .13)'
    pen.fill()
    if (isLeader) paintPath(pen, 'M-23 8C-12 17 12 17 23 8C22 14 18 19 14 20C6 24 -6 24 -14 20C-18 19 -22 14 -23 8Z', { fill: '#128270' })
    pen.beginPath()
    pen.ellipse(0, 0, 24, 23, 0, 0, 2 * Math.PI)
    pen.lineWidth = 3.4
    pen.strokeStyle = INK
    pen.stroke()
    // Going up, a duck is seen from behind and has no face.
    const eyes = { right: [13], down: [-9, 9], up: [], left: [] }[way]
    for (const x of eyes) {
      paintOval(pen, x, -5, 3.2, 4, INK)
      paintOval(pen, x + 1.2, -6.6, 1.2, 1.2, '#FFFFFF')
    }
    if (way === 'right') paintOval(pen, 6, 4, 4, 3, '#FFB8A0')
    if (way === 'down') {
      for (const x of [-15, 15]) paintOval(pen, x, 3, 4, 3, '#FFB8A0')
      paintPath(pen, 'M-9 4C-6 0 6 0 9 4C8 9 4 11 0 11C-4 11 -8 9 -9 4Z', { fill: '#FF9D33', line: INK, width: 3 })
    }
  })
}
const WAYS: GreedyDirection[] = ['up', 'down', 'left', 'right']
const headsIn = (colour: string, isLeader = false) =>
  Object.fromEntries(WAYS.map((way) => [way, head(way, colour, isLeader)])) as Record<GreedyDirection, Stamp>
const LEADER = headsIn('#FFFDF8', true)
/** Gold behind the head, pink in the middle, lavender at the end. */
const SHADES = 10
/**
 * `r` falls from 1 to 0 along the row, and `pink` is a parabola that is 0 at both ends and would
 * peak at 1 for r = 0.5. So the first shade is rgb(247, 208, 107), the last rgb(160, 150, 220),
 * and between them red and blue are lifted.
 */
const FOLLOWERS = Array.from({ length: SHADES }, (_, i) => {
  const r = 1 - i / (SHADES - 1)
  const pink = 4 * r * (1 - r)
  return headsIn(`rgb(${Math.round(160 + 87 * r + 48 * pink)}, ${Math.round(150 + 58 * r)}, ${Math.round(220 - 113 * r + 22 * pink)})`)
})

/**
 * A sideways difference wins over one up or down, and y grows downwards. Two equal cells give
 * 'down'.
 */
const wayFrom = (from: Cell, to: Cell): GreedyDirection =>
  to.x !== from.x ? (to.x > from.x ? 'right' : 'left') : to.y < from.y ? 'up' : 'down'
/**
 * A plain step moves by one cell at most. A greater distance means a jump across the edge or
 * through a portal.
 */
const isNear = (one: Cell, other: Cell) => Math.abs(one.x - other.x) <= 1 && Math.abs(one.y - other.y) <= 1

/**
 * `way` is how much of the current step has passed, from 0 to 1. Duck i glides from place i of the
 * previous snake to place i of the present one, which is where the duck before it stood.
 */
function drawDucks(context: Context, state: GreedyState, place: Lawn, way: number, seconds: number) {
  const { snake, prev_snake, effects, direction } = state
  const size = place.cell / 48
  const ducks = snake.map((cell, i) => {
    const before = prev_snake[i]
    // A duck that has just been added has no earlier cell, and one that jumped, say from x 14 to x
    // 0, must not slide across the whole lawn. Both appear at once in their new cell.
    const from = before && isNear(before, cell) ? before : cell
    const ahead = snake[i - 1]
    // The head looks where it is going, a follower along its own move. One that stands still looks
    // at the duck ahead; the comparison by identity also catches the start, when both snakes are
    // the same array.
    return {
      ...cellMiddle(place, { x: from.x + (cell.x - from.x) * way, y: from.y + (cell.y - from.y) * way }),
      way: !ahead ? direction : wayFrom(from, from === cell && isNear(ahead, cell) ? ahead : cell),
    }
  })
  context.globalAlpha = effects.phase ? 0.66 : 1
  // The shadows come in a pass of their own, so that none falls on a duck. They stay on the ground
  // while the ducks hop.
  for (const { x, y } of ducks) paintOval(context, x, y + 0.4 * place.cell, 0.4 * place.cell, 0.14 * place.cell, 'rgba(43, 90, 60, .2)')
  // From the tail forwards, so that each duck overlaps the one behind it. The leader follows after
  // the loop and covers them.
  for (let i = ducks.length - 1; i > 0; i--) {
    const { x, y, way: looks } = ducks[i]!
    // The absolute sine keeps the hop above the ground, and 0.9 per place sends it along the row
    // as a wave.
    const hop = Math.abs(Math.sin(seconds * 7 + i * 0.9)) * 0.09 * place.cell
    // Spreads the shades over the row whatever its length: with three followers they are 0, 5 and
    // 9. The lower bound of 1 avoids 0 / 0 when there is a single follower.
    const shade = Math.round(((i - 1) / Math.max(1, ducks.length - 2)) * (SHADES - 1))
    FOLLOWERS[shade]![looks](context, x, y - hop, size * 0.94)
  }
  const { x, y } = ducks[0]!
  if (effects.dash) drawWind(context, x, y, direction, place.cell, seconds)
  LEADER[direction](context, x, y, size * 1.28)
  // Reset before the ring, which is to show at full strength round the faded duck, and for
  // whatever is drawn next.
  context.globalAlpha = 1
  if (effects.phase) ring(context, x, y, 0.86 * place.cell, 'rgba(255, 255, 255, .9)', 2.5)
}

function drawWind(context: Context, x: number, y: number, way: GreedyDirection, cell: number, seconds: number) {
  const { x: dx, y: dy } = GREEDY_DIRECTIONS[way]
  context.beginPath()
  for (const side of [-0.55, 0.55]) {
    // The start of a streak creeps backwards by 0.3 of a cell and springs back, four times a
    // second. `dy * side` and `dx * side` shift the streak across the way: for a duck going right,
    // 0.55 of a cell above and below it.
    const from = 0.7 + 0.3 * ((seconds * 4 + side) % 1)
    context.moveTo(x + (dy * side - dx * from) * cell, y + (dx * side - dy * from) * cell)
    context.lineTo(x + (dy * side - dx * (from + 0.9)) * cell, y + (dx * side - dy * (from + 0.9)) * cell)
  }
  context.lineCap = 'round'
  context.lineWidth = 3
  context.strokeStyle = 'rgba(255, 255, 255, .85)'
  context.stroke()
}

// ── what lies on the grass ──
function ring(context: Context, x: number, y: number, radius: number, colour: string, width: number, share = 1) {
  context.beginPath()
  context.arc(x, y, radius, -Math.PI / 2, -Math.PI / 2 + 2 * Math.PI * share)
  context.lineWidth = width
  context.strokeStyle = colour
  context.stroke()
}

const FOOD = Object.fromEntries(GREEDY_FOODS.map(({ id, icon }) => [id, iconStamp(icon, 48)]))
const POWER = Object.fromEntries(GREEDY_POWER_UPS.map(({ id, icon }) => [id, iconStamp(icon, 48)]))
/**
 * Taken by the place of a pair in the map, so both ends match. A map may have as many pairs as
 * there are colours.
 */
const GATES = ['#4FC3F7', '#FF8A65']

function drawThings(context: Context, { map, food, power_up, power_up_left_ms, elapsed_ms }: GreedyState, place: Lawn) {
  const { cell } = place
  map.portals.forEach(({ from, to }, i) => {
    for (const end of [from, to]) {
      const { x, y } = cellMiddle(place, end)
      const radius = (cell / 2) * (0.84 + 0.12 * Math.sin(elapsed_ms / 260))
      context.globalAlpha = 0.45
      paintOval(context, x, y, radius, radius, GATES[i]!)
      context.globalAlpha = 1
      ring(context, x, y, radius, GATES[i]!, 4)
      ring(context, x, y, radius * 0.5, '#FFFFFF', 2)
    }
  })
  if (food) {
    const { x, y } = cellMiddle(place, food)
    // The pulse follows the time of the round, so the food stands still when the round does.
    const pulse = 1 + 0.08 * Math.sin(elapsed_ms / 180)
    paintOval(context, x, y, 0.72 * cell * pulse, 0.72 * cell * pulse, 'rgba(255, 250, 220, .75)')
    FOOD[food.type]!(context, x, y, (cell / 48) * pulse)
  }
  if (power_up) {
    const { x, y } = cellMiddle(place, power_up)
    const half = 0.74 * cell
    paintPath(context, `M${x} ${y - half}L${x + half} ${y}L${x} ${y + half}L${x - half} ${y}Z`, {
      fill: '#FFFFFF',
      line: '#F5A623',
      width: 2.4,
    })
    // Going through findPowerUp gives an unknown kind the first icon instead of none.
    POWER[findPowerUp(power_up.kind).id]!(context, x, y, (0.7 * cell) / 48)
    // With 4500 of 9000 ms left, half the ring remains.
    ring(context, x, y, 0.92 * cell, '#F5A623', 3, power_up_left_ms / GREEDY_POWER_UP_STAYS_MS)
  }
}

/**
 * Paints from the back to the front: country, lawn, things, ducks. It changes nothing in the
 * state; `ahead` is the time in seconds by which the picture runs beyond it.
 */
export function drawGreedy({ ctx, W, H }: Stage, state: GreedyState, ahead: number, place: Lawn) {
  country(ctx, W, H)
  lawnOf(state)(ctx, place.x, place.y, place.cell / 24)
  drawThings(ctx, state, place)
  // With 0.5 of a step gathered, 0.05 s ahead and a pace of 4.2, the ducks are 0.71 of the way.
  // The clamp stops them at their cell until the rules take the next step, and after the end they
  // stand on their cells.
  const way = state.status === 'over' ? 1 : clampRange(state.step_accumulator + ahead * greedyPace(state), 0, 1)
  drawDucks(ctx, state, place, way, state.elapsed_ms / 1000 + ahead)
}
