/**
 * Steering with a thumb: a tap on the left or right half of a canvas, or a swipe, which counts while the finger is still down.
 *   touch: sideways(() => game.size.W, (way) => turn(way))
 */
import type { PointerSteps } from './usePointer'

const SWIPE_PX = 56

export function sideways(width: () => number, go: (way: -1 | 1) => void): PointerSteps & { letGo: () => void } {
  let from: number | undefined
  return {
    start({ x }) {
      from = x
    },
    move({ x }) {
      if (from === undefined || Math.abs(x - from) < SWIPE_PX) return
      go(x < from ? -1 : 1)
      from = undefined
    },
    end() {
      if (from !== undefined) go(from < width() / 2 ? -1 : 1)
      from = undefined
    },
    letGo() {
      from = undefined
    },
  }
}
