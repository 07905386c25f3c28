/**
 * Steering with two thumbs: a tap on the left or right half of a canvas, or a swipe, which counts while the finger is still down.
 *   fingers: 2,
 *   touch: sideways((way) => turn(way))
 * With `isLevel` a swipe must go further sideways than up or down.
 */
import type { StageTouch } from './useCanvasRound'
import type { Point } from './usePointer'

const SWIPE_PX = 56

export function sideways(go: (way: -1 | 1) => void, isLevel = false): StageTouch {
  /** Where each finger came down that has not steered yet. */
  const fingersDown = new Map<number, Point>()
  return {
    start({ x, y }, finger) {
      fingersDown.set(finger, { x, y })
    },
    move({ x, y }, finger) {
      const from = fingersDown.get(finger)
      if (!from) return
      const aside = Math.abs(x - from.x)
      if (aside < SWIPE_PX || (isLevel && aside <= Math.abs(y - from.y))) return
      fingersDown.delete(finger)
      go(x < from.x ? -1 : 1)
    },
    end({ W }, finger) {
      const from = fingersDown.get(finger)
      if (fingersDown.delete(finger)) go(from!.x < W / 2 ? -1 : 1)
    },
    cancel: (_, finger) => void fingersDown.delete(finger),
    letGo: () => fingersDown.clear(),
  }
}
