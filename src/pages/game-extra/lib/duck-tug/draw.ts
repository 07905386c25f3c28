/**
 * A pond between two shores, seen from above. Each player sits at one of them: the upper half is the lower one turned round, so
 * both see their own duck upright.
 */
import type { Stage } from '@/composables/useCanvasRound'
import { duckFromBehind } from '@/game-kit/canvas/ducks'
import {
  backdrop,
  iconStamp,
  INK,
  mirrored,
  paintGoldEgg,
  paintOnce,
  paintOval,
  paintPath,
  paintWords,
  type Context,
  type Stamp,
} from '@/game-kit/canvas/pictures'
import { FLOWERS, gradient, TREES } from '@/game-kit/canvas/scenery'
import { textsOf } from '@/utils/i18n'
import { TUG_CONFIG, TUG_COUNT_SECONDS, TUG_PLAYERS, type TugItemType, type TugPlayerId } from './rules'
import type { TugMatch } from './useDuckTug'

const say = textsOf('duckTugPage')

export const TUG_COLOURS = { p1: '#FFB44D', p2: '#4FB6FF' } as const
const SCARVES = { p1: '#F08A1D', p2: '#2E8BDC' } as const
const SHORES = {
  p1: { sand: '#F7E3B4', near: '#A9CF97', far: '#7DB488' },
  p2: { sand: '#DDE7DC', near: '#9CCBB2', far: '#6FAE9A' },
} as const

/** From the middle to a shore's dashed line, as a part of the height. */
const LINE = 0.27
/** The raft of the knot touches the line just when the round is won. */
const RAFT = LINE * (1 - TUG_CONFIG.crossLine)

const facing = (pen: Context, W: number, H: number, id: TugPlayerId, paint: (id: TugPlayerId) => void) => {
  pen.save()
  if (id === 'p2') {
    pen.translate(W, H)
    pen.rotate(Math.PI)
  }
  paint(id)
  pen.restore()
}
const forBoth = (pen: Context, W: number, H: number, paint: (id: TugPlayerId) => void) =>
  TUG_PLAYERS.forEach((id) => facing(pen, W, H, id, paint))

/** Pictures are drawn for a phone of this size. */
const unitOf = (W: number, H: number) => Math.min(W / 375, H / 700)

// ── what stays ──
const ground = backdrop((pen, W, H) => {
  forBoth(pen, W, H, (id) => {
    const { sand, near, far } = SHORES[id]
    const line = (0.5 + LINE) * H
    pen.fillStyle = gradient(pen, H / 2, line, '#B9E2E6', '#8FCBD8')
    pen.fillRect(0, H / 2, W, H / 2)
    pen.fillStyle = gradient(pen, H / 2, line, `${TUG_COLOURS[id]}00`, `${TUG_COLOURS[id]}24`)
    pen.fillRect(0, H / 2, W, H / 2)
    for (const [x, y, length] of [
      [0.08, 0.56, 0.12],
      [0.7, 0.6, 0.16],
      [0.2, 0.66, 0.1],
      [0.78, 0.71, 0.1],
      [0.1, 0.73, 0.14],
    ] as const) {
      paintPath(pen, `M${x * W} ${y * H}H${(x + length) * W}`, { line: 'rgba(255, 255, 255, .6)', width: 4 })
    }

    const shore = (from: number) =>
      `M0 ${from + 8}C${0.2 * W} ${from - 8} ${0.35 * W} ${from + 14} ${0.55 * W} ${from + 4}C${0.75 * W} ${from - 8} ${0.9 * W} ${from + 12} ${W} ${from + 2}V${H}H0Z`
    paintPath(pen, shore(line - 8), { fill: 'rgba(255, 255, 255, .5)' })
    paintPath(pen, shore(line), { fill: sand })
    paintPath(pen, shore(line + 26), { fill: near })
    pen.fillStyle = gradient(pen, line + 40, H, `${far}00`, far)
    pen.fillRect(0, line + 40, W, H - line - 40)

    const size = Math.min(1, H / 760)
    TREES[0](pen, 0.05 * W, line + 62 * size, 0.42 * size)
    FLOWERS[0](pen, 0.55 * W, line + 74 * size, 0.7 * size)
    FLOWERS[id === 'p1' ? 1 : 0](pen, 0.94 * W, line + 52 * size, 0.7 * size)
    FLOWERS[2](pen, 0.42 * W, line + 116 * size, 0.7 * size)
    pen.setLineDash([10, 8])
    paintPath(pen, `M10 ${line}H${W - 10}`, { line: '#FFFFFF', width: 3 })
    pen.setLineDash([])
  })
  // Each duck holds one end.
  const lower = `C${W / 2} ${0.8 * H} ${0.6 * W} ${0.83 * H} ${0.78 * W} ${0.8 * H}`
  const rope = `M${0.22 * W} ${0.2 * H}C${0.4 * W} ${0.17 * H} ${W / 2} ${0.2 * H} ${W / 2} ${0.3 * H}V${0.7 * H}${lower}`
  paintPath(pen, rope, { line: '#A9793F', width: 8 * unitOf(W, H) })
  paintPath(pen, rope, { line: '#E6D3A3', width: 5 * unitOf(W, H) })
})

