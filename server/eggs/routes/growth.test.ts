/*
 * Follows experience, growth and birthday eggs through the server's routes, and looks into its
 * tables where no route tells enough. Experience is spent on unlocking things while growth stays,
 * but returned goods take back both. The first two tests share one server and its clock; the
 * birthday test opens its own, because it has to begin on the last day of a year.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { SERVICE, SERVICE_REASON } from '@/api/codes/after-sales'
import { UNLOCK_REFUSED } from '@/api/codes/level'
import { CREATOR, NEWCOMER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, HOUR, momentOf } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * Starts all calls before waiting for any, and counts those that succeed. With `allSettled` the
 * refused ones do not end the test.
 */
const together = <Result,>(count: number, work: () => Promise<Result>) =>
  Promise.allSettled(Array.from({ length: count }, work)).then((all) => all.filter(({ status }) => status === 'fulfilled').length)

it('opens a thing for experience once, however often it is asked for, and never on credit', async () => {
  const member = server.logIn(CREATOR)
  const before = (await member.get('/user/exp-summary')).data
  // Were more than one of the ten let through, more than 800 would be gone below.
  expect(await together(10, () => member.post('/user/exp-unlock', { item_id: 1 }))).toBe(1)
  expect((await member.get('/user/exp-summary')).data).toMatchObject({
    current_exp: before.current_exp - 800,
    total_earned: before.total_earned,
  })
  expect((await member.get('/user/exp-log')).data.list[0]).toMatchObject({ type: 'unlock', amount: -800 })
  expect(await member.get('/user/profile')).toMatchObject({ avatar_frame_unlocked: true, growth_value: before.total_earned })
  await expect(server.logIn(NEWCOMER).post('/user/exp-unlock', { item_id: 1 })).rejects.toMatchObject({ code: UNLOCK_REFUSED })
})

it('explains all growth of each member, and opens nothing with experience that goes back with the goods', async () => {
  expect(server.db.all('SELECT id FROM member m WHERE growth <> (SELECT SUM(amount) FROM growth_log WHERE member_id = m.id)')).toEqual([])
  // In a new week its tasks can be done again.
  server.pass(3 * DAY)
  const member = () => server.logIn()
  const exp = async () => (await member().get('/user/exp-summary')).data.current_exp
  // Asked only so that the server catches up on the three days before the experience is set by
  // hand.
  await exp()
  // Ten short of the 800 that item 1 costs, so the next order decides whether it can be opened.
  server.db.run('UPDATE member SET exp = 790 WHERE id = 1')
  const order = async () => (await member().post('/exchanges/orders', { product_id: 2, sku_name: '湖蓝' })).order_id

  // Whoever can still call it off has gained nothing.
  await member().post(`/orders/${await order()}/cancel`)
  const order_id = await order()
  await expect(member().post('/user/exp-unlock', { item_id: 1 })).rejects.toMatchObject({ code: UNLOCK_REFUSED })
  // Now the order counts: 790 + 24 + 12 = 826, which leaves 26 after the unlocking.
  server.pass(2 * HOUR)
  // With the task that the order finished, and that ends with it.
  expect(await exp()).toBe(790 + 24 + 12)
  await member().post('/user/exp-unlock', { item_id: 1 })
  await member().post('/after-sales/apply', { order_id, service_type: SERVICE.return, reason_type: SERVICE_REASON.unwanted })
  server.pass(DAY)
  await exp()
  server.pass(1.5 * DAY)
  // The return takes back 24 and 12 from the 26 that were left, so experience may fall below zero.
  expect(await exp()).toBe(-10)
  const { list } = await member().get('/user/growth-logs?page=1&limit=50')
  expect(list).toHaveLength(50)
  // The latest entries come first, so the return stands before the order that it undoes.
  expect(list.filter(({ source_text }: { source_text: string }) => source_text === '兑换商品').slice(0, 2)).toMatchObject([
    { growth_value: -24, growth_type: 2, description: '退货：晴雨两用折伞，轻到 210 克' },
    { growth_value: 24, growth_type: 1 },
  ])
  // What came back took no place: the next one of the week counts, and only that.
  for (let time = 0; time < 2; time++) {
    await member().post('/exchanges/orders', { product_id: 15 })
    server.pass(2 * HOUR)
    // 26 both times: the first order lifts -10 by 36, the second adds nothing.
    expect(await exp()).toBe(-10 + 24 + 12)
  }
})

it('brings the eggs of a birthday once a year, also when it is moved across New Year', async () => {
  const ownServer = await openServer(momentOf('2026-12-31 10:00:00'))
  // The source ends with the year, so this counts the gifts of member 5 over all years.
  const gifts = () => ownServer.db.all("SELECT id FROM ledger WHERE source LIKE 'birthday:5:%'").length
  for (const [day, pause, count] of [
    ['1990-12-31', 0, 1],
    ['1990-01-01', DAY, 1],
    ['1990-12-31', 364 * DAY, 2],
  ] as const) {
    // The first gift comes on 31 December 2026. A day later the year is new, but that gift is less
    // than 300 days old, so the moved birthday brings none. After 364 more days it is 31 December
    // 2027, and the second is due.
    ownServer.pass(pause)
    ownServer.db.update('member', 5, { birthday: day })
    ownServer.pass(HOUR)
    // A visitor's call is enough: birthdays are celebrated as time passes, not when the member
    // logs in.
    await ownServer.visitor.get('/game/feed')
    expect(gifts()).toBe(count)
  }
  // `afterAll` closes only the shared server.
  await ownServer.close()
})
