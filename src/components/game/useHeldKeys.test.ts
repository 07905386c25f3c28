import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { callHook, openPage } from '@tests/open-page'
import DirectionPad from './DirectionPad.vue'
import { useHeldKeys, type HeldKeys } from './useHeldKeys'

type Key = 'up' | 'left' | 'right' | 'down'

async function open(pad = {}) {
  const onPress = vi.fn()
  let keys!: HeldKeys<Key>
  const page = await openPage(
    defineComponent(() => {
      keys = useHeldKeys<Key>({ keyboard: { ArrowLeft: 'left', KeyA: 'left' }, onPress })
      return () => h(DirectionPad, { keys, size: 100, ...pad })
    }),
  )
  document.body.append(page.element as Node)
  const touch = (type: string, pointerId: number, clientX: number, clientY: number) =>
    page.element.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY, bubbles: true }))
  const key = (type: string, code: string) => window.dispatchEvent(new KeyboardEvent(type, { code }))
  return { page, keys, onPress, touch, key }
}

it('follows a thumb that slides from arrow to arrow, and tells the newest last', async () => {
  const { keys, touch, onPress } = await open()
  touch('pointerdown', 1, 50, 52)
  expect(keys.held.value).toEqual([])
  touch('pointermove', 1, 50, 5)
  touch('pointermove', 1, 15, 15)
  expect(keys.held.value).toEqual(['up', 'left'])
  // Far outside the pad it still steers.
  touch('pointermove', 1, -300, 60)
  expect(keys.held.value).toEqual(['left'])
  touch('pointerup', 1, -300, 60)
  expect(keys.held.value).toEqual([])
  expect(onPress.mock.calls).toEqual([['up'], ['left']])
})

it('holds only the nearer of two arrows in a game without slants', async () => {
  const { keys, touch } = await open({ single: true })
  // Still on the upper arrow, at its right end.
  touch('pointerdown', 1, 63, 24)
  expect(keys.held.value).toEqual(['up'])
  touch('pointermove', 1, 76, 37)
  expect(keys.held.value).toEqual(['right'])
})

it('keeps a key held until the last finger leaves it, and none on a page that is hidden', async () => {
  const { page, keys, touch, key, onPress } = await open()
  touch('pointerdown', 1, 5, 50)
  key('keydown', 'ArrowLeft')
  touch('pointerup', 1, 5, 50)
  expect(keys.isHeld('left')).toBe(true)
  expect(onPress).toHaveBeenCalledTimes(1)
  await callHook(page, 'hide')
  expect(keys.isHeld('left')).toBe(false)
  key('keydown', 'KeyA')
  expect(keys.isHeld('left')).toBe(false)
  await callHook(page, 'show')
  key('keydown', 'KeyA')
  expect(keys.isHeld('left')).toBe(true)
})
