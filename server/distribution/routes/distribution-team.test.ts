import { afterEach, beforeEach, expect, it } from 'vitest'
import type { TeamMemberRecord, DistributionOrderRecord } from '@/api/modules/distribution'
import type { ProductRecord } from '@/api/modules/exchange'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { fen } from '@/utils/money'
import { openServer, type TestServer } from '../../testing'
import { CREATOR, PLAIN_MEMBER, TEA_HOUSE_MANAGER, samplePhone } from '../../samples/members'

let server: TestServer
beforeEach(async () => {
  server = await openServer()
})
afterEach(() => server.close())

const sum = <Row,>(rows: Row[], read: (row: Row) => unknown) => rows.reduce((total, row) => total + fen(Number(read(row))), 0)

it('says the same sum for people, orders and invitations', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const stats = await member.get('/distribution/team-stats')
  const levels = [1, 2, 3].map(async (level) => (await member.get(`/distribution/team?level=${level}`)).list as TeamMemberRecord[])
  const people = (await Promise.all(levels)).flat()
  const { list, stats: sums } = await member.get('/distribution/commissions?per_page=100')
  const earning = (list as DistributionOrderRecord[]).filter(({ status }) => status !== 'cancelled')
  const invitations = await member.get('/user/invite/records')
  expect(stats.total_members).toBe(people.length)
  const total = fen(stats.total_commission)
  expect(total).toBeGreaterThan(0)
  expect([
    sum(people, ({ total_commission }) => total_commission),
    sum(earning, ({ commission }) => commission),
    fen(sums.pending) + fen(sums.settled),
    fen(Number(invitations.totalCommission)),
    sum([...invitations.firstLevelList, ...invitations.secondLevelList], ({ commission }) => commission),
  ]).toEqual([total, total, total, total, total])
})

it('shows an order with what it would bring before it is paid for, and finds each under one status', async () => {
  const { order_id } = await server.logIn(TEA_HOUSE_MANAGER).post('/exchanges/brand-orders', { product_id: 102, quantity: 2 })
  const order_no = server.db.value('SELECT order_no FROM purchase WHERE id = :order_id', { order_id })
  const member = server.logIn(PLAIN_MEMBER)
  const numbers = async (query: string) =>
    ((await member.get(`/distribution/commissions?per_page=100${query}`)).list as DistributionOrderRecord[]).map((order) => order.order_no)
  expect(await numbers('&status=pending_pay')).toEqual([order_no])
  // Of one piece, both parts.
  expect((await member.get('/distribution/commissions')).list[0]).toMatchObject({ quantity: 2, product_points: 200, product_price: 25 })
  const statuses = ['pending_pay', 'pending_ship', 'pending_receive', 'completed', 'cancelled']
  const each = (await Promise.all(statuses.map((status) => numbers(`&status=${status}`)))).flat()
  expect(each.sort()).toEqual((await numbers('')).sort())
})

it('finds people by the ends of a number, which is all that it shows', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const found = async (keyword: string) =>
    (await member.get(`/distribution/team?keyword=${encodeURIComponent(keyword)}`)).list as TeamMemberRecord[]
  const phone = samplePhone(6)
  const [friend, ...others] = await found(phone)
  expect([friend!.user_id, friend!.phone, others]).toEqual([6, `${phone.slice(0, 3)}****${phone.slice(-4)}`, []])
  expect(await found(phone.slice(3, 10))).toEqual([])
})

it('offers distributors goods that bring money, and remembers what they recommend', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const goods = async (query = '') =>
    (await member.get(`/exchanges/products?promotable=1&per_page=100${query}`)) as { list: ProductRecord[]; categories: string[] }
  const { list, categories } = await goods()
  const owned = server.db.all<{ id: number }>('SELECT id FROM brand WHERE owner_id > 0').map(({ id }) => id)
  expect(list.filter(({ price, stock, commission, brand_id }) => !price || !stock || !commission || owned.includes(brand_id!))).toEqual([])
  const food = await goods('&category=food&sort_by=price&sort_order=asc')
  const prices = food.list.map(({ price }) => price)
  expect(prices).toEqual([...prices].sort((a, b) => a - b))
  expect(food.list.every(({ category }) => category === 'food')).toBe(true)
  expect(food.categories).toEqual(categories)
  const good = list.find(({ is_promoted }) => !is_promoted)!
  await member.post('/distribution/track', { type: 'promote', product_id: good.id })
  expect((await goods()).list.find(({ id }) => id === good.id)!.is_promoted).toBe(true)
})

it.each(['/distribution/team', '/distribution/team-stats', '/distribution/commissions', '/exchanges/products?promotable=1'])(
  'tells who is no distributor so: %s',
  async (address) => {
    await expect(server.logIn(CREATOR).get(address)).rejects.toMatchObject({ code: DISTRIBUTION_REFUSED.notDistributor })
  },
)
