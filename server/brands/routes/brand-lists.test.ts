import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER, POTTERY_ADMIN, POTTERY_OWNER, STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const categories = async (query: string) => {
  const { list } = await server.visitor.get(`/brand/list?${query}`)
  return new Set(list.map(({ category }: { category: string }) => category))
}

it('finds brands by the shelf they stand on', async () => {
  expect(await categories('category_id=home')).toEqual(new Set(['家居', '手作', '园艺']))
  expect(await categories('category_id=beauty')).toEqual(new Set())
  const { list } = await server.visitor.get('/brand/list?is_hot=1')
  expect(list.length).toBeGreaterThan(2)
  expect(Math.min(...list.map(({ fans_count }: { fans_count: number }) => fans_count))).toBeGreaterThanOrEqual(8000)
})

it('lists the goods of a brand that is known by its home alone', async () => {
  const { list } = await server.visitor.get('/brand-product/list?brand_id=0&homepage_id=7&sort=newest&order=desc')
  expect(new Set(list.map(({ brand_id }: { brand_id: number }) => brand_id))).toEqual(new Set([7]))
})

it('takes one review of a brand from whoever has had something there', async () => {
  const total = async () => (await server.visitor.get('/brand-review/list?brand_id=13')).summary.total
  const before = await total()
  const say = (member: number, content = '还会再来') =>
    server.logIn(member).post('/brand-review/submit', { brand_id: 13, rating: 5, content })
  await expect(say(POTTERY_OWNER)).rejects.toMatchObject({ code: REFUSED.barred })
  server.db.insert('brand_staff', { member_id: STUDENT, brand_id: 13, store_id: 0, role: 'clerk' })
  await expect(say(STUDENT)).rejects.toThrow('自己的店')
  await expect(say(POTTERY_ADMIN, ' 好 ')).rejects.toMatchObject({ code: REFUSED.badRequest })
  const words = '1 < 2，<img src="//x.test/a.png"><<b>赞</b>'
  const answers = await Promise.allSettled([say(POTTERY_ADMIN, words), say(POTTERY_ADMIN, words)])
  expect(answers.filter(({ status }) => status === 'fulfilled')).toHaveLength(1)
  expect(await total()).toBe(before + 1)
  const { content } = (await server.visitor.get('/brand-review/list?brand_id=13')).list[0]
  expect(content).toBe(words.replaceAll('<', '＜'))
  // Before anything is written, on either page.
  const permission = (member: number, page = '/brand-review/permission') => server.logIn(member).get(`${page}?brand_id=13`)
  expect(await permission(POTTERY_ADMIN)).toEqual({ reviewed: true, eligible: true, block_reason: '' })
  const reason = { block_reason: '自己的店，留给客人来评价' }
  expect(await permission(STUDENT)).toEqual({ reviewed: false, eligible: false, ...reason })
  expect(await permission(STUDENT, '/review/store/visits')).toMatchObject(reason)
})

it('gives no score without the reviews that make it, and none of those whom the reader has blocked', async () => {
  const reader = server.logIn(PLAIN_MEMBER)
  const seen = async (brand: number) => {
    const { review, experience } = await reader.get(`/brand-review/stats?brand_id=${brand}`)
    return { shown: (await reader.get(`/brand-review/list?brand_id=${brand}`)).total, total: review.total, isScored: !!experience.score }
  }
  for (const { id } of server.db.all<{ id: number }>('SELECT id FROM brand')) {
    const { shown, total, isScored } = await seen(id)
    expect([id, total, isScored]).toEqual([id, shown, shown > 0])
  }
  const figures = async () => [
    await reader.get('/brand-review/stats?brand_id=13'),
    (await reader.get('/brand-review/list?brand_id=13')).summary,
    (await reader.get('/brand/detail?brand_id=13')).review_total,
  ]
  const before = await figures()
  await reader.post('/community/users/5/block')
  await reader.post('/community/users/10/block')
  const list = (await reader.get('/brand-review/list?brand_id=13')).list.map(({ username }: { username: string }) => username)
  const blocked = server.db.all<{ nickname: string }>('SELECT nickname FROM member WHERE id IN (5, 10)').map(({ nickname }) => nickname)
  expect(list.filter((name: string) => blocked.includes(name))).toEqual([])
  // What changed with a block would tell whose a review without a name is.
  expect(await figures()).toEqual(before)
})
