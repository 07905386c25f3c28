import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, NEWCOMER, POTTERY_ANALYST, STUDENT, TEA_HOUSE_ADMIN, TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const PLACE = 'latitude=30.3141&longitude=120.1358'

it.each([
  ['max_integral=100&kind=benefit', [13]],
  ['max_cash=0&category_id=3&sort=integral&order=asc', [29, 6, 18, 15]],
  ['free_cash=1&member_only=1', []],
  ['keyword=龙井&max_integral=1200', [9]],
  [`scope_mode=nearby&benefit_type=coupon&category_id=1&${PLACE}`, [5, 4, 14]],
  // A plant and bread from shops, and what lies in the machine round the corner.
  [`scope_mode=nearby&kind=product&${PLACE}`, [3, 19, 24, 27, 28, 29]],
])('finds products by %s', async (query, ids) => {
  const { list, benefit_stats } = await server.visitor.get(`/exchanges/products?${encodeURI(query)}`)
  expect(list.map(({ id }: { id: number }) => id)).toEqual(ids)
  expect(benefit_stats).toEqual({ coupon: 6, digital: 3 })
})

it.each([
  ['a place', PLACE, { device_id: 2, distance_m: expect.any(Number), address: '小河直街 29 号门口' }],
  ['a city', `city_code=${encodeURI('深圳')}`, { device_id: 5, address: '深圳 · 福中三路北广场' }],
  ['neither', '', { device_id: 1, address: '杭州 · 武林广场站 C 口内' }],
])('puts the nearest machine first for whoever tells %s', async (_what, query, first) => {
  const { locations } = (await server.visitor.get(`/exchanges/products/24?${query}`)).device_pickup
  expect(locations[0]).toMatchObject(first)
  expect('distance_m' in locations[0]).toBe('distance_m' in first)
})

it('offers in a shop only the kinds of things that it has', async () => {
  const categories = await server.visitor.get('/exchanges/categories?brand_id=5')
  const { benefit_stats } = await server.visitor.get('/exchanges/products?brand_id=5')
  expect([categories.map(({ name }: { name: string }) => name), benefit_stats]).toEqual([['生活'], { coupon: 0, digital: 0 }])
})

it('says beforehand who cannot have a product, and why', async () => {
  const reason = async (member: number | undefined, id: number) =>
    (await (member ? server.logIn(member) : server.visitor).get(`/exchanges/products/${id}/availability`)).reason_text
  server.db.run('DELETE FROM purchase WHERE payer_id = 12')
  // Only a new member can have the soap, only a proven one the tea; the cups are gone.
  expect(
    await Promise.all(
      [
        [undefined, 11],
        [12, 11],
        [2, 11],
        [2, 9],
        [12, 9],
        [2, 17],
      ].map(([member, id]) => reason(member, id!)),
    ),
  ).toEqual(['', '', '新人专享，只限第一次兑换', '', '白银会员或 VIP 才能兑换', '已兑完'])
  // What a member can have is found without the rest.
  const { list } = await server.logIn(CREATOR).get('/exchanges/products?available=1&per_page=100')
  const ids = list.map(({ id }: { id: number }) => id)
  expect([9, 11, 17].map((id) => ids.includes(id))).toEqual([true, false, false])
})

it('has room for other things in the first exchange, wherever they lie in the cart', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  server.db.run('DELETE FROM purchase WHERE payer_id = :id', { id: TEA_HOUSE_ANALYST })
  const order = (...ids: number[]) => member.post('/exchanges/orders', { items: ids.map((product_id) => ({ product_id, quantity: 1 })) })
  await expect(order(15, 11, 11)).rejects.toMatchObject({ message: '新人专享，每人限兑 1 件' })
  expect((await order(15, 11)).orders).toHaveLength(2)
  await expect(order(11)).rejects.toMatchObject({ message: '新人专享，只限第一次兑换' })
})

it('sells props in a shop of their own, for gold eggs alone', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const { list } = await member.get('/exchanges/products?category=prop&prop_type=theme')
  expect(list.map(({ name, prop_type, stock }: Record<string, unknown>) => [name, prop_type, stock])).toEqual([
    ['湖水主题', 'theme', 999],
    ['晚霞主题', 'theme', 0],
  ])
  expect((await member.get('/exchanges/products?per_page=100')).list.some(({ prop_type }: { prop_type: string }) => prop_type)).toBe(false)
  const buy = (id: number) => member.post('/exchanges/orders', { product_id: id, product_source: 'integral', quantity: 1 })
  expect(await buy(list[0].id)).toMatchObject({ need_pay: false, orders: [{ integral_amount: 380, cash_amount: 0 }] })
  await expect(buy(list[1].id)).rejects.toMatchObject({ code: REFUSED.soldOut })
})

