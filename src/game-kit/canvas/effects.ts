/**
 * What flashes up on a canvas for a moment. `useCanvasRound` has one for each game, and draws it over the game's picture:
 *   game.effects.sparks(x, y, { colour: '#F6C453' })
 *   game.effects.words(x, y, '+60')
 *   game.effects.shake()
 */
import { paintWords, type Context, type WordsLook } from './pictures'

interface Piece {
  age: number
  /** Seconds. */
  life: number
  draw: (context: Context, age: number, share: number) => void
}

const MOST = 90
const SHAKE_SECONDS = 0.4

/** Some people feel sick when a picture shakes, and have told their phone so. Mini programs don't hear of that. */
const hasCalmPhone = () => typeof matchMedia === 'function' && matchMedia('(prefers-reduced-motion: reduce)').matches

/** `wantsCalm` tells whether the member has told the app. */
export function canvasEffects(wantsCalm = () => false) {
  let pieces: Piece[] = []
  let shaking = 0

  /** `draw` is told its age in seconds, and as a share of its life. */
  function add(life: number, draw: Piece['draw']) {
    if (pieces.length < MOST) pieces.push({ age: 0, life, draw })
  }

  /** They fly apart and fall. `speed` is in px a second. */
  function sparks(x: number, y: number, { colour = '#FFB52E', count = 10, speed = 90, size = 4 } = {}) {
    for (let i = 0; i < count; i++) {
      const angle = (2 * Math.PI * (i + Math.random() / 2)) / count
      const [vx, vy] = [Math.cos(angle) * speed, Math.sin(angle) * speed - speed / 3]
      const radius = size * (0.7 + 0.4 * (i % 2))
      add(0.45 + (i % 3) * 0.1, (context, age, share) => {
        context.globalAlpha = 1 - share ** 2
        context.fillStyle = colour
        context.beginPath()
        context.arc(x + vx * age, y + vy * age + 150 * age ** 2, radius * (1 - share / 2), 0, 2 * Math.PI)
        context.fill()
      })
    }
  }

  /** They rise and fade; turned for somebody who sits at the upper edge of the phone. */
  function words(x: number, y: number, text: string, { isTurned = false, ...look }: WordsLook & { isTurned?: boolean } = {}) {
    add(0.9, (context, _, share) => {
      context.globalAlpha = Math.min(1, 3 * (1 - share))
      context.save()
      context.translate(x, y)
      if (isTurned) context.rotate(Math.PI)
      paintWords(context, text, 0, -52 * (1 - (1 - share) ** 3), look)
      context.restore()
    })
  }

  /** Opens around the place where something was caught. */
  function ring(x: number, y: number, colour = '#FFB020') {
    add(0.5, (context, _, share) => {
      context.globalAlpha = 1 - share ** 2
      context.lineWidth = 6 * (1 - share)
      context.strokeStyle = colour
      context.beginPath()
      context.arc(x, y, 16 + 36 * Math.sqrt(share), 0, 2 * Math.PI)
      context.stroke()
    })
  }

  return {
    add,
    sparks,
    words,
    ring,
    shake(strength = 1) {
      if (!wantsCalm() && !hasCalmPhone()) shaking = Math.max(shaking, strength)
    },
    clear() {
      pieces = []
      shaking = 0
    },
    /** Draws a frame: the game's picture by `paint`, which may shake, and over it what flashes up. `seconds` went by since the last one. */
    draw(context: Context, seconds: number, paint: () => void) {
      shaking = Math.max(0, shaking - seconds / SHAKE_SECONDS)
      pieces = pieces.filter((piece) => (piece.age += seconds) < piece.life)
      context.save()
      // It swings to and fro, so that no frame leaps.
      if (shaking) context.translate(6 * shaking * Math.sin(shaking * 16), 3 * shaking * Math.sin(shaking * 23))
      paint()
      for (const { draw, age, life } of pieces) {
        context.globalAlpha = 1
        draw(context, age, age / life)
      }
      context.restore()
    },
  }
}
export type Effects = ReturnType<typeof canvasEffects>
