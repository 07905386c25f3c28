/** A garden seen from above. The upper player's duck and words are turned round, so both see their own the right way up. */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromBehind, duckFromSide } from '@/game-kit/canvas/ducks'
import {
  backdrop,
  iconStamp,
  INK,
  mirrored,
  paintGoldEgg,
  paintOnce,
  paintOval,
  paintPath,
  type Context,
  type Stamp,
} from '@/game-kit/canvas/pictures'
import { FLOWERS, gradient } from '@/game-kit/canvas/scenery'
import { clamp, roundRectPath } from '@/composables/useGameCanvas'
import { textsOf } from '@/utils/i18n'
import type { GrabLayout } from './layout'
import { DUCK_RADIUS, GRAB_PLAYERS, type GrabMatch, type GrabPlayer, type GrabProp, type Rectangle } from './rules'

const say = textsOf('duckGrabPage')
export const GRAB_COLOURS = { p1: '#FF9F2E', p2: '#4EA8FF' } as const
const NAMES = { p1: 'playerBottom', p2: 'playerTop' } as const

// ── what stays ──
/** The lower half as its player sees it; the upper one is the same, turned round, in the colours of the other duck. */
const LAWNS = { p1: ['#DDEBB5', '#EBDD9C'], p2: ['#CFE9CF', '#93CBD8'] } as const
/** What grows there: across, from the middle to the edge, which. */
const PLANTS = [
  [0.06, 0.42, 1],
  [0.93, 0.5, 0],
  [0.52, 0.62, 2],
  [0.44, 0.84, 0],
  [0.62, 0.74, 1],
  [0.96, 0.3, 2],
] as const

function paintCrate(pen: Context, { x, y, w, h }: Rectangle) {
  const box = (rim: number, front: number, colour: string) => {
    roundRectPath(pen, x + rim, y + rim, w - 2 * rim, h - 2 * rim - front, 5)
    pen.fillStyle = colour
    pen.fill()
  }
  paintOval(pen, x + w / 2, y + h, w * 0.6, 5, 'rgba(74, 43, 22, .2)')
  box(0, 0, INK)
  box(2.6, 0, '#C58B50')
  box(2.6, 7, '#EBC083')
  paintPath(pen, `M${x + 8} ${y + h - 14}L${x + w - 8} ${y + 8}`, { line: '#D09D5E', width: 5 })
  paintPath(pen, `M${x + 8} ${y + 8}H${x + w - 8}M${x + 8} ${y + h - 14}H${x + w - 8}`, { line: '#D09D5E', width: 4 })
}

function paintBrook(pen: Context, { x, y, w, h }: Rectangle) {
  pen.fillStyle = gradient(pen, y, y + h, '#8FD0E0', '#A9DFE8', '#8FD0E0')
  pen.fillRect(x, y, w, h)
  paintPath(pen, `M${x} ${y}H${x + w}M${x} ${y + h}H${x + w}`, { line: '#E9D7A6', width: 4 })
}

/** What a map puts on the lawn. */
type Places = Pick<GrabMatch, 'obstacles' | 'belts'> & { top: number; bottom: number }

const ground = backdrop((pen, W, H, places) => {
  const { top, bottom, obstacles, belts } = JSON.parse(places) as Places
  const [middle, half] = [(top + bottom) / 2, Math.max(16, 0.13 * (bottom - top))]
  const side = W / 6
  for (const id of GRAB_PLAYERS) {
    pen.save()
    pen.translate(W / 2, middle)
    if (id === 'p2') pen.rotate(Math.PI)
    const depth = id === 'p1' ? H - middle : middle
    pen.fillStyle = gradient(pen, half, depth, ...LAWNS[id])
    pen.fillRect(-W / 2, 0, W, depth)
    // Mown in squares.
    pen.fillStyle = 'rgba(255, 255, 255, .2)'
    for (let row = 0; half + row * side < depth; row++)
      for (let column = row % 2; column < 6; column += 2) pen.fillRect(column * side - W / 2, half + row * side, side, side)
    for (const [across, far, kind] of PLANTS) FLOWERS[kind](pen, (across - 0.5) * W, far * depth, 0.62)

    pen.fillStyle = '#F8EFD2'
    pen.fillRect(-W / 2, -0.5, W, half + 0.5)
    pen.setLineDash([10, 8])
    paintPath(pen, `M${4 - W / 2} ${half}H${W / 2}`, { line: '#FFFFFF', width: 4 })
    pen.setLineDash([])
    pen.restore()
  }
  belts.forEach((brook) => paintBrook(pen, brook))
  obstacles.forEach((crate) => paintCrate(pen, crate))
})

// ── things ──
const shaded = (size: number, paint: (pen: Context) => void): Stamp =>
  paintOnce(size, size + 4, (pen) => {
    paintOval(pen, size / 2, size - 1, size * 0.32, 3.5, 'rgba(74, 43, 22, .2)')
    paint(pen)
  })
const peel = iconStamp('banana', 34, '#FFD84A')
const star = iconStamp('star', 27, '#FFD84A')
const PROPS: Record<GrabProp, Stamp> = {
  egg: shaded(32, (pen) => {
    pen.translate(4.5, 1)
    paintGoldEgg(pen, 27)
  }),
  star: (context, x, y, scale = 1) => {
    paintOval(context, x, y + 14, 9, 3, 'rgba(74, 43, 22, .2)')
    star(context, x, y, scale)
  },
  peel,
}

