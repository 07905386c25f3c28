import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('pays a ticket once, over all members, and says what else a code may be', async () => {
  const [first, second] = [await server.logIn(PLAIN_MEMBER), await server.logIn(CREATOR)]
  const scan = async (member: typeof first, code: string) => (await member.post('/ticket/intake', { code })).status

  const request = { code: ' 3611-2026-0000 0001 ', idempotency_key: 'first' }
  const paid = await first.post('/ticket/intake', request)
  expect(paid).toMatchObject({
    status: 'ok',
    gold_eggs: 45,
    code_tail: '000001',
    balance: { ad_integral: 45 },
    message: '广告币已到账',
    store_name: '运河店',
  })
  // Whoever asks again, since the answer got lost, hears that the coins came; whoever scans again does not.
  expect(await first.post('/ticket/intake', request)).toEqual(paid)
  expect([await scan(first, '3611202600000001'), await scan(second, '3611202600000001')]).toEqual(['duplicate', 'duplicate'])
  expect([await scan(second, '3611202699999999'), await scan(second, '3699202600000001'), await scan(second, '12345678901234')]).toEqual([
    'not_in_ledger',
    'not_member_store',
    'unknown',
  ])
  expect(await first.get('/ticket/balance')).toEqual({ ad_integral: 45, today_count: 1, today_gold_eggs: 45 })
  expect(await second.get('/ticket/balance')).toMatchObject({ ad_integral: 0 })
})

it('lets nobody count through a whole series', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const scan = (number: number) => member.post('/ticket/intake', { code: `36222026000000${10 + number}` })
  for (let i = 0; i < 5; i++) await scan(i)
  await expect(scan(5)).rejects.toMatchObject({ code: REFUSED.overLimit })
})

it('lets nobody guess: after ten codes in a row that bring nothing there is a pause', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const scan = (code: string) => member.post('/ticket/intake', { code })
  for (let i = 0; i < 9; i++) await scan(`361120269900000${i}`)
  expect(await scan('3611202600000030')).toMatchObject({ status: 'ok' })
  for (let i = 0; i < 10; i++) await scan(`361120269900000${i}`)
  await expect(scan('3611202600000031')).rejects.toMatchObject({ code: REFUSED.overLimit })
  server.pass(16 * 60_000)
  expect(await scan('3611202600000031')).toMatchObject({ status: 'ok' })
})

it('tells the rules of a brand, or of all tickets', async () => {
  const titles = async (query: string) => {
    const { enabled, rules } = await server.visitor.get(`/ticket/entry${query}`)
    return [enabled, ...rules.map(({ title }: { title: string }) => title)]
  }
  expect(await titles('?brand_id=11')).toEqual([true, '拾光影院电影票', '每张票都一样'])
  expect(await titles('?brand_id=1')).toEqual([false])
  for (const query of ['', '?merchant_id=0'])
    expect(await titles(query)).toEqual([true, '拾光影院电影票', '水上巴士船票', '景区门票', '每张票都一样'])
})
