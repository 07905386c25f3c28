import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { feeOf } from '@/utils/money'
import { problemOf, rulesOf } from './transfer'
import { useTransfer } from './useTransfer'

it('reckons the fee exactly, and always in whole eggs', () => {
  const fees = [
    [150, 1.5, 3],
    [100, 0.5, 1],
    [3000, 1.1, 33],
    [1000, 1, 10],
    [0, 1, 0],
    [500, 0, 0],
  ] as const
  for (const [amount, rate, fee] of fees) expect(feeOf(amount, rate), `${rate} % of ${amount}`).toBe(fee)
})

it.each([
  ['nothing loaded', undefined, {}, { key: 'rulesLost' }],
  ['no rules for this member', {}, {}, { key: 'levelDisabled' }],
  ['switched off for all', { global_enabled: false, enable_transfer: false }, {}, { key: 'globalDisabled' }],
  ['nobody named', { fee_rate: 1 }, { to: '' }, { key: 'errTarget' }],
  ['a name in place of a number', { fee_rate: 1 }, { to: '阿栗' }, { key: 'errTargetId' }],
  ['no amount and no minimum', { min_amount: 0 }, { amount: 0 }, { key: 'errMin', n: 1 }],
  ['below the usual minimum', { fee_rate: 0 }, { amount: 99 }, { key: 'errMin', n: 100 }],
  ['above the maximum', { max_per_transfer: '1000' }, { amount: 2000, balance: 9000 }, { key: 'errMax', n: 1000 }],
  ['enough without the fee only', { fee_rate: 1 }, { amount: 1000 }, { key: 'errBalance' }],
  ['enough with the fee', { fee_rate: 1, today_count_remaining: null }, { amount: 990 }, undefined],
  ['no more times today', { today_count_remaining: 0 }, {}, { key: 'errDailyCount' }],
  ['no more eggs today', { today_amount_remaining: 0 }, {}, { key: 'errDailyLimit' }],
  ['no limit of eggs', { today_amount_remaining: -1 }, {}, undefined],
])('checks a transfer: %s', (_, settings, wish, problem) => {
  expect(problemOf({ to: '2', amount: 500, balance: 1000, ...wish }, rulesOf(settings))).toEqual(problem)
})

it('leaves it to the answer whether a member is there and has the eggs, as some show their page to nobody', async () => {
  saveSession('token', { id: 9 })
  platform.api({
    'GET /integral-transfer/settings': { global_enabled: true, available_integral: 900 },
    'GET /integral/account': { available_integral: 900 },
    'GET /community/users/404/profile': fail(REFUSED.memberMissing, '用户不存在'),
    'POST /integral-transfer/execute': fail(REFUSED.memberMissing, '没有这位会员'),
  })
  const { model } = await openModel(useTransfer)
  await model.load()
  Object.assign(model.form, { to: '404', amount: '100' })
  await model.send()
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['没有这位会员'])

  // Without a word in the answer nobody has confirmed it, and only the balance tells.
  platform.api({ 'POST /integral-transfer/execute': () => null, 'GET /integral-transfer/settings': { available_integral: 800 } })
  await model.send()
  expect([platform.calls('showToast').length, model.balance.value]).toEqual([1, 800])
})

it('asks nobody to send eggs who has left the page before the receiver’s name came', async () => {
  saveSession('token', { id: 9 })
  platform.api({
    'GET /integral-transfer/settings': { global_enabled: true, available_integral: 900 },
    'GET /integral/account': { available_integral: 900 },
    'GET /community/users/2/profile': () => (page.unmount(), { user: { nickname: '阿栗' } }),
  })
  const { page, model } = await openModel(useTransfer)
  await model.load()
  Object.assign(model.form, { to: '2', amount: '100' })
  await model.send()
  expect(platform.calls('showModal')).toEqual([])
})
