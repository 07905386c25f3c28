import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('keeps only what can be true in a profile', async () => {
  const member = server.logIn(6)
  expect(await member.put('/user/profile', { birthday: '2000-02-29', email: 'zhixia@example.com' })).toMatchObject({
    birthday: '2000-02-29',
    email: 'zhixia@example.com',
  })
  await expect(member.put('/user/profile', { birthday: '2001-02-31' })).rejects.toMatchObject({ code: 80004 })
  await expect(server.logIn(7).put('/user/profile', { email: 'zhixia@example.com' })).rejects.toMatchObject({ code: 20003 })
})