const DUCK = 112
const ducks = {
  p1: duckFromBehind(DUCK, SCARVES.p1).map(mirrored),
  p2: duckFromBehind(DUCK, SCARVES.p2).map(mirrored),
}

/** A lily pad carries the knot. */
const raft = paintOnce(
  100,
  104,
  (pen) => {
    paintOval(pen, 50, 55, 46, 46, 'rgba(40, 90, 100, .16)')
    pen.beginPath()
    pen.moveTo(50, 50)
    pen.arc(50, 50, 46, -0.9, 2 * Math.PI - 1.3)
    pen.fillStyle = '#7DBB7C'
    pen.fill()
    paintPath(pen, 'M50 50L20 24M50 50L10 54M50 50L28 84M50 50L64 90M50 50L88 66M50 50L88 36', { line: '#98CD94', width: 3 })
    paintOval(pen, 50, 50, 19, 14, '#8D5A2B')
    paintOval(pen, 50, 50, 15.5, 10.5, '#F6E8C5')
    paintPath(pen, 'M43 43C49 47 49 53 43 57M57 43C51 47 51 53 57 57', { line: '#8D5A2B', width: 2.6 })
  },
  [50, 50],
)

const thumb = paintOnce(96, 96, (pen) => {
  paintOval(pen, 48, 48, 46, 46, 'rgba(255, 255, 255, .4)')
  paintOval(pen, 48, 48, 37, 37, 'rgba(255, 255, 255, .4)')
})
const hand = iconStamp('point_up', 46, '#FFDC8A')

const trophy = (isWon: boolean): Stamp =>
  paintOnce(24, 28, (pen) => {
    pen.translate(2, 2)
    if (isWon) return paintGoldEgg(pen)
    pen.globalAlpha = 0.5
    paintPath(pen, 'M10 1.6C15 1.6 19 9 19 14.2C19 19.2 15.1 22.4 10 22.4C4.9 22.4 1 19.2 1 14.2C1 9 5 1.6 10 1.6Z', { fill: '#FFFFFF' })
  })
const [won, open] = [trophy(true), trophy(false)]

/** Upward chevrons for more power, bonds for the rival. */
const ITEMS: Record<TugItemType, { colour: string; stamp: Stamp }> = {
  boost: item('#FFD166', 'M30 37L40 27L50 37M30 51L40 41L50 51'),
  interference: item('#4FB6FF', 'M28 36C34 27 46 27 52 36M28 45C34 54 46 54 52 45'),
}
function item(colour: string, sign: string) {
  const stamp = paintOnce(80, 80, (pen) => {
    paintOval(pen, 40, 43, 32, 32, 'rgba(40, 90, 100, .25)')
    paintOval(pen, 40, 40, 32, 32, '#FFFFFF')
    paintOval(pen, 40, 40, 27, 27, colour)
    paintPath(pen, sign, { line: INK, width: 6 })
  })
  return { colour, stamp }
}

