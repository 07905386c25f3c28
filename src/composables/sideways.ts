/**
 * Steering with two thumbs: a tap on the left or right half of a canvas, or a swipe, which counts while the finger is still down.
 *   fingers: 2,
 *   touch: sideways((way) => turn(way))
 */
import type { StageTouch } from './useCanvasRound'

const SWIPE_PX = 56

export function sideways(go: (way: -1 | 1) => void): StageTouch {
  /** Where each finger came down that has not steered yet. */
  const held = new Map<number, number>()
  return {
    start({ x }, finger) {
      held.set(finger, x)
    },
    move({ x }, finger) {
      const from = held.get(finger)
      if (from === undefined || Math.abs(x - from) < SWIPE_PX) return
      held.delete(finger)
      go(x < from ? -1 : 1)
    },
    end({ W }, finger) {
      const from = held.get(finger)
      if (held.delete(finger)) go(from! < W / 2 ? -1 : 1)
    },
    cancel: (_, finger) => void held.delete(finger),
    letGo: () => held.clear(),
  }
}
