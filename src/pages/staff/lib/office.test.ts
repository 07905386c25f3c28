import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { staffOfficeApi } from '@/api/modules/staff-office'
import * as auth from '@/utils/auth'
import './texts-office'
import { recipientOf, useCoinGift } from './useCoinGift'
import { useOfficeEdit } from './useOfficeEdit'

it.each([
  ['13800000002', { to_phone: '13800000002' }],
  ['+86 138 0000 0002', { to_phone: '13800000002' }],
  ['23800000002', { to_user_id: 23_800_000_002 }],
  [' 10086 ', { to_user_id: 10_086 }],
  ['138 0000', undefined],
])('reads the guest %j', (typed, to) => expect(recipientOf(typed)).toEqual(to))

it('keeps the key of a gift whose answer got lost, and takes a new one for any other gift', async () => {
  vi.spyOn(auth, 'getAccessToken').mockReturnValue('token')
  const options = { balance: 500, single_limit: 0, daily_limit: 500, today_transferred: 0, remaining_daily: 500 }
  const getOptions = vi.spyOn(staffOfficeApi, 'getCoinGiftOptions').mockResolvedValue(options)
  const send = vi.spyOn(staffOfficeApi, 'sendCoinGift').mockRejectedValue(new Error('lost'))
  const { form, load, give, lastGift, problem } = useCoinGift()
  Object.assign(form, { recipient: '10086', amount: '20' })
  await give()
  expect(send).not.toHaveBeenCalled()
  await load()
  await Promise.all([give(), give()])
  expect([problem.value, form.amount]).toEqual(['lost', '20'])
  // It may have been the last that could be given today.
  getOptions.mockResolvedValueOnce({ ...options, remaining_daily: 0 })
  await load()
  await give()
  await load()
  form.recipient = '10087'
  await give()
  send.mockResolvedValue({ to_user_name: '阿栗', amount: 20, balance_after: 480 })
  await give()
  expect([lastGift.value?.to_user_name, form.recipient, form.amount]).toEqual(['阿栗', '10087', ''])
  form.amount = '20'
  await give()
  const [first, again, other, arrived, next] = send.mock.calls.map(([gift]) => gift.request_id)
  expect(first).toMatch(/^scg_[\da-z]+_[\da-z]{1,8}$/)
  expect([again, arrived, new Set([first, other, next]).size, send.mock.calls.length]).toEqual([first, other, 3, 5])
})

it('reads what may be given in any form, and counts off a gift without an answer though the limits do not load again', async () => {
  vi.spyOn(auth, 'getAccessToken').mockReturnValue('token')
  const toldOptions = { balance: '1,500.00', single_limit: null, remaining_daily: '500' } as never
  const getOptions = vi.spyOn(staffOfficeApi, 'getCoinGiftOptions').mockResolvedValue(toldOptions)
  vi.spyOn(staffOfficeApi, 'sendCoinGift').mockResolvedValue(null as never)
  const { form, load, give, lastGift, options } = useCoinGift()
  await load()
  expect([options.balance, options.single_limit, options.remaining_daily]).toEqual([1500, 0, 500])
  Object.assign(form, { recipient: '10086', amount: '20' })
  getOptions.mockRejectedValue(new Error('lost'))
  await give()
  expect(lastGift.value).toEqual({ amount: 20 })
  expect([options.balance, options.remaining_daily]).toEqual([1480, 480])
})

it('sends what was touched, an emptied field too, the rest as it is now, and turns nothing back for a second tap', async () => {
  const send = vi.fn().mockRejectedValueOnce(new Error('lost')).mockResolvedValue({})
  const desk = { place: { value: { brand_id: 7 } }, reload: vi.fn().mockResolvedValue(undefined) }
  const fill = ({ stock }: { stock: number }) => ({
    price: '38.00',
    member_price: '32.00',
    stock: String(stock),
    stock_was: String(stock),
  })
  const tea = { id: 5, stock: 9 }
  const readAll = () => Promise.resolve({ list: [{ ...tea, stock: 7 }] })
  const { act, edit, close, draft, save, isEditing } = useOfficeEdit<typeof tea>(desk, { send, fill, readAll })
  await act(tea, 'toggle')
  await act(tea, 'toggle')
  await flushPromises()
  await act(tea, 'toggle')
  const [lost, again, next] = send.mock.calls.map(([, body]) => body)
  expect([again, next.idempotency_key === lost.idempotency_key]).toEqual([lost, false])
  edit(tea)
  draft.member_price = ''
  // A tap beside the sheet, or a look at another dish.
  close()
  edit({ ...tea, stock: 8 })
  await save()
  const shown = { brand_id: 7, action: 'quick_edit', price: '38.00', member_price: '', stock: '7', stock_was: '7' }
  expect(send).toHaveBeenLastCalledWith(5, { ...shown, idempotency_key: expect.any(String) })
  expect(isEditing.value).toBe(false)
  // Two were ordered while the sheet stood open.
  edit(tea)
  draft.stock = '20'
  await save()
  expect(send).toHaveBeenLastCalledWith(5, expect.objectContaining({ stock: '20', stock_was: '9' }))
})
