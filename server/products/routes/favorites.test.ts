import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('shows each kind of favourite, and keeps what was taken out away', async () => {
  const member = server.logIn()
  const favorites = async (type: string) => (await member.get(`/user/favorites?type=${type}`)).list.map(({ id }: { id: number }) => id)
  expect(await Promise.all(['product', 'content', 'store', 'brand'].map(favorites))).toEqual([[9, 7, 104], [4, 15, 2, 10], [], [1, 3, 4]])

  await member.post('/community/favorite', { id: 4 })
  await member.post('/community/unfavorite', { id: 15 })
  await expect(member.post('/community/favorite', { id: 999 })).rejects.toMatchObject({ code: REFUSED.notThere })
  const { list, total } = await member.get('/community/posts?type=favorite&page=1&per_page=2')
  expect([total, list]).toMatchObject([
    3,
    [
      { id: 4, author: '周以安' },
      { id: 2, type: '品牌' },
    ],
  ])
  await expect(member.get('/user/favorites?type=constructor')).rejects.toMatchObject({ code: REFUSED.badRequest })
})
