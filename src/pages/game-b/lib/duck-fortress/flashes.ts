/** What flashes up on the board for a moment, and tells what has just happened there. */
import type { Point } from '@/composables/usePointer'
import type { Effects } from '@/game-kit/canvas/effects'
import type { CanvasField } from '@/game-kit/canvas/field'
import { CELL } from './draw'
import { BOARD, type TowerKind } from './levels'
import type { FortressEvent, FortressState } from './rules'

// ── in px ──
function flashBeam(effects: Effects, path: Point[], { kind, colour }: TowerKind, scale: number) {
  // Opacity is 1 minus share, so a beam starts solid and has faded out when share reaches 1. A
  // chain beam gets a little more time, so that its trembling can be seen.
  effects.add(kind === 'chain' ? 0.22 : 0.16, (pen, age, share) => {
    pen.globalAlpha = 1 - share
    pen.lineCap = pen.lineJoin = 'round'
    pen.beginPath()
    path.forEach(({ x, y }, i) => {
      const before = path[i - 1]
      if (!before) return pen.moveTo(x, y)
      // For a chain, the middle of each stretch swings up to 7 scaled px off the line, and adding
      // i puts neighbouring stretches out of step. For the other kinds it is 0, and the middle
      // point stays on the straight line.
      const aside = kind === 'chain' ? 7 * scale * Math.sin(age * 60 + i) : 0
      pen.lineTo((before.x + x) / 2 + aside, (before.y + y) / 2 - aside)
      pen.lineTo(x, y)
    })
    pen.lineWidth = (kind === 'pierce' ? 7 : 3.6) * scale
    pen.strokeStyle = colour
    pen.stroke()
  })
}

/** A disc, or only its edge, that opens to a little more than its radius. */
function flashCircle(effects: Effects, { x, y }: Point, radius: number, colour: string, isRing = false) {
  effects.add(isRing ? 0.6 : 0.32, (pen, _, share) => {
    const from = isRing ? 0.2 : 0.5
    pen.globalAlpha = (isRing ? 0.8 : 0.5) * (1 - share)
    pen.beginPath()
    // A disc goes from half its radius to 1.2 times it: with a radius of 100 px it is 50 px at
    // share 0, 85 at 0.5 and 120 at 1. A ring starts at 0.2 instead.
    pen.arc(x, y, radius * (from + (1.2 - from) * share), 0, 2 * Math.PI)
    pen.fillStyle = pen.strokeStyle = colour
    pen.lineWidth = 5
    if (isRing) pen.stroke()
    else pen.fill()
  })
}

/** Over everything, for a moment. */
function flashAll(effects: Effects, { W, H }: { W: number; H: number }, colour: string, strength: number) {
  effects.add(0.65, (pen, _, share) => {
    pen.globalAlpha = strength * (1 - share)
    pen.fillStyle = colour
    pen.fillRect(0, 0, W, H)
  })
}

// ── in cells ──
interface Game {
  effects: Effects
  readonly size: { W: number; H: number }
  readonly state: { round: FortressState }
}

export function fortressFlashes(game: Game, board: CanvasField) {
  // Taken once, so the game must keep the same effects object. Size and round are read again at
  // each event, so a resized canvas or a new round is followed.
  const { effects } = game
  /** On the canvas, in px. */
  const spot = ({ x, y }: Point) => board.spot(game.size, { x: (x + 0.5) * CELL, y: (y + 0.5) * CELL })

  /** `speed` is in cells a second. */
  function sparks(at: Point, colour: string, count: number, speed: number, size = 0.055) {
    const { x, y, scale } = spot(at)
    effects.sparks(x, y, { colour, count, speed: speed * CELL * scale, size: size * CELL * scale })
  }

  // Turns one event of the rules into something to see. Events without a case, such as wave_rest
  // or over, pass without a flash.
  function show(event: FortressEvent) {
    const { path } = game.state.round
    const { scale } = spot(BOARD.middle)
    const circle = (at: Point, cells: number, colour: string, isRing = false) =>
      flashCircle(effects, spot(at), cells * CELL * scale, colour, isRing)
    switch (event.type) {
      case 'wave_start':
        return sparks(path[0]!, '#9FE2FF', 6, 1.2)
      case 'spawn':
        return sparks(event, '#B9C6E4', 2, 0.9, 0.04)
      case 'slow':
        return sparks(event, '#9FE2FF', 2, 0.8, 0.04)
      case 'kill':
        return event.kind.isBoss ? sparks(event, event.kind.colour, 18, 2.6) : sparks(event, event.kind.colour, 7, 1.7)
      case 'leak_blocked':
        return sparks(event, '#9FE2FF', 6, 1.4)
      case 'leak':
        sparks(event, '#FF7A7A', 10, 2)
        flashAll(effects, game.size, '#F04444', 0.3)
        return effects.shake()
      case 'beam':
        // A chain fills in its path only after the event was pushed, so events must be shown after
        // the step has returned them.
        return flashBeam(effects, event.path.map(spot), event.kind, scale)
      case 'blast':
        return circle(event, event.radius, '#FF8A5B')
      case 'egg_rain':
        circle(event, event.radius, '#FFE7AE')
        return sparks(event, '#FFE7AE', 16, 2.2)
      case 'quake':
        // Ten cells from the middle reach past each corner of the board, so the ring sweeps over
        // all of it.
        circle(BOARD.middle, 10, '#F4C542', true)
        return sparks(BOARD.middle, '#F4C542', 14, 2.4)
      case 'aegis':
        circle(path.at(-1)!, 2.4, '#9FE2FF', true)
        return flashAll(effects, game.size, '#4AA7E8', 0.24)
    }
  }

  return { sparks, show }
}
