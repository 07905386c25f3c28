import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { backCatcher, sheets } from '@/utils/sheets'
import BackCatcher from './BackCatcher.vue'

it('closes the sheet over the page, but not the next one when the host tells late that the first has closed', async () => {
  vi.useFakeTimers()
  const page = mount(BackCatcher, { props: { inFront: true } })
  const container = page.get('page-container')
  const isShown = () => container.attributes('show') === 'true'
  const tellClosing = () => container.trigger('beforeleave')
  const open = () => {
    const close = vi.fn(() => sheets.delete(close))
    sheets.add(close)
    return close
  }
  const first = open()
  await nextTick()
  first()
  await nextTick()
  const second = open()
  await nextTick()
  expect(isShown()).toBe(false)
  await tellClosing()
  expect(second).not.toHaveBeenCalled()

  await vi.advanceTimersByTimeAsync(200)
  expect(isShown()).toBe(true)
  await tellClosing()
  await tellClosing()
  await vi.advanceTimersByTimeAsync(60)
  expect([second.mock.calls.length, isShown()]).toEqual([1, false])
  const tellClosed = vi.fn()
  void backCatcher.closed.then(tellClosed)
  await vi.advanceTimersByTimeAsync(40)
  expect(tellClosed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(tellClosed).toHaveBeenCalled()

  // The album opens over the page: whoever comes back finds the sheet as it was.
  const third = open()
  await nextTick()
  await tellClosing()
  await page.setProps({ inFront: false })
  await vi.advanceTimersByTimeAsync(1000)
  await page.setProps({ inFront: true })
  expect([third.mock.calls.length, isShown()]).toEqual([0, true])
  vi.useRealTimers()
})
