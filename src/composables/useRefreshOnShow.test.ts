import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { callHook, openModel, openPage } from '@tests/open-page'
import { tellChange } from '@/utils/request/changes'
import { useRecord } from './useRecord'
import { useRefreshOnShow } from './useRefreshOnShow'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout'] }))
afterEach(() => void vi.useRealTimers())

test('a page loads as it opens, and when it comes back after half a minute, a change or a failure', async () => {
  let [end, fail] = [() => {}, () => {}]
  const loader = vi.fn(() => new Promise<void>((resolve, reject) => void ([end, fail] = [resolve, reject])))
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
  await comeBack(0)
  tellChange()
  await comeBack(0)
  expect(loader).toHaveBeenCalledTimes(3)
  fail()
  await comeBack(0)
  await comeBack(0)
  expect(loader).toHaveBeenCalledTimes(4)
  end()
  await comeBack(0)
  refresh()
  await Promise.resolve()
  expect(loader).toHaveBeenCalledTimes(5)
})

test('after a change all is read once more, also while an earlier load still runs', async () => {
  const ends: (() => void)[] = []
  const loader = vi.fn(() => new Promise<void>((resolve) => void ends.push(resolve)))
  const { model } = await openModel(() => useRefreshOnShow(loader))
  void model.refresh()
  expect(loader).toHaveBeenCalledTimes(1)
  tellChange()
  const reads = Promise.all([model.refresh(), model.refresh()])
  ends[0]!()
  await vi.waitFor(() => expect(loader).toHaveBeenCalledTimes(2))
  ends[1]!()
  await reads
  expect(loader).toHaveBeenCalledTimes(2)
})

test('another try gets past a load that hangs', async () => {
  const ends: (() => void)[] = []
  const loader = vi.fn(() => new Promise<void>((resolve) => void ends.push(resolve)))
  const { model } = await openModel(() => useRefreshOnShow(loader))
  await vi.advanceTimersByTimeAsync(5000)
  void model.refresh()
  expect(loader).toHaveBeenCalledTimes(1)
  tellChange()
  const afterChange = model.refresh()
  await vi.advanceTimersByTimeAsync(1000)
  expect(loader).toHaveBeenCalledTimes(2)
  ends[1]!()
  await afterChange
  expect(loader).toHaveBeenCalledTimes(2)
})

test('a record that also reads by itself is asked for once', async () => {
  const load = vi.fn(() => Promise.resolve({}))
  const { page } = await openModel(() => useRefreshOnShow(useRecord(load).open))
  expect(load).toHaveBeenCalledTimes(1)
  tellChange()
  await callHook(page, 'show')
  expect(load).toHaveBeenCalledTimes(2)
})
