import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { CREATOR } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('gives each member one coupon of a kind, and no more than there are', async () => {
  server.db.run('UPDATE coupon SET total = 3 WHERE id = 6')
  const claims = await Promise.allSettled([2, 2, 3, 4].map((id) => server.logIn(id).post('/benefits/coupon/receive', { coupon_id: 6 })))
  expect(claims.map((claim) => (claim.status === 'rejected' ? claim.reason.code : 0)).sort()).toEqual([
    0,
    0,
    REFUSED.notClaimable,
    COUPON_REFUSED.held,
  ])
  await expect(server.visitor.post('/benefits/coupon/receive', { coupon_id: 6 })).rejects.toMatchObject({ status: 401 })
  expect(await server.logIn(CREATOR).get('/benefits/coupon/6')).toMatchObject({
    amount: '免费',
    condition: '无门槛',
    claimed: true,
    btnText: '已领取',
  })
})

it('lists coupons, what shops give and what eggs buy, page by page', async () => {
  const { list, pagination } = await server.logIn(CREATOR).get('/benefits/featured?per_page=13')
  const kinds = list.map(({ kind }: { kind: string }) => kind)
  expect(kinds.join()).toMatch(/^(coupon,){7}(digital,){5}exchange$/)
  expect(pagination).toMatchObject({ last_page: 2 })
  // The eggs that welcome a guest are given at the table.
  expect(list[7]).toMatchObject({ title: '免费续杯一次', merchant_id: 1, remaining: expect.any(Number) })
  expect(list[12]).toMatchObject({ action: 'exchange', points: expect.any(Number), kind_tag: '线上权益' })
})
