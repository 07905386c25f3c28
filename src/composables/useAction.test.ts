import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { useAction, useReading } from './useAction'

it.each([
  ['what a tap has started runs once, however long it takes', useAction, 1, true],
  ['another try gets past a load that hangs', useReading, 2, false],
] as const)('%s', async (_, use, calls, isBusy) => {
  vi.useFakeTimers()
  const ends: ((answer: string) => void)[] = []
  const act = vi.fn(() => new Promise<string>((resolve) => void ends.push(resolve)))
  const { model } = await openModel(() => use(act))
  const first = model.run()
  await vi.advanceTimersByTimeAsync(6000)
  expect([model.busy.value, !!model.error.value]).toEqual([isBusy, !isBusy])
  void model.run()
  expect(act).toHaveBeenCalledTimes(calls)
  // A late answer leaves the newer run alone.
  ends[0]!('late')
  expect(await first).toBe('late')
  expect(model.busy.value).toBe(!isBusy)
  vi.useRealTimers()
})
