import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('shows friends the stops of a shared trip, and nothing that is its member’s alone', async () => {
  const member = server.logIn(1)
  const { token } = await member.post('/trip/plans/2/share')
  expect(await member.post('/trip/plans/2/share')).toEqual({ token })
  const { snapshot } = await server.visitor.get(`/trip/share/${token}`)
  expect(snapshot).toMatchObject({ title: '杭州 1 天', stops_n: snapshot.stops.length, walk_min: expect.any(Number) })
  expect(Object.keys(snapshot.stops[0])).toEqual(['day', 'arrive_time', 'name', 'kind', 'stay_min', 'distance_m'])

  await member.delete(`/trip/plans/2/items/${(await member.get('/trip/plans/2')).days[0].items.at(-1).id}`)
  await member.post('/trip/plans/2/share')
  expect((await server.visitor.get(`/trip/share/${token}`)).snapshot.stops_n).toBe(snapshot.stops_n - 1)
  await expect(server.visitor.get('/trip/share/sample-shanghai')).rejects.toMatchObject({ code: 40410 })
  await expect(server.visitor.get('/trip/share/2')).rejects.toMatchObject({ code: 404 })
})