/** Between two of them on the water. */
const APART = 46
const arrow = paintOnce(22, 26, (pen) => paintPath(pen, 'M6 5L16 13L6 21', { line: 'rgba(255, 255, 255, .75)', width: 4 }))
const back = mirrored(arrow)

function drawArrows(context: Context, { x, y, w, h, vx }: GrabMatch['belts'][number], seconds: number) {
  for (let at = ((vx * seconds) % APART) - APART; at < w + APART; at += APART) (vx < 0 ? back : arrow)(context, x + at, y + h / 2)
}

// ── ducks ──
const [TALL, WIDE] = [50, 23]
const looks = (scarf: string) => {
  const side = duckFromSide(TALL, scarf)
  return { away: duckFromBehind(TALL, scarf), right: side, left: side.map(mirrored) }
}
const DUCKS = { p1: looks('#F08A1D'), p2: looks('#2E8BDC') }

function drawDuck(context: Context, player: GrabPlayer, { arena, elapsedMs }: GrabMatch, ahead: number) {
  const { id, vx, vy, facing, stunUntilMs } = player
  // Its wings are wider than what bumps into things.
  const [x, y] = [clamp(player.x + vx * ahead, arena.left + WIDE, arena.right - WIDE), player.y + vy * ahead]
  const isDizzy = stunUntilMs > elapsedMs
  context.save()
  context.translate(x, y)
  // Who sits above sees left and right changed.
  const side = id === 'p1' ? 1 : -1
  if (side < 0) context.rotate(Math.PI)
  paintOval(context, 0, DUCK_RADIUS + 3, 19, 7, `${GRAB_COLOURS[id]}CC`)
  const look = facing.y * side < -0.8 ? 'away' : facing.x * side < 0 ? 'left' : 'right'
  const isWalking = !isDizzy && (vx || vy)
  const stride = isWalking ? Math.floor(elapsedMs / 110) % 2 : 0
  DUCKS[id][look][stride]!(context, 0, DUCK_RADIUS + 4 - 2 * stride, 1, isDizzy ? Math.sin(elapsedMs / 70) * 0.18 : 0)
  if (isDizzy) {
    context.setLineDash([7, 6])
    context.lineDashOffset = elapsedMs / 30
    context.beginPath()
    context.arc(0, -4, 28, 0, 2 * Math.PI)
    context.lineWidth = 3
    context.strokeStyle = '#F05252'
    context.stroke()
    context.setLineDash([])
  }
  context.restore()
}

// ── figures ──
function write(context: Context, { x, y, w, h }: Rectangle, text: string, isTurned: boolean, { at = 0, size = 13, ground = '' } = {}) {
  context.save()
  context.translate(x + w / 2, y + h / 2)
  if (isTurned) context.rotate(Math.PI)
  context.font = `600 ${size}px "Pembrik Num", sans-serif`
  if (ground) {
    const half = Math.min(w, context.measureText(text).width + h) / 2 - h / 2
    paintPath(context, `M${-half} 0H${half}`, { line: ground, width: h })
  }
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillStyle = '#171717'
  context.fillText(text, at, 1)
  context.restore()
}

export function drawGrab({ ctx, W, H }: Stage, match: GrabMatch, layout: GrabLayout, ahead: number) {
  const { players, props, projectiles, obstacles, belts, arena, elapsedMs, timeLeftMs } = match
  ground(ctx, W, H, JSON.stringify({ top: arena.top, bottom: arena.bottom, obstacles, belts } satisfies Places))
  belts.forEach((belt) => drawArrows(ctx, belt, elapsedMs / 1000 + ahead))
  const { clock, pills } = layout
  const secondsText = String(Math.ceil(timeLeftMs / 1000))
  paintPath(ctx, `M${clock.x + clock.h / 2} ${clock.y + clock.h / 2}H${clock.x + clock.w - clock.h / 2}`, {
    line: '#FFFFFF',
    width: clock.h,
  })
  for (const id of GRAB_PLAYERS) {
    const { score, peels } = players[id]
    const isTurned = id === 'p2'
    const words = say('zoneLine', { name: say(NAMES[id]), score: String(score), peel: peels })
    write(ctx, pills[id], words, isTurned, { size: Math.min(14, 0.035 * W), ground: 'rgba(255, 255, 255, .86)' })
    // The seconds, too, stand there for each of the two.
    write(ctx, clock, secondsText, isTurned, { at: -clock.w / 4.5, size: 17 })
  }

  for (const { id, type, x, y } of props) PROPS[type](ctx, x, y, 1 + 0.07 * Math.sin((elapsedMs + 260 * id) / 340))
  const byDepth = [players.p2, players.p1].sort((one, other) => one.y - other.y)
  for (const player of byDepth) drawDuck(ctx, player, match, match.phase === 'playing' ? ahead : 0)
  for (const { x, y, vx, vy, ageMs } of projectiles) peel(ctx, x + vx * ahead, y + vy * ahead, 0.9, ageMs / 90)
}
