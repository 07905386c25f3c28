import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { requestClient } from '@/utils/request'
import { tellChange } from '@/utils/request/changes'
import { useAction } from './useAction'
import { useRecord } from './useRecord'

it('shows the record asked for last, and keeps it when a reload fails', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const answers: ((name: string | null) => void)[] = []
  const failures: ((reason: Error) => void)[] = []
  const { record, state, open, reload } = useRecord(
    (id: number) =>
      new Promise<string | null>((resolve, reject) => {
        answers.push((name) => resolve(name && `${name} ${id}`))
        failures.push(reject)
      }),
  )
  open(1)
  open(2)
  answers[1]!('second')
  answers[0]!('first')
  await flushPromises()
  expect([record.value, state.value]).toEqual(['second 2', 'ready'])

  reload()
  failures[2]!(new Error('offline'))
  await flushPromises()
  expect([record.value, state.value]).toEqual(['second 2', 'ready'])

  open(3)
  failures[3]!(new Error('offline'))
  await flushPromises()
  expect([record.value, state.value]).toEqual([undefined, 'error'])
  reload()
  answers[4]!(null)
  await flushPromises()
  expect(state.value).toBe('missing')
})

it('keeps what is known where an answer says nothing, if it is told to', async () => {
  const answers = [{}, { sum: 5 }, {}, undefined]
  const { record, state, open } = useRecord(async () => answers.shift(), { keeps: true })
  const seen: unknown[] = []
  while (answers.length) {
    await open()
    seen.push([record.value, state.value])
  }
  expect(seen).toEqual([[{}, 'ready'], ...Array.from({ length: 3 }, () => [{ sum: 5 }, 'ready'])])
})

it('runs an action once at a time, and can be tried again after a failure', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const save = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('saved')
  const { busy, error, run } = useAction(save)
  const taps = [run(), run()]
  expect(busy.value).toBe(true)
  expect(await Promise.all(taps)).toEqual([undefined, undefined])
  expect([busy.value, (error.value as Error).message, save.mock.calls.length]).toEqual([false, 'offline', 1])
  expect(await run()).toBe('saved')
  expect(error.value).toBeUndefined()
})

it('offers another try once patience is over, and still takes a late answer', async () => {
  vi.useFakeTimers()
  const answers: ((name: string) => void)[] = []
  const ask = () => new Promise<string>((resolve) => void answers.push(resolve))
  const { record, state, open, reload } = useRecord(ask, { patience: 6000 })
  open()
  vi.advanceTimersByTime(6000)
  expect(state.value).toBe('error')
  reload()
  expect(state.value).toBe('loading')
  vi.advanceTimersByTime(6000)
  answers[1]!('late')
  await flushPromises()
  expect([record.value, state.value]).toEqual(['late', 'ready'])
  vi.useRealTimers()
})

it('waits for one slow answer after the other, but not for a line that is dead', async () => {
  vi.useFakeTimers()
  const late = (data: unknown) => () => new Promise((resolve) => setTimeout(resolve, 3500, data))
  platform.api({ 'GET /product': late('tea'), 'GET /address': late('canal'), 'GET /dead': () => new Promise(() => {}) })
  const order = useRecord(async () => [await requestClient.get('/product'), await requestClient.get('/address')])
  void order.open()
  const seen: string[] = []
  for (let second = 0; second < 8; second++) {
    await vi.advanceTimersByTimeAsync(1000)
    seen.push(order.state.value)
  }
  expect([...new Set(seen), order.record.value]).toEqual(['loading', 'ready', ['tea', 'canal']])

  const dead = useRecord(() => requestClient.get('/dead'))
  void dead.open()
  await vi.advanceTimersByTimeAsync(6000)
  expect(dead.state.value).toBe('error')
  vi.useRealTimers()
})

it('shows what an earlier try brings until a newer one ends, unless something changed in between', async () => {
  const answers: ((name: string) => void)[] = []
  const { record, open } = useRecord(() => new Promise<string>((resolve) => void answers.push(resolve)))
  const shownAfter = async (answer: number) => {
    answers[answer]!(`answer ${answer}`)
    await flushPromises()
    return record.value
  }
  for (let tries = 0; tries < 3; tries++) void open()
  expect([await shownAfter(1), await shownAfter(0), await shownAfter(2)]).toEqual(['answer 1', 'answer 1', 'answer 2'])
  void open()
  tellChange()
  void open()
  expect([await shownAfter(3), await shownAfter(4)]).toEqual(['answer 2', 'answer 4'])
})
