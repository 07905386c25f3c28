/**
 * One finger, or the mouse, on a board of square cells: a tap, a long press, or a line that is drawn from cell to cell.
 *   const { touch, touched } = useCellTouch('#minefield', () => ({ cell, rows, cols }), { tap, hold })
 *   <view id="minefield" @touchstart="touch.down" @touchmove.stop.prevent="touch.move" @touchend="touch.up" @touchcancel="touch.cancel">
 * A tap may move on to a cell beside the first one, so that small cells can be aimed at. Whoever swipes across the board taps none.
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
  /** Each cell that the finger comes to, with the first one as soon as it has left that. Such a touch is no tap. */
  slide?: (at: number) => void
}

export function useCellTouch(selector: string, board: () => Board, { tap, hold, slide }: Steps) {
  const { later } = usePageTimers()
  /** The cell that would be tapped if the finger left now. */
  const touched = ref<number>()
  let from: Point = { x: 0, y: 0 }
  let last: number | undefined
  /** The press has done its work; the finger only has to leave. */
  let wasHeld = false
  let callOff = () => {}

  function cellAt({ x, y }: Point) {
    const { cell, rows, cols } = board()
    const [row, col] = [Math.floor(y / cell), Math.floor(x / cell)]
    return row >= 0 && row < rows && col >= 0 && col < cols ? row * cols + col : undefined
  }
  /** In cells. */
  const wayTo = ({ x, y }: Point) => Math.max(Math.abs(x - from.x), Math.abs(y - from.y)) / board().cell

  function touch(at: number | undefined) {
    callOff()
    last = touched.value = at
    if (!hold || at === undefined) return
    callOff = later(HOLD_MS, () => {
      wasHeld = true
      touched.value = undefined
      hold(at)
    })
  }

  /** A quick finger jumps over cells, and means them all. */
  function drawTo(point: Point) {
    const start = from
    const parts = Math.ceil(wayTo(point) * 3)
    for (let part = 1; part <= parts; part++) {
      const [x, y] = [start.x + ((point.x - start.x) * part) / parts, start.y + ((point.y - start.y) * part) / parts]
      const at = cellAt({ x, y })
      if (at === last) continue
      if (touched.value !== undefined) slide!(touched.value)
      last = at
      touched.value = undefined
      if (at !== undefined) slide!(at)
    }
    from = point
  }

  return {
    touched,
    touch: usePointer(selector, {
      once: () => !slide,
      holds: !!hold,
      start(point) {
        from = point
        wasHeld = false
        touch(cellAt(point))
      },
      move(point) {
        if (slide) return drawTo(point)
        const at = wayTo(point) < 1.5 ? cellAt(point) : undefined
        if (!wasHeld && at !== last) touch(at)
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
