import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { memberById } from '../../members/members'
import { tellJoined } from '../../messages/invite-notices'
import {
  CREATOR,
  NEWCOMER,
  PLAIN_MEMBER,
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
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

interface Item {
  id: number
  content: string
  like_count: number
  created_at: string
  source_type: string
}
const feed = async (query = '', member = server.visitor): Promise<Item[]> =>
  (await member.get(`/community/all-topics?limit=50${query}`)).list

it('sorts what members said and did, and shows a deed by its own record', async () => {
  const byAge = await feed('&sort_by=new')
  expect(byAge.map(({ created_at }) => created_at)).toEqual(
    byAge
      .map(({ created_at }) => created_at)
      .sort()
      .reverse(),
  )
  const byLikes = (await feed('&sort_by=popular')).map(({ like_count }) => like_count)
  expect(byLikes).toEqual([...byLikes].sort((a, b) => b - a))

  const deed = (type: string) => byAge.find(({ source_type }) => source_type === type)
  expect(deed('game_reward')).toMatchObject({ game: { played_count: expect.any(Number), reward_eggs: expect.any(Number) } })
  expect(deed('exchange')).toMatchObject({ card: { kind: 'exchange', cost_eggs: 240, route: '/pages/exchange/detail?id=6' } })
  expect(deed('checkin')).toMatchObject({
    grouped_count: 3,
    card: { title: '连续签到 63 天' },
    _children: [{ card: { kind: 'checkin' } }, {}],
  })
  expect(deed('signature')).toMatchObject({ user_card: { user_id: TEA_HOUSE_MANAGER, topics: 3 } })
})

it('publishes what a member says, with pictures of our own and things that exist', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const body = {
    title: '',
    content: ' 晚<风\n来了 ',
    images: [uploaded('http://127.0.0.1'), uploaded()],
    tags: ['散步', '散步', ' '],
    location: '河边',
    related_content: '{"type":"product","target_id":5,"title":"假的名字"}',
  }
  const post = await member.post('/community/posts', body)
  expect(post).toMatchObject({
    user_id: POTTERY_OWNER,
    content: '晚&lt;风<br>来了',
    images: [uploaded(), uploaded()],
    tags: ['散步'],
    location: '河边',
    related: [{ title: '慢渡咖啡桂花拿铁券', integral_price: 260 }],
  })
  expect((await feed('', member))[0]!.id).toBe(post.id)
  expect((await member.get('/community/related-content?limit=1')).list).toMatchObject([{ type: 'product', target_id: 14 }])

  const refused = (change: object, caller = member) =>
    caller.post('/community/posts', { ...body, ...change }).catch((error: unknown) => error)
  expect(await refused({ images: ['https://elsewhere.test/a.png'] })).toMatchObject({ code: REFUSED.badRequest })
  expect(await refused({ images: Array.from({ length: 10 }, () => uploaded()) })).toMatchObject({ code: REFUSED.badRequest })
  expect(await refused({ related_content: '{"type":"product","target_id":9999}' })).toMatchObject({ code: REFUSED.badRequest })
  expect(await refused({ content: '  ' })).toMatchObject({ code: REFUSED.badRequest })
  expect(await refused({ content: '\u200b\u2060 \u200d' })).toMatchObject({ code: REFUSED.badRequest })
  expect(await refused({}, server.visitor)).toMatchObject({ code: REFUSED.loginMissing })

  server.db.run("UPDATE ugc_config SET community = 0, notice = '社区维护中'")
  expect(await refused({})).toMatchObject({ code: REFUSED.notOpen, message: '社区维护中' })
  server.db.run("UPDATE ugc_config SET community = 1, notice = ''")
})

it('counts a like once, and takes it back', async () => {
  const member = server.logIn(NEWCOMER)
  const [{ id, like_count }] = (await feed()) as [Item]
  expect(await member.post('/community/like', { id, type: 'post' })).toEqual({ is_liked: true, like_count: like_count + 1 })
  expect((await feed('', member)).find((item) => item.id === id)).toMatchObject({ is_liked: true })
  expect(await member.post('/community/like', { id, type: 'post' })).toEqual({ is_liked: false, like_count })
  expect(await member.post('/community/unlike', { id })).toEqual({ is_liked: false, like_count })
})

