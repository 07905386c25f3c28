import { expect, it } from 'vitest'
import { groupByDay, groupByMonth, movementOf, recordOf } from './ledger'
import { unbroken } from '@tests/unbroken'

const DAY = 24 * 3600_000
const row = (created_at: string, more = {}) => ({ id: created_at, amount: 5, created_at, ...more })

it('reads a movement by the rules of each list', () => {
  expect(movementOf(row('2024-05-02T08:07:09', { remark: '每日签到', source_type: 'ad_reward' }))).toMatchObject({
    title: '每日签到',
    time: unbroken('2024 年 5 月 2 日 08:07'),
    amount: '+5',
    coins: true,
  })
  expect(movementOf({ amount: -1030 })).toMatchObject({ title: '金蛋支出', income: false, amount: '−1,030' })
  expect(movementOf({ amount: 0 })).toMatchObject({ income: false, amount: '0' })
  expect(movementOf({ integral: -30, desc: '抽奖', create_time: '2024-05-02 08:07:09' })).toMatchObject({
    title: '抽奖',
    amount: '−30',
    time: unbroken('2024 年 5 月 2 日 08:07'),
  })
  expect(recordOf({ integral: 0 })).toMatchObject({ income: true, amount: '+0' })
  expect(recordOf({ amount: -30, type: 'signin' })).toMatchObject({ income: false, amount: '−30' })
})

it('keeps all of a month together, and names today', () => {
  const months = groupByMonth([row('2024-05-03 08:00'), row('2024-04-30 08:00'), row('2024-05-01 08:00')])
  expect(months.map(({ key, rows }) => [key, rows.length])).toEqual([
    ['2024-05', 2],
    ['2024-04', 1],
  ])
  const days = groupByDay([{ id: 1, amount: 5 }, { id: 2, amount: 5, created_at: Date.now() - DAY }, row('someday')])
  expect(days.map(({ title }) => title)).toEqual(['今天', '昨天', 'someday'])
})