it('tells members what friends and creators took, and visitors what creators took', async () => {
  const member = server.logIn()
  const { list, friend_count } = await member.get('/exchanges/friends-bought?limit=5')
  expect([list.length, friend_count]).toEqual([5, 3])
  // It leads to the product as it is now.
  server.db.update('product', list[0].product_id, { name: '新名字' })
  expect((await member.get('/exchanges/friends-bought?limit=1')).list[0].name).toBe('新名字')
  // Whom one follows alone is no friend yet.
  await server.logIn(NEWCOMER).post('/community/users/2/follow')
  expect(await server.logIn(NEWCOMER).get('/exchanges/friends-bought')).toEqual({ list: [], friend_count: 0 })
  const picks = await member.get('/exchanges/daren-picks')
  expect(picks.list[0]).toMatchObject({ daren_name: '阿栗', points: expect.any(Number) })
  expect(picks.list.some(({ daren_name }: { daren_name: string }) => daren_name === '林小满')).toBe(false)
  expect((await server.visitor.get('/exchanges/daren-picks')).list).toHaveLength(5)
  // What they told nobody, or not under their name, stays theirs.
  const names = async () =>
    (await server.visitor.get('/exchanges/daren-picks?limit=50')).list.map(({ daren_name }: { daren_name: string }) => daren_name)
  expect(await names()).toContain('木木')
  server.db.run('UPDATE product_review SET anonymous = 1 WHERE member_id = 4')
  expect(await names()).not.toContain('木木')
  // Nor is anybody led to what has sold out.
  server.db.run('UPDATE product SET stock = 0 WHERE id = :product_id', picks.list[0])
  for (const path of ['daren-picks', 'friends-bought'])
    expect(JSON.stringify(await member.get(`/exchanges/${path}?limit=50`))).not.toContain(picks.list[0].name)
})

it('lets a cart grow only as far as the stock goes, and to what one member may have', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  server.db.run('UPDATE product SET stock = 2 WHERE id = 15')
  const { id } = await member.post('/exchanges/cart', { product_id: 15, quantity: 2 })
  // The cart of the brands' shops counts its own things.
  const { cart_id, count } = await member.post('/exchanges/brand-cart', { product_id: 103 })
  expect(count).toBe(1)
  await expect(member.put(`/exchanges/cart/${id}`, { quantity: 3 })).rejects.toMatchObject({ code: REFUSED.soldOut })
  server.db.run('UPDATE product SET limit_each = 1 WHERE id = 103')
  await expect(member.post('/exchanges/brand-cart', { product_id: 103 })).rejects.toThrow('每人限购 1 件')
  // What was ordered counts, too.
  await member.post('/exchanges/brand-orders', { product_id: 103 })
  await member.delete(`/exchanges/brand-cart/${cart_id}`)
  await expect(member.post('/exchanges/brand-cart', { product_id: 103 })).rejects.toThrow('每人限购 1 件')
  server.db.run('UPDATE product SET limit_each = 3 WHERE id = 103')
  const { limit_per_person, limit_left } = await member.get('/exchanges/brand-product-detail/103')
  expect([limit_per_person, limit_left]).toEqual([3, 2])
  await expect(member.post('/exchanges/brand-orders', { product_id: 103, quantity: 3 })).rejects.toThrow('你还能买 2 件')
  // Of what lies there in two kinds, nobody has bought any yet.
  server.db.run('UPDATE product SET limit_each = 3 WHERE id = 101')
  const items = ['101-1', '101-2'].map((sku_key, i) => ({ product_id: 101, sku_key, quantity: 3 - i }))
  await expect(member.post('/exchanges/brand-orders/batch', { items })).rejects.toThrow('你还能买 3 件')
  server.db.run('UPDATE product SET stock = 0 WHERE id = 15')
  expect(await member.put(`/exchanges/cart/${id}`, { quantity: 1 })).toEqual({ quantity: 1 })
  await expect(server.logIn(TEA_HOUSE_MANAGER).put(`/exchanges/cart/${id}`, { quantity: 1 })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
})

it('orders what the eggs are enough for, or changes nothing at all', async () => {
  const member = server.logIn(STUDENT)
  const eggs = async () => (await member.get('/integral/account')).available_integral
  const before = await eggs()
  const lines = [await member.post('/exchanges/cart', { product_id: 22 }), await member.post('/exchanges/cart', { product_id: 21 })]
  const cart_ids = lines.map(({ id }) => id).join(',')
  await expect(member.post('/exchanges/orders', { cart_ids })).rejects.toMatchObject({ code: REFUSED.eggsShort, message: '金蛋余额不足' })
  expect([await eggs(), (await member.get('/exchanges/cart')).items.length]).toEqual([before, 2])

  await member.delete(`/exchanges/cart/${lines[1].id}`)
  const { orders } = await member.post('/exchanges/orders', { cart_ids: String(lines[0].id) })
  expect(orders).toMatchObject([{ product_id: 22, integral_amount: 400 }])
  const sum = server.db.value<number>("SELECT SUM(amount) FROM ledger WHERE member_id = 9 AND account = 'eggs'")!
  expect([await eggs(), sum]).toEqual([before - 400, before - 400])
})
