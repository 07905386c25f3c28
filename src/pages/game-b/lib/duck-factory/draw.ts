/** The factory on its meadow: four machines in a row, the duck on its nest below them, and eggs on their way to it. */
import type { Stage } from '@/composables/useCanvasRound'
import { isShortPhone } from '@/components/game/board-room'
import { backdrop, iconStamp, INK, paintOnce, paintOval, paintPath, pictureStamp, type Context } from '@/game-kit/canvas/pictures'
import { FLOWERS, paintMeadow, paintSky, TREES } from '@/game-kit/canvas/scenery'
import { resolveImageUrl } from '@/utils/server-address'
import { FACTORY_EQUIPMENT } from './levels'
import { factoryAutoLineRate, factoryIncubatorRate, type FactoryState } from './rules'

interface Size {
  W: number
  H: number
}

interface Place {
  x: number
  y: number
}

/** In rpx: what the keys take at the foot, and what stands in the sky. */
const [KEYS, SKY] = [348, 240]

function view({ W, H }: Size) {
  const high = H - uni.upx2px(isShortPhone() ? KEYS - 60 : KEYS)
  // Drawn for a phone 375 wide; a short one leaves less.
  const unit = Math.min(W / 375, high / 420)
  const machines = Math.max(0.23 * high, uni.upx2px(SKY)) + 62 * unit
  return {
    unit,
    machines,
    nest: { x: W / 2, y: Math.max(0.74 * high, machines + 136 * unit) },
    machineAt: (i: number) => W * (0.155 + 0.23 * i),
  }
}

/** The nest with the duck on it. */
export function isOnNest({ x, y, W, H }: Size & Place): boolean {
  const { nest, unit } = view({ W, H })
  const [a, b] = [Math.max(1, Math.min(110, 0.31 * W)), Math.max(1, 0.17 * H)]
  return ((x - nest.x) / a) ** 2 + ((y - nest.y + 40 * unit) / b) ** 2 <= 1
}

/** A way leaves its machine straight down, and turns to the nest. */
const bend = (x: number, nest: Place, from: number): [number, number] => [x, (from + nest.y * 2) / 3]

/** Over the duck's head, for what flashes up. */
export function nestSpot(size: Size) {
  const { nest, unit } = view(size)
  return { x: nest.x, y: nest.y - 96 * unit }
}

const ground = backdrop((pen, W, H) => {
  const { machines, unit, nest, machineAt } = view({ W, H })
  const horizon = machines - 26 * unit
  paintSky(pen, W, horizon)
  paintMeadow(pen, W, horizon, H)
  // Trodden ways lead the eggs from the machines to the nest.
  pen.lineCap = 'round'
  for (const [width, colour] of [
    [30, '#D9BC83'],
    [24, '#EFDDAE'],
  ] as const) {
    pen.beginPath()
    for (let i = 0; i < 4; i++) {
      pen.moveTo(machineAt(i), machines)
      pen.quadraticCurveTo(...bend(machineAt(i), nest, machines), nest.x, nest.y)
    }
    pen.lineWidth = width * unit
    pen.strokeStyle = colour
    pen.stroke()
  }
  for (const [stamp, x, y, size] of [
    [TREES[0], 0.05, nest.y + 30 * unit, 0.5],
    [FLOWERS[0], 0.12, nest.y + 74 * unit, 0.9],
    [FLOWERS[1], 0.9, nest.y + 58 * unit, 0.9],
  ] as const)
    stamp(pen, x * W, y, size * unit)
})

const HOUSE = 'M-30 0V-38Q-30 -42 -26 -42H26Q30 -42 30 -38V0Z'
const ROOF = 'M-37 -40Q-36 -58 -26 -58H26Q36 -58 37 -40Z'
/** One that isn't bought yet is pale. */
const house = (colour: string, isBought: boolean) =>
  paintOnce(
    84,
    76,
    (pen) => {
      const line = isBought ? INK : '#B3A48E'
      pen.translate(42, 66)
      paintOval(pen, 0, 1, 38, 6, 'rgba(74, 43, 22, .18)')
      paintPath(pen, HOUSE, { fill: isBought ? '#FFFDF8' : '#F1EBDD', line, width: 3 })
      paintPath(pen, ROOF, { fill: colour })
      paintPath(pen, ROOF, { fill: isBought ? '' : 'rgba(244, 238, 224, .62)', line, width: 3 })
    },
    [42, 66],
  )
const machines = FACTORY_EQUIPMENT.map(({ icon, colour }) => ({
  colour,
  houses: [house(colour, false), house(colour, true)] as const,
  icon: iconStamp(icon, 30, 'transparent'),
}))

