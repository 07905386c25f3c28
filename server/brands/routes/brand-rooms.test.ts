import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, POTTERY_ADMIN, STUDENT, TEA_HOUSE_ANALYST } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const eggs = async (id: number) => (await server.logIn(id).get('/payment/user-integral')).integral
const join = (id: number, room: string, invite_code = '') => server.logIn(id).post(`/brand/${room}/join`, { invite_code })

it('thanks both for a friend who came by an invitation, once', async () => {
  const { invite_code } = await server.logIn(CREATOR).post('/brand/7/rooms/1/invite')
  const before = [await eggs(CREATOR), await eggs(TEA_HOUSE_ANALYST)]
  await join(TEA_HOUSE_ANALYST, '7/rooms/1', invite_code)
  await join(TEA_HOUSE_ANALYST, '7/rooms/1', invite_code)
  expect([await eggs(CREATOR), await eggs(TEA_HOUSE_ANALYST)]).toEqual([before[0]! + 20, before[1]! + 10])
  // The list of those whom a member brought to the app doesn't name this friend.
  const news = { content: '你得到 20 枚金蛋。', route: '/pages/user/integral' }
  expect((await server.logIn(CREATOR).get('/notifications/list')).list[0]).toMatchObject(news)
  expect(await server.logIn(TEA_HOUSE_ANALYST).get('/brand/7/rooms/1')).toMatchObject({ is_member: true, current_members: 4, status: 1 })

  const { invite_code: back } = await server.logIn(TEA_HOUSE_ANALYST).post('/brand/7/rooms/1/invite')
  server.db.run('DELETE FROM room_member WHERE room_id = 1 AND member_id = :CREATOR', { CREATOR })
  await join(CREATOR, '7/rooms/1', back)
  expect([await eggs(CREATOR), await eggs(TEA_HOUSE_ANALYST)]).toEqual([before[0]! + 20, before[1]! + 10])

  const alone = await eggs(STUDENT)
  await join(STUDENT, '7/rooms/1', 'EGG009')
  expect(await eggs(STUDENT)).toBe(alone)
})

it('lets nobody into a room that is full, closed or of another brand, and promises nothing for friends there', async () => {
  const promised = async () => !!(await server.visitor.get('/brand/7/rooms/1')).reward_config
  expect(await promised()).toBe(true)
  const last = await Promise.allSettled([10, 12, 4].map((id) => join(id, '7/rooms/1')))
  expect(last.filter(({ status }) => status === 'fulfilled')).toHaveLength(1)
  expect((await server.visitor.get('/brand/7/rooms')).list).toMatchObject([{ status: 2 }, { status: 2 }, { status: 3 }])
  expect(await promised()).toBe(false)
  await expect(join(POTTERY_ADMIN, '7/rooms/3')).rejects.toMatchObject({ message: '包间已经关了' })
  await expect(join(POTTERY_ADMIN, '1/rooms/5')).rejects.toMatchObject({ code: REFUSED.notThere })
})
