import { expect, it, vi } from 'vitest'
import { staffApi } from '@/api/modules/staff'
import { staffCodesApi } from '@/api/modules/staff-codes'
import { codeIn } from '@/utils/scan-code'
import './texts-codes'
import { actionFor } from './codes'
import { readStaffCode } from './staff-code'
import { useCounter } from './useCounter'

it('finds the code in what was scanned, and the one thing to do with it', () => {
  const texts = {
    ' 53001 ': '53001',
    'https://x.cn/a?x=1&code=AB%2FC': 'AB/C',
    'code=100%': '100%',
    'https://x.cn/?barcode=1': 'https://x.cn/?barcode=1',
  }
  for (const [scanned, code] of Object.entries(texts)) expect(codeIn(scanned)).toBe(code)
  expect(actionFor({ type: 'coupon', actions: ['scene_verify', 'coupon_verify'] })).toBe('coupon_verify')
  expect(actionFor({ type: 'device_pickup', actions: ['open_door'] })).toBe('')
  expect(actionFor({ type: 'member_pass' })).toBe('stored_value_consume')
})

it('reads whose staff code was scanned, however it was passed on', () => {
  const key = 'AB'.repeat(16)
  const read = { key: key.toLowerCase(), staffId: 0 }
  const nobody = { key: '', staffId: 0 }
  for (const [query, found] of [
    [{ key }, read],
    [{ key: key.slice(1), scene: encodeURIComponent(encodeURIComponent(`x=1&staff_key=${key}`)) }, read],
    [{ scene: 'S12' }, { key: '', staffId: 12 }],
    [{ scene: 's0' }, nobody],
    [{ scene_value: 'sx' }, nobody],
    [{ scene: '100%' }, nobody],
  ] as const)
    expect(readStaffCode(query)).toEqual(found)
})

it('charges only the guest whose code the server has just told of, and the same wish under the same key', async () => {
  const pass = { type: 'member_pass', status: 'available', actions: ['stored_value_consume'] }
  const resolve = vi.spyOn(staffApi, 'resolveStaffScan')
  const verify = vi.spyOn(staffCodesApi, 'verify').mockRejectedValue(new Error('lost'))
  const counter = useCounter()
  let tellFirst: (answer: object) => void = () => {}
  resolve.mockReturnValueOnce(new Promise((tell) => (tellFirst = tell)))
  const first = counter.resolve('first')
  resolve.mockRejectedValueOnce(new Error('unreadable'))
  await counter.resolve('second')
  tellFirst(pass)
  await first
  counter.type('5')
  counter.consume()
  expect([counter.found.value, verify.mock.calls.length]).toEqual([{}, 0])

  resolve.mockResolvedValueOnce(pass)
  await counter.resolve('third')
  for (const key of '12.505') counter.type(key)
  await Promise.all([counter.consume(), counter.consume()])
  await counter.consume()
  for (const key of ['del', 'del']) counter.type(key)
  await counter.consume()
  const [lost, again, other] = verify.mock.calls.map(([body]) => body)
  expect(lost).toMatchObject({
    code: 'third',
    amount: 12.5,
    idempotency_key: expect.stringMatching(/^brand-staff:stored_value_consume:\d+:[\da-z]{1,8}$/),
  })
  expect([again, verify.mock.calls.length]).toEqual([lost, 3])
  expect(other?.idempotency_key).not.toBe(lost?.idempotency_key)
})

it('shows what a colleague did who topped up or charged the same page first', async () => {
  const pass = { type: 'member_pass', status: 'available', brand_id: 7, actions: ['stored_value_consume', 'stored_value_topup'] }
  const resolve = vi.spyOn(staffApi, 'resolveStaffScan').mockResolvedValueOnce(pass)
  vi.spyOn(staffCodesApi, 'getPackages').mockResolvedValue({ packages: [{ id: 70 }] })
  vi.spyOn(staffCodesApi, 'topUp').mockRejectedValue(Object.assign(new Error('done'), { bizCode: 60004 }))
  const counter = useCounter()
  await counter.resolve('one')
  await counter.openTopUp()
  counter.choose('70')
  resolve.mockResolvedValueOnce({ ...pass, balance: 100, actions: ['stored_value_consume'] })
  await counter.topUp()
  expect([counter.chosen.value, counter.found.value.balance]).toEqual([undefined, 100])

  const verify = vi.spyOn(staffCodesApi, 'verify').mockRejectedValue(Object.assign(new Error('done'), { bizCode: 60004 }))
  resolve.mockResolvedValueOnce({ ...pass, status: 'expired', actions: [] })
  counter.type('5')
  await counter.consume()
  await vi.waitFor(() => expect(counter.found.value.status).toBe('expired'))
  expect(verify).toHaveBeenLastCalledWith(expect.objectContaining({ brand_id: 7 }))
})

it('empties the page when the next guest is scanned, and brings the former one back only after going back', async () => {
  const pass = { type: 'member_pass', status: 'available', actions: ['stored_value_consume'] }
  vi.spyOn(staffApi, 'resolveStaffScan').mockResolvedValue(pass)
  const counter = useCounter()
  for (const [errMsg, shown] of [
    ['scanCode:fail', ''],
    ['scanCode:fail cancel', 'first'],
  ] as const) {
    await counter.resolve('first')
    let end: (result: object) => void = () => {}
    vi.stubGlobal('uni', { ...uni, scanCode: ({ fail }: { fail: typeof end }) => void (end = fail), showToast: () => {} })
    const scan = counter.scan()
    expect(counter.found.value).toEqual({})
    end({ errMsg })
    await scan
    await vi.waitFor(() => expect([counter.code.value, counter.found.value]).toEqual([shown, shown ? pass : {}]))
  }
  vi.unstubAllGlobals()
})
