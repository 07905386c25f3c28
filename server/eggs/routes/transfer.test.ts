import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_ANALYST } from '../../samples/members'
import { balanceOf } from '../ledger'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const eggs = (...ids: number[]) => ids.map((id) => balanceOf(server.db, id))
const send = (member: ReturnType<TestServer['logIn']>, to_user_id: unknown, amount: unknown, idempotency_key = '') =>
  member.post('/integral-transfer/execute', { to_user_id, amount, message: '买杯咖啡', idempotency_key })

it('sends eggs once for each wish, and takes the fee from the sender alone', async () => {
  const [mine, theirs] = eggs(1, 2)
  const member = server.logIn(PLAIN_MEMBER)
  const thisWeek = () => server.visitor.get('/integral/ranking?period=week')
  const ranking = await thisWeek()
  await Promise.all([send(member, CREATOR, 150, 'a'), send(member, CREATOR, 150, 'a')])
  expect(eggs(1, 2)).toEqual([mine! - 152, theirs! + 150])
  expect(await member.get('/integral-transfer/settings')).toMatchObject({
    today_count_remaining: 4,
    today_amount_remaining: 9850,
    available_integral: mine! - 152,
  })
  expect(await server.logIn(CREATOR).get('/notifications/list')).toMatchObject({ list: [{ content: '买杯咖啡' }] })
  // Eggs from a friend are not earned.
  expect(await thisWeek()).toEqual(ranking)
})

it('never spends more than there is, however many transfers come at once', async () => {
  const [mine, theirs] = eggs(8, 3)
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const sent = await Promise.allSettled(Array.from({ length: 20 }, () => send(member, POTTERY_ANALYST, 400)))
  expect(sent.filter(({ status }) => status === 'fulfilled')).toHaveLength(2)
  expect(eggs(8, 3)).toEqual([mine! - 808, theirs! + 800])
})

it('refuses what breaks a rule, and changes nothing', async () => {
  server.db.update('member', 9, { disabled_at: server.now() })
  await server.logIn(TEA_HOUSE_ADMIN).post('/community/users/4/block')
  const before = eggs(1, 2, 4, 5, 9, 12)
  const member = server.logIn(POTTERY_OWNER)
  for (const [to, amount] of [
    [4, 100],
    [9, 100],
    [999, 100],
    [5, 100],
    [2, 99],
    [2, 5001],
    [2, 100.5],
    [2, -100],
    [2, 2960],
    ['2 OR 1', 100],
  ])
    await expect(send(member, to, amount), `${amount} to ${to}`).rejects.toThrow()
  await expect(send(server.logIn(NEWCOMER), CREATOR, 100)).rejects.toMatchObject({ code: REFUSED.overLimit })
  expect(eggs(1, 2, 4, 5, 9, 12)).toEqual(before)

  for (let times = 0; times < 5; times++) await send(member, CREATOR, 100)
  await expect(send(member, CREATOR, 100)).rejects.toMatchObject({ code: REFUSED.overLimit })
  server.pass(DAY)
  await send(server.logIn(POTTERY_OWNER), CREATOR, 100)
})
