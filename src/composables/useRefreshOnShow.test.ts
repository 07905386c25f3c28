import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { callHook, openPage } from '@tests/open-page'
import { useRefreshOnShow } from './useRefreshOnShow'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout'] }))
afterEach(() => void vi.useRealTimers())

test('a page loads as it opens, and when it comes back after half a minute', async () => {
  let end = () => {}
  const loader = vi.fn(() => new Promise<void>((resolve) => void (end = resolve)))
  let refresh = () => Promise.resolve()
  const page = await openPage(
    defineComponent({
      setup() {
        refresh = useRefreshOnShow(loader).refresh
        return () => h('view')
      },
    }),
  )
  const comeBack = async (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000)
    await callHook(page, 'show')
  }
  await comeBack(40)
  expect(loader).toHaveBeenCalledTimes(1)
  end()
  await comeBack(0)
  await comeBack(10)
  expect(loader).toHaveBeenCalledTimes(1)
  await comeBack(21)
  expect(loader).toHaveBeenCalledTimes(2)
  end()
  await callHook(page, 'show')
  refresh()
  await Promise.resolve()
  expect(loader).toHaveBeenCalledTimes(3)
})
