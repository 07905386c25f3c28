/*
 * Drives the comment routes as visitors and members would and checks threads, counts, notices and
 * eggs. One server serves the whole run, so comments, blocks and passed time stay for the tests
 * further down. For that reason the tests mostly read a figure first and compare the difference,
 * and a switch that is turned off is turned on again. Small helpers read or write under one shared
 * post, while tests that need a post of their own create it.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { CommentRecord } from '@/api/modules/community'
import {
  CREATOR,
  NEWCOMER,
  PLAIN_MEMBER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  STUDENT,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'

let server: TestServer
// The void keeps the server from being returned to vitest, which takes a function returned from
// here as teardown.
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const POST = 1
type Member = ReturnType<TestServer['logIn']>
/**
 * The default is evaluated at each call, so server is already set by then.
 */
const thread = async (member: Pick<Member, 'get'> = server.visitor, query = ''): Promise<CommentRecord[]> =>
  (await member.get(`/community/posts/${POST}/comments?${query}`)).list
/**
 * Read from the detail of the post and not from the thread, so that the figure is checked apart
 * from the list.
 */
const count = async (member: Pick<Member, 'get'> = server.visitor): Promise<number> =>
  (await member.get(`/content/detail?content_id=${POST}`)).comment_count
/**
 * The body is spread last: a feed_id in it replaces POST.
 */
const say = (member: Member, body: object) => member.post('/community/comment', { feed_id: POST, ...body })

it('keeps replies under their comment, whoever they answer, and tells that member', async () => {
  const [asking, answering] = [server.logIn(TEA_HOUSE_ADMIN), server.logIn(TEA_HOUSE_OWNER)]
  const before = await count()
  const comment = await asking.post(`/community/posts/${POST}/comments`, { content: ' a<b & c ', images: [uploaded()] })
  const reply = await say(answering, { content: '在', parent_id: comment.id })
  // It answers the reply, yet is expected under the comment: threads are one level deep, and
  // reply_to tells who was meant.
  await say(asking, { content: '谢谢', parent_id: reply.id })

  const [first] = await thread(asking)
  // The spaces around the words are cut off, while < and & come back as they were typed.
  expect(first).toMatchObject({ id: comment.id, content: 'a<b & c', images: [uploaded()], is_author: false, reply_count: 2 })
  expect(first!.replies!.map(({ username, reply_to, content }) => [username, reply_to, content])).toEqual([
    ['陈皮', undefined, '在'],
    ['周以安', '陈皮', '谢谢'],
  ])
  expect(await count()).toBe(before + 3)
  expect((await answering.get('/notifications/list?category=interaction')).list[0]).toMatchObject({ title: '周以安回复了你' })

  // Nothing of a blocked member shows, nor what others answered to it.
  const reader = server.logIn(STUDENT)
  // Member 5 wrote the comment and one of its two replies. The other reply goes with the comment
  // above it, so the count falls by three, back to what it was before.
  await reader.post('/community/users/5/block')
  expect((await thread(reader)).map(({ id }) => id)).not.toContain(comment.id)
  expect(await count(reader)).toBe(before)
  const third = server.logIn(POTTERY_ADMIN)
  await third.post('/community/users/7/block')
  await say(asking, { content: '回头见', parent_id: reply.id })
  const replies = (await thread(third)).find(({ id }) => id === comment.id)!.replies!
  // Member 7 wrote the first reply, which is gone for this reader. Both that are left answered it,
  // and they stay, but without the name of the blocked member.
  expect(replies.map(({ reply_to }) => reply_to)).toEqual([undefined, undefined])
})

