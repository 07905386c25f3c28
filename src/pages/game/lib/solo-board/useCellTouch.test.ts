import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openPage } from '@tests/open-page'
import { useCellTouch } from './useCellTouch'

/** Three rows of four cells, 10 px wide. */
async function open(steps: Partial<Parameters<typeof useCellTouch>[2]>) {
  const done: [string, number][] = []
  const note = (name: string) => (at: number) => void done.push([name, at])
  const named = Object.fromEntries(Object.keys(steps).map((name) => [name, note(name)]))
  const page = await openPage(
    defineComponent(() => {
      useCellTouch('#cells', () => ({ cell: 10, rows: 3, cols: 4 }), { tap: note('tap'), ...named })
      return () => h('div', { id: 'cells' })
    }),
  )
  document.body.append(page.element as Node)
  const touch = (type: string, clientX: number, clientY: number) =>
    page.element.dispatchEvent(new PointerEvent(`pointer${type}`, { pointerId: 1, clientX, clientY, bubbles: true }))
  return { done, touch }
}
const any = () => {}

it('taps the cell under the finger when it leaves, and none when the touch is taken away', async () => {
  const { done, touch } = await open({})
  touch('down', 5, 5)
  touch('move', 15, 15)
  touch('up', 15, 15)
  touch('down', 5, 5)
  touch('move', 35, 5)
  touch('up', 35, 5)
  touch('down', 5, 5)
  touch('cancel', 5, 5)
  expect(done).toEqual([['tap', 5]])
})

it('tells a long press from a tap', async () => {
  vi.useFakeTimers()
  const { done, touch } = await open({ hold: any })
  touch('down', 5, 5)
  vi.advanceTimersByTime(400)
  touch('move', 15, 5)
  touch('up', 15, 5)
  touch('down', 15, 5)
  vi.advanceTimersByTime(200)
  touch('up', 15, 5)
  vi.advanceTimersByTime(400)
  expect(done).toEqual([
    ['hold', 0],
    ['tap', 1],
  ])
  vi.useRealTimers()
})

it('draws from cell to cell', async () => {
  const { done, touch } = await open({ slide: any })
  touch('down', 5, 5)
  touch('move', 8, 8)
  touch('move', 15, 5)
  touch('move', 15, 25)
  touch('up', 15, 25)
  expect(done).toEqual([
    ['slide', 0],
    ['slide', 1],
    ['slide', 5],
    ['slide', 9],
  ])
})
