import { expect, it, vi } from 'vitest'
import { deviceOrderApi } from '@/api/modules/popup-store'
import { saveSession } from '@/utils/auth'
import { platform } from '@tests/platform'
import { logoOf, productsIn } from './useFlashShop'
import { useReservation } from './useReservation'

const toast = () => platform.calls('showToast').at(-1)?.title

it('names what is missing, then sends the day as a date, and says so only after the server has', async () => {
  vi.useFakeTimers({ now: new Date('2026-05-01T17:00:00Z') })
  saveSession('a.b.c', {})
  const send = vi.spyOn(deviceOrderApi, 'createDeviceOrder').mockRejectedValueOnce(new Error('满了'))
  const { form, slots, problem, chooseSlot, submit } = useReservation(() => '2')
  const missing = [problem.value]
  form.day = 1
  chooseSlot(slots.value[2]!)
  missing.push(problem.value)
  chooseSlot(slots.value[0]!)
  missing.push(problem.value)
  form.name = ' '
  form.phone = '1380000000'
  missing.push(problem.value)
  form.phone += '1'
  missing.push(problem.value)
  form.isAgreed = true
  expect(missing).toEqual(['selectDatePlaceholder', 'timeRequired', 'contactRequired', 'phoneInvalid', 'agreeRequired'])

  await submit()
  send.mockResolvedValueOnce(undefined as never)
  await submit()
  expect(toast()).not.toBe('预约成功')
  expect(form.name).toBe(' ')
  send.mockResolvedValueOnce({ order_id: 1 })
  void submit()
  await vi.advanceTimersByTimeAsync(0)
  expect(toast()).toBe('预约成功')
  // In China it is past midnight already. The same wish keeps its key.
  expect(send.mock.calls[1]![0]).toMatchObject({ date: '2026-05-03', time_slot: '10:00-11:00', people_count: 2, store_id: '2' })
  expect(send.mock.calls[1]).toEqual(send.mock.calls[0])

  // Chosen for tomorrow, it has begun today.
  vi.setSystemTime(new Date('2026-05-02T02:00:00Z'))
  form.day = 0
  expect([problem.value, slots.value.filter(({ isPast }) => isPast).length]).toEqual(['timeRequired', 1])
  vi.useRealTimers()
})

it('reads products and logos as servers send them', () => {
  expect([[{ id: 1 }], { list: [{ id: 1 }] }, { list: '[{"id":1}]' }].map(productsIn)).toEqual([[{ id: 1 }], [{ id: 1 }], [{ id: 1 }]])
  expect(productsIn({ list: 'none' })).toEqual([])
  expect([logoOf('HTTPS://a.cn/b.png'), logoOf('b.png')]).toEqual(['HTTPS://a.cn/b.png', ''])
})
