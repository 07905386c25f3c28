import { afterAll, beforeAll, expect, it } from 'vitest'
import { DAY, MINUTE } from '../time'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const address = {
  'flash sale': async () => '/seckill/rush/4',
  race: async () => {
    const { list } = await server.visitor.get('/territory/events?zone_key=hz-canal')
    return `/territory/event/${list.find(({ fee_cents }: { fee_cents: number }) => fee_cents).id}/signup`
  },
  task: async () => {
    const { id } = await server.logIn(7).post('/merchant/tasks', { task_type: 'review', title: '喝茶写评价', points: 20, quantity: 1 })
    return `/tasks/${id}/claim`
  },
}

it.each([
  ['flash sale', 15 * MINUTE],
  ['race', 15 * MINUTE],
  ['task', DAY + 1],
] as const)('gives the last place of a %s to others when somebody has let it lapse three times', async (kind, life) => {
  const path = await address[kind]()
  const take = (member: number) => server.logIn(member).post(path)
  for (let time = 0; time < 3; time++) {
    await take(10)
    await expect(take(11)).rejects.toThrow()
    server.pass(life)
  }
  await expect(take(10)).rejects.toMatchObject({ message: expect.stringMatching(/先让给别人，\S+ \d\d:\d\d 以后再来/) })
  await take(11)
})
