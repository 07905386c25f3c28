import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import {
  CREATOR,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_OWNER,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_CLERK,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** At the tea house. */
const [OWNER, MANAGER, ANALYST, CLERK] = [TEA_HOUSE_OWNER, TEA_HOUSE_MANAGER, TEA_HOUSE_ANALYST, TEA_HOUSE_CLERK]
const TEA = { brand_id: 7 }

it('lets each role change what is its own, and hides the next store and other brands', async () => {
  const act = (who: number, path: string, action: string) =>
    server
      .logIn(who)
      .post(`/staff/brand/${path}/action`, { ...TEA, action })
      .then(
        () => 'done',
        ({ code }: { code: number }) => code,
      )
  const [ownDish, next, foreign] = ['menu-items/1110', 'menu-items/2010', 'menu-items/808']
  expect(await Promise.all([ownDish, next, foreign, 'menu-items/1'].map((path) => act(MANAGER, path, 'toggle')))).toEqual([
    'done',
    404,
    404,
    404,
  ])
  expect(await Promise.all(['stores/11', 'stores/20', 'stores/8', 'combos/1'].map((path) => act(MANAGER, path, 'toggle')))).toEqual([
    400,
    400,
    400,
    REFUSED.barred,
  ])
  expect(await Promise.all(['stores/11', 'stores/20', 'stores/8'].map((path) => act(MANAGER, path, 'toggle_delivery')))).toEqual([
    'done',
    404,
    404,
  ])
  for (const path of [ownDish, 'stores/11', 'combos/1'])
    expect(await Promise.all([ANALYST, CLERK, 1].map((who) => act(who, path, 'quick_edit')))).toEqual([403, 403, 403])
  expect([await act(OWNER, 'combos/1', 'toggle'), await act(OWNER, 'combos/5', 'toggle')]).toEqual(['done', 404])
  expect((await server.logIn(MANAGER).get('/staff/brand/combos?brand_id=7')).permissions).toEqual({ manage: false })
  const states = async (status: number) =>
    (await server.logIn(OWNER).get(`/staff/brand/combos?brand_id=7&status=${status}`)).list.map((combo: { status: number }) => combo.status)
  expect([new Set(await states(0)), new Set(await states(1))]).toEqual([new Set([0]), new Set([1])])
})

it('changes of a dish only what was touched, and brings sold out ones back as they were', async () => {
  const owner = server.logIn(OWNER)
  const cake = async () =>
    (await owner.get('/staff/brand/menu-items?brand_id=7&store_id=11&keyword=蛋糕')).list[0] as Record<string, unknown>
  const act = (action: string, fields = {}) => owner.post('/staff/brand/menu-items/1106/action', { ...TEA, action, ...fields })
  await act('quick_edit', { price: '25.5', member_price: '20' })
  expect(await cake()).toMatchObject({ price: 25.5, member_price: 20, stock: 4 })
  await act('sold_out')
  await act('sold_out')
  expect(await cake()).toMatchObject({ stock: 0, status: 1, status_text: '已售罄' })
  const { dishes } = await server.visitor.get('/dining/menu?store_id=11')
  expect(dishes.map(({ name }: { name: string }) => name)).not.toContain('栗子蛋糕')
  // The sheet sends the stock that it showed, too.
  await act('quick_edit', { stock: '0', stock_was: '0' })
  await act('restore')
  await act('quick_edit', { member_price: '', stock: '6', stock_was: '5' })
  await act('quick_edit', { stock: '4', stock_was: '5' })
  expect(await cake()).toMatchObject({ price: 25.5, member_price: 0, stock: 4 })
  for (const fields of [{ price: '' }, { price: -1 }, { price: 1.005 }, { member_price: 30 }, { stock: '' }, { stock: 1.5 }])
    await expect(act('quick_edit', fields)).rejects.toMatchObject({ code: REFUSED.badRequest })
})

it('takes no guests where the store says so, and no link that is no page of the web', async () => {
  const [owner, guest] = [server.logIn(OWNER), server.logIn(PLAIN_MEMBER)]
  const act = (action: string, fields = {}) => owner.post('/staff/brand/stores/20/action', { ...TEA, action, ...fields })
  const queue = () => guest.post('/store/queue/take', { store_id: 20, party_size: 2 })
  await act('toggle_queue')
  await expect(queue()).rejects.toThrow('不用取号')
  await act('toggle_queue')
  await act('close')
  server.db.run("UPDATE product SET way = 'store_consume' WHERE id = 107")
  for (const [path, wish] of [
    ['/store/queue/take', { party_size: 2 }],
    ['/store/check-in', { latitude: 30.1482, longitude: 120.2217 }],
    ['/exchanges/brand-orders', { product_id: 107, quantity: 1 }],
  ] as const)
    await expect(guest.post(path, { store_id: 20, ...wish })).rejects.toThrow('暂停营业')
  await act('open')
  await expect(queue()).resolves.toMatchObject({ store_id: 20 })
  for (const navigation_url of ['javascript:alert(1)', 'www.example.com'])
    await expect(act('quick_edit', { navigation_url })).rejects.toThrow('http')
  await act('quick_edit', { business_hours: '00:00-24:00' })
  expect((await owner.get('/staff/brand/stores?brand_id=7')).list[1]).toMatchObject({
    business_hours: '00:00-24:00',
    status_text: '营业中',
  })
  await act('quick_edit', { business_hours: '9：00 - 21:30', contact_phone: '', delivery_fee: '6' })
  expect((await owner.get('/staff/brand/stores?brand_id=7')).list[1]).toMatchObject({
    business_hours: '09:00-21:30',
    contact_phone: '',
    delivery_fee: 6,
  })
})

it('finds members by name or whole numbers, and shows no whole phone', async () => {
  const clerk = server.logIn(CLERK)
  const found = async (keyword: string) =>
    (await clerk.get(`/staff/brand/members?brand_id=7&keyword=${encodeURIComponent(keyword)}`)).list.map(({ id }: { id: number }) => id)
  expect(await Promise.all(['阿栗', '13800000002', '0070000002', '1380000000', '0000002'].map(found))).toEqual([[2], [2], [2], [], []])
  const all = await clerk.get('/staff/brand/members?brand_id=7&level_id=3')
  expect(all.list.map(({ phone }: { phone: string }) => phone)).toContain('138****0002')
  expect(all.stats.total).toBe(all.list.length)
  await expect(server.logIn(ANALYST).get('/staff/brand/members?brand_id=7')).rejects.toMatchObject({ code: REFUSED.notAllowed })
})

it("gives the owner's eggs once for each request, within what this person may give", async () => {
  const clerk = server.logIn(CLERK)
  const eggs = async (id: number) => (await server.logIn(id).get('/integral/account')).available_integral
  const [owned, guestsEggs] = [await eggs(OWNER), await eggs(CREATOR)]
  const send = (fields: object) => clerk.post('/staff/coin-gift/send', { merchant_id: 7, remark: '', ...fields })
  const gift = { to_phone: '13800000002', amount: 100, request_id: 'scg_1' }
  const answer = await send(gift)
  expect([answer, await send(gift)]).toEqual([answer, { to_user_name: '阿栗', amount: 100, balance_after: 2900 }])
  expect([await eggs(OWNER), await eggs(CREATOR)]).toEqual([owned - 100, guestsEggs + 100])
  for (const fields of [
    { amount: 101 },
    { amount: 1.5 },
    { amount: -5 },
    { amount: 0 },
    { to_phone: '13800000007' },
    { to_phone: '19900000000' },
  ])
    await expect(send({ ...gift, request_id: JSON.stringify(fields), ...fields })).rejects.toMatchObject({ code: REFUSED.overLimit })
  await expect(send({ ...gift, request_id: 'self', to_phone: '13800000009' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  for (const request_id of ['scg_2', 'scg_3']) await send({ ...gift, request_id })
  await expect(send({ ...gift, amount: 1, request_id: 'scg_4' })).rejects.toThrow('还能送 0 枚')
  expect(await clerk.get('/staff/coin-gift/options')).toMatchObject({ remaining_daily: 0, today_transferred: 300 })
  await expect(server.logIn(ANALYST).get('/staff/coin-gift/options')).rejects.toMatchObject({ code: REFUSED.notAllowed })
})

it('gives no eggs to whoever has blocked the giver or the owner, and few times a day to one guest', async () => {
  const owner = server.logIn(OWNER)
  const send = (id: number) => owner.post('/staff/coin-gift/send', { merchant_id: 7, to_user_id: id, amount: 1, remark: '…' })
  // By the number on their card, too.
  for (const id of [POTTERY_OWNER, POTTERY_OWNER, 70_000_000 + POTTERY_OWNER]) await send(id)
  await expect(send(POTTERY_OWNER)).rejects.toThrow('几次')
  await server.logIn(POTTERY_ANALYST).post(`/community/users/${OWNER}/block`)
  for (const person of [owner, server.logIn(MANAGER)])
    await expect(person.post('/staff/coin-gift/send', { merchant_id: 7, to_user_id: POTTERY_ANALYST, amount: 1 })).rejects.toThrow(
      '暂时不能',
    )
})

it('tells nobody who is a member by trying one phone number after the other', async () => {
  const owner = server.logIn(OWNER)
  const send = (to_phone: string, amount: number) => owner.post('/staff/coin-gift/send', { merchant_id: 7, to_phone, amount })
  for (const phone of ['13800000002', '19900000000']) await expect(send(phone, 0)).rejects.toThrow('整枚')
  const find = (phone: number) => owner.get(`/staff/brand/members?brand_id=7&keyword=${phone}`)
  // The order desk reads its list again and again.
  const desk = `/staff/brand/dining-orders?brand_id=7&keyword=19900000000`
  for (let again = 0; again < 30; again++) expect(await owner.get(desk)).toMatchObject({ total: 0 })
  for (let next = 1; next < 30; next++) await find(19900000000 + next)
  for (const answer of [find(13800000002), send('13800000002', 1), send('19900000000', 1)]) await expect(answer).rejects.toThrow('15 分钟')
})
