import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_STATUS } from '@/api/codes/task'
import { balanceOf, book } from '../../eggs/ledger'
import {
  CREATOR,
  NEWCOMER,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const eggs = (...ids: number[]) => ids.map((id) => balanceOf(server.db, id))
const board = async (type: string) => {
  const { list } = await server.visitor.get(`/donate/ranking?period=week&type=${type}`)
  return new Map(list.map((row: { user_id: number; total_amount: number }) => [row.user_id, row.total_amount]))
}
/** A post that this member wrote as themselves. */
const postOf = (memberId: number) =>
  server.db.value<number>("SELECT id FROM post WHERE member_id = :memberId AND brand_id = 0 AND source = 'user'", { memberId })!

it('moves the eggs once for each wish, as something that nobody has earned', async () => {
  const [mine, theirs] = eggs(1, 2)
  const member = server.logIn(PLAIN_MEMBER)
  const earned = await server.visitor.get('/integral/ranking?period=week')
  const wish = {
    target_user_id: CREATOR,
    amount: 30,
    message: '谢谢长椅',
    content_id: postOf(CREATOR),
    content_type: 'post',
    idempotency_key: 'a',
  }
  const answers = await Promise.all([member.post('/donate', wish), member.post('/donate', wish)])
  expect(answers).toEqual([{ balance: mine! - 30 }, { balance: mine! - 30 }])
  expect(eggs(1, 2)).toEqual([mine! - 30, theirs! + 30])
  expect(await server.visitor.get('/integral/ranking?period=week')).toEqual(earned)
  expect((await server.logIn(CREATOR).get('/notifications/list')).list[0]).toMatchObject({
    title: '林小满送你 30 枚金蛋',
    content: '谢谢长椅',
  })
  const read = (reader: typeof member) => reader.get(`/content/detail?content_id=${wish.content_id}`)
  expect([await read(member), await read(server.visitor)]).toMatchObject([{ tipped: 30 }, { tipped: 0 }])
})

it('never gives more than there is, however many tips come at once', async () => {
  server.db.update('member', 12, { growth: 100_000 })
  const [mine] = eggs(12)
  const member = server.logIn(NEWCOMER)
  const tips = await Promise.allSettled(Array.from({ length: 9 }, () => member.post('/donate', { author_id: PLAIN_MEMBER, amount: 20 })))
  expect(tips.filter(({ status }) => status === 'fulfilled')).toHaveLength(Math.floor(mine! / 20))
})

it('refuses what is no tip, and changes nothing', async () => {
  server.db.update('member', 9, { disabled_at: server.now() })
  const before = eggs(1, 2, 3, 9)
  const member = server.logIn(PLAIN_MEMBER)
  for (const [target_user_id, amount, content_id] of [
    [1, 10],
    [0, 10],
    [9, 10],
    [999, 10],
    [2, 0],
    [2, -10],
    [2, 1.5],
    [2, 1e6],
    [2, 10, postOf(POTTERY_ANALYST)],
    [2, 10, 999_999],
  ])
    await expect(member.post('/donate', { target_user_id, amount, content_id }), `${amount} to ${target_user_id}`).rejects.toThrow()
  await expect(server.visitor.post('/donate', { target_user_id: CREATOR, amount: 10 })).rejects.toMatchObject({
    code: REFUSED.loginMissing,
  })
  expect(eggs(1, 2, 3, 9)).toEqual(before)
})

it('names an anonymous giver nowhere, and counts what was given for who got it', async () => {
  const [givers, takers] = [await board('donators'), await board('recipients')]
  await server.logIn(POTTERY_OWNER).post('/donate', { target_user_id: TEA_HOUSE_ADMIN, amount: 40, anonymous: true })
  expect(await board('donators')).toEqual(givers)
  expect(await board('recipients')).toEqual(new Map(takers).set(5, Number(takers.get(5)) + 40))
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const news = [(await member.get('/notifications/list')).list[0], (await member.get('/integral/records')).list[0]]
  expect(JSON.stringify(news)).not.toMatch(/木木|用户 4/)
})

it('takes nothing from whom somebody has blocked, and begins anew on Monday', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  await member.post('/community/users/4/block')
  await expect(
    server.logIn(POTTERY_OWNER).post('/donate', { target_user_id: TEA_HOUSE_OWNER, amount: 10, message: '在吗' }),
  ).rejects.toMatchObject({
    code: REFUSED.overLimit,
  })
  server.pass(7 * DAY)
  expect([...(await board('donators')), ...(await board('recipients'))]).toEqual([])
})

it('lets nobody give more in a day than by transfer, whichever way they go', async () => {
  book(server.db, { memberId: PLAIN_MEMBER, amount: 12_000, kind: 'task', title: '', source: 'test:rich' }, server.now())
  const member = server.logIn(PLAIN_MEMBER)
  const give = (amount: number) => member.post('/donate', { target_user_id: CREATOR, amount })
  await member.post('/integral-transfer/execute', { to_user_id: CREATOR, amount: 4000 })
  await expect(give(6001)).rejects.toMatchObject({ code: REFUSED.overLimit, message: expect.stringMatching('6000') })
  await give(6000)
  await expect(member.post('/integral-transfer/execute', { to_user_id: CREATOR, amount: 100 })).rejects.toMatchObject({
    code: REFUSED.overLimit,
  })
  server.pass(DAY)
  await give(1)
})

it('lets new accounts tip only a little a day, however it is split', async () => {
  server.db.update('member', 11, { growth: 0 })
  book(server.db, { memberId: POTTERY_MANAGER, amount: 500, kind: 'task', title: '', source: 'test:new' }, server.now())
  const member = server.logIn(POTTERY_MANAGER)
  const give = (target_user_id: number, amount: number) => member.post('/donate', { target_user_id, amount })
  const giveableEggs = async () => (await member.get('/integral/account')).giveable_integral
  expect(await giveableEggs()).toBe(50)
  await give(CREATOR, 30)
  expect(await giveableEggs()).toBe(20)
  await expect(give(POTTERY_ANALYST, 21)).rejects.toMatchObject({ code: REFUSED.overLimit, message: '升到青铜前每天最多打赏 50 枚金蛋' })
  await give(POTTERY_ANALYST, 20)
  server.pass(DAY)
  // Their shop has paid somebody for a task.
  const [task_id, at] = [35, server.now()]
  server.db.run('UPDATE brand SET owner_id = 11 WHERE id = (SELECT brand_id FROM task WHERE id = :task_id)', { task_id })
  server.db.insert('participation', {
    task_id,
    member_id: NEWCOMER,
    round: 'x',
    status: TASK_STATUS.claimed,
    joined_at: at,
    changed_at: at,
  })
  await expect(give(NEWCOMER, 1)).rejects.toMatchObject({ code: REFUSED.overLimit })
  await give(CREATOR, 50)
  server.db.update('member', 11, { growth: 100_000 })
  await give(CREATOR, 100)
})
