import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { useQueue } from './useQueue'

const wish = { party_size: 2, arrive_type: 'now', arrive_at: '' } as const

it('drops what a store says that was left meanwhile', async () => {
  saveSession('a.b.c', { id: 7 })
  const storeId = ref(1)
  const queue = useQueue(storeId)
  const ticket = { queue_id: 4, queue_no: 'A018', status: 0, ahead: 3, reward: 200 }
  platform.api({ 'POST /store/queue/take': ticket, 'GET /store/queue/status': { ...ticket, next_reward: 0 } })

  const answers = [queue.take(wish), queue.refresh()]
  storeId.value = 2
  expect(await Promise.all(answers)).toEqual(['left', undefined])
  expect(queue.ticket.value).toBeUndefined()
  expect(await queue.take(wish)).toMatchObject({ queue_no: 'A018' })
  expect(queue.ticket.value?.ahead).toBe(3)
})

it('keeps a number that was just taken, whatever was asked for before', async () => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 7 })
  const queue = useQueue(ref(1))
  const answers: ((answer: unknown) => void)[] = []
  platform.api({
    'GET /store/queue/status': () => new Promise((resolve) => void answers.push(resolve)),
    'POST /store/queue/take': { queue_id: 4, queue_no: 'A018', status: 0 },
  })
  const reading = queue.refresh()
  await vi.advanceTimersByTimeAsync(10)
  await queue.take(wish)
  answers[0]!({ next_reward: 200 })
  await vi.advanceTimersByTimeAsync(10_000)
  await reading
  expect(queue.ticket.value?.queue_no).toBe('A018')
  vi.useRealTimers()
})

it('takes a number that is seen before its answer has come, and hears nothing of it later', async () => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 7 })
  const queue = useQueue(ref(1))
  platform.api({
    'GET /store/queue/status': { queue_id: 4, queue_no: 'A018', status: 0 },
    'POST /store/queue/take': () => new Promise(() => {}),
  })
  const taken = queue.take(wish)
  await vi.advanceTimersByTimeAsync(100)
  await queue.refresh({ quiet: true })
  expect([await taken, queue.submitting.value]).toMatchObject([{ queue_no: 'A018' }, false])
  await vi.advanceTimersByTimeAsync(40_000)
  expect([platform.calls('showLoading'), platform.calls('showToast')]).toEqual([[], []])
  vi.useRealTimers()
})

it('keeps the number while nothing can be read, and does not claim that there is none', async () => {
  saveSession('a.b.c', { id: 7 })
  const queue = useQueue(ref(1))
  const read = (answer: unknown) => {
    platform.api({ 'GET /store/queue/status': answer })
    return queue.refresh()
  }
  await read(fail(500, ''))
  expect(queue.isUnknown.value).toBe(true)
  await read({ queue_id: 4, queue_no: 'A018', status: 0 })
  for (const failure of [fail(500, ''), fail(REFUSED.tooOften, '')]) {
    await read(failure)
    expect([queue.isUnknown.value, queue.ticket.value?.queue_no]).toEqual([false, 'A018'])
  }
})

it('tells of a number that was passed while one was waiting', async () => {
  saveSession('a.b.c', { id: 7 })
  const missed: string[] = []
  const queue = useQueue(ref(1), ({ queue_no }) => missed.push(queue_no))
  for (const status of [0, 5, 5]) {
    platform.api({ 'GET /store/queue/status': { queue_id: 4, queue_no: 'A018', status, next_reward: 200 } })
    await queue.refresh()
    await flushPromises()
  }
  expect([missed, queue.ticket.value, queue.passed.value?.queue_no, queue.nextReward.value]).toEqual([['A018'], undefined, 'A018', 200])

  platform.api({ 'GET /store/queue/status': { queue_id: 5, queue_no: 'A019', status: 2, table_name: '窗边 1' } })
  await queue.refresh()
  expect([queue.passed.value, queue.seated.value]).toEqual([undefined, { queue_no: 'A019', table_name: '窗边 1' }])
})

it('remembers what a number brings where the store names it but once', async () => {
  saveSession('a.b.c', { id: 7 })
  const queue = useQueue(ref(1))
  const rewards: unknown[] = []
  for (const answer of [{ queue_no: 'A018', reward: 200 }, { queue_no: 'A018', reward: 0 }, {}]) {
    platform.api({ 'GET /store/queue/status': answer })
    await queue.refresh()
    rewards.push(queue.ticket.value?.reward ?? queue.nextReward.value)
  }
  expect([queue.ticket.value, rewards]).toEqual([undefined, [200, 200, 200]])
})
