import { expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref } from 'vue'
import { callHook, openModel, openPage } from '@tests/open-page'
import AppPage from '@/components/common/AppPage.vue'
import '@/start/dialogs'
import { useHeldBack } from './useHeldBack'
import { useTapCatcher } from './useTapCatcher'

const arriveAt = (position: number) => window.dispatchEvent(new PopStateEvent('popstate', { state: { position } }))

async function openSheets() {
  vi.stubGlobal('getApp', () => ({ $router: { options: { history: { state: { position: 2 } } } } }))
  const forward = vi.spyOn(history, 'go').mockImplementation(() => {})
  const isOpen = { lower: ref(false), upper: ref(false) }
  const isThere = ref(true)
  const panels = Object.values(isOpen).map((open) =>
    defineComponent(() => {
      useTapCatcher(
        () => open.value,
        () => void (open.value = false),
      )
      return () => h('div')
    }),
  )
  const page = await openPage(() => h(AppPage, () => isThere.value && panels.map((panel) => h(panel))))
  isOpen.lower.value = true
  isOpen.upper.value = true
  /** The browser goes back, and forward again if it is sent. */
  const press = () => {
    const sent = forward.mock.calls.length
    arriveAt(1)
    if (forward.mock.calls.length > sent) arriveAt(2)
    return [isOpen.lower.value, isOpen.upper.value, forward.mock.calls.length > sent]
  }
  return { page, isThere, press }
}

it('closes one sheet after the other by going back, the last one first, and then leads back', async () => {
  const { page, press } = await openSheets()
  expect([press(), press(), press()]).toEqual([
    [true, false, true],
    [false, false, true],
    [false, false, false],
  ])
  page.unmount()
})

it('leads back from a page that lies over an open sheet, and closes that once its own page is there again', async () => {
  const { page, isThere, press } = await openSheets()
  await callHook(page, 'hide')
  expect(press()).toEqual([true, true, false])
  // What comes late, as a reward may, opens under the other page.
  for (const there of [false, true]) {
    isThere.value = there
    await nextTick()
  }
  expect(press()).toEqual([true, true, false])
  await callHook(page, 'show')
  expect(press()).toEqual([true, false, true])
  page.unmount()
  expect(press()).toEqual([true, false, false])
})

it('stays on a page that is there twice only because of what the key closes', async () => {
  history.replaceState({ position: 2 }, '')
  const back = vi.spyOn(history, 'back').mockImplementation(() => {})
  const isReading = ref(false)
  const stop = vi.fn()
  const { page } = await openModel(() => {
    useHeldBack(() => isReading.value, stop)
    useTapCatcher(
      () => isReading.value,
      () => void (isReading.value = false),
    )
  })
  isReading.value = true
  await vi.waitFor(() => expect(history.state).toMatchObject({ isSecond: true }))
  history.replaceState({ position: 2 }, '')
  arriveAt(2)
  await new Promise((resolve) => setTimeout(resolve))
  expect([isReading.value, stop.mock.calls.length, back.mock.calls.length, history.state]).toEqual([false, 0, 0, { position: 2 }])
  page.unmount()
})
