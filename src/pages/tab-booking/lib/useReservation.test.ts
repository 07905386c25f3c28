import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useReservation } from './useReservation'

it('takes having no table for an answer: nothing is said, and one that was given back elsewhere goes', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /store/reservation/status': { id: 4, reservation_no: 'R4' } })
  const { reservation, load } = useReservation({ storeId: { value: 1 }, store: {} } as never)
  await load()
  platform.api({ 'GET /store/reservation/status': fail(500, '', 500) })
  await load({ quiet: true })
  expect(reservation.value?.id).toBe(4)

  platform.api({ 'GET /store/reservation/status': () => null })
  await load({ quiet: true })
  await load()
  expect([reservation.value, platform.calls('showToast')]).toEqual([undefined, []])
})

it('no longer says that the store declined once another table is asked for', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.api({
    'GET /store/reservation/status': { answer: { refusal: '满了' } },
    'POST /store/reservation/create': { id: 5, reservation_no: 'R5' },
  })
  const { reservation, answered, form, load, submit } = useReservation({ storeId: { value: 1 }, store: {}, paused: {} } as never)
  await load()
  expect(answered.value?.refusal).toBe('满了')
  Object.assign(form, { name: '小明', phone: '13800000001' })
  await submit(0)
  expect([reservation.value?.id, answered.value]).toEqual([5, undefined])
})
