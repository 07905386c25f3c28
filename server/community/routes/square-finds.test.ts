import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { POTTERY_OWNER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const search = async (word: string, type = 'all', person = server.visitor) =>
  (await person.get(`/geo/square/search?q=${encodeURIComponent(word)}&type=${type}&page=1&per_page=20`)).results
const names = (rows: { nickname?: string; user?: { nickname: string } }[]) => rows.map(({ nickname, user }) => nickname ?? user?.nickname)

it('searches everything at once, or one kind', async () => {
  const found = await search('咖啡')
  expect(Object.keys(found)).toEqual(['tasks', 'brands', 'benefits', 'products', 'stores', 'topics', 'contents'])
  expect(found.tasks[0]).toMatchObject({ id: 1, unified_id: 1 })
  expect([found.benefits, found.products].map(([first]) => first.kind)).toEqual(['benefit', 'product'])
  expect(await search('咖啡', 'store')).toEqual({ stores: found.stores })
  expect((await search('炭火三分', 'store')).stores).toContainEqual(expect.objectContaining({ name: '炭火三分（湖滨店）' }))
  expect((await search('小店老板')).topics).toHaveLength(1)
  await expect(search('咖啡', 'all&type=member')).rejects.toMatchObject({ code: REFUSED.badRequest })
})

it('suggests how much there is of a kind, then names', async () => {
  const { suggestions } = await server.visitor.get(`/geo/square/suggest?q=${encodeURIComponent('咖啡')}`)
  expect(suggestions).toHaveLength(8)
  expect(suggestions[0]).toEqual({ term: '咖啡', search_term: '咖啡', type: 'product', count: 3 })
  expect(suggestions).toContainEqual({ term: '慢渡咖啡', search_term: '慢渡咖啡', type: 'brand', count: 0 })
  // Each of them finds something.
  for (const { search_term, type } of suggestions) expect(Object.values(await search(search_term, type)), search_term).not.toEqual([[]])
})

it('names who exchanged something only if they told it, and nobody whom the reader has blocked', async () => {
  const reader = server.logIn(POTTERY_OWNER)
  const news = async () => (await reader.get('/geo/square/dynamics?limit=50')).dynamics
  const exchanges = (await news()).filter(({ type }: { type: string }) => type === 'exchange')
  expect(new Set(names(exchanges))).toEqual(new Set([undefined, '何知夏']))

  server.db.insert('creator', { member_id: TEA_HOUSE_OWNER, joined_at: 0 })
  const writes = async () => [
    ...names((await reader.get('/geo/square/daren')).list),
    ...names(await news()),
    ...(await reader.get('/geo/square/content-feeds?per_page=50')).list.map(
      ({ author, brand_name }: { author: { nickname: string }; brand_name: string }) => brand_name || author.nickname,
    ),
    ...names((await search('八十度', 'content', reader)).contents),
  ]
  expect((await writes()).filter((name) => name === '陈皮')).toHaveLength(4)
  await reader.post('/community/users/7/block')
  expect(await writes()).not.toContain('陈皮')
})

it('ranks what was exchanged lately', async () => {
  const { items } = await server.visitor.get('/geo/listicles/weekly-top?limit=2')
  expect(items).toMatchObject([
    { rank: 1, product_id: 18, exchange_count: 5 },
    { rank: 2, exchange_count: 2 },
  ])
  expect((await server.visitor.get('/geo/listicles/daily-hot?limit=10')).items).toHaveLength(6)
})

it('tells how a task of the square stands for whoever asks', async () => {
  const status = async (id: number, person = server.visitor) => (await person.get(`/geo/square/task/${id}`)).status
  expect([await status(1), await status(13, server.logIn())]).toEqual([1, 3])
  await expect(status(99999)).rejects.toMatchObject({ code: TASK_REFUSED.missing })
})
