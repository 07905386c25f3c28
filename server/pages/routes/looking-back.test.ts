/*
 * Drives the history and footprint routes through logged-in members of one shared server, from
 * posted events to the lists read back. The server's clock is moved by hand, so that order and age
 * can be tested without waiting. The tests run one after the other on the same data, and the first
 * leaves the clock more than 31 days ahead for the others.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { PLAIN_MEMBER, TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const idsOf = ({ list }: { list: { id: number }[] }) => list.map(({ id }) => id)

it('keeps the last look at each product for a month, and forgets what the member takes out', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const look = (product_id: number, event_type = 'view') => member.post('/behavior/goods-event', { product_id, event_type })
  // Product 1 is looked at first and last, with a second between looks, so it must come once and
  // on top: 1, 2, 41.
  for (const id of [1, 41, 2, 1]) {
    await look(id)
    server.pass(1000)
  }
  // Neither this nor the next look may show up: the list below has to match in length too.
  await look(3, 'stay')
  await look(999_999)
  const { list } = await member.get('/user/history')
  expect(list).toMatchObject([{ id: 1, points: 680, cash: 9.9 }, { id: 2 }, { id: 41, points: 180, cash: 0 }])
  expect((await member.get('/user/footprints?type=goods')).list[0]).toMatchObject({ type: 'view', target_id: 1 })

  await member.delete('/user/history', { ids: [2] })
  expect(idsOf(await member.get('/user/history'))).toEqual([1, 41])
  await member.delete('/user/history')
  expect(idsOf(await member.get('/user/history'))).toEqual([])
  expect(idsOf(await server.logIn(PLAIN_MEMBER).get('/user/history'))).not.toEqual([])

  // The list was just emptied, so without a new look it would be empty however long looks are
  // kept.
  await look(1)
  server.pass(31 * DAY)
  expect(idsOf(await server.logIn(TEA_HOUSE_ADMIN).get('/user/history'))).toEqual([])
})

it.each([
  ['goods', { type: 'exchange', target: 'product', eggs: -180 }],
  ['content', { type: 'comment', target: 'product' }],
  ['content', { type: 'comment', target: 'post', target_id: 8 }],
  ['brand', { type: 'follow', target: 'brand' }],
  ['task', { type: 'complete', target: 'task' }],
])('tells what the member did with %s', async (type, expected) => {
  expect((await server.logIn(PLAIN_MEMBER).get(`/user/footprints?type=${type}&per_page=50`)).list).toContainEqual(
    expect.objectContaining(expected),
  )
})

it('calls a deed without words as its card does', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  await member.post('/community/like', { id: 102, type: 'post' })
  expect((await member.get('/user/footprints?type=content')).list[0]).toMatchObject({
    type: 'like',
    target_id: 102,
    name: '喝一杯桂花拿铁，拍张照片',
  })
})
