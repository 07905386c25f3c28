import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { callHook, openPage } from '@tests/open-page'
import { usePointer } from './usePointer'

async function open(fingers = 1, isTapped = false, holds = false) {
  const steps = { start: vi.fn(), move: vi.fn(), end: vi.fn(), once: () => isTapped, holds }
  const page = await openPage(
    defineComponent(() => {
      usePointer('#board', steps, { fingers })
      return () => h('div', { id: 'board' }, [h('span')])
    }),
  )
  document.body.append(page.element as Node)
  page.element.getBoundingClientRect = () => ({ left: 10, top: 100 }) as DOMRect
  const touch = (type: string, pointerId: number, clientX: number, clientY: number, target: Element = page.element) =>
    target.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY, bubbles: true }))
  return { page, steps, touch }
}

it('follows one finger from the board on, wherever it goes', async () => {
  const { page, steps, touch } = await open()
  touch('pointerdown', 1, 5, 5, document.body)
  touch('pointerdown', 1, 20, 120, page.find('span').element)
  touch('pointerdown', 2, 30, 130)
  touch('pointermove', 2, 31, 131)
  touch('pointermove', 1, 0, 90, document.body)
  touch('pointerup', 1, 0, 90, document.body)
  expect(steps.start.mock.calls).toEqual([[{ x: 10, y: 20 }, 1]])
  expect(steps.move.mock.calls).toEqual([[{ x: -10, y: -10 }, 1]])
  expect(steps.end.mock.calls).toEqual([[{ x: -10, y: -10 }, 1]])
})

it('lets go of all fingers when the page is hidden', async () => {
  const { page, steps, touch } = await open(2)
  touch('pointerdown', 1, 20, 120)
  touch('pointerdown', 2, 30, 130)
  await callHook(page, 'hide')
  touch('pointerup', 1, 20, 120)
  expect(steps.end.mock.calls.map(([, finger]) => finger)).toEqual([1, 2])
})

it('takes two quick taps for one where something is tapped, but not those on the card beside it', async () => {
  const { steps, touch } = await open(1, true)
  for (const x of [20, 23, 43]) {
    touch('pointerdown', 1, x, 120)
    touch('pointerup', 1, x, 120)
  }
  expect([steps.start, steps.end].map(({ mock }) => mock.calls.map(([{ x }]) => x))).toEqual([
    [10, 33],
    [10, 33],
  ])
})

it('hears two quick thumbs where a touch acts as it comes', async () => {
  const start = vi.fn()
  const page = await openPage(
    defineComponent(() => {
      usePointer('#hand', { start })
      return () => h('div', { id: 'hand' })
    }),
  )
  document.body.append(page.element as Node)
  for (const pointerId of [1, 2]) page.element.dispatchEvent(new PointerEvent('pointerdown', { pointerId, bubbles: true }))
  expect(start.mock.calls.map(([, finger]) => finger)).toEqual([1, 2])
})

it('lets another finger play while a thumb rests on the board, and lets none disturb one that drags', async () => {
  vi.useFakeTimers()
  const { steps, touch } = await open()
  touch('pointerdown', 1, 20, 120)
  vi.advanceTimersByTime(600)
  touch('pointerdown', 2, 30, 130)
  touch('pointermove', 1, 21, 120)
  touch('pointermove', 2, 60, 130)
  vi.advanceTimersByTime(600)
  touch('pointerdown', 3, 90, 130)
  expect([steps.start, steps.move, steps.end].map(({ mock }) => mock.calls.map(([, finger]) => finger))).toEqual([[1, 2], [2], [1]])
})

it('leaves the board to a finger that plays by staying still, such as one that charges a throw', async () => {
  vi.useFakeTimers()
  const { steps, touch } = await open(1, false, true)
  touch('pointerdown', 1, 20, 120)
  vi.advanceTimersByTime(600)
  touch('pointerdown', 2, 30, 130)
  touch('pointerup', 2, 30, 130)
  expect([steps.start.mock.calls.length, steps.end.mock.calls.length]).toEqual([1, 0])
})
