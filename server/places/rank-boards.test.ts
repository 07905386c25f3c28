/*
 * Tests the ranking boards through their routes. The first test defines a small board of its own
 * with invented candidates, so that scores can be worked out by hand. The second takes the leader
 * of `must_eat` and follows it to the pages of the shop and its brand.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { storeById } from '../brands/brands'
import { openServer, type TestServer } from '../testing'
import { timeText } from '../time'
import { defineBoard, type Candidate } from './rank-boards'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const candidate = (id: number, figures: Candidate['figures'], scope = '杭州'): Candidate => ({
  scope,
  subject: { type: 'sight', id, name: `景点 ${id}` },
  figures,
})
const ids = ({ list }: { list: { subject: { id: number } }[] }) => list.map(({ subject }) => subject.id)

it('ranks by the weights of a board, leaves out what nobody can know yet, and publishes only where enough stand', async () => {
  let counted = 0
  defineBoard('sights', {
    name: '景点榜',
    group: 'play',
    of: ['sight'],
    weights: { review: 75, orders: 25 },
    least: 3,
    candidates: (_, until) => {
      counted = until
      return [
        candidate(1, { review: 4, orders: 10 }),
        candidate(2, { review: 5, orders: 0 }),
        candidate(3, { review: 4.5 }),
        candidate(4, {}),
        candidate(5, { review: 5 }, '苏州'),
      ]
    },
  })
  // The route cuts 市 from the scope, which therefore finds the candidates of 杭州.
  const board = await server.visitor.get('/rank/entries?board=sights&scope=杭州市')
  // Candidate 4 has no figures and drops out, which leaves three; 苏州 has one candidate where three
  // are needed.
  expect(board).toMatchObject({ open: true, total: 3, scopes: [{ scope_key: '杭州', count: 3 }], period: { end_date: '2026-04-26' } })
  // Missing orders are not zero orders: counted as zero, 4.5 of 5 at weight 75 would give 67.5,
  // not 90.
  expect([ids(board), board.list[0].score]).toEqual([[3, 1, 2], 90])
  // The limit handed to `candidates` is the midnight after the last day of the period.
  expect(timeText(counted)).toBe('2026-04-27 00:00:00')

  const byOrders = await server.visitor.get('/rank/entries?board=sights&view=orders')
  // Another view reorders the list but keeps the overall rank: subject 1 leads by orders and
  // remains second.
  expect(byOrders.list[0]).toMatchObject({ rank_no: 2, view_rank: 1, subject: { id: 1 }, badges: [{ code: 'orders' }] })
  expect(await server.visitor.get('/rank/entries?board=sights&scope=苏州')).toMatchObject({ open: false, reason: '筹备中', list: [] })
  await expect(server.visitor.get('/rank/entries?board=nothing')).rejects.toMatchObject({ code: 404 })
})

it('honours the first on their own pages, and those of their brand', async () => {
  const { list } = await server.visitor.get('/rank/entries?board=must_eat&scope=杭州&limit=1')
  const { subject } = list[0]
  const { rankings } = await server.visitor.get(`/rank/subject?type=brand_store&id=${subject.id}`)
  // An array must match in length too, so the shop may stand on no other board.
  expect(rankings).toMatchObject([{ board_code: 'must_eat', scope_key: '杭州', rank_no: 1 }])
  const { brand_id } = storeById(server.db, subject.id)
  expect((await server.visitor.get(`/rank/brand/${brand_id}/summary`)).groups[0].entries[0]).toMatchObject({
    store_id: subject.id,
    rank_no: 1,
  })
})
