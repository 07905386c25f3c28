import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { RESERVATION } from '@/api/codes/reservation'
import { balanceOf } from '../../eggs/ledger'
import { addMember } from '../../members/members'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const claimed = (list: { claimed: boolean; id: number; kind: string }[]) =>
  list.filter((each) => each.claimed).map(({ kind, id }) => `${kind} ${id}`)

it('gives each benefit once to each member, and the last one to one of them', async () => {
  const [one, other] = [server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_OWNER)]
  server.db.run('UPDATE brand_benefit SET total = 1 WHERE id = 4')
  const answers = await Promise.allSettled(
    [one, one, other].map((member) => member.post('/brand-benefit/claim', { kind: 'digital', id: 4, brand_id: 13 })),
  )
  expect(answers.map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled', 'rejected'])
  expect(server.db.all('SELECT * FROM held_benefit WHERE benefit_id = 4')).toHaveLength(1)
  const { my, benefits } = await one.get('/brand-benefit/list?brand_id=13')
  expect([my[0].code.length, claimed(benefits)]).toEqual([8, ['digital 4']])
  expect((await other.get('/brand-benefit/list?brand_id=13')).benefits).not.toContainEqual(
    expect.objectContaining({ kind: 'digital', id: 4 }),
  )
})

it('hands out a free sample once, and shows the same order to whoever asks again', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const { device_benefits } = await member.get('/brand-benefit/list?brand_id=12')
  const wish = { kind: 'device', product_id: device_benefits[0].product_id, brand_id: 12 }
  const first = await member.post('/brand-benefit/claim', wish)
  expect(await member.post('/brand-benefit/claim', wish)).toEqual({ already_claimed: true, order_id: first.order_id })
  expect((await member.get('/brand-benefit/my')).list).toMatchObject([{ kind: 'device', order_id: first.order_id, status: 'available' }])
  // Other samples cost something.
  await expect(member.post('/brand-benefit/claim', { kind: 'device', product_id: 33 })).rejects.toMatchObject({
    code: REFUSED.notClaimable,
  })
})

it('hands out samples near the member, else near their brand, and names the machine where one waits', async () => {
  const nearest = '小河直街游客中心冰柜'
  server.db.run('UPDATE device_stock SET stock = 1 WHERE product_id = 31 AND device_id = (SELECT id FROM device WHERE name = :nearest)', {
    nearest,
  })
  const member = server.logIn(POTTERY_OWNER)
  const shown = async () => (await member.get('/brand-benefit/list?brand_id=12')).device_benefits[0].description
  expect(await shown()).toContain(nearest)
  const ofMember = await member.get('/brand-benefit/list?brand_id=12&lat=30.2089&lng=120.2103')
  expect(ofMember.device_benefits[0].description).toContain('滨江体育馆冰柜')
  const { order_id } = await member.post('/brand-benefit/claim', { kind: 'device', product_id: 31 })
  expect((await member.get(`/device-orders/${order_id}/pickup-code`)).order.device_name).toBe(nearest)
  expect(await shown()).toContain(nearest)
})

it('is known by its code to the staff of its brand alone, until it is used', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  await member.post('/brand-benefit/claim', { id: 3 })
  const [{ code }] = (await member.get('/brand-benefit/list?homepage_id=7')).my
  const scan = (brandId: number) => {
    const owner_id = server.db.value<number>('SELECT owner_id FROM brand WHERE id = :brandId', { brandId })!
    return server.logIn(owner_id).post('/staff/brand/scan-resolve', { code })
  }
  expect([await scan(7), await scan(4)]).toMatchObject([
    { type: 'benefit', status: 'available', actions: ['benefit_verify'] },
    { type: 'unknown' },
  ])
  expect(await member.post('/coupons/verify', { code })).toMatchObject({ name: '多泡一壶', points: 0 })
  expect(await scan(7)).toMatchObject({ status: 'used', actions: [] })
  expect((await server.visitor.get('/brand-benefit/list?brand_id=7')).my).toEqual([])
})

it("welcomes a guest at a brand's table with eggs, once, and shows that brand's benefits alone", async () => {
  const member = server.logIn(CREATOR)
  const balance = async () => (await member.get('/user/profile')).available_integral
  const before = await balance()
  const { list } = await server.visitor.get('/benefits/featured?merchant_id=7&limit=10')
  expect(new Set(list.map(({ merchant_id }: { merchant_id: number }) => merchant_id))).toEqual(new Set([7]))
  expect(list[0]).toMatchObject({ kind: 'digital', value: '300 金蛋', claimed: false })
  const { benefits } = await server.visitor.get('/brand-benefit/list?brand_id=7')
  expect(benefits).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ title: '新客见面礼', value: '300 金蛋' }),
      expect.objectContaining({ title: '喝茶立减', value: '¥5', condition: expect.any(String) }),
    ]),
  )
  const wish = { batch_id: list[0].id }
  await Promise.all([member.post('/brand-benefit/claim', wish), member.post('/brand-benefit/claim', wish)])
  expect(await balance()).toBe(before + 300)
  expect((await member.get('/benefits/featured?merchant_id=7')).list[0]).toMatchObject({ claimed: true })
  expect((await member.get('/brand-benefit/list?brand_id=7')).my).toMatchObject([{ title: '新客见面礼', status: 'credited' }])
  // Coupons stand beside those, and eggs are none.
  expect((await member.get('/brand-benefit/my')).list).toEqual([])
})

it('welcomes newcomers at once, elsewhere whoever goes there, and never the people of the shop', async () => {
  const { db, now } = server
  const claim = (who: number, id: number) => server.logIn(who).post('/brand-benefit/claim', { kind: 'digital', id })
  const stores: Record<number, number> = { 7: 11, 13: 18 }
  const isOffered = async (who: number, brand: number) => {
    const member = server.logIn(who)
    const { benefits } = await member.get(`/brand-benefit/list?brand_id=${brand}`)
    const isListed = benefits.some(({ title }: { title: string }) => title === '新客见面礼')
    // The page of the store leads to that list.
    const { store } = await member.get(`/geo/square/store/${stores[brand]}`)
    expect(store.benefits.includes('新客见面礼')).toBe(isListed)
    return isListed
  }
  for (const colleague of [7, 9]) {
    expect(await isOffered(colleague, 7)).toBe(false)
    expect((await server.logIn(colleague).get('/geo/square/store/11')).store.is_own).toBe(true)
    await expect(claim(colleague, 6)).rejects.toThrow('留给客人')
  }
  const { id } = addMember(db, { phone: '13700007777' }, {}, now())
  const answers = await Promise.allSettled([6, 7, 8, 9, 10].map((gift) => claim(id, gift)))
  expect(answers.filter(({ status }) => status === 'fulfilled')).toHaveLength(1)
  expect([await isOffered(id, 7), await isOffered(id, 13)]).toEqual([true, false])
  // Nor for becoming a member there, or reserving a table to which nobody comes.
  const wish = { store_id: 18, member_id: id, day: '2026-05-01', hour: '09:30', guests: 2, hall: '', contact: '', phone: '', remark: '' }
  db.insert('reservation', { ...wish, status: RESERVATION.confirmed, created_at: now() })
  const before = balanceOf(db, id)
  await server.logIn(id).post('/brand/member-join', { brand_id: 13 })
  expect([await isOffered(id, 13), balanceOf(db, id)]).toEqual([false, before])
  db.insert('check_in', { member_id: id, store_id: 18, day: '2026-05-01', points: 0, created_at: now() })
  expect(await isOffered(id, 13)).toBe(true)
  await claim(id, 7)
})
