import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, HOUR, dayText } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const eggsOf = async (member: ReturnType<TestServer['logIn']>) => (await member.get('/integral/account')).available_integral as number

it('delivers each birthday gift once, and takes its eggs', async () => {
  const [sender, friend] = [server.logIn(CREATOR), server.logIn(PLAIN_MEMBER)]
  const send = (gift_id: number, idempotency_key: string) =>
    sender.post('/birthday/gifts/send', { to_user_id: PLAIN_MEMBER, gift_id, wish: '生日快乐', idempotency_key })
  const before = await eggsOf(sender)
  const { list } = (await sender.get('/birthday/gifts?user_id=1')) as { list: { id: number; points: number }[] }
  const price = (id: number) => list.find((gift) => gift.id === id)!.points

  expect(await send(31, 'a')).toEqual(await send(31, 'a'))
  await send(11, 'b')
  expect(await eggsOf(sender)).toBe(before - price(31) - price(11))
  expect(await friend.get('/user/profile')).toMatchObject({ is_vip: true })
  const [parcel, vip] = (await friend.get('/birthday/gifts/history')).list
  expect(vip).toMatchObject({ from_name: '阿栗', wish: '生日快乐' })
  expect(await friend.get(`/exchanges/gifts/${parcel.gift_token}`)).toMatchObject({ blessing: '生日快乐', sender_name: '阿栗' })

  // A coupon that the friend holds is neither offered nor sent.
  expect(list.map(({ id }) => id)).not.toContain(22)
  await expect(send(22, 'c')).rejects.toMatchObject({ code: REFUSED.soldOut })
  await expect(friend.post('/birthday/gifts/send', { to_user_id: PLAIN_MEMBER, gift_id: 1 })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  await expect(server.logIn(NEWCOMER).post('/birthday/gifts/send', { to_user_id: PLAIN_MEMBER, gift_id: 31 })).rejects.toMatchObject({
    code: REFUSED.eggsShort,
  })
})

it('tells a birthday to friends alone, and reminds them on the day', async () => {
  const tomorrow = dayText(server.now() + DAY)
  server.db.run('UPDATE member SET birthday = :day WHERE id = 2', { day: `1996${tomorrow.slice(4)}` })
  const [friend, stranger] = [server.logIn(PLAIN_MEMBER), server.logIn(STUDENT)]
  expect((await friend.get('/birthday/gifts?user_id=2')).friend).toMatchObject({ days_to_go: 1, is_reminded: false })
  expect((await stranger.get('/birthday/gifts?user_id=2')).friend).toEqual({ id: 2, nickname: '阿栗', avatar: expect.any(String) })
  await expect(stranger.post('/birthday/reminders', { user_id: CREATOR, wanted: true })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await friend.post('/birthday/reminders', { user_id: CREATOR, wanted: true })
  const countNotices = () => server.db.all("SELECT id FROM notification WHERE member_id = 1 AND title = '今天是阿栗的生日'").length
  server.pass(DAY)
  await friend.get('/user/profile')
  server.pass(HOUR)
  await friend.get('/user/profile')
  expect(countNotices()).toBe(1)
})
