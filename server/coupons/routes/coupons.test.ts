import { afterAll, beforeAll, expect, it } from 'vitest'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { CREATOR, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it("counts a member's coupons of every kind, whichever is asked for", async () => {
  const { list, category_counts } = await server.logIn(PLAIN_MEMBER).get('/coupons/mine?category=discount&limit=20')
  expect([list.map(({ type }: { type: number }) => type), category_counts]).toEqual([
    [2],
    { all: 4, full_reduction: 1, discount: 1, fixed_amount: 1, new_user: 0 },
  ])
  expect((await server.logIn(PLAIN_MEMBER).get('/coupons/mine?status=expired')).list).toMatchObject([{ status: 'expired' }])
  // Somebody else's is not there for others.
  await expect(server.logIn(CREATOR).get(`/coupons/detail?id=${list[0].id}&source=legacy`)).rejects.toMatchObject({
    code: COUPON_REFUSED.missing,
  })
})

it('lets a free coupon pay the money part of a small thing, once', async () => {
  const member = server.logIn(CREATOR)
  const card = async () => (await member.get('/coupons')).list.find(({ id }: { id: number }) => id === 6)
  expect(await card()).toMatchObject({ status: 'available', btnText: '立即领取', claimed: false })
  await member.post('/coupons/6/receive')
  expect(await card()).toMatchObject({ status: 'available', btnText: '已领取', claimed: true })

  const {
    list: [ownCoupon],
  } = await member.get('/coupons/mine')
  const { products } = await member.get(`/coupons/detail?id=${ownCoupon.id}&source=legacy`)
  expect(products.length).toBeGreaterThan(0)
  expect(products.every(({ price }: { price: number }) => price <= ownCoupon.discount_value)).toBe(true)

  const { order_id } = await member.post('/exchanges/brand-orders', {
    product_id: 111,
    quantity: 1,
    coupon_id: ownCoupon.id,
    address_id: 2,
  })
  expect(await member.get(`/exchanges/brand-orders/${order_id}`)).toMatchObject({ coupon_discount: 19 })
  expect(await card()).toMatchObject({ status: 'expired', btnText: '已使用' })
  expect((await member.get('/coupons/mine')).list[0]).toMatchObject({ status: 'used' })
})
