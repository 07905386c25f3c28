/**
 * Swipes on a board, in four directions:
 *   const { touch, wasSwipe } = useSwipe('#board', (way) => move(way))
 *   <view id="board" @touchstart="touch.down" @touchmove.stop.prevent="touch.move" @touchend="touch.up" @touchcancel="touch.up">
 */
import { usePointer, type Point } from './usePointer'

export type Way = 'up' | 'down' | 'left' | 'right'

/** A finger that taps moves a little, too. In px. */
const SHORTEST = 28

export function useSwipe(selector: string, onSwipe: (way: Way) => void) {
  let from: Point = { x: 0, y: 0 }
  let isSwipe = false

  const touch = usePointer(selector, {
    start(point) {
      from = point
      isSwipe = false
    },
    end(point) {
      const [dx, dy] = [point.x - from.x, point.y - from.y]
      isSwipe = Math.max(Math.abs(dx), Math.abs(dy)) >= SHORTEST
      if (isSwipe) onSwipe(Math.abs(dx) > Math.abs(dy) ? (dx > 0 ? 'right' : 'left') : dy > 0 ? 'down' : 'up')
    },
  })
  /** A mouse that is dragged clicks as well, where it lets go: that click is no tap. */
  return { touch, wasSwipe: () => isSwipe }
}
