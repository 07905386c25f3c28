import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { bookUnseen } from '../../eggs/unseen-work'
import { CREATOR, NEWCOMER, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/** In the brand's own shop. */
const shopOf = (brandId: number) =>
  server.db.one<{ latitude: number; longitude: number }>('SELECT latitude, longitude FROM store WHERE brand_id = :brandId', { brandId })!
const eggs = async (member: ReturnType<TestServer['logIn']>) => (await member.get('/integral/account')).available_integral

it("uses a coupon up once, and never somebody else's", async () => {
  const [member, other] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const [{ id, code, merchant_id }, , , expired] = (await member.get('/coupons/mine')).list
  await expect(member.post('/coupons/verify', { code: expired.code })).rejects.toMatchObject({ message: '这张券已经过期' })
  await expect(other.post('/coupons/verify', { code })).rejects.toMatchObject({
    code: COUPON_REFUSED.missing,
    message: '没有找到这个码，请核对后再试',
  })

  const before = await eggs(member)
  const body = { code, idempotency_key: 'a', ...shopOf(merchant_id) }
  const answer = await member.post('/coupons/verify', body)
  expect(answer).toMatchObject({ success: true, code, value: expect.any(String), points: 10, order_id: 0 })
  // The first answer got lost.
  expect(await member.post('/coupons/verify', body)).toEqual(answer)
  await expect(member.post('/coupons/verify', { code })).rejects.toMatchObject({
    message: expect.stringMatching(`^这个码已经用过了：2026-05-01 10:00，${answer.store}`),
  })
  expect(await eggs(member)).toBe(before + 10)
  expect((await member.get('/coupons/verifications')).list[0]).toEqual(answer)
  expect((await other.get(`/coupons/verifications?id=${answer.id}`)).list).toEqual([])
  // Gone at the checkout.
  const { list } = await member.get('/exchanges/available-coupons?product_id=9&amount=100')
  expect(list.map((coupon: { id: number }) => coupon.id)).not.toContain(id)
})

it('hands over what a code stands for, which excludes calling the order off', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const { code, brand_id } = server.db.one<{ code: string; brand_id: number }>('SELECT * FROM purchase WHERE id = 5')!
  expect(await member.post('/coupons/verify', { code, ...shopOf(brand_id) })).toMatchObject({ type: '到店券', order_id: 5, points: 10 })
  expect(await member.get('/orders/5')).toMatchObject({ status: 3 })
  await expect(member.post('/orders/5/cancel')).rejects.toMatchObject({ code: REFUSED.notNow })

  const { order_id } = await member.post('/exchanges/orders', { product_id: 5, quantity: 1 })
  await member.post(`/orders/${order_id}/cancel`)
  const called = server.db.one<{ code: string }>('SELECT code FROM purchase WHERE id = :order_id', { order_id })!
  await expect(member.post('/coupons/verify', called)).rejects.toMatchObject({ message: '这个码现在不能用' })
})

it('takes for a guest whoever used a coupon in one of the shops, not at home', async () => {
  const member = server.logIn(NEWCOMER)
  const shops = server.db.all<{ id: number; latitude: number; longitude: number }>(
    'SELECT * FROM store WHERE brand_id = (SELECT brand_id FROM store GROUP BY brand_id HAVING COUNT(*) > 1 LIMIT 1)',
  )
  const brand = server.db.one<{ brand_id: number }>('SELECT brand_id FROM store WHERE id = :id', shops[0]!)!
  server.db.run('UPDATE coupon SET brand_id = :brand_id', brand)
  const coupons = server.db.all<{ id: number }>('SELECT id FROM coupon')
  const use = (code: string, place = {}) => {
    const coupon_id = coupons.pop()!.id
    server.db.insert('held_coupon', { member_id: NEWCOMER, coupon_id, code, received_at: server.now(), expires_at: server.now() + 1e9 })
    return member.post('/coupons/verify', { code, ...place })
  }
  const visits = async () => (await member.get('/review/store/visits')).store_ids
  const before = await visits()
  await use('900000000001')
  await use('900000000002', { latitude: 1, longitude: 1 })
  expect(await visits()).toEqual(before)
  expect(await use('900000000003', shops[1])).toMatchObject({ points: 10 })
  expect((await visits()).sort()).toEqual([...before, shops[1]!.id].sort())
  // Only the phone says so: it counts among what a day brings for such things.
  bookUnseen(server.db, { memberId: NEWCOMER, amount: 290, kind: 'activity', title: '', source: 'rest of the day' }, server.now())
  expect(await use('900000000004', shops[1])).toMatchObject({ points: 1 })
})