// ── what moves ──
export function drawTug({ ctx, W, H }: Stage, { tug, rest }: TugMatch, ahead: number) {
  const { ropePosition, ropeVelocity, players, phase, elapsedMs } = tug
  const isPulling = phase === 'playing' && rest <= 0
  const seconds = elapsedMs / 1000 + (isPulling ? ahead : 0)
  const unit = unitOf(W, H)
  const knot = H / 2 - (ropePosition + (isPulling ? ropeVelocity * ahead : 0)) * LINE * H
  ground(ctx, W, H)
  raft(ctx, W / 2, knot, (RAFT * H) / 46, Math.sin(seconds * 1.7) * 0.06)

  const words = (text: string, y: number, size: number) => paintWords(ctx, text, W / 2, y, { size })

  forBoth(ctx, W, H, (id) => {
    const { taps, velocity, boostUntilMs, debuffUntilMs } = players[id]
    const [x, y] = [0.78 * W, 0.8 * H + (DUCK / 2) * unit]
    const effort = Math.abs(velocity) / TUG_CONFIG.velocityCap
    paintOval(ctx, x, y, 42 * unit, 9 * unit, `${TUG_COLOURS[id]}AA`)
    ducks[id][taps % 2]!(ctx, x, y - (taps % 2) * 3, unit, 0.3 * effort)
    const isDown = isPulling && taps % 2
    thumb(ctx, 0.22 * W, 0.8 * H, unit * (isDown ? 0.9 : 1))
    hand(ctx, 0.22 * W, 0.8 * H - (isDown ? 0 : 4) * unit, unit * (isDown ? 0.9 : 1))

    for (let round = 0; round < TUG_CONFIG.roundsToWin; round++)
      (round < tug.roundsWon[id] ? won : open)(ctx, x + (round - 0.5) * 28 * unit, y + 24 * unit, unit)

    const secondsUntil = (until: number) => ((until - elapsedMs) / 1000).toFixed(1)
    if (isPulling && boostUntilMs > elapsedMs)
      paintWords(ctx, say('boostActiveFmt', { sec: secondsUntil(boostUntilMs) }), x, y - 132 * unit, { size: 15, colour: '#FFD166' })
    else if (isPulling && debuffUntilMs > elapsedMs)
      paintWords(ctx, say('interferenceActiveFmt', { sec: secondsUntil(debuffUntilMs) }), x, y - 132 * unit, { size: 15, line: '#2476B8' })

    if (isPulling && tug.item) words(say(tug.item.type === 'boost' ? 'itemBoost' : 'itemInterference'), H / 2 + 56 * unit, 16)
    else if (rest > 0 && phase === 'playing') {
      words(String(Math.ceil(rest / TUG_COUNT_SECONDS)), 0.625 * H, 84 * unit * (1 + 0.16 * ((rest / TUG_COUNT_SECONDS) % 1)))
      words(say('ready'), 0.71 * H, 18)
    } else if (phase === 'round_over' || phase === 'match_over') {
      const { winner, reason } = tug.roundResults.at(-1)!
      words(say(winner === 'draw' ? 'roundDraw' : winner === id ? 'roundMine' : 'roundTheirs'), 0.615 * H, 26)
      words(say(reason === 'timeout' ? 'roundReasonTime' : 'roundReasonCross'), 0.67 * H, 16)
    }
  })
  if (tug.item && phase === 'playing') ITEMS[tug.item.type].stamp(ctx, W / 2, H / 2, unit * (1 + 0.08 * Math.sin(seconds / 0.18)))
}