/** One light for each level, up to four. */
function drawMachines(context: Context, size: Size, state: FactoryState, seconds: number) {
  const { unit, machines: foot, machineAt } = view(size)
  machines.forEach(({ houses, icon, colour }, i) => {
    const x = machineAt(i)
    const level = state.equipment_levels[FACTORY_EQUIPMENT[i]!.id]
    const works = level > 0 && i > 0
    const y = foot - (works ? Math.abs(Math.sin(seconds * 5 + i)) * 2.4 * unit : 0)
    houses[level ? 1 : 0](context, x, y, unit)
    context.globalAlpha = level ? 1 : 0.5
    icon(context, x, y - 24 * unit, unit)
    context.globalAlpha = 1
    for (let dot = 0; dot < 4; dot++) {
      context.beginPath()
      context.arc(x + (dot - 1.5) * 10 * unit, y - 49 * unit, 3 * unit, 0, 2 * Math.PI)
      context.fillStyle = dot < level ? '#FFFFFF' : 'rgba(74, 43, 22, .28)'
      context.fill()
    }
    if (!works) return
    // What it does rises above it, in its own colour.
    const share = (seconds * 0.7 + i * 0.3) % 1
    context.globalAlpha = (1 - share) * 0.8
    paintOval(context, x + 18 * unit, foot - (62 + 22 * share) * unit, (4 + 5 * share) * unit, (4 + 5 * share) * unit, colour)
    context.globalAlpha = 1
  })
}

/** The factory's own eggs are white: only those that the member earns are gold. */
const egg = paintOnce(24, 30, (pen) =>
  paintPath(pen, 'M12 3C17 3 21 11 21 17C21 23 17 27 12 27C7 27 3 23 3 17C3 11 7 3 12 3Z', { fill: '#FFF8DC', line: INK, width: 2.4 }),
)

/** The more a machine lays, the closer its eggs follow each other. */
function drawWay(context: Context, size: Size, { equipment_levels: levels }: FactoryState, seconds: number) {
  const { unit, machines: from, nest, machineAt } = view(size)
  for (const [i, rate] of [
    [1, factoryIncubatorRate(levels.incubator)],
    [3, factoryAutoLineRate(levels.auto_line)],
  ] as const) {
    const count = rate ? Math.min(5, 1 + Math.floor(Math.sqrt(rate))) : 0
    for (let n = 0; n < count; n++) {
      const share = (seconds * 0.6 + n / count) % 1
      const [x, y] = bend(machineAt(i), nest, from)
      const [first, second, last] = [(1 - share) ** 2, 2 * share * (1 - share), share ** 2]
      egg(context, first * machineAt(i) + second * x + last * nest.x, first * from + second * y + last * nest.y, 0.66 * unit, share * 7)
    }
  }
}

const pose = (name: string) => pictureStamp(() => resolveImageUrl(`/static/images/pembrik/${name}.png`), 150)
const [sitting, cheering] = [pose('main'), pose('duck_cheer')]

const straw = (isFront: boolean) =>
  paintOnce(200, 90, (pen) => {
    pen.translate(100, 38)
    if (!isFront) {
      paintOval(pen, 0, 22, 96, 24, 'rgba(74, 43, 22, .16)')
      paintPath(pen, 'M-88 0C-88 -32 88 -32 88 0V14H-88Z', { fill: '#8A5B34', line: INK, width: 3.4 })
      return
    }
    const rim = 'M-90 -2C-60 16 60 16 90 -2C92 26 62 42 0 42C-62 42 -92 26 -90 -2Z'
    paintPath(pen, rim, { fill: '#D9A75C', line: INK, width: 3.4 })
    paintPath(pen, 'M-74 12L-40 24M-58 26L-14 20M-30 34L18 30M-6 22L38 26M22 36L62 22M46 18L78 10', { line: '#A8753E', width: 3.4 })
    paintPath(pen, 'M-66 18L-84 24M70 20L88 28', { line: '#D9A75C', width: 4 })
  })
const [back, front] = [straw(false), straw(true)]

/** `since` are the seconds since the nest was tapped. */
function drawNest(context: Context, size: Size, { egg_balance }: FactoryState, since: number, isGlad: boolean) {
  const { nest, unit } = view(size)
  const hop = since < 0.25 ? Math.sin((since / 0.25) * Math.PI) * 9 * unit : 0
  back(context, nest.x, nest.y, unit)
  ;(isGlad && since < 0.8 ? cheering : sitting)(context, nest.x, nest.y - 48 * unit - hop, unit)
  front(context, nest.x, nest.y, unit)
  const eggs = Math.min(6, Math.floor(egg_balance / 4))
  for (let i = 0; i < eggs; i++) {
    const [row, place] = [Math.floor(i / 3), i % 3]
    egg(context, nest.x + (place * 30 - 30 + row * 15) * unit, nest.y + (36 + row * 15) * unit, unit)
  }
}

export function drawFactory({ ctx, W, H }: Stage, state: FactoryState, ahead: number, tapped: { at: number; isGlad: boolean }) {
  const seconds = state.elapsed_seconds + ahead
  ground(ctx, W, H)
  drawMachines(ctx, { W, H }, state, seconds)
  drawWay(ctx, { W, H }, state, seconds)
  drawNest(ctx, { W, H }, state, seconds - tapped.at, tapped.isGlad)
}