it('lets nobody answer whom has blocked them, wherever everybody would read it', async () => {
  const [blocked, member] = [server.logIn(TEA_HOUSE_MANAGER), server.logIn(POTTERY_MANAGER)]
  const { id: post } = await member.post('/community/posts', { content: '安静一会儿' })
  const under = (feed_id: number, parent_id?: number) => blocked.post('/community/comment', { feed_id, parent_id, content: '还是我' })
  const { id: ownComment } = await member.post('/community/comment', { feed_id: POST, content: '我先来' })
  // Written before the block, so that there is a reply of their own to go on from later.
  const { id: reply } = await under(POST, ownComment)
  const report_id = server.db.insert('trial_report', {
    member_id: POTTERY_MANAGER,
    trial_id: 8,
    product_id: 1,
    rating: 5,
    content: '好用',
    images: [],
    created_at: server.now(),
  })
  const { id: theirs } = await blocked.post('/community/posts', { content: '我家的猫' })
  // The reverse case: the member who will block has spoken under a post of the one who gets
  // blocked.
  const { id: taunt } = await member.post('/community/comment', { feed_id: theirs, content: '真丑' })
  // All that is set up above has to come first, since the same replies are refused from here on.
  await member.post('/community/users/6/block')
  const refused = { code: REFUSED.badRequest, message: '暂时不能回复 TA' }
  await expect(under(post)).rejects.toMatchObject(refused)
  await expect(under(POST, ownComment)).rejects.toMatchObject(refused)
  // Nor by going on from what stands there already.
  await expect(under(POST, reply)).rejects.toMatchObject(refused)
  await expect(blocked.post('/trial/report/comment', { report_id, content: '还是我' })).rejects.toMatchObject(refused)
  // The post itself stays open to them; only answering that member is refused.
  await under(POST)

  // Under their own post they may, and whoever blocked them hears nothing of it.
  const heard = async () => (await member.get('/notifications/list?category=interaction')).list.length
  const before = await heard()
  await under(theirs, taunt)
  expect(await heard()).toBe(before)
})

it('lets its writer alone take a comment back, with the replies and the egg it earned', async () => {
  const [writer, other] = [server.logIn(NEWCOMER), server.logIn(TEA_HOUSE_MANAGER)]
  const eggs = async () => (await writer.get('/integral/account')).available_integral
  const [before, balance] = [await count(), await eggs()]
  const { id } = await say(writer, { content: '说错了' })
  await say(other, { content: '什么', parent_id: id })
  expect(await eggs()).toBe(balance + 1)
  await expect(other.delete(`/community/comments/${id}`)).rejects.toMatchObject({ code: REFUSED.barred })
  // Before plus two, less the comment and the reply of somebody else under it, gives before again.
  expect(await writer.delete(`/community/comments/${id}`)).toEqual({ comment_count: before })
  expect([await count(), await eggs()]).toEqual([before, balance])
  // Whoever corrects what they said gets it again, each time the same and once.
  for (let i = 0; i < 3; i++) {
    // Two comments under one post earn one egg, not two, and taking both back takes just that one.
    const again = [await say(writer, { content: '再说一次' }), await say(writer, { content: '还有' })]
    expect(await eggs()).toBe(balance + 1)
    for (const { id } of again) await writer.delete(`/community/comments/${id}`)
    expect(await eggs()).toBe(balance)
  }
})

it('takes the news of a comment back with it, and with the post below which it stood', async () => {
  const [author, guest] = [server.logIn(CREATOR), server.logIn(PLAIN_MEMBER)]
  // Looks at the notices of all members; the shared beginning of the words picks out those of this
  // test.
  const notices = () =>
    server.db.all("SELECT content FROM notification WHERE content LIKE '说漏嘴%' ORDER BY id").map((row) => Object.values(row!)[0])
  const { id: feed_id } = await author.post('/community/posts', { content: '河边' })
  const first = await say(guest, { feed_id, content: '说漏嘴一' })
  const { id: parent_id } = await say(guest, { feed_id, content: '说漏嘴二' })
  await say(author, { feed_id, parent_id, content: '说漏嘴三' })
  expect(notices()).toHaveLength(3)
  await guest.delete(`/community/comments/${first.id}`)
  expect(notices()).toEqual(['说漏嘴二', '说漏嘴三'])
  await author.delete(`/community/posts/${feed_id}`)
  expect(notices()).toEqual([])
})

