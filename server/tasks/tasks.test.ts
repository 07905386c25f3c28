import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { openServer, uploaded, type TestServer } from '../testing'
import { balanceOf, freeBalanceOf } from '../eggs/ledger'
import { rememberMember } from '../members/former-logins'
import { addMember } from '../members/members'
import { isIdNumber } from '../members/realname'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, POTTERY_ADMIN, POTTERY_MANAGER, STUDENT } from '../samples/members'
import { review } from './tasks'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const hostCode = async (account: string): Promise<string> =>
  (await server.app.inject({ method: 'POST', url: '/dev/host-login', payload: { host: 'apple', account } })).json().data.code

const eggs = (memberId = PLAIN_MEMBER) => balanceOf(server.db, memberId)

it('believes its own clock about a stay, and pays once for two checks at once', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  const before = eggs(POTTERY_ADMIN)
  await member.post('/tasks/2/claim')
  await expect(member.post('/tasks/2/claim')).rejects.toMatchObject({ code: TASK_REFUSED.joined })

  const verify = () => member.post('/tasks/2/verify', { verify_mode: 'browse_auto', page_duration: 9999, scroll_percent: 100 })
  expect(await verify()).toMatchObject({ verified: false })
  await member.post('/tasks/2/browse-report', { page_url: '/x' })
  server.pass(20_000)
  expect(await verify()).toMatchObject({ verified: false, message: expect.stringContaining('满 30 秒') })
  server.pass(10_000)
  expect((await Promise.all([verify(), verify()])).map(({ reward_integral }) => reward_integral).sort()).toEqual([0, 8])
  // With the first step of the day.
  expect(eggs(POTTERY_ADMIN)).toBe(before + 8 + 5)
})

