/*
 * Checks invite rewards, following and public member pages through the HTTP routes of one server
 * that all the tests share. Setup is partly real calls and partly rows written straight into the
 * database, and the effects are then read back through the API. Rewards appear only after
 * `server.pass` has moved the clock, so each check first lets time go by. The clock and the rows
 * carry over from test to test: the first one leaves the clock more than seven days on, and the
 * last one ends by disabling a member it needed before.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_ADMIN, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ANALYST } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Here all members are somebody's: the clock acts for no shop, and everybody can win.
  server.db.run('DELETE FROM sample_member')
})
afterAll(() => server.close())

const invitesOf = (memberId: number) => server.logIn(memberId).get('/user/invite/stats')
/**
 * Reads the balance as the member would see it, through a login of their own, so it covers the
 * route as well as the ledger.
 */
const balanceOf = async (memberId: number) => (await server.logIn(memberId).get('/integral/account')).available_integral

it('rewards whoever invited a friend, once for each step', async () => {
  const phone = '13912345678'
  await server.visitor.post('/auth/send-sms-code', { phone })
  // The code is never in the answer to the request; it is taken from the newest text in the
  // development outbox, as the first run of six digits.
  const code = /\d{6}/.exec((await server.app.inject('/dev/outbox')).json().data[0].text)![0]
  const { user_info } = await server.visitor.post('/auth/phone-login', { phone, code, invite_code: 'EGG002' })
  expect(await invitesOf(CREATOR)).toMatchObject({
    invite_code: 'EGG002',
    total: 1,
    registered: 1,
    completed: 0,
    pending: 1,
    invite_list: [{ name: user_info.nickname, status: 'pending', status_text: '等待首个平台任务' }],
  })
  const newsOf = async (memberId: number) => (await server.logIn(memberId).get('/notifications/list')).list[0]
  expect(await newsOf(CREATOR)).toMatchObject({
    title: `你邀请的${user_info.nickname} 来了`,
    route: expect.stringContaining(`=${user_info.id}`),
  })
  expect(await newsOf(user_info.id)).toMatchObject({ title: '阿栗邀请你来的' })

  // A running total over all of this inviter's rewards, not the last payment. The expected numbers
  // below therefore stay at 200 until the second step makes them 500.
  const earned = async () => (await server.logIn(CREATOR).get('/user/invite/records')).totalPoints
  const friend = user_info.id as number
  // Writes a finished participation directly, with status 4, so no task has to be played through.
  // Task ids must differ between calls for the second to be another task.
  const done = (task: number) =>
    server.db.run(
      'INSERT INTO participation (task_id, member_id, round, status, joined_at, changed_at) VALUES (:task, :friend, 0, 4, 0, 0)',
      {
        task,
        friend,
      },
    )
  // Copies purchase 1 for the friend, with a payer of choice. The payer is part of the order
  // number, so the two copies made below get different ones. Status is fixed at 2 and `changed_at`
  // is the current server time, from which the seven days further down are passed.
  const bought = (payer: number) =>
    server.db.run(
      `INSERT INTO purchase (order_no, member_id, payer_id, product_id, source, brand_id, name, image, sku_key, sku_name, quantity, points, cash, way, address, status, created_at, changed_at)
      SELECT 'T' || :payer || id, :friend, :payer, product_id, source, brand_id, name, image, sku_key, sku_name, quantity, points, cash, way, address, 2, created_at, :now FROM purchase WHERE id = 1`,
      { friend, payer, now: server.now() },
    )
  // Does the deed, lets a minute go by so that the clocked work runs, then reads the total. The
  // deed is not awaited, so it has to finish its work synchronously.
  const rewardAfter = async (deed: () => unknown) => {
    deed()
    server.pass(60_000)
    return earned()
  }
  // The baseline: the friend has registered, and that alone earns nothing.
  expect(await rewardAfter(() => {})).toBe(0)
  expect(await rewardAfter(() => done(1))).toBe(200)
  expect(await newsOf(CREATOR)).toMatchObject({ title: `${user_info.nickname} 完成了第一个任务`, content: '你得到 200 枚金蛋。' })
  // A second finished task adds nothing, since only the first one is a step.
  expect(await rewardAfter(() => done(2))).toBe(200)
  // What the inviter paid for is no exchange of the friend's.
  expect(await rewardAfter(() => bought(2))).toBe(200)
  // It may still go back: the friend would have the money again, and the inviter the eggs.
  expect(await rewardAfter(() => bought(friend))).toBe(200)
  // The purchase is there, but the friend still counts as not completed while it can be returned.
  expect(await invitesOf(CREATOR)).toMatchObject({ completed: 0, invite_list: [{ status_text: '等退货期结束' }] })
  // The sample members were given all that their friends earned before.
  expect(await balanceOf(PLAIN_MEMBER)).toBe(1286)
  // The eggs come all the same, without the name that nobody wants to read any more.
  await server.logIn(CREATOR).post(`/community/users/${friend}/block`)
  // Seven days and the extra minute of `rewardAfter` end the wait: 200 for the task plus 300 for
  // the exchange makes 500.
  expect(await rewardAfter(() => server.pass(7 * DAY))).toBe(500)
  // The reward came after the block, so the notice may not carry the usual title with the friend's
  // name in it.
  expect(JSON.stringify(await server.logIn(CREATOR).get('/notifications/list'))).not.toContain('完成了第一次兑换')
  // One more hour of clock runs must not pay the same step twice.
  expect(await rewardAfter(() => server.pass(3600_000))).toBe(500)
  expect(await invitesOf(CREATOR)).toMatchObject({ completed: 1, pending: 0, invite_list: [{ status: 'completed' }] })
  expect(await server.logIn(CREATOR).get('/user/invite/records')).toMatchObject({ totalInvites: 1, totalPoints: 500, secondLevelList: [] })
})

