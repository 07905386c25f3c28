import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { storeById } from '../brands/brands'
import { openServer, type TestServer } from '../testing'
import { DAY, timeText } from '../time'
import type { Order } from '../orders/order'
import { refundOrder } from '../orders/ending'
import { CREATOR, PLAIN_MEMBER, POTTERY_MANAGER } from '../samples/members'
import { MARKS } from '../walks/marks'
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
        candidate(1, { review: 4, orders: 1000 }),
        candidate(2, { review: 5, orders: 0 }),
        candidate(3, { review: 4.5 }),
        candidate(4, {}),
        candidate(5, { review: 5 }, '苏州'),
      ]
    },
  })
  const board = await server.visitor.get('/rank/entries?board=sights&scope=杭州市')
  expect(board).toMatchObject({ open: true, total: 3, scopes: [{ scope_key: '杭州', count: 3 }], period: { end_date: '2026-04-26' } })
  expect([ids(board), board.list[0].score]).toEqual([[3, 1, 2], 90])
  expect(timeText(counted)).toBe('2026-04-27 00:00:00')

  const byOrders = await server.visitor.get('/rank/entries?board=sights&view=orders')
  expect(byOrders.list[0]).toMatchObject({ rank_no: 2, view_rank: 1, subject: { id: 1 }, badges: [{ code: 'orders' }] })
  expect(await server.visitor.get('/rank/entries?board=sights&scope=苏州')).toMatchObject({ open: false, reason: '筹备中', list: [] })
  await expect(server.visitor.get('/rank/entries?board=nothing')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('keeps the places of a week, whatever happens meanwhile', async () => {
  const orders = [5, 4]
  const candidates = () => orders.map((count, index) => candidate(index + 1, { orders: count }))
  defineBoard('weekly', { name: '周榜', group: 'play', of: ['sight'], weights: { orders: 100 }, least: 1, candidates })
  const read = async () => ids(await server.visitor.get('/rank/entries?board=weekly'))
  expect(await read()).toEqual([1, 2])
  orders[0] = 1
  orders.push(9)
  expect(await read()).toEqual([1, 2])
  server.pass(7 * DAY)
  expect(await read()).toEqual([3, 2, 1])
})

it('honours the first on their own pages, and those of their brand', async () => {
  const { list } = await server.visitor.get('/rank/entries?board=must_eat&scope=杭州&limit=1')
  const { subject } = list[0]
  const { rankings } = await server.visitor.get(`/rank/subject?type=brand_store&id=${subject.id}`)
  expect(rankings).toMatchObject([{ board_code: 'must_eat', scope_key: '杭州', rank_no: 1 }])
  const { brand_id } = storeById(server.db, subject.id)
  const [group] = (await server.visitor.get(`/rank/brand/${brand_id}/summary`)).groups
  expect(group).toMatchObject({ board_code: 'must_eat', scope_key: '杭州' })
  expect(group.entries[0]).toMatchObject({ store_id: subject.id, rank_no: 1 })
})

it('prints of what people think the figure that it sorts by, not the plain average of a few', async () => {
  const { db } = server
  const [first] = (await server.visitor.get('/rank/entries?board=must_eat&scope=杭州&view=review')).list.slice(-1)
  const { brand_id } = storeById(db, first.subject.id)
  const review = { brand_id, store_id: first.subject.id, member_id: CREATOR, rating: 5, content: '好吃', images: [] }
  db.insert('store_review', { ...review, created_at: server.now() })
  server.pass(7 * DAY)
  const { list } = await server.visitor.get('/rank/entries?board=must_eat&scope=杭州&view=review')
  const stars = (list as { reputation: number }[]).map(({ reputation }) => reputation)
  expect(stars).toEqual([...stars].sort((one, other) => other - one))
  expect(Math.max(...stars)).toBeLessThan(5)
})

it('shows how all boards stand in the city that is asked for, or where the caller is', async () => {
  const boardIn = async (query: string, code: string) => {
    const { city, sections } = await server.visitor.get(`/rank/city?${query}`)
    return { city, ...sections.find((section: { code: string }) => section.code === code) }
  }
  expect(await boardIn('city=杭州市', 'must_ride')).toMatchObject({ city: '杭州', open: false, todo: { candidates: 0, min_sample: 3 } })
  expect(await boardIn('lat=20.04&lng=110.2', 'must_ride')).toMatchObject({ city: '海口', open: true, scopes: [{ scope_key: '海口' }] })
  expect(await boardIn('city=nowhere', 'must_task')).toMatchObject({ open: true, scopes: [{ scope_key: '全国' }] })

  const { scopes } = await boardIn('city=杭州', 'must_play')
  const quarter = scopes.find(({ label }: { label: string }) => label === '湖滨').scope_key
  const { list } = await server.visitor.get(`/rank/entries?board=must_play&scope=${encodeURIComponent(quarter)}`)
  expect(new Set(list.map((entry: { subject: { zone_name: string } }) => entry.subject.zone_name))).toEqual(new Set(['湖滨']))
  // A place in a quarter is no honour, but its own page tells of it.
  const { id } = list.at(-1).subject
  const placesOf = async (more = '') => (await server.visitor.get(`/rank/subject?type=sight&id=${id}${more}`)).rankings.length
  expect([await placesOf('&all=1'), await placesOf()]).toEqual([2, 0])
})

it('goes by what was sold and kept, and by what several guests think: one counts once', async () => {
  const { db } = server
  const sales = () => db.value<number>('SELECT sales FROM product WHERE id = 4')!
  const before = sales()
  const member = server.logIn(POTTERY_MANAGER)
  const { order_id } = await member.post('/exchanges/orders', { product_id: 4, quantity: 2, payment_mode: 'full_cash' })
  expect(sales()).toBe(before)
  const { payment_no } = await member.post('/payment/create', { order_id, payment_mode: 'full_cash' })
  await server.app.inject({ method: 'POST', url: '/dev/sandbox-pay', payload: { payment_no, result: 'paid' } })
  expect(sales()).toBe(before + 2)
  // The member keeps the goods.
  refundOrder(db, db.one<Order>('SELECT * FROM purchase WHERE id = :order_id', { order_id })!, false, server.now())
  expect(sales()).toBe(before)

  const scores = async () => {
    server.pass(7 * DAY)
    const { list } = await server.visitor.get('/rank/entries?board=must_visit&scope=杭州')
    return list.map(({ subject, score }: { subject: { id: number }; score: number }) => ({ id: subject.id, score }))
  }
  const [first, ...others] = await scores()
  const { brand_id } = storeById(db, first.id)
  const review = { brand_id, store_id: first.id, rating: 1, content: '人太多', images: [] }
  for (let i = 0; i < 5; i++) db.insert('store_review', { ...review, member_id: CREATOR, created_at: server.now() })
  expect(await scores()).toEqual([first, ...others])
  for (const member_id of [3, 4]) db.insert('store_review', { ...review, member_id, created_at: server.now() })
  expect((await scores()).find(({ id }: { id: number }) => id === first.id).score).toBeLessThan(first.score)
})

const mark = async (member: number, target_id: number) => {
  for (const action of MARKS) await server.logIn(member).post('/citywalk/interact', { target_type: 'spot', target_id, action })
}
const eat = (member_id: number, store_id: number) => {
  const [at, { brand_id }] = [server.now(), storeById(server.db, store_id)]
  const meal = {
    member_id,
    brand_id,
    store_id,
    table_no: '1',
    name: '面',
    final_amount: 100,
    status: 4,
    created_at: at,
    paid_at: at,
    changed_at: at,
  }
  for (let i = 0; i < 4; i++) server.db.insert('meal', { ...meal, order_no: `${member_id} ${store_id} ${at} ${i}` })
}
/** Old enough to be kept; sample members' own orders are no news. */
const buy = (member_id: number, product_id: number, status = 3) => {
  const at = server.now() - 8 * DAY
  const order = {
    ...server.db.one<Order>('SELECT * FROM purchase WHERE id = 1'),
    id: undefined,
    brand_id: 0,
    member_id: 1000 + member_id,
    status,
  }
  for (let i = 0; i < 4; i++)
    server.db.insert('purchase', {
      ...order,
      payer_id: order.member_id,
      order_no: `${member_id} ${product_id} ${at} ${i}`,
      product_id,
      quantity: 500,
      way: 'store_pickup',
      sent_at: null,
      paid_at: at,
      changed_at: at,
    })
}
const join = (member_id: number, task_id: number) => {
  const at = server.now()
  for (let round = 0; round < 4; round++)
    server.db.insert('participation', {
      member_id: 1000 + member_id,
      task_id,
      round: `${at} ${round}`,
      status: 4,
      joined_at: at,
      changed_at: at,
    })
}
const study = (member_id: number, school_id: number) => {
  const at = server.now()
  const check = { member_id, school_id, real_name: '', department: '', grade: '', state: 'verified' }
  server.db.insert('student_check', { ...check, due_at: at, created_at: at, expires_at: at + 365 * DAY })
}

it.each([
  ['must_stay', mark],
  ['must_mall', mark],
  ['must_play', mark],
  ['must_eat', eat],
  ['must_learn', study],
  ['must_product', buy],
  ['must_task', join],
])('lets one member alone move no place of %s, and nobody fall by being chosen', async (board, choose) => {
  const places = async () => {
    server.pass(7 * DAY)
    return ids(await server.visitor.get(`/rank/entries?board=${board}&scope=杭州&limit=50`)) as number[]
  }
  const before = await places()
  const [first = 0, ...others] = before
  for (const id of others) await choose(POTTERY_MANAGER, id)
  expect(await places()).toEqual(before)

  for (const member of [12, 13, 14, 15, 16, 17]) for (const id of others.slice(0, 2)) await choose(member, id)
  const then = (await places()).indexOf(first)
  for (const member of [12, 13, 14]) await choose(member, first)
  expect((await places()).indexOf(first)).toBeLessThanOrEqual(then)
})

it('lists a new thing once its buyers keep it, and not for orders that may be called off', async () => {
  const { db } = server
  const id = db.insert('product', { ...db.one<object>('SELECT * FROM product WHERE id = 1'), id: undefined, sales: 5000 })
  const entry = async () => {
    server.pass(7 * DAY)
    const { list } = await server.visitor.get('/rank/entries?board=must_product&limit=50')
    return list.find(({ subject }: { subject: { id: number } }) => subject.id === id)?.subject
  }
  buy(PLAIN_MEMBER, id, 1)
  expect(await entry()).toBeUndefined()
  db.run('UPDATE purchase SET status = 3 WHERE product_id = :id', { id })
  expect(await entry()).toMatchObject({ sales: 2000 })
})

it.each([
  ['interaction', 5, [4, 6, 8, 12]],
  ['review', 4.2, [4.1, 4.25, 4.6, 4.95]],
])(
  'lets nobody take a first place by one more voice, however many were held back, but by a lead of several: %s',
  async (key, ownFigure, weeks) => {
    let next = 0
    const candidates = () => [ownFigure, next, 3].map((figure, index) => candidate(index + 1, { [key]: figure }))
    defineBoard(`close_${key}`, { name: '必玩榜', group: 'play', of: ['sight'], weights: { [key]: 100 }, least: 1, candidates })
    const firsts = []
    for (next of weeks) {
      server.pass(7 * DAY)
      const { list } = await server.visitor.get(`/rank/entries?board=close_${key}`)
      firsts.push([ids({ list })[0], list[0].score])
    }
    expect(firsts).toEqual([1, 1, 1, 2].map((first) => [first, 100]))
  },
)
