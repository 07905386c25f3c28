import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useWallet } from './useWallet'
import { unbroken } from '@tests/unbroken'

const ROWS = [
  { id: 3, amount: -500, type: 'withdraw', type_text: '金蛋提现', created_at: '2026-05-02 10:00:00' },
  { id: 2, amount: 6, type: 'task', remark: '看广告', created_at: '2026-05-01 10:00:00' },
  { id: 1, amount: 0, created_at: '2026-04-30 10:00:00' },
]
const RULES = { withdraw_enabled: 1, withdrawable_integral: 80 }

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-05-09'), toFake: ['Date'] })
  saveSession('token', { id: 9 })
})
afterEach(() => void vi.useRealTimers())

async function open(answers: Record<string, unknown>) {
  platform.api({
    'GET /integral/account': { available_integral: 1286, ad_integral: 0 },
    'GET /integral/records': { list: ROWS },
    'GET /wallet/withdraw-rules': RULES,
    ...answers,
  })
  const { model: wallet } = await openModel(useWallet)
  return wallet
}

it('counts ad coins from the ledger where the account does not know them', async () => {
  const { balance, recent, withdrawal } = await open({})
  // Three lists of the ledger, each with the one row.
  expect(balance).toMatchObject({ available: 1286, withdrawable: 80, frozen: undefined, adCoins: 18 })
  expect(recent.value.map(({ title, note, amount, coins }) => [title, note, amount, coins])).toEqual([
    ['金蛋提现', unbroken('5 月 2 日'), '−500', false],
    ['看广告', unbroken('5 月 1 日'), '+6', true],
    ['金蛋支出', unbroken('4 月 30 日'), '0', false],
  ])
  expect(withdrawal.isShown.value).toBe(true)
})

it('says nothing of withdrawals while they are closed, and keeps what it shows when a load fails', async () => {
  const { balance, recent, withdrawal, loadWallet } = await open({ 'GET /wallet/withdraw-rules': fail(500, '', 500) })
  expect([withdrawal.isShown.value, recent.value.length]).toEqual([false, 2])
  platform.api({ 'GET /integral/account': fail(500, '', 500), 'GET /wallet/withdraw-rules': RULES })
  await expect(loadWallet()).rejects.toThrow()
  expect([balance.available, recent.value.length, withdrawal.isShown.value]).toEqual([1286, 3, true])
})

it("marks the eggs that can't be paid out, as its rules say, unless nothing can be now", async () => {
  const row = { type: 'task', remark: '看看今天有什么券', amount: 10, created_at: '2026-05-01 10:00:00' }
  const list = [
    { ...row, id: 2, is_spend_only: true },
    { ...row, id: 1 },
  ]
  const { recent, loadWallet } = await open({ 'GET /integral/records': { list } })
  const marks = () => recent.value.map(({ note }) => note.includes('不能提现'))
  expect(marks()).toEqual([true, false])
  platform.api({ 'GET /wallet/withdraw-rules': { withdraw_enabled: 0 } })
  await loadWallet()
  expect(marks()).toEqual([false, false])
})