it('pays for a reward that still waits from before once, and only to its owner', async () => {
  const id = server.db.insert('participation', {
    task_id: 20,
    member_id: POTTERY_ADMIN,
    round: '',
    status: 10,
    joined_at: 1,
    changed_at: 1,
  })
  const before = eggs(POTTERY_ADMIN)
  const claim = (member = POTTERY_ADMIN) => server.logIn(member).post(`/unified/records/${id}/claim-reward`)
  await expect(claim(CREATOR)).rejects.toMatchObject({ code: TASK_REFUSED.missing })
  const claims = await Promise.allSettled([claim(), claim()])
  expect(claims.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  await expect(claim()).rejects.toMatchObject({ code: TASK_REFUSED.rewardClaimed })
  expect(eggs(POTTERY_ADMIN)).toBe(before + 8)
})

it('pays what a member finishes at that moment, wherever it was done, and says so once', async () => {
  const call = async (method: string, path: string, payload?: object) =>
    (await server.app.inject(server.signed(method, `/api/v1${path}`, payload, token))).json()
  const { token } = server.as((await server.visitor.post('/auth/apple-login', { identity_token: await hostCode('new') })).token)
  const news = async () =>
    ((await call('GET', '/user/profile')).rewards ?? []).map(
      ({ message, amount }: { message: string; amount: number }) => `${message} ${amount}`,
    )
  expect(await news()).toEqual(['第一次来坐坐 20', '今天完成 1 个任务 5'])
  expect(await news()).toEqual([])

  await call('POST', '/tasks/4/claim')
  expect((await call('POST', '/signin')).rewards).toMatchObject([{ message: '签到后再得一份', amount: 5, coin: 'eggs' }])
  const { list } = (await call('GET', '/home/newbie-tasks')).data
  expect(list.filter(({ is_done }: { is_done: boolean }) => is_done).map(({ id }: { id: number }) => id)).toEqual([12])
  // What opens later is offered nowhere yet.
  const steps = (await call('GET', '/tasks?task_type=newbie')).data.list as { id: number }[]
  expect(steps.map(({ id }) => id).sort()).toEqual([12, 29])

  const [, front] = /^(.{17})/.exec('330106199003070000')!
  const id_card = [...'0123456789X'].map((last) => front + last).find(isIdNumber)
  await call('POST', '/user/realname/submit', { real_name: '新来的', id_card })
  // What waits for somebody else has nothing left to do.
  expect((await call('GET', '/tasks/detail/11')).data).toMatchObject({ participate_status: 'pending_review', can_participate: false })
  server.pass(61_000)
  expect(await news()).toEqual(['完成实名认证 80', '今天完成 3 个任务 15', '青铜徽章：次次通过 10'])

  await call('POST', '/tasks/29/claim')
  await call('POST', '/tasks/29/browse-report', {})
  server.pass(15_000)
  // The app asks as soon as the time is up, on whatever page the member reads.
  expect((await call('POST', '/tasks/29/verify', { by_itself: 1 })).rewards).toMatchObject([{ message: '逛一逛兑换商城', amount: 5 }])
})

it('lets a rejected proof be handed in again', async () => {
  const member = server.logIn(NEWCOMER)
  const { record_id } = await member.post('/tasks/apply', { task_id: 30 })
  for (const nothing of [{}, { content: 'x' }, { images: ['/static/images/covers/task-bread.png'] }])
    await expect(member.post('/tasks/30/proof', nothing)).rejects.toThrow('请上传照片')
  // Else one member could fill the shop's list.
  for (const link of [`https://a.cn/${'a'.repeat(500)}`, ['https://a.cn']])
    await expect(member.post('/tasks/30/proof', { images: [uploaded()], proof_links: [link] })).rejects.toMatchObject({
      code: REFUSED.badRequest,
    })
  await member.post('/tasks/30/proof', { images: [uploaded()] })
  review(server.db, record_id, false, '看不清', server.now())
  expect(await member.get('/tasks/detail/30')).toMatchObject({ user_task_status: 5, reject_reason: '看不清', can_participate: true })
  expect(await member.get('/notifications/unread-count')).toMatchObject({ unread_count: 1 })

  await member.post('/tasks/30/claim')
  expect(await member.get('/tasks/detail/30')).toMatchObject({ user_task_status: 1, reject_reason: '看不清' })
  await member.post('/tasks/30/proof', { images: [uploaded()] })
  expect(await member.get('/tasks/detail/30')).toMatchObject({ user_task_status: 2, reject_reason: '' })
  server.pass(2 * 60_000)
  const [before, free] = [eggs(NEWCOMER), freeBalanceOf(server.db, NEWCOMER)]
  await member.get('/user/profile')
  expect([eggs(NEWCOMER) - before, (await member.get('/tasks/detail/30')).record_id]).toEqual([40 + 5, record_id])
  // Nobody of the shop has seen it: what it brings is never paid out.
  expect(freeBalanceOf(server.db, NEWCOMER) - free).toBe(5)
})

it('is done once by a person, also with a new account', async () => {
  const { db, now } = server
  const phone = '13900001234'
  const join = () => addMember(db, { phone }, {}, now()).id
  const id = join()
  db.insert('participation', { task_id: 10, member_id: id, round: '', status: 4, joined_at: 1, changed_at: 1 })
  rememberMember(db, id, now())
  db.run('UPDATE member SET phone = NULL WHERE id = :id', { id })
  const member = server.logIn(join())
  expect(await member.get('/tasks/detail/10')).toMatchObject({ can_participate: false, user_task_status: 4 })
  await expect(member.post('/tasks/10/claim')).rejects.toThrow('以前的账号')
})

it('takes no picture for what it sees by itself', async () => {
  const member = server.logIn(NEWCOMER)
  await member.post('/tasks/32/claim')
  await expect(member.post('/tasks/32/proof', { images: [uploaded()] })).rejects.toThrow('不用交照片')
})

it('finds the link in the sentence that another app has copied', async () => {
  const member = server.logIn(STUDENT)
  await member.post('/tasks/16/claim')
  const { record_id: id } = await member.post('/tasks/16/proof', { proof_links: ['复制打开', '看看我的评价 https://a.cn/1 Q@K'] })
  expect(server.db.value('SELECT proof FROM participation WHERE id = :id', { id })).toContain('"links":["https://a.cn/1"]')
})

it('keeps the place of whoever tries again days after a rejection', async () => {
  const member = server.logIn(NEWCOMER)
  const { record_id } = await member.post('/tasks/5/claim')
  await member.post('/tasks/5/proof', { images: [uploaded()] })
  review(server.db, record_id, false, '看不清', server.now())
  server.pass(3 * 24 * 3600_000)
  await member.post('/tasks/5/claim')
  server.pass(3600_000)
  expect(await member.get('/tasks/detail/5')).toMatchObject({ user_task_status: 1, record_id })
})

/** In a store of this brand, by somebody who was there. */
function reviewStore(memberId: number, brand: number) {
  const store_id = server.db.value<number>('SELECT id FROM store WHERE brand_id = :brand', { brand })!
  server.db.insert('check_in', { member_id: memberId, store_id, day: `${brand}`, points: 0, created_at: server.now() })
  return server.logIn(memberId).post('/review/store', { store_id, rating: 4, content: '汤圆软糯好吃' })
}

it.each([
  ['a sign-in', 4, () => server.logIn(NEWCOMER).post('/signin')],
  ['a followed brand', 28, () => server.logIn(NEWCOMER).post('/brand/follow', { brand_id: 3 })],
  ['a brand kept for later', 13, () => server.logIn(NEWCOMER).post('/brand/favorite', { brand_id: 1 })],
  ['a membership', 37, () => server.logIn(NEWCOMER).post('/brand/member-join', { brand_id: 2 })],
  ['a survey', 17, () => server.logIn(NEWCOMER).post('/survey/1/submit', { answers: [0, [1], ''] })],
  ['a review, while there are places', 16, () => reviewStore(NEWCOMER, 13)],
])('pays for %s that nobody had to join', async (_, task, act) => {
  const before = eggs(NEWCOMER)
  await act()
  expect(await server.logIn(NEWCOMER).get(`/tasks/detail/${task}`)).toMatchObject({ is_completed: true })
  expect(eggs(NEWCOMER)).toBeGreaterThan(before)
})

it('pays for a photo in the community, not for words alone, nor for one that is gone', async () => {
  const member = server.logIn(NEWCOMER)
  const after = async (change: Promise<{ id: number }>) => [await change, (await member.get('/tasks/detail/3')).is_completed] as const
  const post = (images: string[]) => after(member.post('/community/posts', { content: '桂花开了', images }))
  expect((await post([]))[1]).toBe(false)
  const [{ id }, isDone] = await post([uploaded()])
  expect([isDone, (await after(member.delete(`/community/posts/${id}`)))[1]]).toEqual([true, false])
})

it('tells of a reward once more where the answer that told of it got lost', async () => {
  const { token } = server.logIn(NEWCOMER)
  const photo = { content: '桂花又开了', images: [uploaded()], idempotency_key: 'lost' }
  const post = async () => (await server.app.inject(server.signed('POST', '/api/v1/community/posts', photo, token))).json().rewards
  server.pass(1000)
  const rewards = await post()
  expect(rewards.length).toBeGreaterThan(0)
  for (let again = 0; again < 2; again++) {
    server.pass(1000)
    expect(await post()).toEqual(rewards)
  }
})

it("takes a review of the brand's store, written here, for the proof", async () => {
  const member = server.logIn(POTTERY_MANAGER)
  await member.post('/tasks/16/claim')
  const verify = () => member.post('/tasks/16/verify', { verify_mode: 'screenshot_ocr' })
  await reviewStore(POTTERY_MANAGER, 1)
  expect(await verify()).toMatchObject({ verified: false, message: '请先上传照片或链接' })
  await reviewStore(POTTERY_MANAGER, 13)
  expect(await verify()).toMatchObject({ verified: true })
})

it.each([
  [21, TASK_REFUSED.full, 'full'],
  [22, TASK_REFUSED.notMet, 'can_participate'],
  [24, TASK_REFUSED.over, 'expired'],
])('refuses to join task %i (%i), which lists call %s', async (id, code, participate_status) => {
  // Both work for none of these brands.
  const member = server.logIn(id === 21 ? 9 : 12)
  await expect(member.post(`/tasks/${id}/claim`)).rejects.toMatchObject({ code })
  expect(await member.get(`/tasks/detail/${id}`)).toMatchObject({ participate_status, can_participate: false })
})

it('holds a place for a day, and ends what a day did not finish', async () => {
  const member = server.logIn(STUDENT)
  const { taken_count } = await member.get('/tasks/detail/25')
  await member.post('/tasks/25/claim')
  await member.post('/tasks/3/claim')
  expect(await member.get('/tasks/detail/25')).toMatchObject({ taken_count: taken_count + 1, user_task_status: 1, current_step: 1 })
  server.pass(25 * 3600_000)
  expect(await member.get('/tasks/detail/25')).toMatchObject({ taken_count, user_task_status: 0, current_step: 0, can_participate: true })
  // It has left their list: whoever still means to go there hears of it, once.
  expect(server.db.all("SELECT route FROM notification WHERE title = '名额收回了' AND biz_id = 25")).toEqual([
    { route: '/pages/task/detail?id=25' },
  ])
  expect(await member.get('/tasks/detail/3')).toMatchObject({ user_task_status: 0, can_participate: true })
  expect((await member.get('/user/tasks?status=12')).list).toMatchObject([{ task_id: 3 }])

  // Whoever was too late can join when it is offered again.
  await member.post('/tasks/20/claim')
  const { taken, ends_at } = server.db.one<{ taken: number; ends_at: number }>('SELECT taken, ends_at FROM task WHERE id = 20')!
  const offered = async (ends: number) => {
    server.db.update('task', 20, { ends_at: ends })
    server.pass(6000)
    return member.get('/tasks/detail/20')
  }
  expect(await offered(server.now())).toMatchObject({ taken_count: taken, user_task_status: 12, can_participate: false })
  expect(await offered(ends_at)).toMatchObject({ taken_count: taken - 1, user_task_status: 0, can_participate: true })
})

it.each(['latest', 'reward', 'popularity', 'deadline'])(
  'lists what is over last under "%s", and does not count it as open',
  async (sort) => {
    const { list, total, open_total } = await server.logIn(NEWCOMER).get(`/tasks?page_size=100&sort=${sort}`)
    const over = list.map(({ is_expired }: { is_expired: boolean }) => is_expired)
    expect(over.lastIndexOf(false)).toBeLessThan(over.indexOf(true))
    expect(open_total).toBe(total - over.filter(Boolean).length)
  },
)
