import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { arrivalOptions, firstDate, timesOn } from './choices'
import ColdStartBooking from './ColdStartBooking.vue'
import { useStoreChoice } from './useStoreChoice'

beforeEach(() => platform.storage.clear())

it('offers only times still to come at which the store is open', () => {
  const on = (hour: number, minute = 0) => Date.parse(`2026-05-31T${hour}:${String(minute).padStart(2, '0')}:00+08:00`)
  const hours = '08:30-21:00'
  expect(timesOn('2026-05-31', '', on(20, 30))).toEqual(['21:00', '21:30', '22:00'])
  expect(timesOn('2026-05-31', hours, on(20))).toEqual(['20:30'])
  expect([firstDate('', on(21)), firstDate('', on(22)), firstDate(hours, on(20, 30))]).toEqual(['2026-05-31', '2026-06-01', '2026-06-01'])
  expect(arrivalOptions('', on(21, 59)).map(({ at }) => at)).toEqual(['', '21:00'])
  expect(arrivalOptions(hours, on(20)).map(({ label }) => label)).toEqual(['尽快（现在）', '20:00～21:00'])
})

it('keeps a store of which nothing is told, and offers another in place of one that has gone', async () => {
  platform.api({ 'GET /geo/square/store/7': fail(500, '', 500) })
  const choice = useStoreChoice()
  choice.open({ store_id: '7' })
  await choice.ensureStore()
  expect([choice.state.value, choice.storeId.value, choice.isOpen()]).toEqual(['ready', 7, true])
  platform.api({ 'GET /geo/square/store/7': fail(404, '', 404) })
  await choice.ensureStore()
  expect(choice.storeId.value).toBe(7)

  platform.api({
    'GET /geo/square/store/7': fail(404, '门店不存在'),
    'GET /geo/square/stores': [{ id: 8, store_name: '小河直街店' }],
    'GET /geo/square/store/8': { id: 8, store_name: '小河直街店' },
  })
  await choice.ensureStore()
  expect([choice.state.value, choice.storeLabel.value, choice.isReplaced.value]).toEqual(['ready', '小河直街店', true])
})

it.each([
  [[{ id: 8, name: '小河直街店' }], 8],
  [
    [
      { id: 8, name: '小河直街店' },
      { id: 7, name: '湖滨店' },
    ],
    7,
  ],
  [[], 0],
])('keeps a remembered store that tells nothing only where it is among the stores of the brand: %j', async (stores, storeId) => {
  platform.storage.set('last_store_id', '7')
  platform.api({
    'GET /geo/square/store/7': fail(500, '', 500),
    'GET /geo/square/store/8': fail(500, '', 500),
    'GET /brand-store/list': stores,
  })
  const choice = useStoreChoice()
  choice.open({ brand_id: '5' })
  await choice.ensureStore()
  expect([choice.storeId.value, choice.state.value]).toEqual([storeId, storeId ? 'ready' : 'none'])
})

it('comes back with the room that was picked, not the one it was opened for, and keeps it while no list comes', async () => {
  const rooms = 'GET /brand/5/rooms'
  platform.api({ [rooms]: { list: [{ id: 1 }, { id: 2 }] } })
  const choice = useStoreChoice()
  choice.open({ brand_id: '5', room_id: '1' })
  await choice.loadRooms()
  choice.pickRoom(1)
  await choice.loadRooms()
  expect(choice.roomId.value).toBe(2)
  platform.api({ [rooms]: fail(500, '', 500) })
  await choice.loadRooms()
  expect(platform.storage.get('booking_room_id')).toBe('2')
})

it("stays at the store that was picked when an earlier list comes late, and waits for one that may be another brand's", async () => {
  const stores = [{ id: 1 }, { id: 3 }]
  let answerLate: (answer: unknown) => void = () => {}
  let calls = 0
  platform.api({
    'GET /geo/square/store/1': { id: 1 },
    'GET /brand-store/list': () => (calls++ ? stores : new Promise((resolve) => (answerLate = resolve))),
  })
  const choice = useStoreChoice()
  choice.open({ brand_id: '5' })
  const first = choice.ensureStore()
  await vi.waitFor(() => expect(calls).toBe(1))
  await choice.ensureStore()
  choice.setStore(3)
  answerLate(stores)
  await first
  expect(choice.storeId.value).toBe(3)

  vi.useFakeTimers()
  platform.api({ 'GET /geo/square/store/3': () => new Promise(() => {}) })
  const next = useStoreChoice()
  next.open({ brand_id: '9' })
  void next.ensureStore()
  await vi.advanceTimersByTimeAsync(6500)
  vi.useRealTimers()
  expect([next.storeId.value, next.state.value]).toEqual([3, 'failed'])
})

it.each([
  [{ status: 0, arrive_at: '18:00' }, '今天 18:00 到店'],
  [{ status: 0, arrive_at: '' }, '前方 0 桌'],
  // The staff may call earlier.
  [{ status: 1, arrive_at: '18:00' }, '已叫号，请尽快到店入座'],
])('says of a number %j: %s', (ticket, words) => {
  const form = mount(ColdStartBooking, { props: { queue: { queue_id: 4, queue_no: 'A018', ahead: 0, ...ticket } } })
  expect(form.get('.pk-ink-card').text()).toContain(`A018${words}`)
})
