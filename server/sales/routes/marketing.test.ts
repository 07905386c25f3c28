import { afterAll, beforeAll, expect, it } from 'vitest'
import { PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('pays the steps of a ladder as they are reached, once', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const eggs = async () => (await member.get('/payment/user-integral')).integral
  const before = await eggs()
  const ladders = await member.get('/ladder-rewards')
  const paid = ladders.flatMap(({ levels, reached_level }: { levels: { reward_value: number }[]; reached_level: number }) =>
    levels.slice(0, reached_level).map(({ reward_value }) => reward_value),
  )
  expect(paid.length).toBeGreaterThan(0)
  expect(await eggs()).toBe(before + paid.reduce((sum: number, value: number) => sum + value, 0))
  expect(await member.get('/ladder-rewards')).toEqual(ladders)
  expect(await eggs()).toBe(before + paid.reduce((sum: number, value: number) => sum + value, 0))
  expect((await server.visitor.get('/ladder-rewards'))[0]).toMatchObject({ current_value: 0, reached_level: 0 })
})
