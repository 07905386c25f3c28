import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { distributionApi } from '@/api/modules/distribution'
import { saveSession } from '@/utils/auth'
import { ifDistributor, rowsIn } from './answers'
import { distributorStats } from './stats'

it('tells who is no distributor from one of whom there is nothing to say yet', async () => {
  saveSession('a', {})
  const answers = [
    null,
    { invite_code: 'A' },
    fail(DISTRIBUTION_REFUSED.notDistributor),
    fail(403, '您还未开通分销员'),
    fail(403, '分销员已冻结'),
    fail(500, '稍后再试'),
    fail(404, '', 404),
  ]
  const read: unknown[] = []
  for (const answer of answers) {
    platform.api({ 'GET /distribution/invite-info': () => answer })
    read.push(await ifDistributor(distributionApi.getDistributionInviteInfo()).catch(() => 'failed'))
  }
  expect(read).toEqual([{}, { invite_code: 'A' }, undefined, undefined, 'failed', 'failed', 'failed'])
})

it('finds the rows of an answer in each of its forms', () => {
  const rows = [{ id: 1 }]
  for (const answer of [rows, { list: rows }, { data: rows }, { data: { list: rows } }]) expect(rowsIn(answer)).toEqual(rows)
  for (const answer of [undefined, {}, { list: null }, { data: {} }]) expect(rowsIn(answer)).toEqual([])
  expect(() => rowsIn({ list: 'x' })).toThrow()
})

it('reads figures under either name, and leaves a sum that is text as it is', () => {
  const stats = (answer: object) => distributorStats(answer as never)
  expect(stats({ data: { totalCommission: '1,234.5', totalTeam: '3', conversionRate: 12.5, user: { name: '小鹿' } } })).toMatchObject({
    total: '1,234.5',
    team: 3,
    rate: 12.5,
    owner: { name: '小鹿' },
    ranking: undefined,
  })
  expect(stats({ order_count: 12, total_orders: 0 })).toMatchObject({ orders: 12, teamOrders: 0 })
  expect(stats({ order_count: 12 })).toMatchObject({ teamOrders: 12 })
})
