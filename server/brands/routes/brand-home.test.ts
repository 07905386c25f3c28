import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { NEWCOMER, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('counts whoever follows a brand apart from whoever keeps it', async () => {
  const member = server.logIn(NEWCOMER)
  const brand = () => member.get('/brand/detail?homepage_id=7')
  const before = await brand()
  for (let i = 0; i < 2; i++) await member.post('/brand/favorite', { brand_id: 7 })
  expect(await brand()).toMatchObject({
    is_followed: false,
    is_favorited: true,
    fans_count: before.fans_count,
    favorite_count: before.favorite_count + 1,
  })
  await member.post('/brand/follow', { brand_id: 7 })
  await member.post('/brand/unfavorite', { brand_id: 7 })
  expect(await brand()).toMatchObject({
    is_followed: true,
    is_favorited: false,
    fans_count: before.fans_count + 1,
    favorite_count: before.favorite_count,
  })
  // One button for both.
  expect(await member.post('/community/brand-follow', { homepage_id: 7 })).toMatchObject({ is_followed: false })
})

it('shows the home of a brand to visitors, with nothing that belongs to a member', async () => {
  const { brand, assets, coupons } = await server.visitor.get('/community/brand-home/1')
  expect([brand.is_dining, brand.member_level_name, assets]).toEqual([true, undefined, { points: 0, coupons: 0 }])
  expect(coupons.length).toBeGreaterThan(0)
  expect((await server.logIn(PLAIN_MEMBER).get('/community/brand-home/1')).brand.member_level_name).toBe('银卡会员')
  for (const path of ['/brand-activity/feed', '/brand-news/list', '/devices', '/brand-product/list', '/brand/mini-qr', '/ticket/entry'])
    await server.visitor.get(`${path}?brand_id=1&homepage_id=0&category_id=0`)
  await expect(server.visitor.get('/brand/detail?id=999')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('leads whoever scans a code shown in the campus channel back into it', async () => {
  const { qr_url } = await server.visitor.get('/brand/mini-qr?brand_id=1&partner_id=1&school_id=2&channel_code=a%26b')
  const { pathname, search } = new URL(new URLSearchParams(qr_url.split('?')[1]).get('code')!)
  expect((await server.app.inject(pathname + search)).body).toContain(
    '/pages/venue/brand/index?id=1&#38;partner_id=1&#38;school_id=2&#38;channel_code=a%26b"',
  )
})

it('lists the goods of one brand also when the page names no category', async () => {
  const { list } = await server.visitor.get('/brand-product/list?brand_id=1&category_id=0&kind=product')
  expect(new Set(list.map(({ brand_id }: { brand_id: number }) => brand_id))).toEqual(new Set([1]))
})

it('offers members their dishes at the same prices on the home of the brand and in its member centre', async () => {
  const { member_dishes, signature_dishes } = await server.visitor.get('/community/brand-home/7')
  expect(member_dishes[0]).toMatchObject({ name: '明前龙井', origin_price: 38, member_price: 32 })
  expect(signature_dishes.length).toBeGreaterThanOrEqual(member_dishes.length)
  expect((await server.visitor.get('/brand/member-center?brand_id=7')).member_dishes).toEqual(member_dishes)
})
