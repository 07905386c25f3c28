import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openPage } from '@tests/open-page'
import { useSwipe } from './useSwipe'

it('tells four ways apart, and a swipe from a tap and from a touch that was called off', async () => {
  const onSwipe = vi.fn()
  let wasSwipe = () => false
  const page = await openPage(
    defineComponent(() => {
      ;({ wasSwipe } = useSwipe('#board', onSwipe))
      return () => h('div', { id: 'board' })
    }),
  )
  document.body.append(page.element as Node)
  const drag = (dx: number, dy: number, end = 'pointerup') => {
    for (const [type, x, y] of [
      ['pointerdown', 100, 100],
      ['pointermove', 100 + dx, 100 + dy],
      [end, 0, 0],
    ] as const)
      page.element.dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX: x, clientY: y, bubbles: true }))
    return [onSwipe.mock.lastCall?.[0], wasSwipe()]
  }
  expect(drag(27, -27)).toEqual([undefined, false])
  expect([drag(40, 10), drag(-28, 27), drag(30, 30), drag(-30, -31)]).toEqual([
    ['right', true],
    ['left', true],
    ['down', true],
    ['up', true],
  ])
  expect(drag(2, 1)).toEqual(['up', false])
  // The phone took it for something else, such as a way back from the edge.
  expect(drag(40, 0, 'pointercancel')).toEqual(['up', false])
  // The other thumb swipes before this one is lifted.
  const touch = (type: string, pointerId: number, clientX: number) =>
    page.element.dispatchEvent(new PointerEvent(type, { pointerId, clientX, bubbles: true }))
  touch('pointerdown', 2, 50)
  touch('pointermove', 2, 90)
  expect([drag(0, 40)[0], touch('pointerup', 2, 90) && onSwipe.mock.lastCall?.[0]]).toEqual(['down', 'right'])
})
