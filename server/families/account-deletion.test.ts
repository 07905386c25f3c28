import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const DAY = 86400_000

it('deletes an account only with the right digits and after the time to think', async () => {
  const member = server.logIn(9)
  await expect(member.post('/user/account/delete', { confirm: 1, phone_tail: '9999' })).rejects.toMatchObject({ code: 40003 })
  const wish = await member.post('/user/account/delete', { confirm: 1, phone_tail: '0009' })
  expect(wish).toMatchObject({ request_no: expect.stringMatching(/^D/), expected_complete_date: '2026-05-16' })
  expect(await member.post('/user/account/delete', { confirm: 1, phone_tail: '0009' })).toEqual(wish)

  await member.post('/user/account/delete/cancel', { phone_tail: '0009' })
  server.pass(16 * DAY)
  expect(await server.logIn(9).get('/user/profile')).toMatchObject({ id: 9 })

  await server.logIn(9).post('/user/account/delete', { confirm: 1, phone_tail: '0009' })
  server.pass(16 * DAY)
  await server.logIn(1).get('/user/profile')
  expect(server.db.one('SELECT phone, nickname FROM member WHERE id = 9')).toEqual({ phone: null, nickname: '已注销用户' })
})
