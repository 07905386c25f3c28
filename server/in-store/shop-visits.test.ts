import { afterAll, beforeAll, expect, it } from 'vitest'
import { CREATOR, PLAIN_MEMBER, TEA_HOUSE_OWNER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { inEnglish } from '../translation'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** It is ten in the morning of the first of May. */
const visit = {
  store_id: '2',
  date: '2026-05-02',
  time_slot: '10:00-11:00',
  people_count: 2,
  contact_name: '小满',
  contact_phone: '13800000001',
  remark: '',
}
const reserve = (change: object = {}, member = PLAIN_MEMBER) => server.logIn(member).post('/device-orders', { ...visit, ...change })

it('reserves a visit once, and tells the member', async () => {
  const keyed = { idempotency_key: 'a' }
  const answers = await Promise.all([reserve(keyed), reserve(keyed)])
  expect(answers[0]).toEqual(answers[1])
  expect((await server.logIn().get('/notifications/list')).list[0]).toMatchObject({ title: '快闪店预约成功' })
  const { content } = (await server.logIn(TEA_HOUSE_OWNER).get('/notifications/list')).list[0]
  expect(inEnglish(content)).toBe('May 2, 2026 10:00-11:00, 2 people. 小满, 13800000001.')
  await expect(reserve()).rejects.toThrow('已经约过')
  await reserve({ time_slot: '15:00-16:00', store_id: '4' })
  await expect(reserve({ time_slot: '16:00-17:00' })).rejects.toThrow('最多预约 2 个')
})

it.each([
  ['a day gone by', { date: '2026-04-30' }, '只能预约'],
  ['next week', { date: '2026-05-08' }, '只能预约'],
  ['the word for a day', { date: '今天' }, '预约日期'],
  ['what has begun', { date: '2026-05-01' }, '已经开始'],
  ['what is full', { time_slot: '14:00-15:00' }, '已满'],
  ['more than there is room for', { time_slot: '11:00-12:00', people_count: 3 }, '只剩 2 个'],
  ['a time of one’s own', { time_slot: '03:00-04:00' }, '没有这个时段'],
  ['a store that is none', { store_id: '3' }, '没有找到'],
  ['a phone with ten digits', { contact_phone: '1380000000' }, '手机号'],
])('refuses %s', (_, change, words) => expect(reserve(change, CREATOR)).rejects.toThrow(words))