it('pays for twenty friends a month, and for the others in the next', async () => {
  const { db } = server
  // Twenty-five friends of member 3, each with one finished task and therefore each due 200. That
  // is five more than the monthly limit of twenty.
  for (let i = 0; i < 25; i++) {
    const id = db.insert('member', { nickname: `友${i}`, avatar: '', invite_code: `F${i}`, invited_by: 3, created_at: server.now() })
    db.insert('participation', { task_id: 10, member_id: id, round: '', status: 4, joined_at: 0, changed_at: 0 })
  }
  // The sample member already has eggs, so amounts are measured against this balance and not from
  // zero.
  const before = await balanceOf(POTTERY_ANALYST)
  const earned = async (wait: number) => {
    server.pass(wait)
    return (await balanceOf(POTTERY_ANALYST)) - before
  }
  // 20 × 200 = 4000 is paid; the other 5 × 200 = 1000 is put off, and the list shows those five
  // friends as waiting for next month.
  expect(await earned(60_000)).toBe(20 * 200)
  expect(
    (await invitesOf(POTTERY_ANALYST)).invite_list.filter(({ status_text }: { status_text: string }) => status_text === '奖励下个月到'),
  ).toHaveLength(5)
  // No month is longer than 31 days, so this reaches a later month from whatever day the clock
  // stands on. The total then becomes 25 × 200 = 5000, including the 4000 paid before.
  server.pass(31 * DAY)
  expect(await earned(60_000)).toBe(25 * 200)
})

it('waits for nothing from a friend who closed the account', async () => {
  // A friend whose account is already closed: still counted as registered, but no longer as
  // pending, because no first task can come from them.
  const friend = { nickname: '已注销用户', invite_code: 'GONE', invited_by: 4, created_at: server.now(), disabled_at: server.now() }
  server.db.insert('member', friend)
  expect(await invitesOf(POTTERY_OWNER)).toMatchObject({ registered: 1, pending: 0, invite_list: [{ status_text: '已注销' }] })
})

it('shows a member to everybody, and follows from there and from the list of fans', async () => {
  const path = '/community/users/10/profile'
  // Without an argument the page is read by a visitor who is not logged in, for whom `is_self` and
  // `is_followed` must both be false.
  const seen = async (who = server.visitor) => (await who.get(path)).user
  const member = server.logIn(PLAIN_MEMBER)
  expect(await seen()).toMatchObject({ nickname: '大橘', is_self: false, is_followed: false, followers_count: 0 })
  expect(await seen(server.logIn(POTTERY_ADMIN))).toMatchObject({ is_self: true })

  // Member 10 already follows this member in the sample data, so they are found among the fans.
  // The status `none` means that the member does not follow back yet.
  const fan = async () => (await member.get('/follow/get-follower-list?limit=20')).list.find(({ id }: { id: number }) => id === 10)
  expect(await fan()).toMatchObject({ follow_status: 'none' })
  // What somebody owns is theirs to tell.
  expect(await fan()).not.toHaveProperty('points')
  // Two routes follow the same member at the same moment. The count must end at 1 and not 2, so
  // both have to lead to one follow.
  await Promise.all([member.post('/follow/follow-user', { user_id: POTTERY_ADMIN }), member.post('/community/users/10/follow')])
  expect([await fan(), await seen(member)]).toMatchObject([{ follow_status: 'mutual' }, { is_followed: true, followers_count: 1 }])
  await member.post('/follow/unfollow-user', { user_id: POTTERY_ADMIN })
  expect(await seen(member)).toMatchObject({ is_followed: false, followers_count: 0 })

  // From a list of posts it is the same.
  await member.post('/content/follow-author', { author_id: TEA_HOUSE_ANALYST })
  expect((await server.logIn(TEA_HOUSE_ANALYST).get('/notifications/list')).list[0]).toMatchObject({ title: '林小满关注了你' })

  // Closes the account directly in the database. This has to come last, as the page and both ways
  // to follow refuse member 10 from here on.
  server.db.run('UPDATE member SET disabled_at = 1 WHERE id = 10')
  await expect(server.visitor.get(path)).rejects.toMatchObject({ code: REFUSED.memberMissing })
  await expect(member.post('/follow/follow-user', { user_id: POTTERY_ADMIN })).rejects.toMatchObject({ code: REFUSED.memberMissing })
  await expect(member.post('/content/follow-author', { author_id: POTTERY_ADMIN })).rejects.toMatchObject({ code: REFUSED.memberMissing })
})
