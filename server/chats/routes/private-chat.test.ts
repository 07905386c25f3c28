import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { balanceOf } from '../../eggs/ledger'
import {
  CREATOR,
  NEWCOMER,
  PLAIN_MEMBER,
  POTTERY_OWNER,
  STUDENT,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { DAY } from '../../time'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const eggs = (...ids: number[]) => ids.map((id) => balanceOf(server.db, id))
let sent = 0
const write = (from: number, target: object, content: string, idempotency_key = `k${++sent}`) =>
  server.logIn(from).post('/private-chat/messages', { ...target, msg_type: 'text', content, idempotency_key })
const history = (reader: number, query: string) => server.logIn(reader).get(`/private-chat/messages?${query}&page=1&limit=30`)
const contact = (reader: number, query: string) => server.logIn(reader).get(`/private-chat/contact?${query}`)

const [ANNA, BEN, CARL] = [POTTERY_OWNER, TEA_HOUSE_ADMIN, STUDENT]
/** Neither follows the other to begin with. */
const follow = (from: number, to: number) =>
  server.db.run("INSERT OR IGNORE INTO follow VALUES (:from, 'member', :to, :now)", { from, to, now: server.now() })

it('opens with one message of a follower, and goes on once it was answered', async () => {
  server.db.run("DELETE FROM follow WHERE kind = 'member'")
  await expect(write(ANNA, { to_user_id: BEN }, '你好')).rejects.toMatchObject({ code: REFUSED.barred })
  // Only what helps is offered.
  const remedies = () => Promise.all([contact(ANNA, `to_user_id=${CARL}`), contact(CARL, `to_user_id=${ANNA}`)])
  expect(await remedies()).toMatchObject([{ remedy: 'follow' }, { remedy: 'follow' }])
  await server.logIn(ANNA).post(`/community/users/${CARL}/block`)
  expect(await remedies()).toMatchObject([{ remedy: 'unblock' }, { remedy: '' }])
  follow(ANNA, BEN)
  const first = await write(ANNA, { to_user_id: BEN }, '你好', 'same')
  // Sent again after days: still one row.
  server.pass(3 * DAY)
  expect(await write(ANNA, { to_user_id: BEN }, '你好', 'same')).toEqual(first)
  await expect(write(ANNA, { to_user_id: BEN }, '在吗')).rejects.toMatchObject({ code: REFUSED.barred })
  expect(await contact(ANNA, `to_user_id=${BEN}`)).toMatchObject({ can_send: false, can_open: true, has_sent: true })

  expect((await history(ANNA, `to_user_id=${BEN}`)).list).toMatchObject([{ from: 'self', is_read: 0 }])
  expect((await history(BEN, `to_user_id=${ANNA}`)).list).toMatchObject([{ id: first.id, from: 'other', content: '你好' }])
  expect((await history(ANNA, `to_user_id=${BEN}`)).list).toMatchObject([{ is_read: 1 }])
  expect((await history(CARL, `to_user_id=${ANNA}`)).list).toEqual([])

  await write(BEN, { to_user_id: ANNA }, '在的')
  for (const words of ['好', '一会儿见']) await write(ANNA, { to_user_id: BEN }, words)
  // One notice for the conversation, with its newest words.
  const notices = () =>
    server.db.all("SELECT content, route FROM notification WHERE member_id = :BEN AND biz_type = 'chat' AND read_at IS NULL", { BEN })
  expect(notices()).toEqual([{ content: '一会儿见', route: `/pages/social/chat/index?to_user_id=${ANNA}` }])
  await history(BEN, `to_user_id=${ANNA}`)
  expect(notices()).toEqual([])

  server.db.insert('block', { member_id: BEN, blocked_id: ANNA, created_at: 1 })
  await expect(write(ANNA, { to_user_id: BEN }, '还在吗')).rejects.toMatchObject({ code: REFUSED.barred })
  server.db.run('DELETE FROM block WHERE member_id = :BEN', { BEN })
})

it('brings a guest and the people of a brand together', async () => {
  const [OWNER, GUEST] = [TEA_HOUSE_OWNER, NEWCOMER]
  await expect(contact(GUEST, 'merchant_id=1')).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(write(OWNER, { merchant_id: 7, to_user_id: GUEST }, '欢迎')).rejects.toMatchObject({ code: REFUSED.barred })
  await write(GUEST, { merchant_id: 7 }, '几点关门？')
  await expect(write(CARL, { merchant_id: 7, to_user_id: GUEST }, '冒充')).rejects.toMatchObject({ code: REFUSED.barred })
  // Read is not answered.
  const waiting = async () =>
    (await server.logIn(OWNER).get('/merchant/dashboard')).waiting.filter(({ kind }: { kind: string }) => kind === 'chats')
  await history(OWNER, `merchant_id=7&to_user_id=${GUEST}`)
  expect(await waiting()).toMatchObject([{ count: 1 }])
  server.pass(1000)
  await write(OWNER, { merchant_id: 7, to_user_id: GUEST }, '九点')
  expect(await waiting()).toEqual([])
  expect((await history(GUEST, 'merchant_id=7')).list).toMatchObject([{ from: 'self' }, { from: 'other', content: '九点' }])
  expect(server.db.one("SELECT title FROM notification WHERE member_id = :GUEST AND biz_type = 'chat'", { GUEST })).toEqual({
    title: '一盏茶社',
  })
})

it('shows things as they are, whatever was sent about them', async () => {
  const [FIRST, FRIEND, OWNER] = [PLAIN_MEMBER, CREATOR, TEA_HOUSE_OWNER]
  const show = (from: number, target: object, msg_type: string, extra_data: object, content = '') =>
    server.logIn(from).post('/private-chat/messages', { ...target, msg_type, content, extra_data, idempotency_key: `c${++sent}` })
  const toFriend = { to_user_id: FRIEND }
  for (const [from, to] of [
    [FIRST, FRIEND],
    [FRIEND, FIRST],
  ] as const)
    follow(from, to)
  await show(FIRST, toFriend, 'task', { id: 1, name: '假的名字', reward_points: 9999 })
  const { name, reward_points } = (await history(FRIEND, `to_user_id=${FIRST}`)).list.at(-1).extra_data
  const task = server.db.one<{ title: string; reward: number }>('SELECT title, reward FROM task WHERE id = 1')!
  expect([name, reward_points]).toEqual([task.title, task.reward])

  const order = (await server.logIn(FIRST).get(`/private-chat/cards?to_user_id=${FRIEND}&msg_type=exchange`)).list[0]
  expect(await show(FIRST, toFriend, 'exchange', order)).toMatchObject({ extra_data: { id: order.id, product_name: order.product_name } })

  await show(FIRST, toFriend, 'activity', { id: 1 })
  const urlFor = async (who: number, other: number) => (await history(who, `to_user_id=${other}`)).list.at(-1).extra_data.url
  expect([await urlFor(FIRST, FRIEND), await urlFor(FRIEND, FIRST)]).toEqual([
    '/pages/activity/detail?id=1',
    `/pages/activity/detail?id=1&inviter=${FIRST}&atype=marketing`,
  ])

  // Somebody else's order, a task for creators only, a thing without a number, a way out of the app.
  for (const [kind, extra] of [
    ['exchange', { id: 6 }],
    ['task', { id: server.db.value<number>('SELECT task_id FROM creator_task')! }],
    ['coupon', {}],
    ['link', {}],
    ['trial', { id: 1 }],
  ] as const)
    await expect(show(FIRST, toFriend, kind, extra, 'https://a.cn')).rejects.toThrow()

  const toShop = { merchant_id: OWNER }
  for (const address of ['javascript:alert(1)', 'a.cn']) await expect(show(FIRST, toShop, 'link', {}, address)).rejects.toThrow()
  expect(await show(FIRST, toShop, 'link', { title: '茶', evil: 1 }, 'https://a.cn')).toMatchObject({
    extra_data: { url: 'https://a.cn', title: '茶', desc: '' },
  })
  const goods = (await server.logIn(OWNER).get(`/private-chat/cards?merchant_id=7&to_user_id=${FIRST}&msg_type=activity_goods`)).list
  await show(OWNER, { ...toShop, to_user_id: FIRST }, 'activity_goods', goods[0])
  server.db.run('UPDATE product SET on_shelf = 0 WHERE id = :id', { id: goods[0].id })
  expect((await history(FIRST, 'merchant_id=7')).list.at(-1).extra_data).toEqual({ id: goods[0].id })
})

it('moves the eggs of a red packet once, or back after a day', async () => {
  const give = (amount: number, idempotency_key = `p${++sent}`) =>
    server.logIn(ANNA).post('/private-chat/red-packet', { to_user_id: BEN, amount, greeting: '喝杯咖啡', idempotency_key })
  const claim = (id: number, by = BEN, target: object = { to_user_id: ANNA }) =>
    server.logIn(by).post(`/private-chat/red-packet/${id}/claim`, target)
  follow(ANNA, BEN)
  follow(BEN, ANNA)
  const fromLevel = async () => (await server.logIn(ANNA).get(`/private-chat/contact?to_user_id=${BEN}`)).packets_from_level
  server.db.run('UPDATE member SET growth = 0 WHERE id = :ANNA', { ANNA })
  expect(await fromLevel()).toBe(2)
  server.db.run('UPDATE member SET growth = 5000 WHERE id = :ANNA', { ANNA })
  expect(await fromLevel()).toBeUndefined()
  const [hers, his] = eggs(ANNA, BEN) as [number, number]

  const { id } = await give(30, 'once')
  expect(await give(30, 'once')).toMatchObject({ id, extra_data: { amount: 30, status: 'pending' } })
  expect(eggs(ANNA, BEN)).toEqual([hers - 30, his])
  await expect(claim(id, ANNA, { to_user_id: BEN })).rejects.toThrow()
  await expect(claim(id, CARL, { to_user_id: ANNA })).rejects.toMatchObject({ code: REFUSED.notThere })
  const answers = await Promise.allSettled([claim(id), claim(id)])
  expect(answers.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  expect(eggs(ANNA, BEN)).toEqual([hers - 30, his + 30])

  const late = await give(20)
  server.pass(DAY)
  await expect(claim(late.id)).rejects.toThrow()
  expect(eggs(ANNA, BEN)).toEqual([hers - 30, his + 30])
  expect((await history(BEN, `to_user_id=${ANNA}`)).list.at(-1)).toMatchObject({ extra_data: { status: 'expired' } })
  expect((await server.logIn(ANNA).get('/notifications/list')).list).toContainEqual(
    expect.objectContaining({ content: '20 枚金蛋已退回给你。' }),
  )
  for (const amount of [0, 1.5, 1001, hers]) await expect(give(amount)).rejects.toThrow()
  expect(eggs(ANNA)).toEqual([hers - 30])
})

it('keeps a shop’s conversation when one of its people leaves, without their words and names', async () => {
  const [ADMIN, GUEST] = [STUDENT, TEA_HOUSE_ANALYST]
  server.db.run("UPDATE brand_staff SET role = 'admin' WHERE member_id = :ADMIN", { ADMIN })
  await write(GUEST, { merchant_id: 7 }, '有包间吗？')
  await write(ADMIN, { merchant_id: 7, to_user_id: GUEST }, '有，周六留给你')
  await write(GUEST, { merchant_id: 7 }, '周六见')
  server.db.insert('account_deletion', { member_id: ADMIN, due_at: server.now(), created_at: server.now() })
  server.db.run('DELETE FROM stored_value_entry WHERE member_id = :ADMIN', { ADMIN })
  server.db.run('DELETE FROM commission WHERE member_id = :ADMIN', { ADMIN })
  server.pass(60_000)
  const { list } = await history(GUEST, 'merchant_id=7')
  const rows = server.db.all<{ content: string }>(
    "SELECT content FROM notification WHERE biz_type = 'chat' AND biz_id = (SELECT id FROM chat WHERE member_id = :GUEST AND brand_id = 7)",
    { GUEST },
  )
  // The owner, and the one who still works there.
  expect(rows.map(({ content }) => content).sort()).toEqual(['周六见', '周六见', '我：周六见'])
  expect(list.map(({ content }: { content: string }) => content)).toEqual(['有包间吗？', '', '周六见'])
})
