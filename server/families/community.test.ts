/*
 * Sends requests through the community's routes and checks the answers, from the order of the feed
 * to the hourly limit on posting. All four tests share one server and its database, so what one
 * test posts is still there for the next. The tests that write log in as different members, which
 * keeps their likes and hourly counts apart. The publishing test closes the community for a moment
 * and has to open it again, because the last test posts too. That last test also moves the
 * server's time on by an hour, which any test added after it would notice.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, uploaded, type TestServer } from '../testing'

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
/**
 * The default member is looked up at each call, not when `feed` is defined, so it finds the server
 * that `beforeAll` has opened by then.
 */
const feed = async (query = '', member = server.visitor): Promise<Item[]> =>
  (await member.get(`/community/all-topics?limit=50${query}`)).list

it('sorts what members said and did, and shows a deed by its own record', async () => {
  const byAge = await feed('&sort_by=new')
  // The times are compared as text, which follows their real order only while they are written
  // with the largest unit first and in fixed width.
  expect(byAge.map(({ created_at }) => created_at)).toEqual(
    byAge
      .map(({ created_at }) => created_at)
      .sort()
      .reverse(),
  )
  const byLikes = (await feed('&sort_by=popular')).map(({ like_count }) => like_count)
  // The copy matters: `sort` works in place, so without it the array would be compared with itself
  // and the check could not fail.
  expect(byLikes).toEqual([...byLikes].sort((a, b) => b - a))

  const deed = (type: string) => byAge.find(({ source_type }) => source_type === type)
  expect(deed('game_reward')).toMatchObject({ game: { played_count: expect.any(Number), reward_eggs: expect.any(Number) } })
  expect(deed('exchange')).toMatchObject({ card: { kind: 'exchange', cost_eggs: 240, route: '/pages/exchange/detail?id=6' } })
  // Three check-ins are grouped: the one shown and two children. `toMatchObject` wants an array of
  // the same length, so the empty object stands for a second child whose content does not matter.
  expect(deed('checkin')).toMatchObject({
    grouped_count: 3,
    card: { title: '连续签到 63 天' },
    _children: [{ card: { kind: 'checkin' } }, {}],
  })
  expect(deed('signature')).toMatchObject({ user_card: { user_id: 6, topics: 2 } })
})

it('publishes what a member says, with pictures of our own and things that exist', async () => {
  const member = server.logIn(4)
  // Each field carries something to be tidied: spaces around the text, a sign that HTML would
  // read, a picture with a host, a repeated and a blank tag, and a made-up title for the product.
  const body = {
    title: '',
    content: ' 晚<风\n来了 ',
    images: [uploaded('http://127.0.0.1'), uploaded()],
    tags: ['散步', '散步', ' '],
    location: '河边',
    related_content: '{"type":"product","target_id":5,"title":"假的名字"}',
  }
  const post = await member.post('/community/posts', body)
  // The blank tag is dropped and the repeated one kept once, which leaves one of three. The
  // product's title comes from its own row, not from the title sent along.
  expect(post).toMatchObject({
    user_id: 4,
    content: '晚&lt;风<br>来了',
    images: [uploaded(), uploaded()],
    tags: ['散步'],
    location: '河边',
    related: [{ title: '慢渡咖啡桂花拿铁券', integral_price: 260 }],
  })
  // The default order is by heat, yet a post just made comes first for its own author.
  expect((await feed('', member))[0]!.id).toBe(post.id)
  expect((await member.get('/community/related-content?limit=1')).list).toMatchObject([{ type: 'product', target_id: 14 }])

  // Turns the rejection into a value that can be matched. A post that got through would come back
  // as a record without the expected code and fail the test.
  const refused = (change: object, caller = member) =>
    caller.post('/community/posts', { ...body, ...change }).catch((error: unknown) => error)
  expect(await refused({ images: ['https://elsewhere.test/a.png'] })).toMatchObject({ code: 400 })
  // Ten pictures are one more than `MOST_PICTURES` allows.
  expect(await refused({ images: Array.from({ length: 10 }, () => uploaded()) })).toMatchObject({ code: 400 })
  expect(await refused({ related_content: '{"type":"product","target_id":9999}' })).toMatchObject({ code: 400 })
  expect(await refused({ content: '  ' })).toMatchObject({ code: 400 })
  expect(await refused({}, server.visitor)).toMatchObject({ code: 401 })

  server.db.run("UPDATE ugc_config SET community = 0, notice = '社区维护中'")
  expect(await refused({})).toMatchObject({ code: 80002, message: '社区维护中' })
  // Opens the community again for the posts of the last test.
  server.db.run("UPDATE ugc_config SET community = 1, notice = ''")
})

it('counts a like once, and takes it back', async () => {
  const member = server.logIn(12)
  const [{ id, like_count }] = (await feed()) as [Item]
  // The like route is a switch: the first call adds the like and the second takes it away. The
  // unlike call after them finds nothing to remove and leaves the count as it was.
  expect(await member.post('/community/like', { id, type: 'post' })).toEqual({ is_liked: true, like_count: like_count + 1 })
  expect((await feed('', member)).find((item) => item.id === id)).toMatchObject({ is_liked: true })
  expect(await member.post('/community/like', { id, type: 'post' })).toEqual({ is_liked: false, like_count })
  expect(await member.post('/community/unlike', { id })).toEqual({ is_liked: false, like_count })
})

it("lets nobody fill everybody's feed", async () => {
  const member = server.logIn(9)
  const say = () => member.post('/community/posts', { content: '快来看' })
  // The posts go one after another, so each is recorded before the next is counted. Twenty pass,
  // and the next one meets the limit.
  for (let i = 0; i < 20; i++) await say()
  await expect(say()).rejects.toMatchObject({ code: 80003 })
  // One millisecond more than an hour, which puts all twenty posts outside the counted window.
  server.pass(3600_001)
  await say()
})
