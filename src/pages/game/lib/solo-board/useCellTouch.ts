/**
 * One finger, or the mouse, on a board of square cells: a tap, a long press, or a line that is drawn from cell to cell.
 *   const { touch, touched } = useCellTouch('#minefield', () => ({ cell, rows, cols }), { tap, hold })
 *   <view id="minefield" @touchstart="touch.down" @touchmove.stop.prevent="touch.move" @touchend="touch.up" @touchcancel="touch.cancel">
 * The cell under the finger counts, not the first one: so small cells can be aimed at, and a finger that leaves the board does nothing.
 */
import { ref } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import { usePointer, type Point } from '@/composables/usePointer'

const HOLD_MS = 360

interface Board {
  /** The side of a cell in px. */
  cell: number
  rows: number
  cols: number
}
interface Steps {
  tap: (at: number) => void
  hold?: (at: number) => void
  /** Each further cell that the finger comes to. Such a touch is no tap. */
  slide?: (at: number) => void
}

export function useCellTouch(selector: string, board: () => Board, { tap, hold, slide }: Steps) {
  const { later } = usePageTimers()
  /** The cell that would be tapped if the finger left now. */
  const touched = ref<number>()
  let last: number | undefined
  let callOff = () => {}

  function cellAt({ x, y }: Point) {
    const { cell, rows, cols } = board()
    const [row, col] = [Math.floor(y / cell), Math.floor(x / cell)]
    return row >= 0 && row < rows && col >= 0 && col < cols ? row * cols + col : undefined
  }
  function touch(at: number | undefined) {
    callOff()
    last = touched.value = at
    if (!hold || at === undefined) return
    callOff = later(HOLD_MS, () => {
      touched.value = undefined
      hold(at)
    })
  }

  return {
    touched,
    touch: usePointer(selector, {
      start: (point) => touch(cellAt(point)),
      move(point) {
        const at = cellAt(point)
        if (at === last) return
        if (!slide) return touch(at)
        last = at
        touched.value = undefined
        if (at !== undefined) slide(at)
      },
      end() {
        callOff()
        if (touched.value !== undefined) tap(touched.value)
        touched.value = undefined
      },
      cancel: () => touch(undefined),
    }),
  }
}
