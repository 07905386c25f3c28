import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { sheets } from '@/utils/sheets'
import '@/start/dialogs'
import { confirmDialog, pickDialog, writeDialog } from '@/utils/dialog'

const interceptors = Object.fromEntries(vi.mocked(uni.addInterceptor).mock.calls)
const arriveAt = (position: number) => window.dispatchEvent(new PopStateEvent('popstate', { state: { position } }))

it('closes a question by going back, and the page below it stays where it is in the history', async () => {
  vi.stubGlobal('getApp', () => ({ $router: { options: { history: { state: { position: 2 } } } } }))
  platform.answers('showModal', new Promise(() => {}))
  const forward = vi.spyOn(history, 'go').mockImplementation(() => {})
  const router = vi.fn()
  window.addEventListener('popstate', router)

  const answer = confirmDialog({ title: '', yes: '', no: '' })
  arriveAt(1)
  arriveAt(2)
  expect([await answer, forward.mock.calls, router.mock.calls.length]).toEqual([false, [[1]], 0])
  arriveAt(1)
  expect([forward.mock.calls.length, router.mock.calls.length]).toEqual([1, 1])
  window.removeEventListener('popstate', router)
})

it('closes a sheet over the first page too, and then leaves the app by one step more', () => {
  vi.stubGlobal('getApp', () => ({ $router: { options: { history: { state: { position: 0 } } } } }))
  const [forward, out] = (['go', 'back'] as const).map((name) => vi.spyOn(history, name).mockImplementation(() => {}))
  history.replaceState({ position: 0, back: null }, '')
  const before = history.length
  const close = vi.fn(() => sheets.delete(close))
  sheets.add(close)
  expect([history.length - before, history.state]).toMatchObject([1, { position: 0, hasFloor: true }])

  const floor = () => window.dispatchEvent(new PopStateEvent('popstate', { state: { position: 0, isFloor: true } }))
  floor()
  arriveAt(0)
  expect([close, forward, out].map((called) => called!.mock.calls)).toEqual([[[]], [[1]], []])
  history.replaceState({ position: 0, isFloor: true }, '')
  floor()
  expect([out!.mock.calls.length, history.state]).toMatchObject([1, { position: 0, isFloor: false }])
  // Whoever comes forward to the app again arrives here, and goes on to the page above.
  const on = vi.spyOn(history, 'forward').mockImplementation(() => {})
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  expect([on.mock.calls.length, history.state]).toMatchObject([1, { isFloor: true }])
})

it('chooses and writes nothing by going back, but tells what was typed', async () => {
  vi.stubGlobal('getApp', () => ({ $router: { options: { history: { state: { position: 2 } } } } }))
  platform.answers('showActionSheet', new Promise(() => {}))
  platform.answers('showModal', new Promise(() => {}))
  document.body.innerHTML = '<uni-modal><textarea></textarea></uni-modal>'
  const field = document.querySelector('textarea')!
  const typed = vi.fn()
  for (const ask of [() => pickDialog(['']), () => writeDialog({ title: '', hint: '', yes: '', typed })]) {
    const answer = ask()
    field.value = '半句话'
    field.dispatchEvent(new Event('input', { bubbles: true }))
    arriveAt(2)
    expect(await answer).toBeUndefined()
  }
  expect(typed.mock.calls).toEqual([['半句话']])
})

it('lets a toast that follows another one last as long as any', () => {
  const lasting = (toast: { duration?: number }) => {
    interceptors.showToast!.invoke!(toast, '')
    return toast.duration
  }
  expect([lasting({ duration: 2000 }), lasting({ duration: 2000 }), lasting({}), lasting({})]).toEqual([2001, 2000, 1501, 1500])
})
