import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import '@/start/dialogs'
import { confirmDialog } from '@/utils/dialog'
import { letBackGo, useHeldBack } from './useHeldBack'

/** The browser's history: how often the page is there. */
const isTwice = () => !!(history.state as { isSecond?: boolean } | null)?.isSecond
function stepBack() {
  history.replaceState({}, '')
  window.dispatchEvent(new PopStateEvent('popstate', { state: {} }))
}
beforeEach(() => {
  history.replaceState({}, '')
  vi.spyOn(history, 'back').mockImplementation(() => void setTimeout(stepBack))
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

async function open() {
  const isWanted = ref(false)
  const back = vi.fn()
  const { page } = await openModel(() => useHeldBack(() => isWanted.value, back))
  const want = async (value: boolean) => {
    isWanted.value = value
    await vi.advanceTimersByTimeAsync(0)
  }
  await want(true)
  return { page, back, want }
}

it('answers the key as often as it is pressed, and leaves no second entry behind', async () => {
  const { back, want } = await open()
  stepBack()
  stepBack()
  expect([back.mock.calls.length, isTwice()]).toEqual([2, true])
  await want(false)
  expect([back.mock.calls.length, isTwice()]).toEqual([2, false])
  stepBack()
  expect(back).toHaveBeenCalledTimes(2)
})

it('lets a page go that is left on purpose, though it still wants to answer', async () => {
  const { back } = await open()
  const gone = letBackGo()
  await vi.advanceTimersByTimeAsync(0)
  await gone
  expect([back.mock.calls.length, isTwice()]).toEqual([0, false])
})

it('takes the key as a no to an open question, and asks no second one', async () => {
  const { back } = await open()
  platform.answers('showModal', new Promise(() => {}))
  const answer = confirmDialog({ title: '', yes: '', no: '' })
  stepBack()
  await flushPromises()
  expect([await answer, back.mock.calls.length, isTwice()]).toEqual([false, 0, true])
})
