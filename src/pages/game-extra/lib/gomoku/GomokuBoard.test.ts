import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import GomokuBoard from './GomokuBoard.vue'

it('puts the stone where the finger aims that came first, whatever else touches the board meanwhile', () => {
  vi.useFakeTimers()
  const position = { rows: 9, cols: 9, cells: Array(81).fill(0), moves: [], line: [], turn: 1 as const }
  const board = mount(GomokuBoard, { props: { position, side: 92 }, attachTo: document.body })
  /** Ten px lie between two lines. */
  const touch = (type: string, pointerId: number, col: number) =>
    board
      .get('#gomoku-board')
      .element.dispatchEvent(new PointerEvent(type, { pointerId, clientX: 6 + 10 * col, clientY: 6, bubbles: true }))
  touch('pointerdown', 1, 2)
  vi.advanceTimersByTime(600)
  touch('pointerdown', 2, 7)
  touch('pointerup', 2, 7)
  touch('pointerup', 1, 2)
  expect(board.emitted('pick')).toEqual([[{ row: 0, col: 2 }]])
})
