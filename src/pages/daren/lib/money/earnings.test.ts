/*
 * Checks the money helpers on literal answers, and the earnings hook on a page whose API answers
 * are set by each case. Statistics pass through earningsPage and earningOf, single days through
 * buildDailyTrend, and typed sums through sumIn and sumProblem. Cases that count days hand in
 * their own `now`, so their results do not depend on the day they run.
 */
import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { visibleRecords } from './commission'
import { buildDailyTrend, earnedThisWeek, earningOf, earningsPage, isWithdrawalOpen, mayShowEarning } from './earnings'
import { useEarnings } from './useEarnings'
import { sumIn, sumProblem } from './useWithdrawal'

it('reads statistics as one page of records', () => {
  const page = earningsPage({
    stats: {
      available_commission: '20',
      settled_commission: 80,
      commission_details: [
        { id: 1, order_id: 88, commission_amount: 5, status: 0 },
        { id: 2, commission_rate: 12.5, commission_amount: 6, status: 2 },
      ],
      withdraw_history: [{ id: 1, amount: 50, status: 3 }],
    },
  })
  // The names shift on the way: available_commission becomes pending, and settled_commission fills
  // both available and settled.
  expect(page).toMatchObject({
    summary: { pending: 20, available: 80, settled: 80, withdraw_enabled: false },
    pagination: { last_page: 1 },
  })
  // Both kinds have a record 1, which the prefixes c- and w- keep apart. The empty place before
  // the status is the missing time, and the 50 taken out turns negative.
  expect((page.list as []).map((row) => Object.values(earningOf(row)).join('|'))).toEqual([
    'c-1|task|佣金收入|订单 #88|5||pending',
    'c-2|task|佣金收入|佣金比例 12.5%|6||settled',
    'w-1|other|去提现||-50||settled',
  ])
})

// A 1 is not `true` and means closed; null says nothing, so the outer switch decides. Undefined
// lets useEarnings keep what it knew.
it.each([
  [{ summary: { withdraw_enabled: 1 } }, false],
  [{ summary: { withdraw_enabled: null }, withdraw_enabled: true }, true],
  [{ summary: {} }, undefined],
])('knows from %j whether money may leave', (answer, isOpen) => expect(isWithdrawalOpen(answer)).toBe(isOpen))

it('shows the newest sums after all pages were read again, also where the first one alone tells them', async () => {
  let total = 90
  // Page 2 brings neither sums nor days, so reading it must not wipe those of page 1.
  const first = () => ({ summary: { total }, week_trend: [{ label: '5-7', value: 3 }] })
  platform.api({
    'GET /daren/earnings': ({ data: { page } }: { data: { page: number } }) => ({
      ...(Number(page) === 1 && first()),
      list: [{ id: page }],
      pagination: { last_page: 2 },
    }),
  })
  const { model, page } = await openModel(useEarnings)
  await model.loadMore()
  total = 40
  await callHook(page, 'show')
  // 40 shows that the second reading of page 1 replaced the 90 and that page 2 after it left the
  // new sum alone.
  expect([model.items.value.length, model.summary.value?.total, model.trend.value]).toEqual([2, 40, [{ label: '5-7', value: 3 }]])
})

it('adds up the week where nobody tells its sum', async () => {
  const list = ['2026-05-03 20:00:00', '2026-05-04 08:00:00', '2026-05-07 08:00:00'].map((created_at, id) => ({
    id,
    created_at,
    amount: 10 ** id,
  }))
  platform.api({ 'GET /daren/earnings': { list } })
  // 7 May 2026 is a Thursday, so four days count, from Monday the 4th: 10 + 100. The 1 from Sunday
  // stays out.
  expect(await earnedThisWeek(Date.parse('2026-05-07T01:00:00Z'))).toBe(110)
})

it('adds up what came in day by day', () => {
  const now = Date.parse('2026-05-07T01:00:00Z')
  const records = [
    { time: '2026-05-07 08:30:00', amount: 5 },
    { time: '2026-05-07 00:10:00', amount: 2 },
    { time: '2026-05-06 23:59:00', amount: -50 },
    { time: '2026-04-29 12:00:00', amount: 9 },
    { time: '?', amount: 7 },
  ]
  const sums = (days: number) => buildDailyTrend(records, days, now).filter(({ value }) => value)
  // 5 and 2 fall on the same day. The -50 is money that left, 29 April lies eight days back, and
  // "?" is no time.
  expect(sums(7)).toEqual([{ label: '5-7', value: 7 }])
  expect(sums(30)).toEqual([
    { label: '4-29', value: 9 },
    { label: '5-7', value: 7 },
  ])
})

it('says nothing of withdrawals while they are closed', () => {
  const record = (type: string, desc: string) => ({ type, desc, time: '', amount: 1 })
  const records = [record('income', '写一杯茶'), record('income', '提现没有通过'), record('withdraw', ''), record('withdrawal', '')]
  const shown = (filter: '' | 'income' | 'withdraw', isOpen: boolean) => visibleRecords(records, filter, isOpen).length
  // While closed, the income whose text mentions 提现 goes too, leaving one. The filter compares
  // types exactly, so `withdrawal` is not found under `withdraw`.
  expect([shown('', true), shown('withdraw', true), shown('', false), shown('income', false)]).toEqual([4, 1, 1, 1])
  expect(mayShowEarning(earningOf({ title: '提现记录' }), false)).toBe(false)
})

// The number at the start counts, so 12.5abc is 12.5, while abc is 0 and below the least sum of
// 10. Exactly 10 out of 10 may leave; 10.001 may not.
it.each([
  ['12.5abc', 100, undefined],
  ['abc', 100, 'minAmountToast'],
  ['9.99', 100, 'minAmountToast'],
  ['10', 10, undefined],
  ['10.001', 10, 'exceedBalanceToast'],
])('judges a typed %s with %d there', (typed, available, problem) =>
  expect(sumProblem(sumIn(typed), available)).toBe(problem && `darenWithdrawPage.${problem}`),
)
