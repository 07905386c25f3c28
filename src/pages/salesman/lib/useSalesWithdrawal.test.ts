import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { salespersonApi } from '@/api/modules/salesperson'
import { saveSession } from '@/utils/auth'
import * as dialogs from '@/utils/dialog'
import { useSalesWithdrawal } from './useSalesWithdrawal'

const toasts = () => platform.calls('showToast').map(({ title }) => title)

async function open(available_balance: number, real_name_verified: unknown = true) {
  platform.api({
    'GET /salesperson/commission-summary': { available_balance, withdraw_enabled: true },
    'GET /salesperson/commission': { list: [] },
    'GET /user/security-info': { real_name_verified },
  })
  const page = useSalesWithdrawal()
  await page.reload()
  return page
}

beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
})

it('marks the sum that stands in the field, and none that the balance has cut down', async () => {
  const { typed, type, take, chosen, isValid } = await open(50.5)
  take(0)
  expect([typed.value, chosen.value, isValid.value]).toEqual(['50.5', -1, true])
  take(3)
  expect([typed.value, chosen.value]).toEqual(['50.5', 3])
  for (const [text, ok] of [
    ['9.99', false],
    ['10', true],
    ['50.51', false],
    ['abc', false],
    ['10abc', true],
  ] as const) {
    await type(text)
    expect([text, isValid.value]).toEqual([text, ok])
  }
  const even = await open(500)
  even.take(3)
  expect(even.chosen.value).toBe(3)
  await even.type('500')
  expect(even.chosen.value).toBe(1)
})

it.each([
  [undefined, false],
  [1, false],
  ['0', true],
])('with %j for a name that was shown asks for it: %s', async (answer, asks) => {
  const { isUnknown } = await open(100, answer ?? null)
  expect(isUnknown.value).toBe(asks)
})

it('asks for what it has shown, says why it was refused, and takes the same sum anew after success', async () => {
  const confirm = vi.spyOn(dialogs, 'confirmDialog').mockResolvedValue(true)
  const withdraw = vi
    .spyOn(salespersonApi, 'withdraw')
    .mockRejectedValueOnce(Object.assign(new Error('请先完成实名认证'), { bizCode: REFUSED.applicationState }))
  withdraw.mockResolvedValueOnce(undefined as never).mockResolvedValue({ withdraw_no: 'C1' })
  const { typed, type, submit } = await open(100)
  await type('12.345')
  await submit()
  expect(confirm.mock.calls[0]![0].note).toContain('¥12.34')
  expect([toasts(), typed.value]).toEqual([['请先完成实名认证'], '12.34'])
  // An answer that holds nothing promises no money.
  await submit()
  expect([toasts(), typed.value]).toEqual([['请先完成实名认证'], '12.34'])
  await submit()
  expect([toasts().at(-1), typed.value]).toEqual(['提现申请已提交', ''])
  await type('12.34')
  await submit()
  const [first, second, , last] = withdraw.mock.calls.map(([wish]) => wish)
  expect(first).toMatchObject({ amount: 12.34 })
  expect(second).toEqual(first)
  expect(last!.idempotency_key).not.toBe(first!.idempotency_key)
})