it("lets nobody fill everybody's feed, or heat a topic alone", async () => {
  const member = server.logIn(STUDENT)
  const say = () => member.post('/community/posts', { content: '快来看', tags: ['早饭吃了吗'] })
  const topic = async () => (await server.visitor.get('/content/topics?id=17')).list[0]
  await say()
  const { heat, post_count } = await topic()
  for (let i = 0; i < 18; i++) await say()
  expect(await topic()).toMatchObject({ heat, post_count: post_count + 18 })
  await member.delete(`/community/posts/${(await say()).id}`)
  await expect(say()).rejects.toMatchObject({ code: REFUSED.tooOften })
  server.pass(3600_001)
  await say()
})

it('hides what a member has blocked from that member alone, in every list and count', async () => {
  const [reader, author] = [server.logIn(TEA_HOUSE_ANALYST), server.logIn(POTTERY_MANAGER)]
  const { id } = await author.post('/community/posts', { content: '种子到了', tags: ['把阳台种满'], title: '春天' })
  await expect(reader.post('/community/users/8/block', {})).rejects.toMatchObject({ code: REFUSED.badRequest })
  await reader.post('/community/users/11/block', { reason: '用户主动屏蔽' })

  const seenBy = async (member: typeof reader) => {
    const lists = await Promise.all(
      ['/community/all-topics?limit=50', '/content/list?per_page=50', '/content-topic/list?topic_id=3', '/community/users/11/profile'].map(
        async (address) => ((await member.get(address)).list as { user_id: number }[]).filter(({ user_id }) => user_id === 11).length,
      ),
    )
    const topic = ((await member.get('/topics')).list as { id: number; post_count: number }[]).find((row) => row.id === 3)
    return [...lists, topic!.post_count]
  }
  expect(await seenBy(reader)).toEqual([0, 0, 0, 0, 0])
  expect((await seenBy(server.visitor)).every((count) => count > 0)).toBe(true)
  await expect(reader.get(`/content/detail?content_id=${id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(reader.post('/community/like', { id, type: 'post' })).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('shows members no words of whom they have blocked beside tasks, trials and shops', async () => {
  const { db } = server
  const comment = { member_id: TEA_HOUSE_MANAGER, content: '还是我', images: [], created_at: server.now() }
  db.insert('task_comment', { ...comment, task_id: 1, difficulty: 1, liking: 1, reward: 1 })
  db.insert('trial_report', { ...comment, trial_id: 8, product_id: 1, rating: 5 })
  db.insert('store_review', { ...comment, brand_id: 7, store_id: 11, rating: 5 })
  const [reader, owner] = [server.logIn(CREATOR), server.logIn(TEA_HOUSE_OWNER)]
  for (const member of [reader, owner]) await member.post('/community/users/6/block')
  for (const address of [
    '/tasks/1/comments',
    '/trial/comments?biz_type=platform&biz_id=8',
    '/trial/product/detail?product_id=8',
    '/merchant/reviews?merchant_id=7',
  ]) {
    const isShown = async (who: typeof reader) => JSON.stringify(await who.get(address)).includes('还是我')
    expect([await isShown(server.visitor), await isShown(reader)], address).toEqual([true, false])
  }
  // The shop has to answer everybody.
  expect(JSON.stringify(await owner.get('/merchant/reviews'))).toContain('还是我')
})

it('ends both follows with a block, takes what was said from the messages, and lets the member be read again after it', async () => {
  const [reader, author] = [server.logIn(POTTERY_ANALYST), server.logIn(TEA_HOUSE_OWNER)]
  tellJoined(server.db, { ...memberById(server.db, TEA_HOUSE_OWNER), invited_by: POTTERY_ANALYST }, server.now())
  await Promise.all([reader.post('/community/users/7/follow'), author.post('/community/users/3/follow')])
  const feed_id = (await reader.post('/community/posts', { content: '我家的阳台' })).id
  await author.post('/community/comment', { feed_id, content: '真难看' })
  const messages = async () => (await reader.get('/notifications/list')).list.map((row: { title: string }) => row.title)
  expect((await messages()).slice(0, 2)).toEqual(['陈皮评论了你的动态', '陈皮关注了你'])
  await reader.post('/community/users/7/block')
  expect(String(await messages())).not.toContain('陈皮')
  const friendsOf = async (member: typeof reader) =>
    (await Promise.all(['following', 'follower'].map((way) => member.get(`/follow/get-${way}-list?limit=50`)))).flatMap(({ list }) =>
      (list as { id: number }[]).map(({ id }) => id),
    )
  expect([(await friendsOf(reader)).includes(7), (await friendsOf(author)).includes(3)]).toEqual([false, false])
  const profile = async () => (await reader.get('/community/users/7/profile')).user
  expect(await profile()).toMatchObject({ is_blocked: true, is_followed: false, topic_count: 0 })
  await expect(reader.post('/community/users/7/follow')).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(author.post('/community/users/3/follow')).rejects.toMatchObject({ code: REFUSED.badRequest })
  await reader.post('/user/unblock', { user_id: TEA_HOUSE_OWNER })
  expect(await profile()).toMatchObject({ is_blocked: false })
  await reader.post('/community/users/7/follow')
})

it('shows the thing that a post is about for what it costs whoever looks', async () => {
  const post_id = server.db.value<number>(
    `SELECT p.id FROM post p, json_each(p.related) item JOIN product g ON g.id = json_extract(item.value, '$.target_id')
      WHERE json_extract(item.value, '$.type') = 'product' AND g.cash > 0 AND g.tags LIKE '%level%' LIMIT 1`,
  )!
  const seenBy = async (caller: { get: typeof server.visitor.get }) =>
    (await caller.get(`/content/detail?content_id=${post_id}`)).related[0]
  const [member, item] = [server.logIn(PLAIN_MEMBER), await seenBy(server.logIn(PLAIN_MEMBER))]
  const product = await member.get(`/community/product/${item.target_id}`)
  expect([item.integral_price, item.cash_price]).toEqual([product.price_points_payable, product.price_cash_payable])
  expect(item.integral_price).toBeGreaterThan((await seenBy(server.visitor)).integral_price)
})

it('lets only its author delete a post, with all that hangs on it', async () => {
  const [author, reader] = [server.logIn(TEA_HOUSE_ADMIN), server.logIn(TEA_HOUSE_MANAGER)]
  const { id } = await author.post('/community/posts', { content: '骑车去' })
  await reader.post('/community/like', { id, type: 'post' })
  await expect(reader.delete(`/community/posts/${id}`)).rejects.toMatchObject({ code: REFUSED.barred })
  await author.delete(`/community/posts/${id}`)
  await expect(author.get(`/content/detail?content_id=${id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect(
    server.db.all(
      "SELECT post_id FROM post_like WHERE post_id = :id UNION ALL SELECT id FROM action WHERE name = 'post' AND subject = :subject",
      {
        id,
        subject: `post:${id}`,
      },
    ),
  ).toEqual([])
})

it('counts a share, a look and a complaint once for each member', async () => {
  const [author, reader] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const { id } = await author.post('/community/posts', { content: '湖边见', title: '周末', category_id: 5 })
  const report = (member: typeof reader) => member.post(`/community/contents/${id}/report`, { reason: '其他', content_type: 'post' })
  for (let i = 0; i < 2; i++) {
    await reader.get(`/content/detail?content_id=${id}`)
    expect(await reader.post(`/community/contents/${id}/share`, {})).toEqual({ share_count: 1 })
    await report(reader)
  }
  await expect(report(author)).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await author.get(`/content/detail?content_id=${id}`)).toMatchObject({ view_count: 1, share_count: 1, author: { id: 2 } })
  expect(
    server.db.one('SELECT review, (SELECT COUNT(*) FROM complaint WHERE target_id = :id) AS complaints FROM post WHERE id = :id', { id }),
  ).toEqual({
    review: 'pending',
    complaints: 1,
  })

  const found = async (query: string) =>
    ((await server.visitor.get(`/content/list?per_page=50&${query}`)).list as Item[]).some((post) => post.id === id)
  expect(await Promise.all(['category_id=5', 'type=article', 'type=', 'category_id=1', 'type=post', 'type=video'].map(found))).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
  ])
})