it('refuses what says nothing, and replies to another thread', async () => {
  const member = server.logIn(POTTERY_OWNER)
  // Turns the refusal into a value. A request that went through would give its answer instead,
  // which lacks the expected code.
  const refused = (body: object) => say(member, body).catch((error: unknown) => error)
  expect(await refused({ content: '  ' })).toMatchObject({ code: REFUSED.badRequest })
  expect(await refused({ content: '看', images: Array.from({ length: 4 }, () => uploaded()) })).toMatchObject({ code: REFUSED.badRequest })
  // This parent exists, but under post 2, so under POST it counts as not there.
  const [other] = (await member.get('/community/contents/2/comments')).list
  expect(await refused({ content: '嗯', parent_id: other.id })).toMatchObject({ code: REFUSED.notThere })
  server.db.run('UPDATE ugc_config SET community = 0')
  expect(await refused({ content: '嗯' })).toMatchObject({ code: REFUSED.notOpen })
  server.db.run('UPDATE ugc_config SET community = 1')
})

it("rewards the first words under a post of somebody else, five a day, and never one's own", async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const eggs = async () => (await member.get('/integral/account')).available_integral
  const before = await eggs()
  const comment = (id: number, key = '') => member.post('/community/comment', { id, content: '好看', idempotency_key: key })
  const first = await comment(1, 'once')
  expect(first.reward).toMatchObject({ points: 1, balance: before + 1, issued: true, log_id: expect.any(Number) })
  // The same key brings back the first answer, log_id included, without a second comment or egg.
  expect(await comment(1, 'once')).toEqual(first)
  expect((await comment(1)).reward).toBeNull()
  expect((await comment(9)).reward).toBeNull()
  for (const id of [2, 3, 4, 5, 6]) await comment(id)
  // Post 1 and these five would make six eggs; the last one is over the limit of the day.
  expect(await eggs()).toBe(before + 5)
  server.pass(24 * 3600_000)
  expect((await comment(7)).reward).toMatchObject({ points: 1 })
})

it('says again what was deleted, also for whoever never heard that it had been said', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  for (const [add, remove] of [
    ['/community/posts/1/comments', '/community/comments'],
    ['/community/posts', '/community/posts'],
  ]) {
    const send = () => member.post(add!, { content: '灯亮了', idempotency_key: 'lost' }).then(({ id }) => id as number)
    const id = await send()
    // Sending again with the same key gives the same entry as long as it stands.
    expect(await send()).toBe(id)
    await member.delete(`${remove}/${id}`)
    // Once it is deleted the key no longer holds it back, and a new entry is made. For posts the
    // id is sure to be higher, because AUTOINCREMENT does not hand out a used one again.
    expect(await send()).toBeGreaterThan(id)
  }
})

it('counts a like once for each member, and takes it back', async () => {
  const [{ id, like_count }] = (await thread()) as [CommentRecord]
  // One route does both: the second call by the same member takes the like back, even after a new
  // login.
  const like = () => server.logIn(NEWCOMER).post(`/community/comments/${id}/like`)
  expect(await like()).toEqual({ is_liked: true, like_count: like_count! + 1 })
  expect(await like()).toEqual({ is_liked: false, like_count })
})

it('lets nobody flood a thread', async () => {
  // This member says nothing in the tests above, so the ten start from zero.
  const member = server.logIn(POTTERY_ANALYST)
  for (let i = 0; i < 10; i++) await say(member, { content: '顶' })
  await expect(say(member, { content: '顶' })).rejects.toMatchObject({ code: REFUSED.tooOften })
  // Just over a minute, after which the next comment goes through.
  server.pass(60_001)
  await say(member, { content: '顶' })
})
