/**
 * Swipes on a board, in four directions:
 *   const { touch, wasSwipe } = useSwipe('#board', (way) => move(way))
 *   <view id="board" @touchstart="touch.down" @touchmove.stop.prevent="touch.move" @touchend="touch.up" @touchcancel="touch.cancel">
 */
import { usePointer, type Point } from './usePointer'

export type Way = 'up' | 'down' | 'left' | 'right'

/** The click of a dragged mouse follows at once; a tap after a swipe takes longer. */
const CLICK_MS = 50

/** A finger that taps moves a little, too: a swipe has a shortest length, in px. */
export function useSwipe(selector: string, onSwipe: (way: Way) => void, shortest = 28) {
  const starts = new Map<number, Point>()
  let swipedAt = 0

  const touch = usePointer(
    selector,
    {
      start(point, finger) {
        starts.set(finger, point)
        swipedAt = 0
      },
      end(point, finger) {
        const from = starts.get(finger)!
        const [dx, dy] = [point.x - from.x, point.y - from.y]
        if (Math.max(Math.abs(dx), Math.abs(dy)) < shortest) return
        swipedAt = Date.now()
        onSwipe(Math.abs(dx) > Math.abs(dy) ? (dx > 0 ? 'right' : 'left') : dy > 0 ? 'down' : 'up')
      },
      cancel() {},
    },
    // Two thumbs swipe in turn, and the next one may come before the last is lifted.
    { fingers: 2 },
  )
  /** A mouse that is dragged clicks as well, where it lets go: that click is no tap. */
  return { touch, wasSwipe: () => Date.now() - swipedAt < CLICK_MS }
}
